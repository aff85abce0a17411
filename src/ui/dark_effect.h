#pragma once
// Darkens all that a camera shows but for round spots of light around some objects. It stops no touches.
#include "engine/scene/camera.h"
#include "engine/stage/image.h"
#include "foundation/types.h"

class DarkEffect : public Component {
public:
    struct Item {
        Handle<Node> target;
        int radius = 0; // units of the screen
        [[nodiscard]] Vec2 GetScreenPosition() const;
        bool operator==(const Item&) const = default;
    };
    void addLightItem(Node& target, int radius); // nine at most, one for each target
    void removeLightItem(const Node& target);
    void removeLightItemById(const std::string& name);
    void clearLightItem(); // and the darkness with them
    [[nodiscard]] bool continuesLightItem(const Node& target) const;

    void onAnimate() override;
    void onDisable() override;

    int _smoothLength = 20; // units from light to darkness
    Color _darkColor{0, 0, 0, 1};
    std::vector<Item> _items; // a radius may be changed at any time

private:
    struct Spot {
        Vec2 at;
        float radius = 0;
        bool operator==(const Spot&) const = default;
    };
    struct Look {
        std::vector<Spot> spots;
        Vec2 screen;
        int soft = 0;
        Color color;
        bool operator==(const Look&) const = default;
    };
    void draw(const Look& look);
    Handle<Image> cover_;
    Look drawn_;
};
