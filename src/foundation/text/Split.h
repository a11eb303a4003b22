#pragma once

// Takes apart the compound texts of table cells: "1|2|3", "1:20|2:35". Any thread.
//
// Parts keep their order, are not trimmed, and may be empty: "a||b" has three and "a|" two. The empty text has none.

#include "foundation/text/Parse.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// The parts of a text without copies: `for (std::string_view part : Parts(text, '|'))`. The text must outlive it.
class Parts {
public:
    Parts(std::string_view text, char16_t separator) : _rest(text), _separator(separator), _done(text.empty()) {
        FindEnd();
    }

    // How many parts are left, the current one included.
    size_t Count() const {
        if (_done) return 0;
        return IsOneByte() ? std::ranges::count(_rest, static_cast<char>(_separator)) + 1 : CountByWalking();
    }

    // It is its own iterator.
    Parts begin() const { return *this; }
    std::default_sentinel_t end() const { return {}; }
    bool operator==(std::default_sentinel_t) const { return _done; }
    std::string_view operator*() const { return {_rest.data(), _length}; }
    Parts& operator++() {
        _done = _length == _rest.size();
        _rest.remove_prefix(_done ? _length : _length + SeparatorSize());
        FindEnd();
        return *this;
    }

private:
    // The separator is a UTF-16 unit, the text UTF-8.
    bool IsOneByte() const { return _separator < 0x80; }
    size_t SeparatorSize() const { return IsOneByte() ? 1 : _separator < 0x800 ? 2 : 3; }
    static size_t FindWide(std::string_view text, char16_t separator);  // the text's size when it isn't there
    size_t CountByWalking() const {
        size_t count = 0;
        for (Parts rest = *this; !rest._done; ++rest) ++count;
        return count;
    }

    // Parts are a few characters long, too short for memchr to earn its call.
    void FindEnd() {
        if (!IsOneByte()) [[unlikely]] {
            _length = FindWide(_rest, _separator);
            return;
        }
        size_t length = 0;
        while (length < _rest.size() && _rest[length] != static_cast<char>(_separator)) ++length;
        _length = length;
    }

    std::string_view _rest;  // from the current part on
    size_t _length = 0;      // of the current part
    char16_t _separator;
    bool _done;
};

// Each part read by Parse<T>, whose errors reach the caller: "1|2|" fails on its empty last part.
template <class T>
std::vector<T> SplitAs(std::string_view text, char16_t separator) {
    const Parts parts(text, separator);
    std::vector<T> values;
    values.reserve(parts.Count());
    for (const std::string_view part : parts) values.push_back(Parse<T>(part));
    return values;
}

std::vector<std::string> Split(std::string_view text, char16_t separator);

// Two levels: "1:2||3" gives {1, 2}, {} and {3}.
template <class T>
std::vector<std::vector<T>> SplitRows(std::string_view text, char16_t betweenRows, char16_t betweenFields) {
    const Parts parts(text, betweenRows);
    std::vector<std::vector<T>> rows;
    rows.reserve(parts.Count());
    for (const std::string_view part : parts) rows.push_back(SplitAs<T>(part, betweenFields));
    return rows;
}

namespace detail {

Parts TrimmedParts(std::string_view text, char16_t separator);
[[noreturn]] void ThrowDuplicateKey(std::string_view text);

// Where the key's value stands, and whether the key had to be added.
template <class Map>
std::pair<typename Map::mapped_type*, bool> SlotOf(Map& map, typename Map::key_type key) {
    if constexpr (requires { map.GetOrAdd(key); }) {
        const bool added = !map.ContainsKey(key);
        return {&map.GetOrAdd(key), added};
    } else {
        const auto [entry, added] = map.try_emplace(std::move(key));
        return {&entry->second, added};
    }
}

}  // namespace detail

// Calls take(Key, Mapped) for each pair of "1:20|2:35". The text is trimmed as a whole; a part with fewer than two
// fields is skipped, and fields after the second are ignored. Keys and values are read by Parse, the key first.
template <class Key, class Mapped, class Take>
void ForEachPair(std::string_view text, char16_t betweenPairs, char16_t insidePair, Take&& take) {
    for (const std::string_view pair : detail::TrimmedParts(text, betweenPairs)) {
        Parts fields(pair, insidePair);
        const std::string_view keyText = *fields;
        if (++fields == fields.end()) continue;
        Key key = Parse<Key>(keyText);
        take(std::move(key), Parse<Mapped>(*fields));
    }
}

enum class RepeatedKey {
    Throws,  // std::invalid_argument
    FirstWins,
    LastWins,
};

// Puts the pairs of ForEachPair into an ILDictionary or a map with the standard interface. Those before a failure stay.
template <class Map>
void AddPairs(Map& map, std::string_view text, char16_t betweenPairs, char16_t insidePair, RepeatedKey rule) {
    using Key = typename Map::key_type;
    using Mapped = typename Map::mapped_type;
    ForEachPair<Key, Mapped>(text, betweenPairs, insidePair, [&](Key key, Mapped value) {
        const auto [slot, added] = detail::SlotOf(map, std::move(key));
        if (!added && rule == RepeatedKey::Throws) detail::ThrowDuplicateKey(text);
        if (added || rule == RepeatedKey::LastWins) *slot = std::move(value);
    });
}

template <class Map>
Map ParsePairs(std::string_view text, char16_t betweenPairs, char16_t insidePair,
               RepeatedKey rule = RepeatedKey::Throws) {
    Map map;
    AddPairs(map, text, betweenPairs, insidePair, rule);
    return map;
}

}  // namespace game
