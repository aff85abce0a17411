#pragma once
// Who may speak with the server, and how long.
#include <atomic>
#include <httplib.h>
#include <string>

// With a secret it answers only addresses that begin with it, "/SECRET/path". A request's line and headers take 8 KB and ten seconds at
// the most, all of it a minute. Whoever does not know the secret, takes more, or comes as the 33rd at once is hung up on.
class GuardedServer : public httplib::Server {
public:
    explicit GuardedServer(std::string secret) : secret_(std::move(secret)) {}
    void adopt(int socket) { svr_sock_ = socket; } // one that listens already
    [[noreturn]] void run();

private:
    void answer(int socket);
    const std::string secret_;
    std::atomic<int> open_ = 0;
};
