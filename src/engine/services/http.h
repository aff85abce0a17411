#pragma once
// Requests over HTTP. They run beside the game and answer inside a frame. One that nobody has heard from for ten seconds has failed. A reply
// of more than 16 MB is refused, and what answers a get() is a line: 4 KB at the most.
//
//     http::get(*this, address, [this](const http::Reply& reply) { ... });     // dropped when the component is gone
#include "engine/scene/bytes.h"
#include "engine/scene/callback.h"
#include "engine/scene/component.h"

#include <map>
#include <string>

namespace engine::http {

struct Reply {
    bool arrived = false; // whole, whatever its status
    int status = 0;
    Bytes body;
    std::map<std::string, std::string> headers; // names in lower case
    std::string error;                          // why it did not arrive, or "404 Not Found"; never holds the address

    [[nodiscard]] bool ok() const { return arrived && status >= 200 && status < 300; }
    [[nodiscard]] std::string text() const { return {body.begin(), body.end()}; }
};
using Answer = std::function<void(const Reply&)>;

void get(const Component& owner, const std::string& address, Answer answer);
void postEmptyForm(const Component& owner, const std::string& address, Answer answer);
void postFile(const Component& owner, const std::string& address, const std::string& field, const std::string& fileName, const Bytes& file,
              Answer answer);

// A text as part of an address.
[[nodiscard]] std::string encoded(std::string_view text);

}
