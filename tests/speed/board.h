#pragma once
// A battle board as the game shows it, from pictures that are made for the purpose: 300 tiles with woods and houses on them,
// 60 units that march in place, and a full screen of widgets above.
#include "engine/scene/engine.h"
#include "engine/stage/stage.h"

#include <string>

namespace bench {

// Makes the pictures anew below this folder and mounts it.
void makePictures(const std::string& folder);

struct Board {
    engine::Node* world;
    engine::Node* camera;
    engine::Node* screen;
};
Board makeBoard(int tiles = 300, int units = 60);

}
