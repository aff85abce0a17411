#pragma once
// What the main camera of a scene has to do with the game around it: the first one of the process starts the game. Each opens its scene's first
// screen, asks before the player leaves, and on phones draws fewer pixels than the display has.
#include "engine/scene/component.h"

#include <optional>

class SceneScreens : public engine::Component {
public:
    static void fields(engine::Fields& f);
    void onCreate() override;
    void onStart() override;
    void onFrame() override;

    struct Size {
        int width = 0, height = 0;
        bool operator==(const Size&) const = default;
    };
    // The pixels that are drawn for a display. None: as many as it has.
    [[nodiscard]] static std::optional<Size> fitted(Size display);

private:
    void fitToDisplay();
    void openFirstView();
    void countPlayTime();
    double played_ = 0;                  // seconds that aren't counted yet
    int scaleWidth = 0, scaleHeight = 0; // a size that the scene names itself
};
