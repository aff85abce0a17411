#pragma once
// The sounds of the screens.
#include <string>

void playSound(const std::string& name); // an effect of "audios/", once
