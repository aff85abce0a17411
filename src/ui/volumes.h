#pragma once
// The two sliders of panels with settings: as loud as the player has it, heard at once, and kept when they are let go. `ui_setting` has
// its own, and keeps them as it closes.
#include "engine/stage/controls.h"

void bindVolumes(engine::Component& owner, engine::Slider& sound, engine::Slider& music);
