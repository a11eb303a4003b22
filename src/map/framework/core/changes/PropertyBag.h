/*
 * Keeps loose values by name and gives them a plain interface. The bag maps a name to a tuple of
 * optionals, and the template argument picks the slot; the owner wraps one bag in a getter, a
 * setter and a remover for each kind. A value is seen only through its own kind: after
 * SetIntProperty("a", 7), GetLongProperty("a") still returns 0.
 */
#pragma once

#include "foundation/Engine.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <tuple>

namespace game {

// Loose values by name. Each kind has names of its own: int, int64_t, int8_t, bool and std::string.
class PropertyBag {
public:
    // T can't be deduced, as type_identity_t shields the parameter. Callers must name it, and a
    // kind without a slot in the tuple doesn't compile.
    template <class T>
    T Get(std::string_view key, std::type_identity_t<T> absent = {}) const {
        const auto found = _values.find(key);
        // The name may be there for another kind only, so a missing entry and an empty slot both
        // lead to the fallback.
        return found == _values.end() ? absent : std::get<std::optional<T>>(found->second).value_or(absent);
    }

    template <class T>
    void Set(std::string_view key, std::type_identity_t<T> value) {
        auto place = _values.find(key);
        // Only a new name is copied into a std::string, so the caller's view needn't outlive the
        // call.
        if (place == _values.end()) place = _values.emplace(key, Slots()).first;
        std::get<std::optional<T>>(place->second) = std::move(value);
    }

    template <class T>
    void Remove(std::string_view key) {
        const auto found = _values.find(key);
        if (found == _values.end()) return;
        std::get<std::optional<T>>(found->second).reset();
        // Slots() has every optional empty. With an int and a bool under one name, removing the
        // int keeps the entry, and removing the bool then erases it.
        if (found->second == Slots()) _values.erase(found);
    }

    void Clear() { _values.clear(); }

private:
    using Slots = std::tuple<std::optional<int>, std::optional<int64_t>, std::optional<int8_t>, std::optional<bool>,
                             std::optional<std::string>>;

    // The transparent std::less<> lets find take a string_view without building a string for it.
    std::map<std::string, Slots, std::less<>> _values;
};

// What has a bag, with the operations that scripts know. The capacity is ignored.
class PropertyOwner : public virtual Object {
public:
    using Key = std::string_view;
    int GetIntProperty(Key key, int absent = 0) const { return _properties.Get<int>(key, absent); }
    int64_t GetLongProperty(Key key, int64_t absent = 0) const { return _properties.Get<int64_t>(key, absent); }
    int8_t GetSbyteProperty(Key key, int8_t absent = 0) const { return _properties.Get<int8_t>(key, absent); }
    bool GetBoolProperty(Key key, bool absent = false) const { return _properties.Get<bool>(key, absent); }
    // The result is a copy, which later changes to the bag don't touch.
    std::string GetStringProperty(Key key, std::string absent = {}) const {
        return _properties.Get<std::string>(key, std::move(absent));
    }
    void SetIntProperty(Key key, int value, int /*capacity*/ = 5) { _properties.Set<int>(key, value); }
    void SetLongProperty(Key key, int64_t value, int /*capacity*/ = 5) { _properties.Set<int64_t>(key, value); }
    void SetSbyteProperty(Key key, int8_t value, int /*capacity*/ = 5) { _properties.Set<int8_t>(key, value); }
    void SetBoolProperty(Key key, bool value, int /*capacity*/ = 5) { _properties.Set<bool>(key, value); }
    void SetStringProperty(Key key, std::string value, int /*capacity*/ = 5) {
        _properties.Set<std::string>(key, std::move(value));
    }
    void RemoveIntProperty(Key key) { _properties.Remove<int>(key); }
    void RemoveLongProperty(Key key) { _properties.Remove<int64_t>(key); }
    void RemoveSbyteProperty(Key key) { _properties.Remove<int8_t>(key); }
    void RemoveBoolProperty(Key key) { _properties.Remove<bool>(key); }
    void RemoveStringProperty(Key key) { _properties.Remove<std::string>(key); }
    void ClearProperty() { _properties.Clear(); }

private:
    PropertyBag _properties;

    BOOST_DESCRIBE_CLASS(PropertyOwner, (),
                         (GetIntProperty, GetLongProperty, GetSbyteProperty, GetBoolProperty, GetStringProperty,
                          SetIntProperty, SetLongProperty, SetSbyteProperty, SetBoolProperty, SetStringProperty,
                          RemoveIntProperty, RemoveLongProperty, RemoveSbyteProperty, RemoveBoolProperty,
                          RemoveStringProperty, ClearProperty),
                         (), ())
};

}  // namespace game
