#include "star_row.h"

REGISTER_COMPONENT(StarRow)

void StarRow::fields(Fields& f)
{
    Widget::fields(f);
    f("count", &StarRow::count_);
    f("stars", &StarRow::stars_);
    f("picture", &StarRow::picture_);
    f("pitch", &StarRow::pitch_);
}

void StarRow::show(int stars, int count)
{
    stars_ = stars;
    count_ = count;
    changed();
}

void StarRow::paint(Painter& painter, Area area) const
{
    const PictureInfo* star = pictureInfo(picture_);
    if (!star) return;
    const Vec2 middle = area.centre() - Vec2{pitch_ * float(count_ - 1) / 2, 0};
    for (int i = 0; i < count_; ++i)
        painter.picture(i < stars_ ? picture_ : picture_ + "_off",
                        {middle.x + pitch_ * float(i) - star->size.x / 2, middle.y - star->size.y / 2, star->size.x, star->size.y},
                        {.tint = color()});
}
