#include "guarded_server.h"

#include <chrono>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace {
using Clock = std::chrono::steady_clock;
constexpr auto timeForHead = std::chrono::seconds(10), timeForAll = std::chrono::seconds(60);
constexpr std::size_t longestHead = 8 << 10;
constexpr int mostAtOnce = 32;

class Connection : public httplib::Stream {
public:
    explicit Connection(int socket) : socket_(socket) {}
    ~Connection() override { ::close(socket_); }

    // The request's line and headers, perhaps with more behind them; none when they are too long or too slow. Whoever reads gets them
    // again, as the caller leaves them.
    std::string* head()
    {
        char part[1024];
        while (head_.find("\r\n\r\n") == head_.npos) {
            const ssize_t n = head_.size() < longestHead ? receive(part, sizeof part) : 0;
            if (n <= 0) return nullptr;
            head_.append(part, std::size_t(n));
        }
        end_ = begun_ + timeForAll;
        return &head_;
    }

    bool is_readable() const override { return given_ < head_.size() || comes(POLLIN); }
    // ---- either the first of these or the others, as the library's version has it
    bool is_writable() const { return comes(POLLOUT); }
    bool wait_readable() const { return is_readable(); }
    bool wait_writable() const { return comes(POLLOUT); }
    time_t duration() const { return std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - begun_).count(); }

    ssize_t read(char* to, std::size_t size) override
    {
        if (given_ == head_.size()) return receive(to, size);
        const std::size_t n = head_.copy(to, size, given_);
        given_ += n;
        return ssize_t(n);
    }
    ssize_t write(const char* from, std::size_t size) override { return comes(POLLOUT) ? ::send(socket_, from, size, MSG_NOSIGNAL) : -1; }
    void get_remote_ip_and_port(std::string& ip, int& port) const override { ip = "127.0.0.1", port = 0; }
    void get_local_ip_and_port(std::string& ip, int& port) const override { ip = "127.0.0.1", port = 0; }
    int socket() const override { return socket_; }

private:
    ssize_t receive(char* to, std::size_t size) const { return comes(POLLIN) ? ::recv(socket_, to, size, 0) : -1; }
    // Waits until it can be read or written, as long as there is time.
    bool comes(short event) const
    {
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end_ - Clock::now()).count();
        pollfd what{socket_, event, 0};
        return left > 0 && ::poll(&what, 1, int(left)) == 1;
    }

    const int socket_;
    const Clock::time_point begun_ = Clock::now();
    Clock::time_point end_ = begun_ + timeForHead;
    std::string head_;
    std::size_t given_ = 0; // of the head, to whoever reads
};

// "GET /SECRET/path": takes the secret out. False when it is another one.
bool takeSecret(std::string& head, const std::string& secret)
{
    if (secret.empty()) return true;
    const std::size_t at = head.find(' ') + 1;
    if (head.compare(at, secret.size() + 2, "/" + secret + "/") != 0) return false;
    head.erase(at, secret.size() + 1);
    return true;
}
}

void GuardedServer::answer(int socket)
{
    Connection connection(socket);
    std::string* head = connection.head();
    {
        const std::lock_guard lock(mutex_); // nobody hangs up on it any more, or on who has its number next
        std::erase(unheard_, socket);
    }
    if (!head || !takeSecret(*head, secret_)) return;
    bool closed = false;
    const auto whole = [](httplib::Request& request) { request.ranges.clear(); };
    [&](auto& stream) { // from Debian 13 on the library wants the addresses here, too
        if constexpr (requires { process_request(stream, true, closed, whole); })
            process_request(stream, true, closed, whole);
        else
            process_request(stream, "127.0.0.1", 0, "127.0.0.1", 0, true, closed, whole);
    }(connection);
}

bool GuardedServer::makeRoom()
{
    const std::lock_guard lock(mutex_);
    if (unheard_.empty()) return false;
    ::shutdown(unheard_.front(), SHUT_RDWR);
    unheard_.pop_front();
    return true;
}

void GuardedServer::run()
{
    for (;;) {
        const int socket = ::accept4(svr_sock_, nullptr, nullptr, SOCK_CLOEXEC);
        if (socket < 0) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10)); // too many files are open, perhaps
        } else if (open_ >= mostAtOnce && !makeRoom()) {
            ::close(socket);
        } else {
            {
                const std::lock_guard lock(mutex_);
                unheard_.push_back(socket);
            }
            ++open_;
            std::thread([this, socket] { answer(socket), --open_; }).detach();
        }
    }
}
