#pragma once
// Who may speak with the server, and how long.
#include <atomic>
#include <deque>
#include <httplib.h>
#include <mutex>
#include <string>

// With a secret it answers only addresses that begin with it, "/SECRET/path". A request's line and headers take 8 KB and ten seconds at
// the most, all of it a minute. Whoever does not know the secret or takes more is hung up on. So is the 33rd at once, unless one of the
// others has not said anything whole yet: the oldest of those makes room.
class GuardedServer : public httplib::Server {
public:
    explicit GuardedServer(std::string secret) : secret_(std::move(secret)) {}
    void adopt(int socket) { svr_sock_ = socket; } // one that listens already
    [[noreturn]] void run();

private:
    void answer(int socket);
    bool makeRoom();
    const std::string secret_;
    std::atomic<int> open_ = 0;
    std::mutex mutex_;
    std::deque<int> unheard_; // connections whose request has not come yet, the oldest first
};
