#pragma once
// The darkness behind a dialog; its own alpha tells how far it has come. All that are there share one darkness: behind two dialogs it is as
// dark as behind one, and where one follows another no light comes between them.
#include "engine/stage/image.h"
#include "foundation/types.h"

class Darkness : public Image {
public:
    void onCreate() override;
    void onAnimate() override;
    void paint(Painter& painter, Area area) const override;
    [[nodiscard]] bool hides() const override { return false; }
    [[nodiscard]] float seen() const { return seen_; } // its part of the whole

    // Its dialog goes. What is left of it stays until the next one's has come, or fades.
    void outliveView() const;

private:
    [[nodiscard]] float part() const;
    [[nodiscard]] bool followed() const;
    void fadeOnItsOwn();
    float seen_ = 1;
    bool left_ = false; // by a dialog that is gone
};
