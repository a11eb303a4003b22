#pragma once

#include "engine/core/Describe.h"

#include <fmt/format.h>

#include <deque>
#include <initializer_list>
#include <iterator>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace game {

namespace dictionary_detail {

extern void (*writeLog)(std::string_view line);  // a hook, which OutputLogger fills
void LogDuplicateKey(std::string_view key, std::string_view value);
[[noreturn]] void ThrowBadPosition(int position, int count);
[[noreturn]] void ThrowNullKey();

// Finds slots by the hashes of their keys: open addressing, at most half full.
//
// A general hash map from key to slot was tried. It keeps each key twice, and a look-up took twice as long, having
// three places in memory to visit instead of two.
class SlotIndex {
public:
    SlotIndex() = default;
    SlotIndex(SlotIndex&& other) noexcept { *this = std::move(other); }
    SlotIndex& operator=(SlotIndex&& other) noexcept;

    int Count() const { return _count; }

    // -1 when isWanted(slot) holds for none with that hash.
    int Find(size_t hash, const auto& isWanted) const {
        if (_count == 0) return -1;
        const uint32_t mixed = Mix(hash);
        for (size_t i = Home(mixed); _buckets[i].slot >= 0; i = Next(i)) {
            if (_buckets[i].mixed == mixed && isWanted(_buckets[i].slot)) return _buckets[i].slot;
        }
        return -1;
    }

    void Reserve(int count);
    void Add(size_t hash, int slot);
    void Remove(size_t hash, int slot);  // one that is there
    void Clear();

private:
    struct Bucket {
        uint32_t mixed = 0;
        int slot = -1;
    };

    // Multiplying by the golden ratio spreads rising ids more evenly than chance would.
    static uint32_t Mix(size_t hash) { return static_cast<uint32_t>(hash * 0x9E3779B97F4A7C15 >> 32); }
    size_t Home(uint32_t mixed) const { return mixed * _buckets.size() >> 32; }
    size_t Next(size_t i) const { return (i + 1) & (_buckets.size() - 1); }
    void Place(Bucket bucket);

    std::vector<Bucket> _buckets;  // none, or a power of two
    int _count = 0;
};

// Which of a fixed number of slots are free, and where the others stand when the free ones are left out.
class Gaps {
public:
    explicit Gaps(size_t slots) : _isFree(slots) {}

    void Free(int slot);
    int Take();  // the slot that has been free longest

    bool Empty() const { return _queue.empty(); }
    bool IsFree(int slot) const { return static_cast<size_t>(slot) < _isFree.size() && _isFree[slot]; }

    int SlotAt(int position) {
        if (_used.empty()) ListUsed();
        return _used[position];
    }

private:
    void ListUsed();

    std::vector<uint8_t> _isFree;
    std::deque<int> _queue;
    std::vector<int> _used;  // ascending; emptied by every change and made again on demand
};

// Empty for what has no text form.
template <class T>
std::string TextOf(const T& value) {
    if constexpr (std::same_as<T, bool>) {
        return value ? "True" : "False";
    } else if constexpr (std::is_enum_v<T>) {
        for (const engine::Enumerator& enumerator : engine::Enumerators<T>()) {
            if (enumerator.value == static_cast<int64_t>(value)) return std::string(enumerator.name);
        }
        return fmt::to_string(static_cast<int64_t>(value));
    } else if constexpr (std::is_arithmetic_v<T> || std::same_as<T, std::string>) {
        return fmt::to_string(value);
    } else if constexpr (requires { std::string(value.ToString()); }) {
        return value.ToString();
    } else if constexpr (requires { std::string(value.ToText()); }) {
        return value.ToText();
    } else {
        return {};
    }
}

}  // namespace dictionary_detail

// A dictionary that is also walked by position, from 0 to Count() - 1, or by a range-for over (key, value) pairs.
//
// Positions follow the order of adding until keys are removed: a later key takes the place of the one that was removed
// longest ago. References into it last until the next insertion. Keys need == and std::hash; a null key is an error.
// One thread at a time, except that any number may read one from which nothing was removed.
template <class TKey, class TValue>
class ILDictionary {
public:
    using key_type = TKey;
    using mapped_type = TValue;
    using value_type = std::pair<TKey, TValue>;
    using KeyView = std::conditional_t<std::same_as<TKey, std::string>, std::string_view, const TKey&>;
    class const_iterator;
    using iterator = const_iterator;

    ILDictionary() = default;
    explicit ILDictionary(int capacity) { _index.Reserve(capacity); }
    ILDictionary(std::initializer_list<value_type> pairs) { AddAll(pairs); }
    template <class Map>
        requires std::same_as<typename Map::key_type, TKey> && std::same_as<typename Map::mapped_type, TValue>
    explicit ILDictionary(const Map& map) {
        AddAll(map);
    }

    // A copy has the same positions, but doesn't remember the places of removed keys.
    ILDictionary(const ILDictionary& other) : ILDictionary(other.Count()) { AddAll(other); }
    ILDictionary& operator=(const ILDictionary& other) { return *this = ILDictionary(other); }
    ILDictionary(ILDictionary&&) noexcept = default;
    ILDictionary& operator=(ILDictionary&&) noexcept = default;

    // A key that is there keeps its value, and the attempt is logged.
    void Add(TKey key, TValue value) {
        using namespace dictionary_detail;
        if (ContainsKey(key)) return LogDuplicateKey(TextOf(key), TextOf(value));
        Insert(std::move(key), std::move(value));
    }

    // Adds or replaces; a key that is there keeps its position.
    void Set(TKey key, TValue value) {
        if (TValue* stored = Find(key)) {
            std::ranges::swap(*stored, value);
        } else {
            Insert(std::move(key), std::move(value));
        }
    }

    // The key's value, a default one being added first if need be. For filling nested containers.
    TValue& GetOrAdd(KeyView key) {
        TValue* stored = Find(key);
        return stored ? *stored : Insert(TKey(key), TValue());
    }

    void Remove(KeyView key) {
        const int slot = SlotOf(key);
        if (slot < 0) return;
        if (!_gaps) _gaps = std::make_unique<dictionary_detail::Gaps>(_slots.size());
        _gaps->Free(slot);
        _index.Remove(Hash()(key), slot);
        // Ends last, since its destructor may come back here.
        [[maybe_unused]] const value_type removed = std::exchange(_slots[slot], value_type());
    }

    void Clear() {
        _index.Clear();
        _gaps.reset();
        const auto removed = std::exchange(_slots, {});
    }

    // The default value for an absent key, which is not added.
    const TValue& operator[](KeyView key) const {
        const TValue* stored = Find(key);
        return stored ? *stored : DefaultValue();
    }

    // Null for an absent key.
    const TValue* Find(KeyView key) const {
        const int slot = SlotOf(key);
        return slot < 0 ? nullptr : &_slots[slot].second;
    }
    TValue* Find(KeyView key) { return const_cast<TValue*>(std::as_const(*this).Find(key)); }

    std::optional<TValue> TryGetValue(KeyView key) const {
        const TValue* stored = Find(key);
        return stored ? std::optional<TValue>(*stored) : std::nullopt;
    }

    bool ContainsKey(KeyView key) const { return SlotOf(key) >= 0; }

    int Count() const { return _index.Count(); }

    // Throw std::out_of_range. The first read after a removal costs one pass over the entries.
    const TKey& Key(int index) const { return _slots[SlotAt(index)].first; }
    const TValue& At(int index) const { return _slots[SlotAt(index)].second; }
    TValue& At(int index) { return _slots[SlotAt(index)].second; }

    // Copies, in the order of positions.
    std::vector<TKey> KeyList() const { return Column(&value_type::first); }
    std::vector<TValue> ToList() const { return Column(&value_type::second); }

    // Equal pairs at equal positions.
    bool operator==(const ILDictionary& other) const
        requires std::equality_comparable<TValue>
    {
        return std::equal(begin(), end(), other.begin(), other.end());
    }

    // The names by which generic code knows a map.
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, static_cast<int>(_slots.size())}; }
    size_t size() const { return static_cast<size_t>(Count()); }
    bool empty() const { return Count() == 0; }
    bool contains(KeyView key) const { return ContainsKey(key); }
    void clear() { Clear(); }
    void insert_or_assign(TKey key, TValue value) { Set(std::move(key), std::move(value)); }

    // Stays good while keys are removed.
    class const_iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = ILDictionary::value_type;
        using difference_type = std::ptrdiff_t;
        using reference = const value_type&;
        using pointer = const value_type*;

        const_iterator() = default;
        const_iterator(const ILDictionary* owner, int slot) : _owner(owner), _slot(slot) { SkipGaps(); }

        reference operator*() const { return _owner->_slots[_slot]; }
        pointer operator->() const { return &**this; }
        const_iterator& operator++() { return *this = {_owner, _slot + 1}; }
        const_iterator operator++(int) { return std::exchange(*this, {_owner, _slot + 1}); }
        bool operator==(const const_iterator& other) const { return _slot == other._slot; }

    private:
        void SkipGaps() {
            while (_owner->_gaps && _owner->_gaps->IsFree(_slot)) ++_slot;
        }

        const ILDictionary* _owner = nullptr;
        int _slot = 0;
    };

private:
    using Hash = std::hash<std::remove_cvref_t<KeyView>>;

    static const TValue& DefaultValue() {
        static const TValue value{};
        return value;
    }

    template <class Pairs>
    void AddAll(const Pairs& pairs) {
        for (const auto& [key, value] : pairs) Add(key, value);
    }

    TValue& Insert(TKey key, TValue value) {
        const int slot = _gaps ? _gaps->Take() : static_cast<int>(_slots.size());
        if (!_gaps) _slots.emplace_back();
        if (_gaps && _gaps->Empty()) _gaps.reset();
        _index.Add(Hash()(key), slot);
        _slots[slot] = {std::move(key), std::move(value)};
        return _slots[slot].second;
    }

    int SlotOf(KeyView key) const {
        if constexpr (std::convertible_to<std::nullptr_t, TKey> && std::constructible_from<bool, TKey>) {
            if (!key) dictionary_detail::ThrowNullKey();
        }
        const int slot = _index.Find(Hash()(key), [&](int slot) { return _slots[slot].first == key; });
        if constexpr (requires { key.IsNone(); }) {  // as an object also is that was destroyed since it was added
            if (slot < 0 && key.IsNone()) dictionary_detail::ThrowNullKey();
        }
        return slot;
    }

    int SlotAt(int position) const {
        if (position < 0 || position >= Count()) dictionary_detail::ThrowBadPosition(position, Count());
        return _gaps ? _gaps->SlotAt(position) : position;
    }

    template <class T>
    std::vector<T> Column(T value_type::*member) const {
        std::vector<T> column;
        column.reserve(size());
        for (const value_type& entry : *this) column.push_back(entry.*member);
        return column;
    }

    dictionary_detail::SlotIndex _index;
    std::vector<value_type> _slots;
    std::unique_ptr<dictionary_detail::Gaps> _gaps;  // null while every slot is in use, as in most dictionaries
};

}  // namespace game
