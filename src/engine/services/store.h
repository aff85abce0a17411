#pragma once
#include "engine/scene/callback.h"
#include "engine/services/service.h"

#include <string>

namespace engine {

// Where products for real money are paid. Without a store nothing is sold.
class Store : public Service<Store> {
public:
    using Answer = Callback<bool>; // whether it was paid, inside a frame
    // Asks the player for the price of a product. The order names it, in the game's own words.
    virtual void ask(const std::string& /*order*/, Answer answer) { answer(false); }
    [[nodiscard]] virtual bool asking() const { return false; } // he has not answered yet: nothing else can be asked for
};

}
