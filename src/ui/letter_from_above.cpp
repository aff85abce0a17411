#include "ui/letter_from_above.h"

#include "engine/scene/tween.h"
#include "foundation/types.h"

void showLetter(Node& letter, Node& mask, bool shown, double seconds)
{
    constexpr float above = 600;
    mask.setShown(shown);
    if (shown) letter.setShown(true);
    moveAnchoredTo(letter, {0, shown ? 0 : above}, seconds).ease(Ease::OutBack).then(letter, [&letter, &mask] {
        letter.setShown(mask.shownSelf()); // it may have been called back
    });
}
