#pragma once
// Broadcasts by name tell open screens and map objects that shared state has changed; GcEvent does the same for typed events.
#include "engine/scene/ordered_map.h"
#include "foundation/types.h"
#include "foundation/value_bag.h"

#include <memory>
#include <typeindex>

namespace zem {

// What a broadcast carries. Take one from the pool, fill it, hand it to BoradCast: it returns by itself.
class DataBundle : public ValueBag {
public:
    [[nodiscard]] static DataBundle* getDefaultBundle();
    template<class T> DataBundle* setValue(const std::string& key, T value) { return put(key, std::move(value)), this; }
    template<class T> [[nodiscard]] T getValue(const std::string& key, T defaultvalue) const { return get(key, std::move(defaultvalue)); }
    void recovery();

private:
    static std::vector<std::unique_ptr<DataBundle>>& all();
    static std::vector<DataBundle*> m_defaultBundle;
};

using BroadcastListener = engine::Callback<const std::string&, DataBundle*>;
using BroadcastHandler = engine::Event<const std::string&, DataBundle*>;

// Listeners made with an owner leave both by themselves when it is destroyed.
class BroadcastCenter {
public:
    static bool registerBroadcast(const std::string& key); // false when the name is there already
    static void removeBroadCast(const std::string& key);
    static void clearAllBroadCasts();
    static bool addListener(const std::string& key, BroadcastListener act); // false for a name that is not registered
    static void removeListener(const std::string& key, const BroadcastListener& act);
    static void removeAllListenersByActions(const BroadcastListener& act);
    static void BoradCast(const std::string& key, DataBundle* bundle = nullptr);

private:
    static engine::OrderedMap<std::string, BroadcastHandler>& callbacks();
};

}

enum class GcEventId : int { Unknown, SelectCountry, SelectCity, SelectLegion, CityLegionChange, FreshShopUiOrder };

// A handler hears a broadcast whose argument types are exactly its own.
class GcEvent {
public:
    template<class... A> static void AddListener(GcEventId id, engine::Callback<A...> handler)
    {
        auto& handlers = GetHandlers(id);
        if (find(handlers, handler) == handlers.end())
            handlers.push_back({typeid(engine::Callback<A...>), std::move(handler), hears<engine::Callback<A...>>});
    }
    template<class... A> static void RemoveListener(GcEventId id, const engine::Callback<A...>& handler)
    {
        auto& handlers = GetHandlers(id);
        if (const auto place = find(handlers, handler); place != handlers.end()) handlers.erase(place);
    }
    template<class... A> static void Broadcast(GcEventId id, A... arguments)
    {
        const auto handlers = GetHandlers(id);
        for (const Handler& h : handlers)
            if (h.type == typeid(engine::Callback<A...>)) std::any_cast<const engine::Callback<A...>&>(h.call)(arguments...);
    }

private:
    struct Handler {
        std::type_index type;
        std::any call;
        bool (*alive)(const std::any& call);
    };
    template<class C> static bool hears(const std::any& call) { return bool(std::any_cast<const C&>(call)); }
    static std::vector<Handler>& GetHandlers(GcEventId id);
    template<class C> static auto find(std::vector<Handler>& handlers, const C& handler)
    {
        return std::find_if(handlers.begin(), handlers.end(),
                            [&](const Handler& h) { return h.type == typeid(C) && std::any_cast<const C&>(h.call) == handler; });
    }
};
