#include "profile/back_up_utils.h"

#include "engine/scene/log.h"
#include "engine/scene/parse.h"
#include "engine/scene/world.h"
#include "engine/services/desktop.h"
#include "engine/services/digest.h"
#include "engine/services/settings.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/file_utils.h"
#include "foundation/global.h"
#include "foundation/main_camera.h"
#include "foundation/market.h"
#include "foundation/phone.h"
#include "foundation/platform.h"
#include "profile/accounts.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(BackUpUtils)

namespace {
void toast(const std::string& key)
{
    BroadcastCenter::BoradCast(ConstantData::SHOW_TOAST, DataBundle::getDefaultBundle()->setValue("key", key));
}

// Who asks, as all requests begin.
HttpUtils::Query account()
{
    if (engine::Settings::getText("accountType").empty()) {
        engine::Settings::setText("accountType", Market::here().account);
        engine::Settings::flush();
    }
    using engine::http::encoded;
    return {{"platom", Platform::likeAndroid() ? "android" : "IOS"},
            {"accountType", encoded(engine::Settings::getText("accountType"))},
            {"accountid", encoded(Global::m_unionId)},
            {"game", encoded(engine::Program::id)}};
}

std::string servlet(const char* name) { return HttpUtils::serverAddress() + "/zemWeb/servlet/" + name; }

// Each listener hears one answer, and may ask again while it is told.
template<class E, class... A> void tellOnce(E& listeners, const A&... answer)
{
    auto waiting = std::exchange(listeners, {});
    waiting(answer...);
}
}

BackUpUtils& BackUpUtils::service() { return s_InstanceExists() ? *s_instance : Node::make("BackUpUtils").add<BackUpUtils>(); }

void BackUpUtils::onCreate()
{
    if (!becomeInstance()) return;
    surviveScenes(node());
    FaceBookUtils::FaceBookInstance().mLoginCallBack.add({*this, &BackUpUtils::FaceBookLogin});
    GooglePlayGamesUtils::Instance().m_GooglePlayLoginCallBack.add({*this, &BackUpUtils::GooglePlayLogin});
    MianCamera::signedIn.add({*this, Market::here().chatAccounts ? &BackUpUtils::WeChatLoginSuccess : &BackUpUtils::FaceBookLogin});
}

// ---- signing in

void BackUpUtils::keyLoginGooglePlay() { GooglePlayGamesUtils::Instance().SignIn(); }
void BackUpUtils::keyLoginFaceBook() { FaceBookUtils::FaceBookInstance().Login(); }

void BackUpUtils::signIn(const std::string& type, const std::string& id, const std::string& name)
{
    Global::m_unionId = id;
    Global::m_nickName = name;
    engine::Settings::setText("accountid", id);
    engine::Settings::setText("accountname", name);
    engine::Settings::setText("accountType", type);
    engine::Settings::flush();
    BroadcastCenter::BoradCast(ConstantData::LOGIN_SUCCESS, DataBundle::getDefaultBundle()->setValue("isFromLogin", true));
}

void BackUpUtils::GooglePlayLogin(bool ok)
{
    const auto& player = GooglePlayGamesUtils::Instance();
    if (ok) signIn("GoogleGames", player.Id(), player.Name());
}

void BackUpUtils::WeChatLoginSuccess(const std::string& successParam)
{
    const auto parts = engine::split(successParam, ',');
    if (parts.size() >= 3) signIn("weixin", parts[1], parts[2]);
}

void BackUpUtils::FaceBookLogin(const std::string& successParam)
{
    if (successParam.find("Success") == successParam.npos) return engine::logError("登陆失败{}", successParam);
    m_sucessParam = successParam;
    GetPlayerInfo();
}

void BackUpUtils::GetPlayerInfo()
{
    const engine::Handle<BackUpUtils> self(this);
    engine::SocialNetwork::current().ask("/me?fields=id,first_name,picture.width(120).height(120)",
                                         [self](const auto& error, const auto& facts) {
                                             if (!self.alive()) return;
                                             if (!error.empty()) return engine::logError("{}", error);
                                             const auto name = facts.find("first_name");
                                             if (name == facts.end()) return engine::logError("获取用户信息失败");
                                             signIn("facebook", FaceBookUtils::FaceBookInstance().m_fbUserId, name->second);
                                         });
}

// ---- asking what is there

void BackUpUtils::getFileBegin()
{
    mobileMethd::showProgress();
    HttpUtils::GET(*this, servlet("GameBackUpData"), account(),
                   [this](bool state, const std::string& data) { getFileCallBack(state, data); });
}

void BackUpUtils::getFileCallBack(bool state, const std::string& data)
{
    mobileMethd::DisProgress();
    const auto tell = [this](bool show, const std::string& message, bool success) { tellOnce(mGetFileCallBack, show, message, success); };
    const auto words = engine::words(data);
    const std::string word = words.size() == 1 ? words[0] : "";
    hasBackupData = state && word != "null" && word != "error0" && word != "error1" && readBackupTimes(data);
    if (hasBackupData) return tell(true, data, true);
    if (state && word == "null") return tell(false, "", true);
    toast(state && (word == "error0" || word == "error1") ? "key_trs_lianjieshibai" : "key_trs_huoqushibai");
    tell(false, "", false);
}

// "playTime=3600|saveTime=1700000000000": seconds, then milliseconds since 1970 in UTC.
bool BackUpUtils::readBackupTimes(const std::string& reply)
{
    const auto pieces = engine::split(reply, '|');
    double numbers[2];
    for (std::size_t i = 0; i < 2; ++i) {
        const auto parts = pieces.size() > i ? engine::split(pieces[i], '=') : std::vector<std::string>{};
        const auto value = parts.size() > 1 ? engine::words(parts[1]) : std::vector<std::string>{};
        if (value.size() != 1 || !engine::parse(value[0], numbers[i])) return false;
    }
    constexpr double latest = 253402300799e3; // the year 9999
    if (!(numbers[0] >= 0 && numbers[0] < 2e9 && numbers[1] >= 0 && numbers[1] <= latest)) return false;
    mBackUpDataPlayTime = int(numbers[0]);
    const auto t = engine::DateTime(1970, 1, 1).plusSeconds(numbers[1] / 1000).toLocal();
    mBackUpDataSaveTime =
        fmt::format("{:04}/{:02}/{:02} {:02}:{:02}:{:02}", t.year(), t.month(), t.day(), t.hour(), t.minute(), t.second());
    return true;
}

// ---- to the server and back

std::string BackUpUtils::accountDigest() { return engine::shortDigest(Global::m_unionId + engine::Program::id); }

void BackUpUtils::uploadBegin()
{
    const auto profile = FileUtils::getFileStream(Global::mWritePath + "gamedata.assets");
    if (!profile) {
        engine::logError("fstream null");
        tellOnce(answered);
        return toast("key_trs_backupfailed");
    }
    engine::ByteWriter image;
    image.write(std::int64_t(profile->size()));
    image.raw(*profile);
    image.write("version," + engine::Settings::getText("version"));

    const std::string digest = accountDigest();
    auto query = account();
    query.emplace_back("md5", digest); // the server knows it as it is
    query.emplace_back("playerName", engine::http::encoded(Global::m_nickName));
    query.emplace_back("playTime", std::to_string(int(std::clamp(PlayerData::m_playTime, 0.f, 2e9f))));
    query.emplace_back("appversion", engine::Program::version);
    mobileMethd::showProgress();
    HttpUtils::uploadFile(*this, servlet("UploadFile"), query, image.take(), digest + ".dat",
                          [this](bool state, const engine::Bytes&, const std::string& msg) { uploadFileCallback(state, msg); });
}

void BackUpUtils::uploadFileCallback(bool state, const std::string& msg)
{
    mobileMethd::DisProgress();
    tellOnce(answered);
    if (state && !HttpUtils::isWebPage(msg) && msg.find("success") != msg.npos) {
        toast("key_trs_backupsuccess");
        return tellOnce(mUploadCallBack, msg);
    }
    engine::logError("backupfailed->{}", msg.substr(0, std::min<std::size_t>(msg.find_first_of("\r\n"), 200)));
    toast("key_trs_backupfailed");
}

void BackUpUtils::downloadBegin(Arrived arrived)
{
    mobileMethd::showProgress();
    HttpUtils::DownLoadFile(*this, servlet("DownLoadUpFile"), account(),
                            [this, arrived = std::move(arrived)](bool state, const engine::Bytes& data, const std::string&) {
                                mobileMethd::DisProgress();
                                tellOnce(answered);
                                if (!state) return toast("key_trs_downloadfailed");
                                const auto restore = [this, data] { return replaceProfile(data); };
                                if (arrived) return arrived(restore);
                                toast(restore());
                            });
}

bool BackUpUtils::restore(const engine::Bytes& image)
{
    engine::ByteReader in(image);
    const auto length = in.read<std::int64_t>();
    if (length < 0 || std::uint64_t(length) > in.left()) throw engine::BadBytes("the backup ends too early");
    const auto profile = in.raw(std::size_t(length));
    (void)in.read<std::string>(); // the version
    return PlayerData::loadFromBackup(profile);
}

std::string BackUpUtils::replaceProfile(const engine::Bytes& image)
{
    bool saved = false;
    try {
        saved = restore(image);
    } catch (const std::exception& error) {
        engine::logError("the backup can't be read, the profile stays: {}", error.what());
        return "key_trs_downloadfailed";
    }
    tellOnce(mDownloadCallBack);
    return saved ? "key_trs_xiazaichenggong" : "key_saveFailed";
}
