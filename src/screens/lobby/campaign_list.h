#pragma once
// At the left of the map: the chosen campaign with its three difficulties, or all campaigns to choose from. Each entry knows its place in
// the column; it is there or beside the screen, and goes from wherever it is.
#include "engine/scene/tween.h"
#include "engine/stage/controls.h"
#include "engine/stage/image.h"
#include "foundation/types.h"
#include "ui/child.h"

class CampaignList : public Component, public HasChildren {
public:
    enum Entry { france, others, russia, conquest, recommended, entries };
    void onCreate() override;
    void lay(bool atOnce, bool late = false); // late: the entries come when the others have gone
    void leave();
    void showMedals(); // of the entry that pays today
    bool expanded = false;
    Event<int> campaign, difficulty; // tapped
    Event<> arrived;                 // the first entry stands in its place

private:
    struct Row {
        Node* node;
        float y;
    };
    [[nodiscard]] Node& entry(int number) const;
    [[nodiscard]] Node& mode(int number) const;
    [[nodiscard]] static bool offered(int number);
    void draw(int number);
    double opened_ = 0; // when the others begin to come
};
