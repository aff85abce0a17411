#include "foundation/broadcast.h"

namespace zem {

std::vector<DataBundle*> DataBundle::m_defaultBundle;

std::vector<std::unique_ptr<DataBundle>>& DataBundle::all()
{
    static std::vector<std::unique_ptr<DataBundle>> bundles;
    return bundles;
}

DataBundle* DataBundle::getDefaultBundle()
{
    if (m_defaultBundle.empty()) return all().emplace_back(std::make_unique<DataBundle>()).get();
    DataBundle* top = m_defaultBundle.back();
    m_defaultBundle.pop_back();
    return top;
}

void DataBundle::recovery()
{
    clearData();
    m_defaultBundle.push_back(this);
}

engine::OrderedMap<std::string, BroadcastHandler>& BroadcastCenter::callbacks()
{
    static engine::OrderedMap<std::string, BroadcastHandler> m_callbacks;
    return m_callbacks;
}

bool BroadcastCenter::registerBroadcast(const std::string& key) { return callbacks().add(key, {}); }
void BroadcastCenter::removeBroadCast(const std::string& key) { callbacks().erase(key); }
void BroadcastCenter::clearAllBroadCasts() { callbacks().clear(); }

bool BroadcastCenter::addListener(const std::string& key, BroadcastListener act)
{
    BroadcastHandler* handler = callbacks().find(key);
    if (handler) handler->add(std::move(act));
    return handler != nullptr;
}

void BroadcastCenter::removeListener(const std::string& key, const BroadcastListener& act)
{
    if (BroadcastHandler* handler = callbacks().find(key)) handler->remove(act);
}

void BroadcastCenter::removeAllListenersByActions(const BroadcastListener& act)
{
    for (auto& [name, handler] : callbacks()) handler.remove(act);
}

void BroadcastCenter::BoradCast(const std::string& key, DataBundle* bundle)
{
    BroadcastHandler* handler = callbacks().find(key);
    if (!handler) return;
    handler->dropSilent();
    BroadcastHandler called = *handler; // a listener may remove the name
    called(key, bundle);
    if (bundle) bundle->recovery();
}

}

std::vector<GcEvent::Handler>& GcEvent::GetHandlers(GcEventId id)
{
    static engine::OrderedMap<GcEventId, std::vector<Handler>> Listeners;
    std::erase_if(Listeners[id], [](const Handler& h) { return !h.alive(h.call); });
    return Listeners[id];
}
