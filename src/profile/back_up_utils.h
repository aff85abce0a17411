#pragma once
// The player's account, and the copy of the profile that lies on the server under it. It lives as long as the game.
#include "engine/scene/bytes.h"
#include "engine/services/accounts.h"
#include "foundation/singleton.h"
#include "foundation/types.h"
#include "profile/http_utils.h"

class BackUpUtils : public Singleton<BackUpUtils> {
public:
    [[nodiscard]] static BackUpUtils& service(); // made when no scene has brought it
    void onCreate() override;

    // ---- signing in; ConstantData::LOGIN_SUCCESS tells when it is done and stored
    void keyLoginGooglePlay();
    void keyLoginFaceBook();
    void FaceBookLogin(const std::string& successParam);
    void GooglePlayLogin(bool ok);
    void WeChatLoginSuccess(const std::string& successParam); // "…,id,name"
    static void signIn(const std::string& type, const std::string& id, const std::string& name);

    // ---- the backup; ConstantData::SHOW_TOAST tells how it went
    void getFileBegin();
    void uploadBegin();
    // `restore` puts the backup that has come in place of the profile, and names the text that tells how that went.
    using Arrived = std::function<void(const std::function<std::string()>& restore)>;
    void downloadBegin(Arrived arrived = {}); // without one it is restored at once

    // Each hears one answer. `show`: there is a backup; `isSuccess`: the server could be asked.
    engine::Event<bool, const std::string&, bool> mGetFileCallBack;
    engine::Event<const std::string&> mUploadCallBack;
    engine::Event<> mDownloadCallBack;
    engine::Event<> answered; // the upload or download under way has come to its end, well or not

    bool hasBackupData = false;
    int mBackUpDataPlayTime = 0;     // in seconds
    std::string mBackUpDataSaveTime; // local time, "2023/11/15 06:13:20"

    [[nodiscard]] static std::string accountDigest();
    // Puts the profile of a backup in place of the player's. What can't be read throws engine::BadBytes and changes nothing.
    static bool restore(const engine::Bytes& image); // false when the disk still has the old profile

private:
    void GetPlayerInfo();
    void getFileCallBack(bool state, const std::string& data);
    void uploadFileCallback(bool state, const std::string& msg);
    std::string replaceProfile(const engine::Bytes& image);
    bool readBackupTimes(const std::string& reply);
    std::string m_sucessParam;
};
