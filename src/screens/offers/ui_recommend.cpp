#include "screens/offers/ui_recommend.h"

#include "foundation/constant_data.h"
#include "foundation/phone.h"
#include "foundation/release_setting.h"
#include "profile/gifts.h"
#include "profile/player_data.h"
#include "ui/beckon.h"
#include "ui/ui_item_get.h"

REGISTER_COMPONENT(ui_recommend)

namespace {
// What the store calls them.
constexpr const char *secondGamePackageName = "marshal.second", *sequelPackageName = "marshal.sequel",
                     *thirdGamePackageName = "marshal.third";
}

void ui_recommend::onStart()
{
    View::onStart();
    on(second_, [] { openStore(secondGamePackageName); });
    on(sequel_, [this] { JumpToSequel(); });
    on(third_, [] {
        if (mobileMethd::isInstallGame(thirdGamePackageName))
            mobileMethd::openApp(thirdGamePackageName);
        else
            openStore(thirdGamePackageName);
    });
    on(m_MedalBtn, [this] { GetMedal(); });
    on(exit_, [this] { keyExit(); });
    m_MedalBtn.node().setShown(Gifts::nextGame.ready());
    if (m_MedalBtn.node().shownSelf()) m_MedalBtn->run(beckon(m_MedalBtn.node()));
    comeIn(*m_root);
}

void ui_recommend::JumpToSequel()
{
    openStore(sequelPackageName);
    PlayerData::updateDailyTask({condition_gotoSequel});
    PlayerData::saveToFile();
}

void ui_recommend::GetMedal()
{
    m_MedalBtn.node().setShown(false);
    const auto gains = Gifts::nextGame.collect();
    BroadcastCenter::BoradCast(ConstantData::REFRESH_MEDAL_TIP);
    ui_itemGet::showGains(gains, "UI/common/shop_gift/libao_medals_6");
}

void ui_recommend::keyExit()
{
    m_paramSession.getValue("CloseCallback", Callback<>())();
    leave(*m_root);
}
