#pragma once
#include <memory>

namespace engine {

// A service that some machines have. What the base class S does holds where there is none.
template<class S> class Service {
public:
    virtual ~Service() = default;
    [[nodiscard]] static S& current()
    {
        if (!current_) current_ = std::make_unique<S>();
        return *current_;
    }
    [[nodiscard]] static bool chosen() { return current_ != nullptr; }
    static void use(std::unique_ptr<S> service) { current_ = std::move(service); }

private:
    static inline std::unique_ptr<S> current_;
};

}
