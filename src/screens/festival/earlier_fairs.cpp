// Festivals that nothing opens these days: the winter fair with settings of their own.
#include "foundation/global.h"
#include "profile/player_data.h"
#include "profile/rewards.h"
#include "screens/festival/festival_fair.h"

class ui_easter : public View<ui_easter, View_Id::ui_easter, false, FestivalFair> {
public:
    void onStart() override
    {
        View::onStart();
        mToggleGroup->setShown(Global::mIsOpenEaster || !Global::mIsShowEaster);
    }

protected:
    [[nodiscard]] const FairLook& look() const override
    {
        static const FairLook spring{.festival = springFair,
                                     .item = TYPE_EGG,
                                     .help = PanelTab::ui_panelType_none,
                                     .pack = -1,
                                     .coin = "UI/common/easter/easter_egg",
                                     .plainGround = "UI/common/easter/easter_box02",
                                     .titles = {"easter/easter_title01", "easter/easter_title02"}};
        return spring;
    }
};
REGISTER_COMPONENT(ui_easter)

class ui_anniversary : public View<ui_anniversary, View_Id::ui_anniversary, false, FestivalFair> {
public:
    void onStart() override
    {
        View::onStart();
        for (Node* part : {&*mToggleGroup, &btn_help.node()}) part->setShown(false);
    }

protected:
    [[nodiscard]] const FairLook& look() const override
    {
        static const FairLook jubileeLook{.festival = jubilee,
                                          .item = TYPE_OakLeaves,
                                          .help = PanelTab::ui_AnniversaryView,
                                          .pack = -1,
                                          .coin = "UI/common/celebration/celebration_icon",
                                          .plainGround = "UI/common/celebration/celebration_box02",
                                          .titles = {"celebration/celebration_title01", "easter/easter_title02"}};
        return jubileeLook;
    }

    // Who has this regiment already is offered medals.
    [[nodiscard]] ExChangeConfig ware(int index) override
    {
        constexpr int regiment = 2, scotsGreys = 313, medals = 1500;
        ExChangeConfig row = FestivalFair::ware(index);
        if (index != regiment) return row;
        medals_ |= jubilee.exchanged[regiment] == 0 && PlayerData::isHavePieceInSpecialTroop(scotsGreys);
        if (medals_) row.mType = ExchangeType::metal, row.mCount = medals, row.mQulity = 0;
        return row;
    }

private:
    bool medals_ = false;
};
REGISTER_COMPONENT(ui_anniversary)

class ui_chrisExchange : public View<ui_chrisExchange, View_Id::ui_chrisExchange, true> {
public:
    void onStart() override
    {
        View::onStart();
        close();
    }
};
REGISTER_COMPONENT(ui_chrisExchange)
