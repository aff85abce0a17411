/*
 * Forks one process per worker and brings its bytes back through a pipe of its own. The parent
 * starts them all, then collects by number, so a slow early worker holds back the later ones.
 */
#include "wargame/cores.h"

#include <cstdio>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

using engine::Bytes;

namespace {
[[noreturn]] void serve(const std::function<Bytes(int)>& work, int worker, int to)
{
    try {
        const Bytes bytes = work(worker);
        for (std::size_t sent = 0; sent < bytes.size();)
            sent += std::size_t(std::max<ssize_t>(::write(to, &bytes[sent], bytes.size() - sent), 0));
        // _exit does not flush stdio, so what the worker printed has to go out first.
        std::fflush(stdout);
        _exit(0);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        _exit(1);
    }
}

Bytes readFrom(int from)
{
    Bytes bytes;
    std::uint8_t part[4096];
    for (ssize_t size = 0; (size = ::read(from, part, sizeof part)) > 0;) bytes.insert(bytes.end(), part, part + size);
    close(from);
    return bytes;
}
}

void onCores(int cores, const std::function<Bytes(int)>& work, const std::function<void(const Bytes&)>& take)
{
    std::vector<std::pair<pid_t, int>> workers;
    for (int worker = 0; worker < cores; ++worker) {
        int ends[2];
        if (pipe(ends) != 0) throw std::runtime_error("there are no pipes left");
        const pid_t child = fork();
        if (child == 0) serve(work, worker, ends[1]);
        // The parent gives up its writing end, or readFrom would never see the end of the data.
        close(ends[1]);
        workers.emplace_back(child, ends[0]);
    }
    for (const auto& [child, from] : workers) {
        // Read before waiting: a child whose bytes exceed what the pipe holds stays blocked in
        // write until they are read.
        const Bytes bytes = readFrom(from);
        int state = 0;
        waitpid(child, &state, 0);
        if (state != 0) throw std::runtime_error("a worker has failed");
        take(bytes);
    }
}
