#pragma once
// Remembers when the player left the game for another program.
#include "foundation/singleton.h"

class GameManager : public zem::Singleton<GameManager> {
public:
    void onPause(bool isPaused) override;
};
