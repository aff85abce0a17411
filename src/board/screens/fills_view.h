#pragma once
// Keeps an object of the camera as large as the camera's view: what is made for 960 x 540 units covers it, however near or far it looks.
#include "engine/scene/engine.h"

class FillsView : public engine::Component {
public:
    static void fields(engine::Fields& f);
    void onCreate() override { onFrame(); }
    void onFrame() override;
    float edge = 0; // where its origin belongs: 0 the middle of the view, -1 the lower edge
};
