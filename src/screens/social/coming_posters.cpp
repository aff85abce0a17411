// What is still to come: a poster, and buttons to the game's pages. Those of the player's language are there.
#include "battlemode/bm_global.h"
#include "foundation/market.h"
#include "profile/campaign.h"
#include "profile/pages.h"
#include "profile/player_data.h"
#include "screens/social/social_buttons.h"
#include "ui/view.h"
#include "ui/word_picture.h"

// More missions (view 45), for whoever has won all of the chosen campaign.
class ui_comingSoonMission : public View<ui_comingSoonMission, View_Id::ui_comingSoonMission> {
public:
    void onStart() override
    {
        View::onStart();
        const CampType camp = Campaign::chosen().camp;
        const bool wonOnAll = Campaign{camp, game_DiffcultMode_normal}.wanted() < 0 && Campaign{camp, game_DiffcultMode_hard}.wanted() < 0;
        picture_->setPicture(camp == CampType::type_France ? "UI/story/arcole" : "UI/story/waterloo"); // his own army
        text_->flushTextKey(!BMGlobal::isCanOpenBattleMode() ? "key_moreInFrance"                      // that opens Europe
                            : wonOnAll                       ? "key_moreThanMissions"
                                                             : "key_moreMissions");
        for (const Child<Button>* others : {&btn_fb, &btn_ins}) others->node().setShown(!Market::here().pagesOfItsOwn);
        if (Market::here().pagesOfItsOwn) text_->node().setAnchoredPosition({0, 68}); // in the middle of their room
        on(btnExit, [this] { close(); });
        for (const auto& [button, page] : {std::pair(&btn_fb, "followPage"), {&btn_ins, "picturePage"}})
            on(*button, [page = page] { openPage(page); });
    }

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<Image> picture_{mRoot, "picture"};
    Child<CustomText> text_{mRoot, "Text"};
    Child<Button> btnExit{mRoot, "btnExit"}, btn_fb{mRoot, "btn_fb"}, btn_ins{mRoot, "btn_ins"};
};
REGISTER_COMPONENT(ui_comingSoonMission)

// The same, earlier (view 38); nothing opens it.
class ui_commingsoon : public View<ui_commingsoon, View_Id::ui_commingsoon> {
public:
    void onStart() override
    {
        View::onStart();
        for (const Child<Button>* others : {&btn_facebook, &btn_ins}) others->node().setShown(!Market::here().pagesOfItsOwn);
        btn_tb.node().setShown(Market::here().pagesOfItsOwn);
        on(btn_exit, [this] { close(); });
        on(btn_facebook, [] { visitPage("socialPage"); });
        on(btn_ins, [] { visitPage("picturePage"); });
        on(btn_tb, [] { openPage("forumPage"); });
    }

private:
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Button> btn_exit{m_root, "btn_exit"}, btn_facebook{m_root, "btn_facebook"}, btn_ins{m_root, "btn_ins"}, btn_tb{m_root, "btn_tb"};
};
REGISTER_COMPONENT(ui_commingsoon)

// The strategic map (view 65), before there was one; nothing opens it.
class ui_ZizorededWarmUp : public View<ui_ZizorededWarmUp, View_Id::ui_ZizorededWarmUp> {
public:
    void onStart() override
    {
        View::onStart();
        const std::string folder = wordPicture("zizoreded/");
        bgImg->setPicture(folder + "zizoreded");
        Confirm.node().the<Image>().setPicture(folder + "zizoreded_btn");
        m_medal->setShown(Market::here().pagesOfItsOwn && !PlayerData::m_hasOpenQQ);
        on(btn_close, [this] { close(); });
        on(Confirm, [] { Market::here().pagesOfItsOwn ? SocialButtons::joinChatGroup() : SocialButtons::follow(); });
    }

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<Image> bgImg{mRoot, "bgImg"};
    Child<Button> btn_close{mRoot, "btn_close"}, Confirm{mRoot, "Confirm"};
    Child<Node> m_medal{Confirm, "img_medal"};
};
REGISTER_COMPONENT(ui_ZizorededWarmUp)
