// The game's server. It serves this machine only.
//
//     marshal-server FOLDER [--port N | --socket FD] [--codes FILE] [--date YYYY-MM-DD]
//
// The game hands it a listening socket and a standard input: a line with the secret that its addresses begin with, and then the end when
// the game ends, however that comes about.
#include "answers.h"
#include "guarded_server.h"

#include <filesystem>
#include <fmt/format.h>
#include <iostream>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

namespace {
struct Wishes {
    std::string folder, codes;
    int port = 0, socket = -1;
    std::optional<std::chrono::sys_days> today;
};

std::chrono::sys_days date(const std::string& text)
{
    int year = 0, month = 0, day = 0;
    if (std::sscanf(text.c_str(), "%d-%d-%d", &year, &month, &day) != 3) throw std::invalid_argument("a date is YYYY-MM-DD");
    return std::chrono::year(year) / month / day;
}

Wishes read(const std::vector<std::string>& words)
{
    Wishes wishes;
    wishes.folder = words.at(0);
    for (std::size_t i = 1; i + 1 < words.size(); i += 2) {
        const std::string &what = words[i], &value = words[i + 1];
        if (what == "--port")
            wishes.port = std::stoi(value);
        else if (what == "--socket")
            wishes.socket = std::stoi(value);
        else if (what == "--codes")
            wishes.codes = value;
        else if (what == "--date")
            wishes.today = date(value);
        else
            throw std::invalid_argument("unknown: " + what);
    }
    return wishes;
}

void endWithInput()
{
    while (std::cin.get() != EOF) {}
    std::_Exit(0); // what is stored is whole at any moment
}

void serve(const Wishes& wishes)
{
    ::umask(0077);
    std::filesystem::create_directories(wishes.folder);
    Store store(wishes.folder + "/server.db");
    if (!wishes.codes.empty()) store.addGiftCodes(wishes.codes);
    std::string secret;
    if (wishes.socket >= 0 && !std::getline(std::cin, secret)) return;
    GuardedServer server(secret);
    answer(server, store, wishes.today);
    if (wishes.socket >= 0) {
        server.adopt(wishes.socket);
        std::thread(endWithInput).detach();
    } else {
        const int port = wishes.port > 0 ? wishes.port : server.bind_to_any_port("127.0.0.1");
        if (wishes.port > 0 && !server.bind_to_port("127.0.0.1", port)) throw std::runtime_error("the port is taken");
        fmt::print("http://127.0.0.1:{}\n", port);
        std::fflush(stdout);
    }
    server.run();
}
}

int main(int count, char** words)
{
    try {
        serve(read({words + 1, words + count}));
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "marshal-server FOLDER [--port N | --socket FD] [--codes FILE] [--date YYYY-MM-DD]\n{}\n", error.what());
        return 1;
    }
}
