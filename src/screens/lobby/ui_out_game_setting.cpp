#include "screens/lobby/ui_out_game_setting.h"

#include "foundation/market.h"
#include "profile/player_data.h"
#include "screens/lobby/identity_number.h"
#include "ui/volumes.h"

REGISTER_COMPONENT(Ui_OutGameSetting)

void Ui_OutGameSetting::onStart()
{
    View::onStart();
    bindVolumes(*this, *sound_, *music_);
    on(continue_, [this] { close(); });
    initSmrz();
}

// ---------------------------------------------------------------- identity
void Ui_OutGameSetting::initSmrz()
{
    const bool asked = Market::here().asksForAge();
    mSmrzBtn.node().setShown(asked);
    if (!asked) {
        continue_.node().setAnchoredPosition({0, continue_.node().anchoredPosition().y});
        return;
    }
    on(mSmrzBtn, [this] { keySmrz(); });
    on(mSmrzConFirmBtn, [this] { keyGoSmrz(); });
    on(smrzClose_, [this] { showPanel(*mSmrzPanel, false); });
    on(noticeClose_, [this] { showPanel(*mSmrzSuccessPanel, false); });
}

void Ui_OutGameSetting::keySmrz()
{
    if (mIsInSmrzPanelAnima) return;
    if (PlayerData::mIsHadSmrz != 0) return toastKey("key_SMRZ_hadCross");
    showPanel(*mSmrzPanel, true);
}

void Ui_OutGameSetting::keyGoSmrz()
{
    if (PlayerData::mIsHadSmrz == 1) return;
    const std::string number = numberField_->text();
    if (!IdentityNumber::isName(nameField_->text()) || !IdentityNumber::isValid(number)) return toastKey("key_SMRZ_Error");
    if (IdentityNumber::isMinor(number)) return showPanel(*mSmrzSuccessPanel, true);
    mSmrzPanel->setShown(false);
    toastKey("key_SMRZ_cross");
    PlayerData::mIsHadSmrz = 1;
    PlayerData::saveToFile();
}

void Ui_OutGameSetting::showPanel(Node& panel, bool isShow)
{
    const Vec2 home{0, 0}, above{0, Screen::reference().y * 2 / 3};
    mIsInSmrzPanelAnima = true;
    panel.setShown(true);
    if (isShow) panel.setAnchoredPosition(above);
    moveAnchoredTo(panel, isShow ? home : above, .5).then(*this, [this, panel = Handle<Node>(panel), isShow] {
        mIsInSmrzPanelAnima = false;
        panel->setShown(isShow);
    });
}
