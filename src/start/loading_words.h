#pragma once
#include "engine/scene/component.h"

// Says "tap to continue" in the player's language.
class LoadingSceipt : public engine::Component {
public:
    void onStart() override;
};
