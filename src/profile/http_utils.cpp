#include "profile/http_utils.h"

#include "engine/scene/log.h"
#include "foundation/release_setting.h"
#include "profile/own_server.h"

using engine::http::Reply;

namespace {
std::string join(const HttpUtils::Query& query)
{
    std::string joined;
    for (const auto& [key, value] : query) joined += fmt::format("{}{}={}", joined.empty() ? "" : "&", key, value);
    return joined;
}
}

void HttpUtils::GET(const engine::Component& owner, const std::string& url, const Query& get, httpCallBack callback)
{
    engine::http::get(owner, get.empty() ? url : url + "?" + join(get), [callback = std::move(callback)](const Reply& reply) {
        const bool ok = reply.arrived && reply.status < 400;
        if (!ok) engine::logError("httpError :{}", reply.error);
        callback(ok, ok ? reply.text() : reply.error);
    });
}

void HttpUtils::uploadFile(const engine::Component& owner, const std::string& url, const Query& param, const engine::Bytes& filebuf,
                           const std::string& filename, httpCallBackWithBuffer callback)
{
    engine::http::postFile(owner, url + "?" + join(param), "gamedata", filename, filebuf,
                           [callback = std::move(callback)](const Reply& reply) {
                               const bool ok = reply.arrived && reply.status == 200;
                               if (!ok) engine::logError("httpError :{}", reply.error);
                               callback(ok, ok ? reply.body : engine::Bytes{}, ok ? reply.text() : reply.error);
                           });
}

void HttpUtils::DownLoadFile(const engine::Component& owner, const std::string& url, const Query& param, httpCallBackWithBuffer callback)
{
    engine::http::postEmptyForm(owner, url + "?" + join(param), [callback = std::move(callback)](const Reply& reply) {
        const bool found = reply.arrived && reply.status == 200;
        const auto length = reply.headers.find("content-length");
        if (found && length != reply.headers.end() && !length->second.empty()) return callback(true, reply.body, "success");
        engine::logError("down load failed {}", reply.error);
        callback(false, {}, found ? reply.text() : reply.error);
    });
}

bool HttpUtils::isWebPage(const std::string& reply)
{
    const std::size_t first = reply.find_first_not_of("\xEF\xBB\xBF \t\r\n");
    return first != reply.npos && reply[first] == '<';
}

bool HttpUtils::hasOwnServer() { return releaseSetting("server").empty(); }
std::string HttpUtils::serverAddress() { return hasOwnServer() ? OwnServer::address() : releaseSetting("server"); }
