#pragma once
// The packs that open by themselves: what greets the player on each new day, a short offer that begins, and one that is drawn at the start
// and after each battle.
class PopUpChain;

struct PackPopUps {
    [[nodiscard]] static bool greets();
    static void greet(PopUpChain& chain);
    [[nodiscard]] static bool shortOfferWaits();
    static void beginShortOffer(PopUpChain& chain);
    static void draw(PopUpChain& chain);
};
