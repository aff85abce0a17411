#include "animation_widget.h"

#include "engine/scene/world.h"

namespace engine {

REGISTER_COMPONENT(AnimationWidget)

void AnimationWidget::fields(Fields& f)
{
    Widget::fields(f);
    f("source", &AnimationWidget::source_);
    f("start", &AnimationWidget::start_);
    f("realTime", &AnimationWidget::realTime_);
}

Vec2 AnimationWidget::bonePosition(std::string_view name) const { return node().toWorld(bone(name)); }
void AnimationWidget::onAnimate() { advance(realTime_ ? realFrameTime() : frameTime()); }
void AnimationWidget::paint(Painter& painter, Area) const { paintAnimation(painter, *this, color()); }

// Whether this part of a motion, or what it rides on, has another size in the next frame.
static bool grows(const AnimationPlayer& animation, int part)
{
    const auto* entry = animation.entry();
    const auto* playing = entry ? animation.data()->find(entry->name) : nullptr;
    if (!playing) return false;
    for (; part >= 0; part = animation.data()->parts[std::size_t(part)].parent)
        for (const auto& k : playing->keys) {
            const auto next = std::size_t(std::ranges::upper_bound(k.at, float(entry->time)) - k.at.begin());
            const auto changes = [&](const auto& scale) { return next > 0 && next < scale.size() && scale[next - 1] != scale[next]; };
            if (k.part == part && (changes(k.scaleX) || changes(k.scaleY))) return true;
        }
    return false;
}

void paintAnimation(Painter& painter, const AnimationPlayer& animation, Color tint)
{
    const auto& data = animation.data();
    if (!data) return;
    if (const int number = animation.frame(); number >= 0) {
        const auto& frame = data->frames[std::size_t(number)];
        const PictureStyle style{.tint = tint, .cut = frame.rect, .stretchParts = false, .mirrored = data->left};
        return painter.picture(data->picture, {frame.at.x, -frame.at.y - frame.rect.h, frame.rect.w, frame.rect.h}, style);
    }
    for (const auto& part : animation.parts()) {
        const std::string& picture = data->parts[std::size_t(part.part)].picture;
        const PictureInfo* info = picture.empty() || part.tint.a <= 0 ? nullptr : pictureInfo(picture);
        if (!info) continue;
        grows(animation, part.part) ? painter.enterGrowing(part.place) : painter.enter(part.place);
        painter.picture(picture, {-info->size.x / 2, -info->size.y / 2, info->size.x, info->size.y},
                        {.tint = part.tint * tint, .stretchParts = false});
        painter.leave();
    }
}

}
