#include "foundation/helpers/CommonUtil.h"

#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "foundation/helpers/CollectionExtensions.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::Map;
using Text = std::string_view;

const std::string* FindText(const Map& properties, Text name) {
    const Value* value = properties.Find(name);
    return value ? value->If<std::string>() : nullptr;
}

// Empty, which parses as nothing, when there is no such text.
Text TextOf(const Map& properties, Text name) {
    const std::string* text = FindText(properties, name);
    return text ? Text(*text) : Text();
}

// By way of a text, so that there is one range check.
template <class T>
T ToInteger(const Value& value) {
    if (const auto* flag = value.If<bool>()) return *flag;
    if (const auto* number = value.If<double>()) return Parse<T>(fmt::format("{:.0f}", *number));
    return Parse<T>(value.ToText());
}

template <class Vector, size_t count>
Vector SplitToVector(Text text, char16_t separator) {
    Parts parts(text, separator);
    if (parts.Count() != count) return {};
    std::array<float, count> fields;
    for (float& field : fields) {
        field = Parse<float>(*parts);
        ++parts;
    }
    return std::apply([](auto... field) { return Vector{field...}; }, fields);
}

// Parts of 100 and more run into their neighbours; stored and published numbers are made that way.
int VersionNumber(const std::vector<int>& parts) {
    return static_cast<int>(int64_t{parts[0]} * 10000 + int64_t{parts[1]} * 100 + parts[2]);
}

}  // namespace

std::optional<std::string> CommonUtil::GetStringValue(const Map& properties, Text name) {
    const std::string* text = FindText(properties, name);
    return text ? std::optional(*text) : std::nullopt;
}

int CommonUtil::GetIntValue(const Map& properties, Text name, int defaultVal) {
    return GetIntValue(TextOf(properties, name), defaultVal);
}

int CommonUtil::GetIntValue(const Map& properties, Text name, int minVal, int maxVal, int defaultVal) {
    return engine::Clamp(GetIntValue(properties, name, defaultVal), minVal, maxVal);
}

int CommonUtil::GetIntValue(Text rawVal, int defaultVal) {
    return TryParse<int>(rawVal).value_or(defaultVal);
}

uint8_t CommonUtil::GetByteValue(const Map& properties, Text name) {
    return TryParse<uint8_t>(TextOf(properties, name)).value_or(0);
}

int CommonUtil::GetShortValue(const Map& properties, Text name) {
    return TryParse<int16_t>(TextOf(properties, name)).value_or(-1);
}

int64_t CommonUtil::GetLongValue(const Map& properties, Text name) {
    return GetLongValue(TextOf(properties, name));
}

int64_t CommonUtil::GetLongValue(Text rawVal) {
    return TryParse<int64_t>(rawVal).value_or(-1);
}

double CommonUtil::GetDoubleValue(const Map& properties, Text name) {
    return TryParse<double>(TextOf(properties, name)).value_or(0);
}

float CommonUtil::GetFloatValue(const Map& properties, Text name, float defaultVal) {
    return GetFloatValue(TextOf(properties, name), defaultVal);
}

float CommonUtil::GetFloatValue(Text rawVal, float defaultVal) {
    return TryParse<float>(rawVal).value_or(defaultVal);
}

float CommonUtil::GetPercentToFloatValue(const Map& properties, Text name, float defaultVal) {
    Text text = TextOf(properties, name);
    text.remove_prefix(std::min(text.find_first_not_of("% "), text.size()));
    const std::optional<float> percent = TryParse<float>(text.substr(0, text.find_last_not_of("% ") + 1));
    return percent ? *percent / 100 : defaultVal;
}

bool CommonUtil::GetBoolValue(const Map& properties, Text name, bool defaultVal) {
    return GetBoolValue(TextOf(properties, name), defaultVal);
}

bool CommonUtil::GetBoolValue(Text val, bool defaultVal) {
    return TryParse<bool>(engine::Trim(val)).value_or(defaultVal);
}

bool CommonUtil::IsNumeric(Text str) {
    return TryParse<double>(str).has_value();
}

template <class T>
std::optional<T> CommonUtil::ReadValue(const Map& jo, Text key) {
    const Value* member = jo.Find(key);
    if (!member) return std::nullopt;
    const bool isContainer = member->Kind() == engine::ValueKind::List || member->Kind() == engine::ValueKind::Map;
    const bool isPlain = std::integral<T> || std::same_as<T, std::string>;
    if ((isContainer && isPlain) || (member->IsNone() && std::integral<T>)) member->ThrowIsNot(typeid(T));

    if constexpr (std::same_as<T, bool>) {
        return CollectionExtensions::GetBoolValue(jo, key, false);
    } else if constexpr (std::integral<T>) {
        return ToInteger<T>(*member);
    } else if constexpr (std::same_as<T, std::string>) {
        return CollectionExtensions::GetStringValue(jo, key, {});
    } else {
        return member->As<T>();
    }
}

template std::optional<bool> CommonUtil::ReadValue(const Map&, Text);
template std::optional<int32_t> CommonUtil::ReadValue(const Map&, Text);
template std::optional<int64_t> CommonUtil::ReadValue(const Map&, Text);
template std::optional<uint32_t> CommonUtil::ReadValue(const Map&, Text);
template std::optional<std::string> CommonUtil::ReadValue(const Map&, Text);
template std::optional<Ref<engine::List>> CommonUtil::ReadValue(const Map&, Text);
template std::optional<Ref<Map>> CommonUtil::ReadValue(const Map&, Text);
template std::optional<Value> CommonUtil::ReadValue(const Map&, Text);

bool CommonUtil::HasValue(const Map& jo, Text key) {
    return jo.Find(key) != nullptr;
}

std::vector<uint8_t> CommonUtil::SplitStringToByteArray(Text text, char16_t separator) {
    return SplitAs<uint8_t>(text, separator);
}

std::vector<int> CommonUtil::SplitStringToIntArray(Text text, char16_t separator) {
    return SplitAs<int>(text, separator);
}

std::vector<int64_t> CommonUtil::SplitStringToLongArray(Text text, char16_t separator) {
    return SplitAs<int64_t>(text, separator);
}

std::vector<float> CommonUtil::SplitStringToFloatArray(Text text, char16_t separator) {
    return SplitAs<float>(text, separator);
}

std::set<int> CommonUtil::SplitStringToIntSet(Text text, char16_t separator) {
    const std::vector<int> values = SplitAs<int>(text, separator);
    return {values.begin(), values.end()};
}

Vector2 CommonUtil::SplitStringToVector2(Text text, char16_t separator) {
    return SplitToVector<Vector2, 2>(text, separator);
}

Vector3 CommonUtil::SplitStringToVector3(Text text, char16_t separator) {
    return SplitToVector<Vector3, 3>(text, separator);
}

Vector4 CommonUtil::SplitStringToVector4(Text text, char16_t separator) {
    return SplitToVector<Vector4, 4>(text, separator);
}

std::vector<std::vector<std::string>> CommonUtil::ParseAttributeToList(Text text, char16_t betweenItems,
                                                                       char16_t insideItem) {
    auto items = SplitRows<std::string>(text, betweenItems, insideItem);
    std::erase_if(items, [](const auto& fields) { return fields.empty(); });
    return items;
}

void CommonUtil::ParseAttributeToList(Text text, char16_t betweenItems, char16_t insideItem,
                                      std::vector<std::vector<int>>& list) {
    for (const Text item : Parts(text, betweenItems)) list.push_back(SplitAs<int>(item, insideItem));
}

std::vector<std::vector<int>> CommonUtil::StrToIntTwoArr(Text str) {
    return SplitRows<int>(str, lineSeparator, colonseparator);
}

std::vector<std::vector<float>> CommonUtil::StrToFloatTwoArr(Text str) {
    return SplitRows<float>(str, lineSeparator, colonseparator);
}

std::vector<std::vector<std::string>> CommonUtil::StrToStringTwoArr(Text str) {
    return SplitRows<std::string>(str, lineSeparator, colonseparator);
}

std::vector<int> CommonUtil::StrToIntOneArr(Text str, char16_t key) {
    return SplitAs<int>(str, key);
}

std::vector<float> CommonUtil::StrToFloatOneArr(Text str) {
    return SplitAs<float>(str, lineSeparator);
}

std::vector<std::string> CommonUtil::StrToStringOneArr(Text str) {
    return Split(str, lineSeparator);
}

std::vector<int> CommonUtil::ConvertStrArr2IntArr(std::span<const std::string> texts) {
    std::vector<int> values;
    for (const std::string& text : texts) values.push_back(Parse<int>(text));
    return values;
}

std::vector<float> CommonUtil::ConvertStrArr2FloatArr(std::span<const std::string> texts, float forEmpty) {
    std::vector<float> values;
    for (const std::string& text : texts) values.push_back(text.empty() ? forEmpty : Parse<float>(text));
    return values;
}

ILDictionary<std::string, std::string> CommonUtil::ParseToDictionary(Text text, char16_t betweenPairs,
                                                                     char16_t insidePair) {
    return ParsePairs<ILDictionary<std::string, std::string>>(text, betweenPairs, insidePair);
}

void CommonUtil::ParseToDictionary(const engine::TypeArgument& keyType, Text text, char16_t betweenPairs,
                                   char16_t insidePair, ILDictionary<Value, int>& dict) {
    const auto fill = [&](auto parsed) {
        dict.Clear();
        const auto take = [&] {
            for (const auto& [key, value] : parsed) dict.Add(key, value);
        };
        try {
            ParseToDictionary(text, betweenPairs, insidePair, parsed);
        } catch (...) {
            take();
            throw;
        }
        take();
    };
    if (keyType.name == "int") return fill(ILDictionary<int, int>());
    if (keyType.name == "string") return fill(ILDictionary<std::string, int>());
    throw std::invalid_argument("the keys are int or string, not " + keyType.name);
}

void CommonUtil::ParseToILDictionary2(Text text, char16_t betweenPairs, char16_t insidePair,
                                      ILDictionary<int, int>& dict) {
    ParseToILDictionary(text, betweenPairs, insidePair, dict);
}

int CommonUtil::ParseApkVersionToNumber(Text version) {
    if (version.find('.') == Text::npos) return INT32_MAX;
    const std::vector<int> parts = SplitAs<int>(version, '.');
    return parts.size() == 3 ? VersionNumber(parts) : INT32_MAX;
}

int CommonUtil::GetAppVersionNumber(Text version) {
    if (Parts(version, '.').Count() != 3) return 0;
    try {
        return VersionNumber(SplitAs<int>(version, '.'));
    } catch (const std::runtime_error& error) {
        engine::Log::Exception(error);
        return 0;
    }
}

int CommonUtil::GetNumFromStringEnd(Text str, char divider) {
    const size_t place = str.find(divider);
    return place == Text::npos || place + 1 == str.size() ? 0 : Parse<int>(str.substr(place + 1));
}

Vector2Int CommonUtil::GetVector2IntSize(Text size) {
    if (size.empty()) return {1, 1};
    Parts parts(size, '|');
    const int width = Parse<int>(*parts);
    if (++parts == parts.end()) throw std::out_of_range(fmt::format("the size '{}' has no height", size));
    return {width, Parse<int>(*parts)};
}

std::vector<Vector2Int> CommonUtil::GetVector2IntArrBySize(Text size) {
    if (size.empty()) return {};
    const auto [width, height] = GetVector2IntSize(size);
    const int64_t count = int64_t{width} * height;
    if (count < 0 || count > mostFootprintCells)
        throw std::overflow_error(fmt::format("'{}' is no size of a footprint", size));

    std::vector<Vector2Int> cells;
    for (int y = 0; y < height && width > 0; ++y) {
        for (int x = 0; x < width; ++x) cells.push_back({x, y});
    }
    return cells;
}

}  // namespace game
