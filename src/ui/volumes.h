#pragma once
// The two sliders of every panel with settings: as loud as the player has it, heard at once, and kept.
#include "engine/stage/controls.h"

void bindVolumes(engine::Component& owner, engine::Slider& sound, engine::Slider& music);
