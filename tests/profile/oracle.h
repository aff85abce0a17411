#pragma once
#include "engine/services/settings.h"

#include <atomic>
#include <fmt/format.h>
#include <httplib.h>
#include <map>
#include <thread>

// A server that says what the test wants, when it wants.
class Oracle {
public:
    Oracle()
    {
        server_.Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
            if (request.has_param("mark")) lastMark = request.get_param_value("mark");
            ++asked;
            while (silent) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            const auto answer = answers.find(request.get_param_value("action"));
            response.set_content(answer == answers.end() ? "" : answer->second, "text/plain");
        });
        server_.set_keep_alive_timeout(60);  // seconds that a busy machine may take to ask
        server_.set_keep_alive_max_count(1); // or it would linger as long at its end
        const int port = server_.bind_to_any_port("127.0.0.1");
        thread_ = std::thread([this] { server_.listen_after_bind(); });
        engine::Settings::setText("server", fmt::format("http://127.0.0.1:{}", port));
    }
    ~Oracle()
    {
        silent = false;
        server_.stop();
        thread_.join();
        engine::Settings::remove("server");
    }
    std::map<std::string, std::string> answers; // by action
    std::atomic<bool> silent = false;
    std::atomic<int> asked = 0;
    std::string lastMark; // of the last question that had one: several may come at the same time

private:
    httplib::Server server_;
    std::thread thread_;
};
