#include "ui/gains.h"

#include "engine/scene/tween.h"
#include "engine/stage/text.h"

void pop(Node& part, float from)
{
    part.setScale(from);
    scaleTo(part, 1, .5).ease(Ease::OutBack);
}

void floatGain(Node& beside, int gain, const char* unit)
{
    if (gain <= 0) return;
    Node& text = makeFrom("Prefabs/uiEffect/gain", &beside);
    text.the<Text>().setText(fmt::format("+{}{}", gain, unit));
    moveAnchoredBy(text, {0, 30}, 1.2);
    fadeTo(text, 0, .5).delay(.7);
    destroyAfter(text, 1.2);
}

void endGains(Node& beside)
{
    for (int i = beside.childCount(); i-- > 0;)
        if (Node& part = *beside.child(i); part.name() == "gain(Clone)") destroy(part);
}
