#include "engine/services/desktop.h"

#include "engine/scene/input.h"
#include "engine/scene/log.h"

#include <spawn.h>
#include <string_view>
#include <sys/wait.h>

extern char** environ;

namespace engine {

bool openAddress(const std::string& address)
{
    const bool web = address.starts_with("https://") || address.starts_with("http://");
    if (!web || address.find_first_of(" \t\r\n\"'<>\\") != address.npos) {
        logWarning("an address that is not opened: it is not a web page's");
        return false;
    }
    char program[] = "xdg-open";
    std::string copy = address;
    char* arguments[] = {program, copy.data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, program, nullptr, nullptr, arguments, environ) != 0) return false;
    ::waitpid(child, nullptr, WNOHANG);
    return true;
}

void copyToClipboard(const std::string& text)
{
    if (Input::setClipboard) Input::setClipboard(text);
}

}
