#include "screens/social/ui_feed_back_battle_mode.h"

#include "foundation/market.h"
#include "foundation/release_setting.h"
#include "profile/pages.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(UI_FeedBackBattleMode)

namespace {
constexpr const char *followPage = "followPage", *picturePage = "picturePage", *forumPage = "forumPage";
}

bool UI_FeedBackBattleMode::leadsSomewhere() { return !releaseSetting(Market::here().pagesOfItsOwn ? forumPage : followPage).empty(); }

void UI_FeedBackBattleMode::onStart()
{
    View::onStart();
    img_word->setPicture(wordPicture("zizoreded/zizoreded_notice"));
    for (const Child<Button>* others : {&btn_go, &btn_ins}) others->node().setShown(!Market::here().pagesOfItsOwn);
    btn_tb.node().setShown(Market::here().pagesOfItsOwn);
    btn_qq.node().setShown(false); // there is nothing behind it
    on(backdrop_, [this] { close(); });
    on(btn_go, [] { openPage(followPage); });
    on(btn_ins, [] { openPage(picturePage); });
    on(btn_tb, [] { openPage(forumPage); });
}
