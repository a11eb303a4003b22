#pragma once

#include "foundation/Engine.h"

#include <optional>

namespace game {

// Fills texts with the members of a row, a record, or an object of a listed type or of the scripts: "{$level}",
// "{$rewards[0].count:F1}". Members are its public fields and its const functions without parameters; those of a Map
// are its entries. Meant for occasional texts.
class ConfigUtil {
public:
    // A placeholder without a value stays as it is. Throws as GetFormatValue does.
    static std::string Format(const Value& object, std::string_view content);

    // Nothing for a member that is missing, is none, or can't be read.
    static std::optional<std::string> GetFieldValue(const Value& object, std::string_view name);
    static std::optional<std::string> GetListFieldMemberValue(const Value& object, std::string_view listField,
                                                              int index, std::string_view member);

    // As Value::As reads it: for a missing member null where T can be that, and else a ValueError.
    template <class T>
    static T GetFieldValue(const Value& object, std::string_view name) {
        return GetMember(object, name).As<T>();
    }
    static Value GetMember(const Value& object, std::string_view name);

    // "F1" gives 3.1, "P1" and "%1" give 12.5%; without digits there are two decimals. Any other format leaves the
    // value as it is. Throws FormatError when the value has to be a number and isn't.
    static std::string GetFormatValue(std::string_view value, std::string_view format);

    // All three write at the level Verbose.
    static void Log(std::string_view text);
    static void LogWarning(std::string_view text) { Log(text); }
    static void LogError(std::string_view text) { Log(text); }

    static void RemoveAsset(std::string_view) {}  // it holds none

private:
    BOOST_DESCRIBE_CLASS(ConfigUtil, (),
                         (Format, (std::optional<std::string>(const Value&, std::string_view))GetFieldValue,
                          GetListFieldMemberValue, GetMember, GetFormatValue, Log, LogWarning, LogError, RemoveAsset),
                         (), ())
};

}  // namespace game
