#include "config/ConfigUtil.h"

#include "engine/core/types/TypeInfo.h"
#include "engine/script/Members.h"
#include "engine/text/Text.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/NumberText.h"

#include <fmt/format.h>

namespace game {
namespace {

enum class Reach { Fields, FieldsAndGetters };

Value ReadMember(const Value& object, std::string_view name, Reach reach) try {
    if (const auto* map = object.If<engine::Map>()) {
        const Value* entry = map->Find(name);
        return entry ? *entry : Value();
    }
    if (auto* scripted = object.If<Object>()) {
        const Value member = engine::ScriptMemberOf(*scripted, name, reach == Reach::Fields);
        if (!member.IsNone()) return member;
    }
    const engine::TypeInfo* type = engine::TypeOf(object);
    if (!type) return {};
    void* address = type->AddressOf(object);
    if (const auto* field = type->FindField(name); field && field->isPublic) return type->Get(address, *field);

    const auto* getter = reach == Reach::FieldsAndGetters ? type->FindMethod(name, 0) : nullptr;
    return getter && getter->isPublic && getter->isConst ? type->Call(address, *getter, {}) : Value();
} catch (const std::exception&) {
    return {};
}

// These two take what they give off the front of the text.
std::string_view TakeDigits(std::string_view& text) {
    const std::string_view digits = text.substr(0, text.find_first_not_of("0123456789"));
    text.remove_prefix(digits.size());
    return digits;
}

bool Take(std::string_view& text, std::string_view start) {
    if (!text.starts_with(start)) return false;
    text.remove_prefix(start.size());
    return true;
}

std::string_view LeadingWord(std::string_view text) {
    size_t end = 0;
    for (size_t next = 0; next < text.size(); end = next) {
        const char32_t character = engine::NextCodePoint(text, next);
        if (character != '_' && !engine::IsLetterOrDigit(character)) break;
    }
    return text.substr(0, end);
}

// "level", or "rewards[0].count", where the list's name is the longest that fits.
std::optional<std::string> ValueAt(const Value& object, std::string_view path) {
    for (size_t open = path.rfind('['); open != path.npos && open > 0; open = path.rfind('[', open - 1)) {
        std::string_view rest = path.substr(open + 1);
        const auto index = TryParse<int>(TakeDigits(rest));
        if (!index || !Take(rest, "].") || LeadingWord(rest).empty()) continue;
        return ConfigUtil::GetListFieldMemberValue(object, path.substr(0, open), *index, LeadingWord(rest));
    }
    return ConfigUtil::GetFieldValue(object, path);
}

constexpr int mostDecimals = 999;

// Of "2" and "2,10"; nothing for any other form.
std::optional<int> DecimalsOf(std::string_view format) {
    const std::string_view digits = TakeDigits(format);
    if (Take(format, ",") && TakeDigits(format).empty()) return std::nullopt;
    if (!format.empty()) return std::nullopt;
    const std::optional<int> decimals = digits.empty() ? 2 : TryParse<int>(digits);
    return decimals <= mostDecimals ? decimals : std::nullopt;
}

}  // namespace

std::string ConfigUtil::Format(const Value& object, std::string_view content) {
    std::string filled(content);
    size_t close = 0;
    for (size_t open = content.find("{$"); open != content.npos; open = content.find("{$", close)) {
        close = content.find('}', open);
        if (close == content.npos) break;

        const std::string_view inner = content.substr(open + 2, close - open - 2);
        const size_t colon = inner.find(':');
        if (const auto value = ValueAt(object, inner.substr(0, colon))) {
            const std::string text = colon == inner.npos ? *value : GetFormatValue(*value, inner.substr(colon + 1));
            filled = engine::ReplaceAll(filled, content.substr(open, close + 1 - open), text);
        }
    }
    return filled;
}

std::optional<std::string> ConfigUtil::GetFieldValue(const Value& object, std::string_view name) {
    const Value member = GetMember(object, name);
    return member.IsNone() ? std::nullopt : std::optional(member.ToText());
}

std::optional<std::string> ConfigUtil::GetListFieldMemberValue(const Value& object, std::string_view listField,
                                                               int index, std::string_view member) {
    const Value field = ReadMember(object, listField, Reach::Fields);
    const auto* list = field.If<engine::List>();
    if (!list || index < 0 || index >= std::ssize(list->items)) return std::nullopt;
    return GetFieldValue(list->items[index], member);
}

Value ConfigUtil::GetMember(const Value& object, std::string_view name) {
    return ReadMember(object, name, Reach::FieldsAndGetters);
}

std::string ConfigUtil::GetFormatValue(std::string_view value, std::string_view format) {
    const bool isFixed = Take(format, "f") || Take(format, "F");
    const bool isPercent = !isFixed && (Take(format, "p") || Take(format, "P") || Take(format, "%"));
    const auto decimals = DecimalsOf(format);
    if (!decimals || !(isFixed || isPercent)) return std::string(value);

    const double number = Parse<double>(value);
    return isFixed ? FormatFixed(number, *decimals) : FormatFixed(number * 100, *decimals) + "%";
}

void ConfigUtil::Log(std::string_view text) {
    OutputLogger::Log(text);
}

}  // namespace game
