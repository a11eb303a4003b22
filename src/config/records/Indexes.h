#pragma once

// The kinds of index that records build. They are dictionaries in the order of adding which differ in what Add does
// with a key that is there; ILDictionary itself keeps the first value and logs. `index[key]` is null, 0 or empty for
// an unknown key.

#include "collections/ILDictionary.h"

#include <span>

namespace game {

template <class Key, class Mapped>
struct FirstWins : ILDictionary<Key, Mapped> {
    void Add(Key key, Mapped value) {
        if (!this->ContainsKey(key)) this->Set(std::move(key), std::move(value));
    }
};

template <class Key, class Mapped>
struct LastWins : ILDictionary<Key, Mapped> {
    void Add(Key key, Mapped value) { this->Set(std::move(key), std::move(value)); }
};

// Adds up whole numbers. A sum that is too great wraps.
template <class Key, std::integral Number>
struct Summed : ILDictionary<Key, Number> {
    void Add(const Key& key, Number value) {
        Number& sum = this->GetOrAdd(key);
        sum = static_cast<Number>(static_cast<uint64_t>(sum) + static_cast<uint64_t>(value));
    }
};

// A list that may be missing, which scripts tell from an empty one.
template <class Item>
using OptionalList = std::optional<std::span<const Item>>;

template <class Key, class Item>
struct Grouped : ILDictionary<Key, std::vector<Item>> {
    using KeyView = typename ILDictionary<Key, std::vector<Item>>::KeyView;

    using ILDictionary<Key, std::vector<Item>>::Add;  // without it scripts would get a Map
    void Add(KeyView key, Item item) { this->GetOrAdd(key).push_back(std::move(item)); }

    // Unless the group has it.
    void AddOnce(KeyView key, Item item) {
        std::vector<Item>& group = this->GetOrAdd(key);
        if (std::find(group.begin(), group.end(), item) == group.end()) group.push_back(std::move(item));
    }

    // Nothing for an unknown key.
    OptionalList<Item> Group(KeyView key) const {
        const std::vector<Item>* group = this->Find(key);
        return group ? OptionalList<Item>(*group) : std::nullopt;
    }
};

}  // namespace game
