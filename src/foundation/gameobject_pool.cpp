#include "foundation/gameobject_pool.h"

#include "engine/scene/template.h"

namespace zem::Common {

using engine::Node;

GameobjectPool& GameobjectPool::getIntance()
{
    static GameobjectPool m_instance;
    return m_instance;
}

Node& GameobjectPool::make(const std::string& key)
{
    Node& made = engine::makeFrom("Prefabs/" + key);
    made.setShown(false);
    return made;
}

void GameobjectPool::dropDead(Queue& queue)
{
    std::erase_if(queue, [](const auto& n) { return !n.alive(); });
}

void GameobjectPool::addPools(const std::string& key, int size)
{
    if (key.empty()) return;
    Queue& queue = mPrefabPools[key];
    dropDead(queue);
    while (int(queue.size()) < size) queue.emplace_back(make(key));
}

Node* GameobjectPool::getObject(const std::string& key)
{
    Queue* queue = mPrefabPools.find(key);
    if (!queue) return nullptr;
    dropDead(*queue);
    if (queue->empty()) return &make(key);
    Node* first = queue->front().get();
    queue->pop_front();
    return first;
}

void GameobjectPool::recleObject(const std::string& key, Node& obj)
{
    obj.setShown(false);
    Queue& queue = mPrefabPools[key];
    if (std::find(queue.begin(), queue.end(), engine::Handle<Node>(obj)) == queue.end()) queue.emplace_back(obj);
}

void GameobjectPool::clearWithKey(const std::string& key)
{
    Queue* queue = mPrefabPools.find(key);
    if (!queue) return;
    for (const auto& n : *queue)
        if (n.alive()) destroy(*n);
    queue->clear();
}

void GameobjectPool::clearCall()
{
    for (const auto& [key, queue] : mPrefabPools) clearWithKey(key);
    mPrefabPools.clear();
}

}
