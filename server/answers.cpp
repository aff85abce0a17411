#include "answers.h"

#include "engine/services/digest.h"

#include <algorithm>
#include <charconv>
#include <fmt/format.h>

namespace {
using httplib::Request;
using httplib::Response;
using Clock = std::chrono::system_clock;

constexpr std::size_t longestText = 200, largestBackup = 4 << 20;

// The values behind these names, each there and of a sensible length; none otherwise.
template<std::size_t n> std::optional<std::array<std::string, n>> values(const Request& request, const std::array<const char*, n>& names)
{
    std::array<std::string, n> found;
    for (std::size_t i = 0; i < n; ++i) {
        found[i] = request.get_param_value(names[i]);
        if (found[i].empty() || found[i].size() > longestText) return {};
    }
    return found;
}

std::optional<std::int64_t> number(const std::string& text)
{
    std::int64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return value;
}

void say(Response& response, const std::string& text) { response.set_content(text, "text/plain; charset=utf-8"); }
void refuse(Response& response, const char* why)
{
    response.status = 400;
    say(response, why);
}

std::optional<Account> account(const Request& request)
{
    const auto v = values<3>(request, {"accountType", "accountid", "game"});
    if (!v) return {};
    return Account{(*v)[0], (*v)[1], (*v)[2]};
}

// The date where the player is.
void tellDate(const Request& request, Response& response, std::optional<std::chrono::sys_days> today)
{
    const auto offset = number(request.get_param_value("offsetMill"));
    if (!offset || std::abs(double(*offset)) > 24 * 3600e3 || request.get_param_value("retFormet") != "YMD")
        return refuse(response, "offsetMill and retFormet are wanted");
    const auto there = Clock::now() + std::chrono::milliseconds(*offset);
    const std::chrono::year_month_day date(today.value_or(std::chrono::floor<std::chrono::days>(there)));
    say(response, fmt::format("{},{},{}", int(date.year()), unsigned(date.month()) - 1, unsigned(date.day())));
}

void tellBackup(const Request& request, Response& response, Store& store)
{
    const auto who = account(request);
    if (!who) return say(response, "error0");
    const auto backup = store.backup(*who);
    say(response, backup ? fmt::format("playTime={}|saveTime={}", backup->playTime, backup->savedAt) : "null");
}

// It comes as it is, not encoded for an address: a plus reads as a blank, and signs of equality may be lost.
bool tellsAccount(std::string digest, const Account& who)
{
    std::string right = engine::shortDigest(who.id + who.game);
    std::ranges::replace(digest, ' ', '+');
    std::erase(digest, '=');
    std::erase(right, '=');
    return digest == right;
}

// The length of a profile in eight bytes, the profile, and a text behind it.
bool isImage(const std::string& bytes)
{
    std::uint64_t length = 0;
    if (bytes.size() <= sizeof length) return false;
    std::memcpy(&length, bytes.data(), sizeof length);
    return length > 0 && length < bytes.size() - sizeof length;
}

// Newer versions of the library keep a form's files by themselves.
auto fileIn(const auto& request, const std::string& name)
{
    if constexpr (requires { request.form; })
        return request.form.get_file(name);
    else
        return request.get_file_value(name);
}

void takeBackup(const Request& request, Response& response, Store& store)
{
    const auto who = account(request);
    if (!who || !tellsAccount(request.get_param_value("md5"), *who)) return say(response, "error: the account is not told");
    const auto playTime = number(request.get_param_value("playTime"));
    const auto name = request.get_param_value("playerName"), version = request.get_param_value("appversion");
    if (!playTime || *playTime < 0 || name.size() > longestText || version.size() > longestText)
        return say(response, "error: not understood");
    const auto file = fileIn(request, "gamedata");
    if (file.content.size() > largestBackup || !isImage(file.content)) return say(response, "error: this is no backup");
    const auto now = std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now().time_since_epoch()).count();
    store.keep(*who, {file.content, *playTime, now, name, version});
    say(response, "success");
}

void giveBackup(const Request& request, Response& response, Store& store)
{
    const auto who = account(request);
    if (!who) return refuse(response, "the account is not told");
    const auto backup = store.backup(*who);
    if (!backup) {
        response.status = 404;
        return say(response, "no backup");
    }
    response.set_content(backup->image, "application/octet-stream");
}

void redeem(const Request& request, Response& response, Store& store)
{
    const auto v = values<1>(request, {"code"}), mark = values<1>(request, {"mark"});
    const auto reward = v ? store.redeem(engine::plainCode((*v)[0]), mark ? (*mark)[0] : engine::newSecret()) : std::nullopt;
    say(response, reward ? std::to_string(*reward) : "error");
}

std::string invitation(const Request& request, Store& store)
{
    const std::string action = request.get_param_value("action");
    if (action == "requestCode") return "success:requestCode=" + store.newInviteCode();
    if (action == "getCodeNum") {
        const auto v = values<1>(request, {"inviteCode"});
        const auto count = v ? store.invitations((*v)[0]) : std::nullopt;
        return count ? fmt::format("success:getCodeNum={}", *count) : "error:1,no such code";
    }
    const auto v = values<2>(request, {"invitee", "inviter"});
    if (action != "invite" || !v) return "error:0,not understood";
    switch (store.invite(engine::plainCode((*v)[0]), (*v)[1])) {
    case Invited::accepted: return "success:invite";
    case Invited::wrongCode: return "error:3,no such code";
    case Invited::ownCode: return "error:5,one's own code";
    case Invited::second: return "error:7,a code was entered before";
    }
    return "error:0,not understood";
}

// The library holds only bodies of a stated length to the limit, and unpacks what comes packed.
bool isLimited(const Request& request)
{
    return !request.has_header("Transfer-Encoding") && !request.has_header("Content-Encoding") &&
           (request.method == "GET" || request.has_header("Content-Length"));
}

// A server on the player's own machine has no community to count: one grows by itself, a little each day.
void tellCommunity(Response& response, Store& store)
{
    constexpr std::int64_t first = 8600, perDay = 420, day = 86400;
    const auto now = std::chrono::duration_cast<std::chrono::seconds>(Clock::now().time_since_epoch()).count();
    say(response, fmt::format("number={}", first + (now - store.foundedAt()) * perDay / day));
}
}

void answer(httplib::Server& server, Store& store, std::optional<std::chrono::sys_days> today)
{
    server.set_payload_max_length(largestBackup + (64 << 10));
    server.set_pre_routing_handler([](const Request& q, Response& a) {
        if (isLimited(q)) return httplib::Server::HandlerResponse::Unhandled;
        refuse(a, "a body needs its length and comes as it is");
        return httplib::Server::HandlerResponse::Handled;
    });
    server.Get("/FileServerTest/servlet/getServerTime", [today](const Request& q, Response& a) { tellDate(q, a, today); });
    server.Get("/zemWeb/servlet/GameBackUpData", [&](const Request& q, Response& a) { tellBackup(q, a, store); });
    server.Post("/zemWeb/servlet/UploadFile", [&](const Request& q, Response& a) { takeBackup(q, a, store); });
    server.Post("/zemWeb/servlet/DownLoadUpFile", [&](const Request& q, Response& a) { giveBackup(q, a, store); });
    server.Get("/zemWeb/servlet/getCodeReward", [&](const Request& q, Response& a) { redeem(q, a, store); });
    server.Get("/zemWeb/servlet/IniteCode", [&](const Request& q, Response& a) { say(a, invitation(q, store)); });
    server.Get("/zemWeb/servlet/ActivityNumber", [&](const Request&, Response& a) { tellCommunity(a, store); });
}
