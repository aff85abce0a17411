#include "screens/social/social_buttons.h"

#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/release_setting.h"
#include "foundation/text.h"
#include "profile/accounts.h"
#include "profile/gifts.h"
#include "profile/pages.h"
#include "profile/player_data.h"
#include "ui/msg_dialog.h"

void SocialButtons::follow()
{
    if (Market::here().pagesOfItsOwn) return;
    PlayerData::m_hasOpenFB = true;
    FaceBookUtils::FaceBookInstance().FollowFaceBook();
    countVisit(); // which saves
}

bool SocialButtons::leadSomewhere()
{
    constexpr const char* pages[] = {"followPage", "socialPage",       "picturePage", "chatPage",     "forumPage",
                                     "threadPage", "chineseVideoPage", "videoPage",   "chatGroupPage"};
    return std::ranges::any_of(pages, [](const char* page) { return !releaseSetting(page).empty(); });
}

void SocialButtons::joinChatGroup()
{
    const auto gains = Gifts::chatGroup.collect();
    if (gains.empty()) return;
    MsgDialog::tell(Msg::getMsgByKey("key_getMedal", gains[0].number));
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
}
