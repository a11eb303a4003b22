#pragma once

// The grammars of table cells. The type says what a text is taken apart into, and `separators` where, outermost first:
//
//   text, number                "12"             strictly: what is no number throws
//   enumeration                 "3"              its number, unchecked
//   bool                        "1"              true when the number is 1
//   vector, set                 "1|2|3"          an item per part; an empty text has none, "1||3" has three
//   pair, described struct      "7:500"          a field per part; too few throw, more are ignored
//   map, dictionary, index      "1:20|2:35"      two separators; a part without a value is skipped; a key that is
//                                                there is treated as the type's Add does, and replaced in a std::map
//   optional                                     nothing for an empty text
//
// They nest: ParseCell<std::vector<std::pair<std::string, int>>>("a|1,b|2", ",|").

#include "config/files/MetaRow.h"
#include "foundation/text/Split.h"

#include <boost/mp11/algorithm.hpp>

namespace game {

inline constexpr std::string_view usualSeparators = "|:";

template <class T>
T ParseCell(std::string_view text, std::string_view separators = usualSeparators);

namespace cell_detail {

[[noreturn]] void ThrowTooFewFields(std::string_view text);

// Throws std::logic_error when the type has more levels than there are separators.
char TakeSeparator(std::string_view& separators);

template <class T>
T ParseMap(std::string_view text, std::string_view separators) {
    const char between = TakeSeparator(separators);
    const char inside = TakeSeparator(separators);
    T map;
    ForEachPair<std::string, std::string>(text, between, inside, [&](const auto& keyText, const auto& valueText) {
        auto key = ParseCell<typename T::key_type>(keyText, separators);
        auto value = ParseCell<typename T::mapped_type>(valueText, separators);
        if constexpr (requires { map.Add(key, value); }) {
            map.Add(std::move(key), std::move(value));
        } else {
            map.insert_or_assign(std::move(key), std::move(value));
        }
    });
    return map;
}

template <class T>
T ParseList(std::string_view text, std::string_view separators) {
    const Parts parts(text, TakeSeparator(separators));
    T list;
    if constexpr (requires { list.capacity(); }) {
        list.reserve(parts.Count());
        for (const std::string_view part : parts) list.push_back(ParseCell<typename T::value_type>(part, separators));
    } else {
        for (const std::string_view part : parts) list.insert(ParseCell<typename T::value_type>(part, separators));
    }
    return list;
}

template <class T>
T ParseFields(std::string_view text, std::string_view separators) {
    Parts parts(text, TakeSeparator(separators));
    const auto take = [&]<class Field>(Field& field) {
        if (parts == parts.end()) ThrowTooFewFields(text);
        field = ParseCell<Field>(*parts, separators);
        ++parts;
    };
    T whole{};
    if constexpr (requires { typename T::first_type; }) {
        take(whole.first);
        take(whole.second);
    } else {
        using Fields = boost::describe::describe_members<T, boost::describe::mod_public>;
        boost::mp11::mp_for_each<Fields>([&](auto field) { take(whole.*field.pointer); });
    }
    return whole;
}

}  // namespace cell_detail

// Throws FormatError or std::overflow_error.
template <class T>
T ParseCell(std::string_view text, [[maybe_unused]] std::string_view separators) {
    if constexpr (std::same_as<T, bool>) {
        return Parse<int>(text) == 1;
    } else if constexpr (std::is_enum_v<T>) {
        return static_cast<T>(Parse<int>(text));
    } else if constexpr (std::is_arithmetic_v<T> || std::same_as<T, std::string>) {
        return Parse<T>(text);
    } else if constexpr (requires(T optional) { optional.has_value(); }) {
        return text.empty() ? T() : T(ParseCell<typename T::value_type>(text, separators));
    } else if constexpr (requires { typename T::mapped_type; }) {
        return cell_detail::ParseMap<T>(text, separators);
    } else if constexpr (requires { typename T::iterator; }) {
        return cell_detail::ParseList<T>(text, separators);
    } else {
        return cell_detail::ParseFields<T>(text, separators);
    }
}

// Nothing where ParseCell would throw.
template <class T>
std::optional<T> TryParseCell(std::string_view text, std::string_view separators = usualSeparators) {
    try {
        return ParseCell<T>(text, separators);
    } catch (const std::runtime_error&) {
        return std::nullopt;
    }
}

template <class Number>
Number ParseOrZero(std::string_view text) {
    return TryParse<Number>(text).value_or(0);
}

// "id|amount". An amount that is no number counts as 0; a missing one throws.
template <class Number>
std::pair<std::string, Number> ParseIdAndAmount(std::string_view text) {
    auto [id, amount] = ParseCell<std::pair<std::string, std::string>>(text);
    return {std::move(id), ParseOrZero<Number>(amount)};
}

// The first two numbers; nothing when there are fewer. What is no number throws, wherever it stands.
template <class Number>
std::optional<std::pair<Number, Number>> ParseLeadingPair(std::string_view text, char separator) {
    const std::vector<Number> numbers = SplitAs<Number>(text, separator);
    return numbers.size() >= 2 ? std::optional(std::pair(numbers[0], numbers[1])) : std::nullopt;
}

// Nothing for another count of numbers than two. What is no number throws all the same.
template <class Number>
std::optional<std::pair<Number, Number>> ParseExactPair(std::string_view text, char separator) {
    const auto pair = ParseLeadingPair<Number>(text, separator);
    return Parts(text, separator).Count() == 2 ? pair : std::nullopt;
}

// A list without the items that don't parse.
template <class Item>
std::vector<Item> ParseGoodItems(std::string_view text, std::string_view separators = usualSeparators) {
    std::vector<Item> items;
    for (const std::string_view part : Parts(text, cell_detail::TakeSeparator(separators))) {
        if (auto item = TryParseCell<Item>(part, separators)) items.push_back(std::move(*item));
    }
    return items;
}

// Fills the field from the column, and leaves it alone when the cell is absent or empty. Single numbers are read by
// the row's own rules, and cut to the field's width where that is below 32 bits; all else by ParseCell.
template <class T>
void ReadCell(const MetaRow& row, std::string_view column, T& field,
              [[maybe_unused]] std::string_view separators = usualSeparators) {
    if constexpr (std::same_as<T, std::string>) {
        field = row.ReadString(column, field);
    } else if constexpr (std::same_as<T, bool>) {
        field = row.ReadInt(column, field) == 1;
    } else if constexpr (std::same_as<T, float>) {
        field = row.ReadFloat(column, field);
    } else if constexpr (std::same_as<T, double>) {
        field = row.ReadDouble(column, field);
    } else if constexpr (std::same_as<T, int64_t>) {
        field = row.ReadLong(column, field);
    } else if constexpr (std::integral<T> || std::is_enum_v<T>) {
        field = static_cast<T>(row.ReadInt(column, static_cast<int>(field)));
    } else {
        if (const std::string text = row.ReadString(column); !text.empty()) field = ParseCell<T>(text, separators);
    }
}

// For numbers that are scaled as they are read, such as seconds to milliseconds.
template <std::signed_integral Number>
Number WrappingProduct(Number number, int factor) {
    return static_cast<Number>(static_cast<uint64_t>(number) * static_cast<uint64_t>(factor));
}

// Replaces each language key by its text.
void Translate(std::string& key);
template <class... More>
void Translate(std::string& key, More&... more) {
    Translate(key);
    Translate(more...);
}

}  // namespace game
