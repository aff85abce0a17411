#pragma once
// Signing in: with the game service of the machine, or with the social network.
#include "engine/scene/callback.h"
#include "engine/services/accounts.h"

#include <string>

class FaceBookUtils {
public:
    [[nodiscard]] static FaceBookUtils& FaceBookInstance(); // made when it is first asked for; connects in the background
    void Login();
    void FollowFaceBook(); // the game's page

    engine::Event<bool, bool> mInitCallBack;          // logged in, ready
    engine::Event<const std::string&> mLoginCallBack; // "Success" and more, or something else
    bool isInit = false, isLogin = false;
    std::string m_fbUserId;

private:
    FaceBookUtils();
    void start();
    void started();
    void answered(const engine::SocialNetwork::Login& login);
    bool initWithLogin = false;
};

class GooglePlayGamesUtils {
public:
    [[nodiscard]] static GooglePlayGamesUtils& Instance();
    void SignIn();
    [[nodiscard]] const std::string& Id() const { return m_id; }
    [[nodiscard]] const std::string& Name() const { return m_name; }

    engine::Event<bool> m_GooglePlayLoginCallBack;

private:
    GooglePlayGamesUtils();
    std::string m_id, m_name;
};
