#pragma once
// The two sliders of every panel with settings: as loud as the player has it, and heard at once.
#include "engine/stage/controls.h"

void bindVolumes(engine::Component& owner, engine::Slider& sound, engine::Slider& music);
