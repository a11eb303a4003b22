/*
 * Keeps loose values in one map from a name to a tuple with an optional slot for each kind. The
 * template argument of Get, Set and Remove picks the slot, so an int and a bool under the same
 * name don't disturb each other.
 */
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <tuple>

namespace game {

// Loose values by name. Each kind has names of its own: int, int64_t, int8_t, bool and std::string.
class PropertyBag {
public:
    template <class T>
    T Get(std::string_view key, std::type_identity_t<T> absent = {}) const {
        const auto found = _values.find(key);
        return found == _values.end() ? absent : std::get<std::optional<T>>(found->second).value_or(absent);
    }

    template <class T>
    void Set(std::string_view key, std::type_identity_t<T> value) {
        auto place = _values.find(key);
        if (place == _values.end()) place = _values.emplace(key, Slots()).first;
        std::get<std::optional<T>>(place->second) = std::move(value);
    }

    template <class T>
    void Remove(std::string_view key) {
        const auto found = _values.find(key);
        if (found == _values.end()) return;
        std::get<std::optional<T>>(found->second).reset();
        // The entry goes once all its slots are empty. A stored 0 or false still fills its slot
        // and keeps it.
        if (found->second == Slots()) _values.erase(found);
    }

    void Clear() { _values.clear(); }

private:
    using Slots = std::tuple<std::optional<int>, std::optional<int64_t>, std::optional<int8_t>, std::optional<bool>,
                             std::optional<std::string>>;

    std::map<std::string, Slots, std::less<>> _values;
};

}  // namespace game
