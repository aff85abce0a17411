#include "engine/scene/engine.h"
#include "engine/services/desktop.h"
#include "engine/services/http.h"
#include "engine/services/settings.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <httplib.h>
#include <thread>

using namespace engine;

namespace {
struct Asker : Component {};

// Answers on a free port of this machine while it lives.
struct Server {
    Server()
    {
        server.Get("/hello", [](const httplib::Request& r, httplib::Response& a) {
            a.set_header("X-Note", "n");
            a.set_content("hi " + r.get_param_value("name"), "text/plain");
        });
        server.Post("/file", [](const httplib::Request&, httplib::Response& a, const httplib::ContentReader& read) {
            std::string name;
            std::size_t size = 0;
            read([&](const auto& part) { return name += part.name + " " + part.filename + " ", true; },
                 [&](const char*, std::size_t n) { return size += n, true; });
            a.set_content(name + std::to_string(size), "text/plain");
        });
        port = server.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { server.listen_after_bind(); });
    }
    ~Server()
    {
        server.stop();
        thread.join();
    }
    [[nodiscard]] std::string at(const std::string& path) const { return fmt::format("http://127.0.0.1:{}{}", port, path); }
    httplib::Server server;
    int port = 0;
    std::thread thread;
};

void framesUntil(const std::function<bool()>& done)
{
    for (int i = 0; i < 2000 && !done(); ++i) {
        World::frame(.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}
}

TEST(Http, AnswersInTheFrameAndDropsWhatNobodyWaitsFor)
{
    World::clear();
    const Server server;
    Node& node = Node::make("asker");
    auto& asker = node.add<Asker>();
    std::string heard;
    const auto hear = [&](const http::Reply& r) { heard += fmt::format("{} {} {};", r.status, r.text(), r.headers.contains("x-note")); };
    http::get(asker, server.at("/hello?name=" + http::encoded("é&b")), hear);
    framesUntil([&] { return !heard.empty(); });
    EXPECT_EQ(heard, "200 hi é&b true;");
    heard.clear();
    http::postFile(asker, server.at("/file"), "data", "a.bin", Bytes(1000), hear);
    framesUntil([&] { return !heard.empty(); });
    EXPECT_EQ(heard, "200 data a.bin 1000 false;");
    heard.clear();
    http::postEmptyForm(asker, server.at("/none"), hear);
    framesUntil([&] { return !heard.empty(); });
    EXPECT_EQ(heard, "404  false;");
    http::Reply refused;
    http::get(asker, "http://127.0.0.1:1/secret", [&](const http::Reply& r) { refused = r; });
    framesUntil([&] { return !refused.error.empty(); });
    EXPECT_FALSE(refused.ok());
    EXPECT_EQ(refused.error.find("secret"), std::string::npos);
    heard.clear();
    http::get(asker, server.at("/hello"), hear);
    destroy(node);
    for (int i = 0; i < 50; ++i) framesUntil([n = 0]() mutable { return n++ > 0; });
    EXPECT_EQ(heard, "");
    World::clear();
}

TEST(Http, AnAnswerMayEndWhoWaitsForTheNextOne)
{
    World::clear();
    const Server server;
    Node &a = Node::make("a"), &b = Node::make("b");
    int answers = 0;
    for (const auto& [asker, other] : {std::pair{&a, &b}, {&b, &a}})
        http::get(asker->add<Asker>(), server.at("/hello"), [&, end = other](const http::Reply&) { ++answers, destroy(*end); });
    for (int i = 0; i < 10; ++i) { // slowly, so that both arrive in one frame
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        World::frame(.02);
    }
    EXPECT_EQ(answers, 1);
    World::clear();
}

TEST(SettingsStore, ComesBackAndSurvivesABrokenFile)
{
    const std::string file = std::filesystem::temp_directory_path() / ("settings" + std::to_string(::getpid()));
    Settings::open(file);
    Settings::setInt("a", 3);
    Settings::setFloat("f", .25f);
    Settings::setText("t", "<\"元帅\"\n>");
    Settings::flush();
    Settings::setInt("a", 4);
    Settings::open(file);
    EXPECT_EQ(Settings::getInt("a"), 3);
    EXPECT_EQ(Settings::getFloat("f"), .25f);
    EXPECT_EQ(Settings::getText("t"), "<\"元帅\"\n>");
    EXPECT_EQ(Settings::getInt("t", 9), 9);
    writeFile(file, std::string_view("<settings><set na"));
    LogCapture log;
    Settings::open(file);
    EXPECT_FALSE(Settings::has("a"));
    EXPECT_TRUE(std::filesystem::exists(file + ".broken"));
    std::filesystem::remove(file + ".broken");
    Settings::open("");
}

TEST(Addresses, OpenOnlyWebPages)
{
    LogCapture log;
    for (const char* bad : {"file:///etc/passwd", "xdg-open", "https://a b", "-x", "javascript:1"}) EXPECT_FALSE(openAddress(bad)) << bad;
}
