#pragma once

#include "config/records/loading/Cells.h"
#include "config/tables/settings/SettingsBase.h"

#include <array>

namespace game {

// Reads typed values from the rows of a table of settings. No row has an empty value, so empty means missing.
class SettingReader {
public:
    explicit SettingReader(const RawSettings& rows) : _rows(rows) {}

    const std::string& Text(std::string_view key);

    // Throws when it is missing.
    const std::string& Required(std::string_view key);

    // The default also stands for a text that is no number.
    int Int(std::string_view key, int absent = -1) { return Number(key, absent); }
    int64_t Long(std::string_view key) { return Number<int64_t>(key, -1); }
    float Float(std::string_view key, float absent = 0) { return Number(key, absent); }

    // By the grammars of ParseCell, whose errors reach the caller.
    template <class T>
    void Read(std::string_view key, T& field, std::string_view separators) {
        field = ParseCell<T>(Text(key), separators);
    }
    template <class T>
    T Required(std::string_view key, std::string_view separators) {
        return ParseCell<T>(Required(key), separators);
    }

    // Throws when there are fewer.
    template <class T>
    std::vector<T> AtLeast(size_t count, std::string_view key, char separator) {
        std::vector<T> pieces = SplitAs<T>(Required(key), separator);
        if (pieces.size() < count) throw FormatError(fmt::format("it needs {} pieces", count));
        return pieces;
    }

    // These fill each field of a SETTING_GROUP from the key of its name.
    template <class Group>
    void Numbers(Group& group, typename Group::Field absent) {
        for (const auto& [key, field] : FieldsOf<Group>()) group.*field = Number(key, absent);
    }
    template <class Group>
    void NumbersOr(Group& group, const Group& defaults) {
        for (const auto& [key, field] : FieldsOf<Group>()) group.*field = Number(key, defaults.*field);
    }
    template <class Group>
    void Cells(Group& group, std::string_view separators = {}) {
        for (const auto& [key, field] : FieldsOf<Group>()) Read(key, group.*field, separators);
    }
    template <class Group, class Parser>
    void Parsed(Group& group, Parser parse) {
        for (const auto& [key, field] : FieldsOf<Group>()) group.*field = parse(Text(key));
    }

    // The one to blame for a failure.
    const std::string& LastKey() const { return _lastKey; }

private:
    template <class T>
    T Number(std::string_view key, T absent) {
        return TryParse<T>(Text(key)).value_or(absent);
    }

    template <class Group>
    static constexpr auto FieldsOf() {
        return []<template <class...> class List, class... Fields>(List<Fields...>) {
            return std::array{std::pair(Fields::name, Fields::pointer)...};
        }(boost::describe::describe_members<Group, boost::describe::mod_public>());
    }

    const RawSettings& _rows;
    std::string _lastKey;
};

}  // namespace game
