#pragma once
// Remembers when the player left the game for another program. Whatever way he leaves, his settings are on disk.
#include "foundation/singleton.h"

class GameManager : public zem::Singleton<GameManager> {
public:
    void onPause(bool isPaused) override;
    void onQuit() override;
};
