/*
 * Looks a key up in a map of mixed values and converts what it finds to the type asked for. The
 * int, float and bool getters share Read, which parses texts and takes other kinds through a
 * double. GetStringValue instead fetches the value or the default with GetObjectValue and turns
 * either into text.
 */
#include "foundation/helpers/CollectionExtensions.h"

#include "engine/core/Log.h"
#include "foundation/geometry/RoundChecked.h"
#include "foundation/text/Format.h"

namespace game {
namespace {

using engine::ValueKind;

double ToNumber(const Value& value) {
    switch (value.Kind()) {
        case ValueKind::None: return 0;
        case ValueKind::Bool: return value.As<bool>();
        case ValueKind::Int32: return value.As<int32_t>();
        // A double is exact only up to 2^53, but an int read rejects such large values anyway.
        case ValueKind::Int64: return static_cast<double>(value.As<int64_t>());
        case ValueKind::Float: return value.As<float>();
        default: return value.As<double>();
    }
}

std::string ToText(const Value& value) {
    switch (value.Kind()) {
        case ValueKind::Float: return FormatNumber(value.As<float>());
        case ValueKind::Double: return FormatNumber(value.As<double>());
        default: return value.ToText();
    }
}

template <class T>
T Read(const engine::Map& dic, std::string_view key, T defaultValue) {
    const Value* value = dic.Find(key);
    if (!value) return defaultValue;
    // A text that is there goes to the parser even when it is empty; the default doesn't step in.
    if (const auto* text = value->If<std::string>()) return Parse<T>(*text);
    if constexpr (std::same_as<T, int>) {
        // 2.5 gives 2 and 3.5 gives 4, while 3000000000 throws.
        return RoundChecked(ToNumber(*value));
    } else {
        // For bool, whatever isn't zero is true, so 0.4 is true although it would round to 0.
        return static_cast<T>(ToNumber(*value));
    }
}

}  // namespace

int CollectionExtensions::GetIntValue(const engine::Map& dic, std::string_view key, int defaultValue) {
    return Read(dic, key, defaultValue);
}

float CollectionExtensions::GetFloatValue(const engine::Map& dic, std::string_view key, float defaultValue) {
    return Read(dic, key, defaultValue);
}

bool CollectionExtensions::GetBoolValue(const engine::Map& dic, std::string_view key, bool defaultValue) {
    return Read(dic, key, defaultValue);
}

std::string CollectionExtensions::GetStringValue(const engine::Map& dic, std::string_view key,
                                                 std::string_view defaultValue) {
    return ToText(GetObjectValue(dic, key, defaultValue));
}

Value CollectionExtensions::GetObjectValue(const engine::Map& dic, std::string_view key, const Value& defaultValue) {
    const Value* value = dic.Find(key);
    // Only a null pointer means absent, so a stored none is returned as none and not replaced by
    // the default.
    return value ? *value : defaultValue;
}

void CollectionExtensions::LogMissingKey(std::string_view dicName, const Value& key) {
    engine::Log::Error(Format("Dictionary {0} don't have key: {1}", dicName, ToText(key)));
}

}  // namespace game
