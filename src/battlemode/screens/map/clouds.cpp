#include "battlemode/screens/map/clouds.h"

REGISTER_COMPONENT(Clouds)

namespace {
constexpr float dense = .92f;
}

void Clouds::drift(Node& cloud, Vec2 from) const
{
    Random& random = Random::looks();
    cloud.setLocalPosition(from);
    cloud.the<Sprite>().setAlpha(0);
    moveLocalBy(cloud, {random.range(.5f, 1.1f), random.range(-.2f, .2f)}, double(random.range(14.f, 24.f)))
        .ease(Ease::InOutSine)
        .repeat(-1);
}

void Clouds::gather()
{
    if (std::exchange(there_, true)) return;
    for (int i = int(places_.size()); i < node().childCount(); ++i) places_.push_back(node().child(i)->localPosition().xy());
    if (!node().shownSelf())
        for (int i = 0; i < node().childCount(); ++i) drift(*node().child(i), places_[std::size_t(i)]);
    node().setShown(true);
    for (Node* cloud : node().children()) fadeTo(cloud->the<Sprite>(), dense, double(Random::looks().range(.5f, 1.4f)));
}

void Clouds::scatter()
{
    if (!std::exchange(there_, false)) return;
    constexpr double quick = .35;
    for (Node* cloud : node().children()) fadeTo(cloud->the<Sprite>(), 0, quick);
    const std::function<void(float)> nothing = [](float) {};
    numberTo(*this, 0, 1, quick, nothing).then(*this, [this] {
        if (there_) return;
        for (Node* cloud : node().children()) stopTweens(*cloud);
        node().setShown(false);
    });
}
