#include "engine/services/digest.h"
#include "online.h"
#include "profile/new_day.h"

#include <csignal>
#include <fcntl.h>
#include <httplib.h>
#include <sys/wait.h>

namespace {
// Speaks with the game's server as the game does.
struct Caller {
    explicit Caller(const std::string& address = OwnServer::address()) :
        secret(address.substr(address.rfind('/'))), client(address.substr(0, address.rfind('/')))
    {
    }
    httplib::Result get(const std::string& path, const httplib::Headers& headers = {}) { return client.Get(secret + path, headers); }
    template<class... Body> httplib::Result post(const std::string& path, const Body&... body)
    {
        return client.Post(secret + path, body...);
    }
    const std::string secret;
    httplib::Client client;
};
std::string text(const std::string& path) { return Caller().get(path)->body; }

BackUpUtils& account()
{
    auto& account = Node::make("account").add<BackUpUtils>();
    account.keyLoginGooglePlay();
    return account;
}

std::tuple<bool, std::string, bool> ask(BackUpUtils& account)
{
    std::optional<std::tuple<bool, std::string, bool>> answer;
    account.mGetFileCallBack.add([&](bool show, const std::string& message, bool ok) { answer = {show, message, ok}; });
    account.getFileBegin();
    framesUntil([&] { return answer.has_value(); });
    return answer.value_or(std::tuple{false, "", false});
}
}

TEST_F(Online, AProfileComesBackFromTheServerIntoAnEmptyFolder)
{
    PlayerData::loadFromFile();
    PlayerData::Money = 4711;
    PlayerData::addSpecialTroop(CountryType::type_France, "Les Braves", 104, 3);
    PlayerData::m_playTime = 90.7f;
    PlayerData::saveToFile();

    BackUpUtils& game = account();
    EXPECT_EQ(Settings::getText("accountType"), "GoogleGames");
    EXPECT_EQ(Settings::getText("accountid"), Global::m_unionId);
    EXPECT_EQ(ask(game), std::tuple(false, "", true)); // nothing there yet
    game.uploadBegin();
    EXPECT_EQ(nextToast(), "key_trs_backupsuccess");
    EXPECT_TRUE(std::get<0>(ask(game)));
    EXPECT_EQ(game.mBackUpDataPlayTime, 90);
    EXPECT_EQ(game.mBackUpDataSaveTime.size(), std::string("2026/05/20 09:30:00").size());

    // The machine was wiped: another profile, the same player.
    const std::string id = Global::m_unionId;
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    Settings::open(folder / "settings.xml");
    Global::m_unionId = "";
    startAgain();
    EXPECT_EQ(PlayerData::Money, 3000);
    game.keyLoginGooglePlay();
    EXPECT_EQ(Global::m_unionId, id);
    PlayerData::addUsedGeneral(0, CountryType::type_France, 1, game_DiffcultMode_easy);
    game.downloadBegin();
    ASSERT_EQ(nextToast(), "key_trs_xiazaichenggong");
    EXPECT_EQ(PlayerData::Money, 4711);
    EXPECT_EQ(PlayerData::getTroopData(0)->m_name, "Les Braves");
    EXPECT_FALSE(PlayerData::getUsedGeneral(0));
    startAgain();
    EXPECT_EQ(PlayerData::Money, 4711); // on the disk, too

    std::filesystem::create_directory(data.profile + ".new"); // in the way of the next save
    game.downloadBegin();
    EXPECT_EQ(nextToast(), "key_saveFailed");
}

TEST_F(Online, WhatTheServerAnswers)
{
    DateTime::setNow({});
    Global::timeCallBack(1, text("/FileServerTest/servlet/getServerTime?offsetMill=0&retFormet=YMD"));
    EXPECT_LT(std::abs(DateTime::utcNow().since(Global::m_serverTime)), 2 * 86400) << "the game understands its date";
    Global::m_serverTime = PlayerData::never;
    struct Case {
        const char *path, *answer;
    };
    const std::string invites = "/zemWeb/servlet/IniteCode?Platom=android&game=g&action=";
    for (const Case& c : std::initializer_list<Case>{
             {"/FileServerTest/servlet/getServerTime?offsetMill=x&retFormet=YMD", "offsetMill and retFormet are wanted"},
             {"/zemWeb/servlet/GameBackUpData?accountType=a&game=g", "error0"},
             {"/zemWeb/servlet/GameBackUpData?accountType=a&accountid=x'%20OR%201=1--&game=g", "null"},
             {"/zemWeb/servlet/getCodeReward?code=austerlitz%201805", "4"},
             {"/zemWeb/servlet/getCodeReward?code=AUSTERLITZ1805", "error"},
             {"/zemWeb/servlet/getCodeReward?code=JENA1806&mark=a", "4"},
             {"/zemWeb/servlet/getCodeReward?code=JENA1806&mark=b", "error"},
             {"/zemWeb/servlet/getCodeReward?code=JENA1806&mark=a", "4"}, // its answer was lost
             {"/zemWeb/servlet/getCodeReward?code=WAGRAM1809&mark=a", "5"},
             {"/zemWeb/servlet/getCodeReward?code=", "error"},
             {"/zemWeb/servlet/ActivityNumber?Platom=android&game=g", "number=8600"},
         })
        EXPECT_EQ(text(c.path), c.answer) << c.path;

    const auto newCode = [&] { return text(invites + "requestCode").substr(std::string("success:requestCode=").size()); };
    const std::string own = newCode(), friends = newCode(), third = newCode();
    EXPECT_EQ(own.size(), 6u);
    const auto enter = [&](const std::string& code, const std::string& by) {
        return text(invites + "invite&invitee=" + code + "&inviter=" + by).substr(0, 8);
    };
    const auto friendsOf = [&](const std::string& code) { return text(invites + "getCodeNum&inviteCode=" + code); };
    EXPECT_EQ(enter("WRONG1", own), "error:3,");
    EXPECT_EQ(enter(own, own), "error:5,");
    EXPECT_EQ(enter(friends, own), "success:");
    EXPECT_EQ(enter(friends, own), "success:") << "its answer may have been lost";
    EXPECT_EQ(enter(third, own), "error:7,");
    EXPECT_EQ(enter(friends, third), "success:");
    EXPECT_EQ(friendsOf(friends), "success:getCodeNum=2");
    EXPECT_EQ(friendsOf(own), "success:getCodeNum=0");
    EXPECT_EQ(friendsOf("WRONG1"), "error:1,no such code");
    OwnServer::stop();
    EXPECT_EQ(text("/zemWeb/servlet/getCodeReward?code=AUSTERLITZ1805"), "error") << "nor does it pay again when the game is started";
}

TEST_F(Online, TheServerTakesOnlyBackups)
{
    std::signal(SIGPIPE, SIG_IGN); // the server may hang up while it is still being written to
    Caller server;
    const auto upload = [&](const std::string& digest, const std::string& image) {
        const auto path = "/zemWeb/servlet/UploadFile?accountType=a&accountid=1&game=g&playTime=1&playerName=n&appversion=1&md5=" + digest;
        const std::string head = "--part\r\nContent-Disposition: form-data; name=\"gamedata\"; filename=\"x.dat\"\r\n\r\n";
        const auto reply = server.post(path, head + image + "\r\n--part--\r\n", std::string("multipart/form-data; boundary=part"));
        return reply ? reply->body.substr(0, 7) : "refused";
    };
    const std::string right = "a81L6dcFLPqbDWThh3A=="; // not the digest of "1g"
    const std::string image("\x03\0\0\0\0\0\0\0abc\x08version,", 20);
    EXPECT_EQ(upload(right, image), "error: ");
    EXPECT_EQ(upload(engine::shortDigest("1g"), image.substr(0, 9)), "error: ");
    EXPECT_EQ(upload(engine::shortDigest("1g"), std::string(8 << 20, 'x')) == "success", false);
    EXPECT_EQ(upload(engine::shortDigest("1g"), image), "success");
    const auto ofUnknownLength = [](std::size_t, httplib::DataSink& sink) {
        sink.write("abc", 3);
        sink.done();
        return true;
    };
    const auto refused = server.client.Post(server.secret + "/zemWeb/servlet/UploadFile", ofUnknownLength,
                                            "text/plain"); // perhaps before its answer is read
    EXPECT_FALSE(refused && refused->status == 200);
    const auto stored =
        server.post("/zemWeb/servlet/DownLoadUpFile?accountType=a&accountid=1&game=g", httplib::Headers{{"Range", "bytes=0-1"}});
    EXPECT_EQ(std::pair(stored->status, stored->body), std::pair(200, image)); // no parts
    EXPECT_EQ(server.post("/zemWeb/servlet/DownLoadUpFile?accountType=b&accountid=1&game=g")->status, 404);
}

TEST_F(Online, TheServerEndsWithTheGameAlsoWhenThatIsKilled)
{
    int ends[2];
    ASSERT_EQ(::pipe2(ends, O_CLOEXEC), 0);
    const pid_t game = ::fork();
    if (game == 0) {
        const std::string address = OwnServer::address();
        (void)!::write(ends[1], address.data(), address.size());
        for (;;) ::pause();
    }
    char address[99]{};
    ASSERT_GT(::read(ends[0], address, sizeof address - 1), 0);
    const auto answers = [&] { return bool(Caller(address).get("/zemWeb/servlet/ActivityNumber")); };
    EXPECT_TRUE(answers());
    ::kill(game, SIGKILL);
    ::waitpid(game, nullptr, 0);
    for (int i = 0; i < 200 && answers(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(answers());
}

TEST_F(Online, AServerThatEndedIsStartedAnew)
{
    const std::string first = OwnServer::address();
    const pid_t process = serverProcess();
    ::kill(process, SIGKILL);
    for (int i = 0; i < 200 && OwnServer::address() == first; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(Caller().get("/zemWeb/servlet/ActivityNumber?")->status, 200);
}

TEST_F(Online, TheServerAnswersOnlyTheGameThatStartedIt)
{
    Caller game;
    const std::string path = "/zemWeb/servlet/ActivityNumber", other = "/" + std::string(game.secret.size() - 1, '0');
    EXPECT_TRUE(game.get(path));
    for (const std::string& begin : {std::string(), other, game.secret.substr(0, 9), game.secret + "0"})
        EXPECT_FALSE(game.client.Get(begin + path)) << begin;
    EXPECT_FALSE(game.get(path, {{"a", std::string(5000, 'a')}, {"b", std::string(5000, 'b')}}));
    OwnServer::stop();
    EXPECT_NE(Caller().secret, game.secret);
}

TEST_F(Online, WhoeverSaysNothingKeepsNobodyOut)
{
    Caller game;
    const std::string address = OwnServer::address();
    const std::size_t colon = address.rfind(':');
    sockaddr_in at{};
    at.sin_family = AF_INET, at.sin_port = htons(std::uint16_t(std::stoi(address.substr(colon + 1))));
    at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    std::vector<int> silent;
    for (int i = 0; i < 40; ++i) {
        silent.push_back(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0));
        ASSERT_EQ(::connect(silent.back(), reinterpret_cast<const sockaddr*>(&at), sizeof at), 0);
        std::this_thread::sleep_for(std::chrono::milliseconds(2)); // who doesn't fit into the queue waits a second for his next try
    }
    for (int i = 0; i < 3; ++i) {
        const httplib::Result answer = game.get("/zemWeb/servlet/ActivityNumber");
        ASSERT_TRUE(answer);
        EXPECT_EQ(answer->status, 200);
    }
    for (const int socket : silent) ::close(socket);
}

TEST_F(Online, AServerThatHangsHoldsNobodyUp)
{
    ASSERT_FALSE(text("/zemWeb/servlet/ActivityNumber").empty());
    const pid_t process = serverProcess();
    ::kill(process, SIGSTOP);
    const auto begun = std::chrono::steady_clock::now();
    OwnServer::stop();
    EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(10));
    EXPECT_NE(::kill(process, 0), 0);
}

TEST_F(Online, ASlashBehindTheFolderLeadsToTheSameBackups)
{
    const std::string known = OwnServer::folder();
    ::setenv("MARSHAL_DATA", (folder / "").c_str(), 1);
    EXPECT_EQ(OwnServer::folder(), known);
}

TEST_F(Online, ADamagedStoreIsSetAside)
{
    const std::string file = OwnServer::folder() + "/server.db", invite = "/zemWeb/servlet/IniteCode?action=requestCode";
    // The first page is whole, nothing else; then its head asks for a later version of the library.
    for (const auto& [from, to] : {std::pair(4096, 8192), {18, 19}}) {
        ASSERT_TRUE(text(invite).starts_with("success"));
        OwnServer::stop();
        Bytes store = engine::readFile(file).value();
        ASSERT_GE(store.size(), 8192);
        std::fill(store.begin() + from, store.begin() + to, 7);
        engine::writeFile(file, store);
        EXPECT_TRUE(text(invite).starts_with("success"));
        EXPECT_EQ(engine::readFile(file + ".broken"), store);
        std::filesystem::remove(file + ".broken");
    }
}

namespace {
// A server that answers every path alike, as a broken one or a stranger's would.
struct Stranger {
    explicit Stranger(const httplib::Server::Handler& answer)
    {
        server.set_keep_alive_max_count(1); // it ends at once
        server.Get(".*", answer);
        server.Post(".*", answer);
        const int port = server.bind_to_any_port("127.0.0.1");
        Settings::setText("server", fmt::format("http://127.0.0.1:{}", port));
        thread = std::thread([this] { server.listen_after_bind(); });
    }
    ~Stranger()
    {
        server.stop();
        thread.join();
        Settings::remove("server");
    }
    httplib::Server server;
    std::thread thread;
};
Stranger saying(const std::string& text)
{
    return Stranger([text](const auto&, auto& reply) { reply.set_content(text, "text/plain"); });
}
}

TEST_F(Online, WrongAnswersAreFailuresAndChangeNothing)
{
    PlayerData::loadFromFile();
    PlayerData::Money = 777;
    DateTime::setNow(today, 3600); // an hour ahead of the server
    BackUpUtils& game = account();
    struct Row {
        std::string reply;
        std::tuple<bool, bool> known; // there is a backup, the server could be asked
        std::string toast;
    };
    for (const Row& r : std::initializer_list<Row>{{"null\n", {false, true}, ""},
                                                   {"error1", {false, false}, "key_trs_lianjieshibai"},
                                                   {"<html>moved", {false, false}, "key_trs_huoqushibai"},
                                                   {"a=1|b", {false, false}, "key_trs_huoqushibai"},
                                                   {"a=3600|b=1e99", {false, false}, "key_trs_huoqushibai"},
                                                   {"null" + std::string(5000, ' '), {false, false}, "key_trs_huoqushibai"},
                                                   {"a=3600|b=1700000000000", {true, true}, ""}}) {
        const Stranger server = saying(r.reply);
        toasts.clear();
        const auto [show, message, ok] = ask(game);
        EXPECT_EQ(std::tuple(show, ok), r.known) << r.reply;
        EXPECT_EQ(toasts.empty() ? "" : toasts[0], r.toast) << r.reply;
    }
    EXPECT_EQ(std::pair(game.mBackUpDataPlayTime, game.mBackUpDataSaveTime), std::pair(3600, std::string("2023/11/14 23:13:20")));

    const Bytes file = saved();
    const std::string profile(file.begin(), file.end());
    const std::string length(8, '\x7f');
    for (const std::string& reply :
         {std::string("no"), length + profile, std::string("\0\0\0\0\0\0\0\0\0", 9), std::string("\x20\0\0\0\0\0\0\0", 8) + profile}) {
        const Stranger server = saying(reply);
        game.downloadBegin();
        EXPECT_EQ(nextToast(), "key_trs_downloadfailed");
    }
    { // it promises more than it sends
        const Stranger server([](const auto&, auto& reply) {
            reply.set_content_provider(100000, "application/octet-stream", [](std::size_t, std::size_t, httplib::DataSink& sink) {
                sink.write("abc", 3);
                return false;
            });
        });
        game.downloadBegin();
        EXPECT_EQ(nextToast(), "key_trs_downloadfailed");
    }
    { // one line of a page is enough for the log
        const Stranger server = saying("<html>\n<a class=\"btn-success\">Log in</a>");
        const LogCapture log;
        game.uploadBegin();
        EXPECT_EQ(nextToast(), "key_trs_backupfailed");
        EXPECT_EQ(log.lines, std::vector<std::string>{"backupfailed-><html>"});
    }
    Settings::setText("server", "http://127.0.0.1:1"); // nobody there
    game.downloadBegin();
    EXPECT_EQ(nextToast(), "key_trs_downloadfailed");
    game.uploadBegin();
    EXPECT_EQ(nextToast(), "key_trs_backupfailed");
    EXPECT_EQ(PlayerData::Money, 777);
}

TEST_F(Online, OneServiceListensForSignInsThroughAllScenes)
{
    int signedIn = 0;
    std::string typeWhenTold;
    BroadcastCenter::addListener(ConstantData::LOGIN_SUCCESS, BroadcastListener([&](const std::string&, DataBundle*) {
                                     ++signedIn;
                                     typeWhenTold = Settings::getText("accountType");
                                 }));
    BackUpUtils& first = Node::make("first").add<BackUpUtils>();
    Node::make("second").add<BackUpUtils>();
    World::frame(.01);
    first.keyLoginGooglePlay();
    EXPECT_EQ(signedIn, 1);
    first.WeChatLoginSuccess("1,abc,Li");
    EXPECT_EQ(std::tuple(signedIn, typeWhenTold, Global::m_unionId, Global::m_nickName), std::tuple(2, "weixin", "abc", "Li"));
    for (const char* wrong : {"", "1,abc"}) first.WeChatLoginSuccess(wrong);
    first.keyLoginFaceBook(); // there is no such network here
    EXPECT_EQ(signedIn, 2);
}
