#include "ui/beckon.h"

#include "engine/scene/tween.h"

engine::Steps beckon(engine::Handle<engine::Node> button, bool again)
{
    button->setTurn(0);
    do {
        if (again) co_await engine::seconds(2);
        for (const float turn : {-15.f, 0.f, 15.f, 0.f, -15.f, 0.f})
            co_await engine::turnTo(*button, turn, .1).ease(engine::Ease::InOutQuad);
    } while (again);
}
