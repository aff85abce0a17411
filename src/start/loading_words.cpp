#include "start/loading_words.h"

#include "engine/scene/template.h"
#include "engine/stage/animation_widget.h"
#include "foundation/text.h"
#include "foundation/types.h"

REGISTER_COMPONENT(LoadingSceipt)

void LoadingSceipt::onStart()
{
    if (Language::getLanguageCode() == "en") return;
    auto& words = node().the<AnimationWidget>("taptocontinue");
    Node& chinese = makeFrom("Prefabs/Spine/tabtocontinue_cn");
    words.setSource(chinese.the<AnimationWidget>().source());
    words.play("3_cn");
    destroy(chinese);
}
