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
    for (Node* chinas : {&btnqq.node(), &*groupTip_}) chinas->setShown(ownPages);
    btngo.node().setShown(!ownPages);
    m_medal->setShown(!PlayerData::m_hasOpenQQ);

    on(btn_exit, [this] { close(); });
    on(btngo, [] { SocialButtons::follow(); });
    on(btnqq, [this] {
        SocialButtons::joinChatGroup();
        m_medal->setShown(false);
    });
}
