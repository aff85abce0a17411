#pragma once
// How the game reaches its server. An answer comes in a later frame, or never when the owner is gone by then.
#include "engine/services/http.h"

#include <utility>
#include <vector>

struct HttpUtils {
    using httpCallBack = std::function<void(bool state, const std::string& data)>; // the reply, or what went wrong
    using httpCallBackWithBuffer = std::function<void(bool state, const engine::Bytes& data, const std::string& msg)>;
    // Keys and values as they stand in an address, in this order: texts of players go through engine::http::encoded() first.
    using Query = std::vector<std::pair<std::string, std::string>>;

    static void GET(const engine::Component& owner, const std::string& url, const Query& get, httpCallBack callback);
    static void uploadFile(const engine::Component& owner, const std::string& url, const Query& param, const engine::Bytes& filebuf,
                           const std::string& filename, httpCallBackWithBuffer callback);
    static void DownLoadFile(const engine::Component& owner, const std::string& url, const Query& param, httpCallBackWithBuffer callback);

    // Somebody on the way has answered in the server's place: a hotel's log-in page, say. The server itself never says "<".
    [[nodiscard]] static bool isWebPage(const std::string& reply);
    // Where the game's server is: the address that a release or the settings name, else one on this machine that the game starts.
    [[nodiscard]] static std::string serverAddress();
    [[nodiscard]] static bool hasOwnServer(); // the one on this machine
};
