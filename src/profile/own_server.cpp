#include "profile/own_server.h"

#include "engine/scene/log.h"
#include "engine/services/digest.h"
#include "engine/services/settings.h"
#include "foundation/platform.h"

#include <arpa/inet.h>
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <system_error>
#include <thread>
#include <unistd.h>
#include <utility>

extern char** environ;

namespace {
// A descriptor that closes itself and is not passed on to other programs.
class Descriptor {
public:
    explicit Descriptor(int fd = -1) : fd_(fd) {}
    Descriptor(Descriptor&& other) noexcept : fd_(std::exchange(other.fd_, -1)) {}
    Descriptor& operator=(Descriptor other) noexcept { return std::swap(fd_, other.fd_), *this; }
    ~Descriptor()
    {
        if (fd_ >= 0) ::close(fd_);
    }
    operator int() const { return fd_; }

private:
    int fd_;
};

void check(bool ok, const char* what)
{
    if (!ok) throw std::system_error(errno, std::generic_category(), what);
}

constexpr int patience = 1000; // milliseconds in which a server may end

struct Running {
    std::string address; // with a secret that only this game knows
    Descriptor life;     // the server ends when this is closed, by us or by the system
    pid_t process = 0;

    void start();
    void stop();
    ~Running() { stop(); }
} server;

// Callers can connect from now on; they wait until the server takes the socket over.
Descriptor listenOnFreePort(std::string& address)
{
    Descriptor socket(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0));
    check(socket >= 0, "a socket for the server");
    sockaddr_in at{};
    at.sin_family = AF_INET;
    at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof at;
    check(::bind(socket, reinterpret_cast<sockaddr*>(&at), size) == 0 && ::listen(socket, 8) == 0 &&
              ::getsockname(socket, reinterpret_cast<sockaddr*>(&at), &size) == 0,
          "a port for the server");
    address = fmt::format("http://127.0.0.1:{}/", ntohs(at.sin_port));
    return socket;
}

void Running::start()
{
    const Descriptor socket = listenOnFreePort(address);
    int ends[2];
    check(::pipe2(ends, O_CLOEXEC) == 0, "a pipe to the server");
    const Descriptor input(ends[0]);
    life = Descriptor(ends[1]);
    const std::string secret = engine::newSecret();
    check(::write(life, (secret + "\n").c_str(), secret.size() + 1) > 0, "a word to the server"); // others can read a program's arguments
    address += secret;

    constexpr int passed = 3;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, input, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, socket, passed);
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "marshal-server";
    std::string words[] = {
        program, OwnServer::folder(), "--socket", std::to_string(passed), "--codes", program.parent_path() / "gift_codes.txt"};
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    const int error = ::posix_spawn(&process, program.c_str(), &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    if (error == 0) return;
    process = 0;
    engine::logWarning("the game's server does not start: {}", std::generic_category().message(error));
}

void Running::stop()
{
    life = Descriptor();
    for (int i = 0; process > 0 && i < patience; ++i) {
        if (i == patience / 2) ::kill(process, SIGKILL); // it hangs, and the player wants to leave
        if (::waitpid(process, nullptr, WNOHANG) != 0) process = 0;
        if (process > 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    process = 0;
    address.clear();
}
}

std::string OwnServer::address()
{
    if (server.process > 0 && ::waitpid(server.process, nullptr, WNOHANG) == server.process) { // somebody ended it
        server.process = 0;
        server.stop();
    }
    if (server.address.empty()) try {
            server.start();
        } catch (const std::system_error& error) { // the machine lets nobody listen
            server.stop();
            server.address = "http://127.0.0.1:0";
            engine::logWarning("the game has no server: {}", error.what());
        }
    return server.address;
}

void OwnServer::stop() { server.stop(); }
std::string OwnServer::folder() { return Platform::placeOfData() + "-server"; }

std::string OwnServer::takeBrokenFile()
{
    constexpr const char* known = "brokenCopies"; // how many he has read of
    const auto name = [](int number) { return folder() + "/server.db.broken" + (number > 1 ? std::to_string(number) : ""); };
    int count = 0;
    while (std::filesystem::exists(name(count + 1))) ++count;
    const int before = engine::Settings::getInt(known);
    if (count == before) return {};
    engine::Settings::setInt(known, count);
    engine::Settings::flush();
    return count > before ? name(count) : "";
}
