#pragma once

struct War;

// What belongs to one war and works with the rest of it. Assigned, it takes over what another war's part holds, and stays with its own war.
class PartOfWar {
public:
    explicit PartOfWar(War& war) : war_(war) {}
    PartOfWar(const PartOfWar&) = default;
    PartOfWar& operator=(const PartOfWar&) { return *this; }

protected:
    War& war_;
};
