#pragma once
// Effects, markers and lines that the board and the map show and hide many times a turn: made from "Prefabs/" and the key,
// hidden while they wait.
#include "engine/scene/node.h"
#include "engine/scene/ordered_map.h"
#include "foundation/types.h"

#include <deque>

namespace zem::Common {

class GameobjectPool {
public:
    [[nodiscard]] static GameobjectPool& getIntance();
    void addPools(const std::string& key, int size);               // until so many wait
    [[nodiscard]] engine::Node* getObject(const std::string& key); // still hidden; none for a key that was never filled
    void recleObject(const std::string& key, engine::Node& obj);
    void clearWithKey(const std::string& key);
    void clearCall();

private:
    using Queue = std::deque<engine::Handle<engine::Node>>;
    static engine::Node& make(const std::string& key);
    static void dropDead(Queue& queue); // a change of scene takes those that wait with it
    engine::OrderedMap<std::string, Queue> mPrefabPools;
};

}
