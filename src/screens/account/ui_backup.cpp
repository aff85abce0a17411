#include "screens/account/ui_backup.h"

#include "engine/scene/world.h"
#include "engine/services/settings.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/iphone.h"
#include "foundation/platform.h"
#include "foundation/text.h"
#include "profile/back_up_utils.h"
#include "profile/campaign.h"
#include "profile/new_day.h"
#include "profile/own_server.h"
#include "profile/player_data.h"
#include "screens/lobby/ui_big_map.h"
#include "screens/shell/main_view.h"
#include "ui/busy.h"
#include "ui/msg_dialog.h"
#include "ui/volumes.h"

REGISTER_COMPONENT(ui_backup)

namespace {
constexpr float besideDownload = 67; // where the upload button stands when there are two
constexpr double holdToSeeAccount = 5;

void place(const Child<Button>& button, float x) { button.node().setAnchoredPosition({x, button.node().anchoredPosition().y}); }

// Asks, and does it after a yes. `time` is that of a backup which would replace what he has.
void ask(Component& asker, const char* question, const std::string& time, std::function<void()> yes)
{
    if (auto* dialog = MsgDialog::ask(asker, Msg::getMsgByKey(question), std::move(yes), !time.empty())) dialog->m_time = time;
}

// The pages on the way would go on with what they have read of the old profile.
bool isAtHome()
{
    BaseUI* front = UIManager::instance ? UIManager::instance->top() : nullptr;
    return activeScene() == "UIScene" && (dynamic_cast<ui_BigMap*>(front) || dynamic_cast<MainView*>(front));
}

// A copy that comes when its panel is closed: the player has gone on, perhaps into a battle. He is asked when he is back.
Steps askAgain(std::string time, std::function<std::string()> restore)
{
    while (!isAtHome()) co_await nextFrame();
    ask(BackUpUtils::service(), "key_trs_shifouxiazai", time, [restore] { BaseUI::toastKey(restore()); });
}
}

void ui_backup::onStart()
{
    View::onStart();
    m_title->flushTextKey("key_trs_Archive");
    m_gameCenterLoginBtn.node().setShown(!Platform::likeAndroid());
    m_gpLoginBtn.node().setShown(Platform::likeAndroid());
    m_loginBtn = Platform::likeAndroid() ? *m_gpLoginBtn : *m_gameCenterLoginBtn;
    m_fbLoginBtn.node().setShown(false);
    bindVolumes(*this, *sound_, *music_);

    on(m_exitBtn, [this] { close(); });
    on(*m_loginBtn, [this] { signIn(); });
    on(m_uploadBtn, [this] { askUpload(); });
    on(m_downloadBtn, [this] { askDownload(); });
    on(mDeleteBtnTf, [this] {
        UIManager::LoadDialg(int(View_Id::ui_ConfirmDeleteAccount));
        close();
    });
    testArea_->pressed.add(*this, [this] { mdownTime = realTime(); });
    testArea_->released.add(*this, [this] { testPointUp(); });

    checkPanel(false);
    listen(ConstantData::LOGIN_SUCCESS,
           [this](const std::string&, DataBundle* bundle) { checkPanel(bundle && bundle->getValue("isFromLogin", false)); });
    listen(ConstantData::SHOW_TOAST,
           [](const std::string&, DataBundle* bundle) { toastKey(bundle ? bundle->getValue("key", std::string()) : ""); });
}

void ui_backup::checkPanel(bool signedIn)
{
    if (const std::string id = Settings::getText("accountid"); !id.empty()) {
        Global::m_unionId = id;
        Global::m_nickName = Settings::getText("accountname");
        signedIn = true;
    }
    m_loginBtn->node().setShown(!signedIn);
    for (const Child<Button>* later : {&m_uploadBtn, &m_downloadBtn, &mDeleteBtnTf}) later->node().setShown(false);
    tip_->setText(signedIn ? Msg::getMsgByKey("key_trs_welcome", Global::m_nickName)
                           : Msg::getMsgByKey(Platform::likeAndroid() ? "key_LoginTip" : "key_trs_baoucun"));
    if (!signedIn) return;
    auto& service = BackUpUtils::service();
    service.mGetFileCallBack.clear();
    service.mGetFileCallBack.add(*this, [this](bool show, const std::string&, bool success) { queryAnswered(show, success); });
    service.getFileBegin();
}

void ui_backup::queryAnswered(bool hasData, bool success)
{
    if (!success) return close();
    updatePanel(hasData, hasData ? BackUpUtils::service().mBackUpDataSaveTime : "");
    if (const std::string lost = OwnServer::takeBrokenFile(); !lost.empty()) MsgDialog::tell(Msg::getMsgByKey("key_copyBroken", lost));
    if (Platform::offersToDeleteAccount()) showDeleteAccountBtn();
}

void ui_backup::updatePanel(bool hasData, const std::string& time)
{
    backupTime_ = time;
    m_uploadBtn.node().setShown(true);
    m_downloadBtn.node().setShown(hasData);
    place(m_uploadBtn, hasData ? besideDownload : 0);
    uploadTime_->setText(hasData ? Msg::getMsgByKey("key_lastUpload") + time : "");
}

void ui_backup::signIn()
{
    if (Platform::likeAndroid()) {
        BackUpUtils::service().keyLoginGooglePlay();
    } else if (IOSBrige::s_InstanceExists()) {
        if (IOSBrige::s_instance->isLoginGameCenter())
            gameCenterLoginSuccess();
        else
            IOSBrige::s_instance->requestAuthenGamecenter(Callback<>(*this, [this] { gameCenterLoginSuccess(); }));
    }
}

void ui_backup::gameCenterLoginSuccess()
{
    const auto& phone = *IOSBrige::s_instance;
    BackUpUtils::signIn("GameCenter", phone.getGameCenterLocalPlayerId(), phone.getGameCenterLocalPlayerName());
}

// Until the server has answered, nobody asks it a second time.
void ui_backup::waitForAnswer()
{
    Busy::begin(*m_uploadBtn);
    Busy::begin(*m_downloadBtn);
    BackUpUtils::service().answered.add(*this, [this] {
        Busy::end(*m_uploadBtn);
        Busy::end(*m_downloadBtn);
    });
}

void ui_backup::askUpload()
{
    const char* question = HttpUtils::hasOwnServer() ? "key_saveCopyHere" : "key_trs_shifoucundang";
    ask(*this, question, "", [this] {
        waitForAnswer();
        auto& service = BackUpUtils::service();
        service.mUploadCallBack.clear();
        service.mUploadCallBack.add(*this, [this](const std::string&) {
            PlayerData::saveToFile();
            updatePanel(true, DateTime::now().text());
        });
        service.uploadBegin();
    });
}

void ui_backup::askDownload()
{
    ask(*this, "key_trs_shifouxiazai", backupTime_, [this] {
        waitForAnswer();
        auto& service = BackUpUtils::service();
        service.mDownloadCallBack.clear();
        service.mDownloadCallBack.add([] {
            Campaign::recall();        // what was chosen may not be open in the earlier copy
            Global::DailyRewardInit(); // and its last day may be long ago
            BroadcastCenter::BoradCast(ConstantData::REFRESH_BIGMAP);
        });
        service.downloadBegin([panel = Handle<ui_backup>(this), time = backupTime_](const auto& restore) {
            if (panel.alive()) return toastKey(restore());
            BackUpUtils::service().run(askAgain(time, restore));
        });
    });
}

void ui_backup::showDeleteAccountBtn() { mDeleteBtnTf.node().setShown(true); }

void ui_backup::testPointUp()
{
    if (realTime() - mdownTime >= holdToSeeAccount) tip_->setText(Settings::getText("accountid"));
}
