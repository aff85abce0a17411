#pragma once
// The names of the countries in large letters, each where its land has room between cities and armies. For who looks from afar.
#include "engine/scene/engine.h"
#include "foundation/types.h"

class BigMapController;

class CountryNames : public Component {
public:
    void write(const BigMapController& map); // anew where a country's cities have changed
    void zoomed(float size, float scale);

private:
    struct Name {
        Handle<WorldText> text;
        std::vector<int> cities; // as it was written
    };
    void write(const BigMapController& map, int country, Name& name) const;
    [[nodiscard]] WorldText& make(int country);
    std::map<int, Name> names_;
    float size_ = 0, scale_ = 1;
};
