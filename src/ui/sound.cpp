#include "sound.h"

#include "engine/scene/camera.h"
#include "engine/scene/sound_source.h"

void playSound(const std::string& name)
{
    const engine::Camera* camera = engine::Camera::main();
    if (auto* source = camera ? camera->node().get<engine::SoundSource>() : nullptr) source->playOnce("audios/" + name);
}
