#pragma once
// Services that know who plays. Their answers come inside a frame, or at once.
#include "engine/services/service.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace engine {

struct Person {
    std::string id, name;
};

class SignIn : public Service<SignIn> {
public:
    using Answer = std::function<void(bool ok, const Person& player)>;
    virtual void authenticate(const Answer& answer) { answer(false, {}); }
};

class SocialNetwork : public Service<SocialNetwork> {
public:
    struct Login {
        std::string error;
        bool cancelled = false;
        std::string text, userId;
    };
    using Facts = std::map<std::string, std::string>;

    [[nodiscard]] virtual bool ready() const { return true; }
    [[nodiscard]] virtual bool loggedIn() const { return false; }
    virtual void start(const std::function<void()>& done) { done(); }
    virtual void tellActive() {}
    virtual void login(const std::vector<std::string>& /*permissions*/, const std::function<void(const Login&)>& answer)
    {
        answer({.error = "no such network on this machine", .text = {}, .userId = {}});
    }
    virtual void ask(const std::string& /*path*/, const std::function<void(const std::string& error, const Facts&)>& answer)
    {
        answer("", {});
    }
};

}
