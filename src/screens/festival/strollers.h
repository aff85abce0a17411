#pragma once
// Soldiers on leave: each figure below this object walks across it, looks around for a while, and comes back.
#include "foundation/types.h"

class Strollers : public Component {
public:
    void onStart() override;

private:
    Steps stroll(Handle<Node> who, bool fromLeft);
};
