#pragma once

#include "engine/core/Describe.h"
#include "engine/core/io/Bytes.h"

#include <span>
#include <string>
#include <string_view>

namespace game {

template <class TKey, class TValue>
class ILDictionary;

// Translates keys into the current language. A key without a text answers with itself, so that a missing translation
// shows instead of failing. Look-ups may come from any thread; the rest belongs to the main thread.
class Language {
public:
    using Texts = ILDictionary<std::string, std::string>;

    // Chooses the language: the stored preference "Language", else the system's, else English. Systems in Chinese
    // start in English too. It loads no texts.
    static void Init();
    static std::string currentLanguage();

    // Takes the current language, or else English, from a locale file; no bytes mean no texts. A damaged file throws
    // and changes nothing. One whose texts are in use is not read again.
    static void SetLocale(engine::ByteSpan file);
    // The same, but a file that has neither throws, too.
    static void RequireLocale(engine::ByteSpan file);
    static void SetTexts(Texts texts);

    // Tells whether two looks found the same texts. Any thread.
    static uint64_t Edition();

    static bool HasContent(std::string_view key);
    static std::string GetContent(std::string_view key);

    // The text with its placeholders filled. Given one argument, a text that is no fit format is logged and returned
    // as it is; the other forms throw FormatError. For numbers: Format(GetContent(key), 1, 2).
    static std::string GetContent(std::string_view key, std::string_view arg0);
    static std::string GetContent(std::string_view key, std::string_view arg0, std::string_view arg1);
    static std::string GetContent(std::string_view key, std::string_view arg0, std::string_view arg1,
                                  std::string_view arg2);
    static std::string GetContent(std::string_view key, std::span<const std::string> arguments);

    // "@title@" gives the text of that key, "@a,b@" both texts joined by a comma, any other text itself.
    // withoutCheck takes any first and last character for the marks; a single one stays as it is.
    static std::string GetProcessedText(std::string_view text, bool withoutCheck = false);
    static bool IsKeyPattern(std::string_view text);
    static bool IsLanguageString(std::string_view text);

    // For the translation service: "de", "zh-CN"; "en" for a language that it doesn't know.
    static std::string GetSystemLanguageTranslationCode();
    // Of the current language: "EN", "ZN", "ZNTW", else its translation code.
    static std::string GetLanguageKeyByLanguage();

private:
    using Text = std::string_view;
    BOOST_DESCRIBE_CLASS(Language, (),
                         (Init, currentLanguage, SetLocale, HasContent, (std::string(Text))GetContent,
                          (std::string(Text, Text))GetContent, (std::string(Text, Text, Text))GetContent,
                          (std::string(Text, Text, Text, Text))GetContent,
                          (std::string(Text, std::span<const std::string>))GetContent, GetProcessedText, IsKeyPattern,
                          IsLanguageString, GetSystemLanguageTranslationCode, GetLanguageKeyByLanguage),
                         (), ())
};

}  // namespace game
