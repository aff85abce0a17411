#include "coin_flight.h"

#include "engine/scene/random.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/stage/image.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "profile/rewards.h"
#include "ui/ui_top_component.h"

namespace {
constexpr int coins = 10;

// The last one brings the news, also when it never arrives because the pop-up is closed.
class LastCoin : public Component {
public:
    void onDestroy() override { BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY); }
};

void fly(Node& coin, int number, Vec3 counter)
{
    Random& random = Random::looks();
    const double burst = .05 * number + .1, flight = double(random.range(.5f, .7f));
    moveLocalTo(coin, Vec2{random.range(-75.f, 75.f), random.range(-75.f, 75.f)}, burst);
    scaleTo(coin, .5f, burst).ease(Ease::OutBack);
    scaleTo(coin, .3f, flight).delay(burst);
    moveTo(coin, counter, flight).delay(burst).ease(Ease::InBack).then(coin, [&coin] { destroy(coin); });
    if (number == coins - 1) coin.add<LastCoin>();
}
}

void flyCoins(Node& from, RewardType currency)
{
    const bool medals = currency == TYPE_MEDAL;
    const std::string picture = Global::getItemIconPath(currency, "");
    for (int i = 0; i < coins; ++i) {
        Node& coin = makeFrom("Prefabs/uiEffect/itemGetSkel", &from);
        coin.setName((medals ? "TYPE_MEDAL" : "TYPE_MONEY") + std::to_string(i));
        coin.the<Image>().setPicture(picture);
        coin.setScale(0);
        fly(coin, i, medals ? ui_topComponent::mMedalPosition : ui_topComponent::mMoneyPosition);
    }
}
