#include "screens/offers/ui_russian_gift.h"

#include "profile/player_data.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(ui_russianGift)

void ui_russianGift::onStart()
{
    View::onStart();
    image_title->setPicture(wordPicture("russian/r_title"));
    image_text->setPicture(wordPicture("russian/r_txt"));
    const auto opens = [this](const Child<Button>& button, View_Id view, uiParam bag) {
        on(button, [view, bag] {
            if (std::exchange(PlayerData::isShowRussianRedDot, false)) PlayerData::saveToFile();
            UIManager::LoadDialg(int(view), bag);
        });
    };
    const Callback<> after(*this, [this] { refresh(); });
    opens(trs_questionnaire, View_Id::ui_questionnaire, uiParam().setValue("action", after));
    opens(trs_buyGift, View_Id::ui_giftDialog, uiParam().setValue("shopIdx", int(shopItem_60)).setValue("closeEvent", after));
    on(exit_, [this] { keyExit(); });
    refresh();
    comeIn(*mRoot);
}

void ui_russianGift::refresh()
{
    trs_questionnaire.node().setShown(UIManager::hasView(int(View_Id::ui_questionnaire)));
    for (const auto& [button, done] :
         {std::pair(&trs_questionnaire, PlayerData::isCommitQuestionnaire), {&trs_buyGift, PlayerData::hasBoughtShopItem(shopItem_60)}}) {
        (*button)->setInteractable(!done);
        if (done) button->node().the<Image>().setPicture("UI/theme/button_off");
    }
    quill_->setShown(!PlayerData::isCommitQuestionnaire);
}

void ui_russianGift::keyExit() { leave(*mRoot); }
