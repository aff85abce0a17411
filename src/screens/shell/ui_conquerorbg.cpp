#include "screens/shell/ui_conquerorbg.h"

#include "engine/stage/text.h"
#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "screens/social/social_buttons.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(ui_conquerorbg)

void ui_conquerorbg::onStart()
{
    View::onStart();
    const bool ownPages = Market::here().pagesOfItsOwn;
    poster_->setPicture(wordPicture("zizoreded_bg"));
    m_condition->setText(Msg::getMsgByKey("key_unlockFuncTip", ConstantData::mBeginBattleModeLevel + 1));
    showGroup(ownPages && !PlayerData::m_hasOpenQQ);
    btngo.node().setShown(!ownPages);

    on(btn_exit, [this] { close(); });
    on(btngo, [] { SocialButtons::follow(); });
    on(btnqq, [this] {
        SocialButtons::joinChatGroup();
        showGroup(false); // it pays once, and there is nothing else behind it
    });
}

void ui_conquerorbg::showGroup(bool shown)
{
    for (Node* part : {&btnqq.node(), &*groupTip_}) part->setShown(shown);
}
