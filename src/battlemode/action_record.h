#pragma once
// One order given to a legion, with what belongs to it by name: "from" and "to" are cities, "legion" who got it.
#include "foundation/record_stream.h"

#include <array>
#include <string>
#include <variant>

enum class ActionType : int { type_none = -1, type_moveToFriend, type_moveToAttack, type_max };

class ActionRecord : public SavedRecord<ActionRecord> {
public:
    using Decimal = std::array<std::uint32_t, 4>; // low, middle and high part of the number, then its scale and sign
    // Every kind of value that a file may hold, a character as char16_t.
    using Kinds = std::variant<bool, char16_t, std::int8_t, std::uint8_t, std::int16_t, std::uint16_t, std::int32_t, std::uint32_t,
                               std::int64_t, std::uint64_t, float, double, Decimal, std::string>;
    struct Value : Kinds {
        using Kinds::Kinds;
        template<class S> void fields(S& s); // reading throws BadBytes for a kind that does not exist
    };

    ActionRecord() = default;
    ActionRecord(ActionType at, int turnCount) : m_type(at), mTurnCount(turnCount) {}
    template<class S> void fields(S& s)
    {
        s.smallSigned(m_type);
        s(mTurnCount, isCmpt, mParams);
    }

    [[nodiscard]] bool IsCmpt() const { return isCmpt; }
    void setCmpt(bool completed) { isCmpt = completed; }
    [[nodiscard]] int TurnCount() const { return mTurnCount; }
    void setTurnCount(int turnCount) { mTurnCount = turnCount; }
    [[nodiscard]] ActionType getType() const { return m_type; }

    template<class T> [[nodiscard]] static constexpr bool isBaseType(const T& = {}) { return isOneOf<T>(static_cast<Kinds*>(nullptr)); }
    // False, and nothing changes, for a value that no file can hold.
    template<class T> bool addParam(const std::string& key, const T& value)
    {
        if constexpr (isBaseType<T>()) mParams[key] = Value(std::in_place_type<T>, value);
        return isBaseType<T>();
    }
    // The default where there is no such value, or none that can be read as this type.
    template<class T> [[nodiscard]] T getParamByKey(const std::string& key, T defaultV) const
    {
        const Value* value = mParams.find(key);
        if (!value) return defaultV;
        return std::visit(
            [&](const auto& v) -> T {
                using V = std::remove_cvref_t<decltype(v)>;
                if constexpr (std::is_same_v<V, T>)
                    return v;
                else if constexpr (std::is_arithmetic_v<V> && std::is_arithmetic_v<T>)
                    return T(v);
                else
                    return defaultV;
            },
            static_cast<const Kinds&>(*value));
    }

    ActionType m_type = ActionType::type_none;
    int mTurnCount = 0; // the turn in which it was given
    bool isCmpt = false;
    engine::OrderedMap<std::string, Value> mParams;

private:
    template<class T, class... Kinds> [[nodiscard]] static constexpr bool isOneOf(std::variant<Kinds...>*)
    {
        return (std::is_same_v<T, Kinds> || ...);
    }
};
