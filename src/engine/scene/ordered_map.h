#pragma once
// A map that is walked in the order in which its keys came in; many rules walk the game's tables in file order.
#include <functional>
#include <list>
#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace engine {

template<class K, class V> class OrderedMap {
    using List = std::list<std::pair<const K, V>>;

public:
    using iterator = typename List::iterator;
    using const_iterator = typename List::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<const K, V>> entries)
    {
        for (const auto& [k, v] : entries) add(k, v);
    }
    OrderedMap(const OrderedMap& other)
    {
        for (const auto& [k, v] : other) add(k, v);
    }
    OrderedMap(OrderedMap&& other) noexcept = default;
    OrderedMap& operator=(OrderedMap other) noexcept
    {
        list_.swap(other.list_);
        places_.swap(other.places_);
        return *this;
    }

    // False, and nothing changes, when the key is there already.
    bool add(const K& key, V value)
    {
        if (contains(key)) return false;
        list_.emplace_back(key, std::move(value));
        places_.emplace(key, std::prev(list_.end()));
        return true;
    }
    V& operator[](const K& key)
    {
        if (auto place = places_.find(key); place != places_.end()) return place->second->second;
        list_.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::forward_as_tuple());
        places_.emplace(key, std::prev(list_.end()));
        return list_.back().second;
    }
    [[nodiscard]] V* find(const K& key)
    {
        auto place = places_.find(key);
        return place == places_.end() ? nullptr : &place->second->second;
    }
    [[nodiscard]] const V* find(const K& key) const { return const_cast<OrderedMap*>(this)->find(key); }
    [[nodiscard]] V& at(const K& key)
    {
        if (V* value = find(key)) return *value;
        throw std::out_of_range("no such key");
    }
    [[nodiscard]] const V& at(const K& key) const { return const_cast<OrderedMap*>(this)->at(key); }
    [[nodiscard]] bool contains(const K& key) const { return places_.contains(key); }
    bool erase(const K& key)
    {
        auto place = places_.find(key);
        if (place == places_.end()) return false;
        list_.erase(place->second);
        places_.erase(place);
        return true;
    }
    void clear()
    {
        list_.clear();
        places_.clear();
    }
    [[nodiscard]] std::size_t size() const { return list_.size(); }
    [[nodiscard]] bool empty() const { return list_.empty(); }
    [[nodiscard]] iterator begin() { return list_.begin(); }
    [[nodiscard]] iterator end() { return list_.end(); }
    [[nodiscard]] const_iterator begin() const { return list_.begin(); }
    [[nodiscard]] const_iterator end() const { return list_.end(); }

private:
    struct Hash {
        std::size_t operator()(const K& key) const
        {
            if constexpr (std::is_enum_v<K>)
                return std::hash<std::underlying_type_t<K>>()(static_cast<std::underlying_type_t<K>>(key));
            else
                return std::hash<K>()(key);
        }
    };
    List list_;
    std::unordered_map<K, iterator, Hash> places_;
};

}
