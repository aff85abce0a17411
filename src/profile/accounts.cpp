#include "profile/accounts.h"

#include "engine/scene/files.h"
#include "engine/services/digest.h"
#include "engine/services/settings.h"
#include "foundation/global.h"
#include "foundation/release_setting.h"
#include "profile/own_server.h"
#include "profile/pages.h"

#include <filesystem>
#include <pwd.h>
#include <unistd.h>

using engine::SocialNetwork;

FaceBookUtils& FaceBookUtils::FaceBookInstance()
{
    static FaceBookUtils instance;
    return instance;
}

FaceBookUtils::FaceBookUtils()
{
    if (SocialNetwork::current().ready())
        SocialNetwork::current().tellActive();
    else
        start();
}

void FaceBookUtils::start()
{
    SocialNetwork::current().start([this] { started(); });
}

void FaceBookUtils::started()
{
    SocialNetwork& network = SocialNetwork::current();
    isLogin = network.loggedIn();
    isInit = network.ready();
    if (isLogin) m_fbUserId = engine::Settings::getText("m_fbUserId");
    mInitCallBack(isLogin, isInit);
    if (isInit && std::exchange(initWithLogin, false)) Login();
    network.tellActive();
}

void FaceBookUtils::Login()
{
    if (SocialNetwork::current().ready())
        return SocialNetwork::current().login({"public_profile", "email"}, [this](const SocialNetwork::Login& login) { answered(login); });
    initWithLogin = true;
    start();
}

void FaceBookUtils::answered(const SocialNetwork::Login& login)
{
    isLogin = SocialNetwork::current().loggedIn();
    if (!login.error.empty() || (login.text.empty() && !login.cancelled)) return mLoginCallBack("");
    if (login.cancelled) return mLoginCallBack("Cancelled:" + login.text);
    m_fbUserId = login.userId;
    if (!m_fbUserId.empty()) {
        engine::Settings::setText("m_fbUserId", m_fbUserId);
        engine::Settings::flush();
    }
    mLoginCallBack("Success" + login.text);
}

void FaceBookUtils::FollowFaceBook() { openPage("followPage"); }

namespace {
// On a machine without such a service: the user of the machine, under an id that nobody can guess and that outlasts the game's folder.
class LocalSignIn : public engine::SignIn {
public:
    void authenticate(const Answer& answer) override
    {
        const passwd* user = ::getpwuid(::getuid());
        std::string name = user ? user->pw_gecos : "";
        name.resize(std::min(name.size(), name.find(',')));
        if (name.empty()) name = user ? user->pw_name : "Marshal";
        name[0] = char(std::toupper(static_cast<unsigned char>(name[0]))); // log-in names are written small
        const std::string own = id();
        answer(!own.empty(), {own, name});
    }

private:
    static std::string id() // none when it can't be kept: under another one next time his backups would be out of reach
    {
        const std::string file = OwnServer::folder() + "/player";
        if (const auto known = engine::readFile(file); known && !known->empty()) return {known->begin(), known->end()};
        const std::string fresh = engine::newSecret();
        std::error_code ignored; // the file tells
        std::filesystem::create_directories(OwnServer::folder(), ignored);
        return engine::saveFile(file, fresh) ? fresh : "";
    }
};
}

GooglePlayGamesUtils& GooglePlayGamesUtils::Instance()
{
    static GooglePlayGamesUtils instance;
    return instance;
}

GooglePlayGamesUtils::GooglePlayGamesUtils()
{
    if (!engine::SignIn::chosen()) engine::SignIn::use(std::make_unique<LocalSignIn>());
}

void GooglePlayGamesUtils::SignIn()
{
    engine::SignIn::current().authenticate([this](bool ok, const engine::Person& player) {
        if (ok) {
            Global::m_unionId = m_id = player.id;
            Global::m_nickName = m_name = player.name;
        }
        m_GooglePlayLoginCallBack(ok);
    });
}
