#pragma once
// The lobby's button of the winter fair. It wobbles while something waits there that a player wouldn't want to miss.
#include "foundation/types.h"

class FairButton : public Component {
public:
    void onStart() override;

private:
    Steps call();
};
