#include "config/Language.h"

#include "collections/ILDictionary.h"
#include "collections/ResetAtEnd.h"
#include "config/PlatformManager.h"
#include "config/files/ConfigFormatter.h"
#include "engine/core/Log.h"
#include "engine/device/Prefs.h"
#include "engine/text/Text.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/text/Format.h"
#include "foundation/text/SharedText.h"
#include "foundation/text/Split.h"

#include <fmt/format.h>

#include <shared_mutex>

namespace game {
namespace {

constexpr std::string_view english = "English";
constexpr std::string_view preference = "Language";

std::string Translate(std::string_view key, std::optional<std::string_view> argument) {
    return argument ? Language::GetContent(key, *argument) : Language::GetContent(key);
}
[[maybe_unused]] const bool translatesForCommonUtil = (CommonUtil::translate = Translate);

constexpr std::pair<std::string_view, std::string_view> translationCodes[] = {
    {"Afrikaans", "af"},
    {"Arabic", "ar"},
    {"Bulgarian", "bg"},
    {"Basque", "es"},
    {"Catalan", "ca"},
    {"Czech", "cs"},
    {"Danish", "da"},
    {"German", "de"},
    {"Greek", "el"},
    {"English", "en"},
    {"Spanish", "es"},
    {"Estonian", "et"},
    {"Finnish", "fi"},
    {"French", "fr"},
    {"Hebrew", "he"},
    {"Hungarian", "hu"},
    {"Indonesian", "id"},
    {"Italian", "it"},
    {"Japanese", "ja"},
    {"Korean", "ko"},
    {"Lithuanian", "lt"},
    {"Latvian", "lv"},
    {"Norwegian", "nb"},
    {"Dutch", "nl"},
    {"Polish", "pl"},
    {"Portuguese", "pt"},
    {"Romanian", "ro"},
    {"Russian", "ru"},
    {"Slovak", "sk"},
    {"Slovenian", "sl"},
    {"Swedish", "sv"},
    {"Thai", "th"},
    {"Turkish", "tr"},
    {"Ukrainian", "uk"},
    {"Vietnamese", "vi"},
    {"ChineseSimplified", "zh-CN"},
    {"ChineseTraditional", "zh-Hant"},
    {"Chinese", "zh-CN"},
};

SharedText current{std::string(english)};

std::shared_mutex textsMutex;  // guards the two below
Language::Texts currentTexts;
uint64_t currentEdition = 0;  // without texts it is 0, and odd for those of a file

uint64_t EditionOf(ByteSpan file, std::string_view language) {
    const std::hash<std::string_view> hash;
    return (hash(engine::AsText(file)) * 31 + hash(language)) | 1;
}

void Replace(Language::Texts texts, uint64_t edition) {
    const std::lock_guard lock(textsMutex);
    std::swap(currentTexts, texts);
    currentEdition = edition;
}

// False, and nothing has changed, when the file has neither the current language nor English.
bool Take(ByteSpan file) {
    const std::string language = Language::currentLanguage();
    const uint64_t edition = EditionOf(file, language);
    if (edition == Language::Edition()) return true;
    std::optional<Language::Texts> texts = ConfigFormatter::DeserializeLocale(file, language, english);
    if (texts) Replace(std::move(*texts), edition);
    return texts.has_value();
}

std::string TranslationCode(std::string_view language, std::string_view fallback) {
    for (const auto& [name, code] : translationCodes) {
        if (name == language) return std::string(code);
    }
    return std::string(fallback);
}

const ResetAtEnd textsReset{[] { Language::SetTexts({}); }};

}  // namespace

void Language::Init() {
    std::string system = PlatformManager::systemLanguage();
    if (system.empty() || system.find("Chinese") != std::string::npos) system = english;
    current = engine::Prefs::GetText(preference, system);
}

std::string Language::currentLanguage() {
    return current;
}

void Language::SetLocale(engine::ByteSpan file) {
    if (file.empty() || !Take(file)) SetTexts({});
}

void Language::RequireLocale(engine::ByteSpan file) {
    if (!Take(file)) throw engine::DataError(fmt::format("the file has no texts in {} or English", currentLanguage()));
}

void Language::SetTexts(Texts texts) {
    static uint64_t last = 0;
    const uint64_t edition = texts.Count() == 0 ? 0 : last += 2;
    Replace(std::move(texts), edition);
}

uint64_t Language::Edition() {
    const std::shared_lock lock(textsMutex);
    return currentEdition;
}

bool Language::HasContent(std::string_view key) {
    const std::shared_lock lock(textsMutex);
    return currentTexts.ContainsKey(key);
}

std::string Language::GetContent(std::string_view key) {
    const std::shared_lock lock(textsMutex);
    const std::string* text = std::as_const(currentTexts).Find(key);
    return text ? *text : std::string(key);
}

std::string Language::GetContent(std::string_view key, std::string_view arg0) {
    std::string content = GetContent(key);
    try {
        return Format(content, arg0);
    } catch (const FormatError& error) {
        engine::Log::Error(
            fmt::format("语言表配置错误, key:{} content:{} arg0:{} {}", key, content, arg0, error.what()));
        return content;
    }
}

std::string Language::GetContent(std::string_view key, std::string_view arg0, std::string_view arg1) {
    return Format(GetContent(key), arg0, arg1);
}

std::string Language::GetContent(std::string_view key, std::string_view arg0, std::string_view arg1,
                                 std::string_view arg2) {
    return Format(GetContent(key), arg0, arg1, arg2);
}

std::string Language::GetContent(std::string_view key, std::span<const std::string> arguments) {
    return FormatList(GetContent(key), arguments);
}

std::string Language::GetProcessedText(std::string_view text, bool withoutCheck) {
    if (text.empty() || !(withoutCheck || IsKeyPattern(text))) return std::string(text);
    const size_t length = engine::Utf16Length(text);
    if (length < 2) return std::string(text);

    std::string result;
    for (const std::string_view key : Parts(engine::Utf16Cut(text, 1, length - 2), ',')) {
        if (!result.empty()) result += ',';
        result += GetContent(key);
    }
    return result;
}

bool Language::IsKeyPattern(std::string_view text) {
    if (text.ends_with('\n')) text.remove_suffix(1);
    return text.size() >= 2 && text.front() == '@' && text.back() == '@' && text.find('\n') == std::string_view::npos;
}

bool Language::IsLanguageString(std::string_view text) {
    return text.starts_with("langStr_");
}

std::string Language::GetSystemLanguageTranslationCode() {
    return TranslationCode(PlatformManager::systemLanguage(), "en");
}

std::string Language::GetLanguageKeyByLanguage() {
    const std::string language = current;
    if (language == english) return "EN";
    if (language == "Chinese") return "ZN";
    if (language == "ChineseTraditional") return "ZNTW";
    return TranslationCode(language, "EN");
}

}  // namespace game
