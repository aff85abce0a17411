#include "screens/festival/strollers.h"

#include "engine/scene/random.h"
#include "engine/scene/tween.h"
#include "engine/stage/animation_widget.h"

REGISTER_COMPONENT(Strollers)

void Strollers::onStart()
{
    bool fromLeft = false;
    for (Node* who : node().children()) run(stroll(who, fromLeft = !fromLeft));
}

Steps Strollers::stroll(Handle<Node> who, bool fromLeft)
{
    constexpr float pace = 30; // units a second
    const float edge = node().size().x / 2, height = who->anchoredPosition().y, size = who->scale().y;
    for (;; fromLeft = !fromLeft) {
        const float there = Random::looks().range(-.8f, .8f) * edge;
        who->setScale({fromLeft ? size : -size, size});
        for (const float to : {there, fromLeft ? edge : -edge}) {
            who->the<AnimationWidget>().play("move", true);
            const double time = std::abs(to - who->anchoredPosition().x) / pace;
            co_await moveAnchoredTo(*who, {to, height}, time).ease(Ease::Linear);
            who->the<AnimationWidget>().play("standby", true);
            co_await seconds(Random::looks().range(3.f, 8.f));
        }
    }
}
