#include "image.h"

#include "engine/scene/resources.h"

namespace engine {

REGISTER_COMPONENT(Image)

void Image::fields(Fields& f)
{
    Widget::fields(f);
    f("picture", &Image::picture_);
    f("frame", &Image::frame_);
    f("native", &Image::native_);
    f("stretchParts", &Image::stretchParts_);
    f("keepShape", &Image::keepShape_);
    f("grey", &Image::grey_);
    f("fill", &Image::fill_);
    f("share", &Image::share_);
    f("from", &Image::from_);
}

void Image::onCreate()
{
    if (native_) setNativeSize();
}

void Image::setPicture(std::string path, int frame)
{
    if (path == picture_ && frame == frame_) return;
    picture_ = std::move(path);
    frame_ = frame;
    changed();
}

void Image::setNativeSize()
{
    const PictureInfo* info = picture_.empty() ? nullptr : pictureInfo(picture_);
    if (!info) return;
    const bool sheet = frame_ >= 0 && frame_ < int(info->frames.size());
    node().setSize(sheet ? Vec2{info->frames[std::size_t(frame_)].w, info->frames[std::size_t(frame_)].h} : info->size);
}

void Image::setGrey(bool grey)
{
    if (grey == grey_) return;
    grey_ = grey;
    changed();
}

void Image::setShare(float share)
{
    share = std::clamp(share, 0.f, 1.f);
    if (share == share_) return;
    share_ = share;
    changed();
}

void Image::setState(State state)
{
    if (state == state_) return;
    state_ = state;
    changed();
}

// "button_main" is off as "button_main_off" or else as "button_off".
std::string Image::pictureOfState() const
{
    if (state_ == State::pressed && Resources::has(picture_ + "_down")) return picture_ + "_down";
    if (state_ == State::off)
        for (const std::string& name : {picture_ + "_off", picture_.substr(0, picture_.rfind('_')) + "_off"})
            if (Resources::has(name)) return name;
    return picture_;
}

namespace {
Area inShape(Area area, Vec2 shape)
{
    if (shape.x <= 0 || shape.y <= 0) return area;
    const float scale = std::min(area.w / shape.x, area.h / shape.y);
    const Vec2 size = shape * scale, middle = area.centre();
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}
}

void Image::paint(Painter& painter, Area area) const
{
    if (picture_.empty() || color().a <= 0) return;
    const std::string picture = pictureOfState();
    const bool own = picture == picture_; // the theme has no picture for the state
    PictureStyle style{
        .tint = color(), .frame = frame_, .stretchParts = stretchParts_, .grey = grey_, .fill = fill_, .share = share_, .from = from_};
    if (own && state_ == State::pressed) style.tint = style.tint * Color{.8f, .8f, .8f, 1};
    if (own && state_ == State::off) style.grey = true;
    if (state_ == State::lit) style.light = .12f;
    if (keepShape_)
        if (const PictureInfo* info = pictureInfo(picture)) area = inShape(area, info->size);
    painter.picture(picture, area, style);
}

}
