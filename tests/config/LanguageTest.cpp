/*
 * Checks how the language is chosen from the stored setting and the system, and how texts are
 * loaded, looked up, filled and put on labels. Most tests replace the shared texts of Language
 * through SetTexts or SetLocale and then ask for them, so each has to set up what it relies on.
 * The label tests build small scenes from templates, and the last test reads on one thread while
 * another replaces the texts.
 */
#include "config/Language.h"

#include "collections/ILDictionary.h"
#include "config/ConfigTypes.h"
#include "config/LanguageLabels.h"
#include "config/PlatformManager.h"
#include "config/files/ConfigFormatter.h"
#include "engine/device/AndroidTable.h"
#include "engine/device/Prefs.h"
#include "engine/notify/Dispatcher.h"
#include "engine/render/renderers/TextMesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Label.h"
#include "foundation/text/Parse.h"
#include "platform/sdk/SDKManager.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <thread>

namespace game {
namespace {

// Starts the language anew as if on a device with this system language. The reset and the prepared
// answer come before Init, so that nothing from an earlier case is found.
void StartOn(std::string system) {
    PlatformManager::Reset();
    engine::Android::Table().Answer(engine::AndroidTable::activity, "SDKLanguage", std::move(system));
    SceneObject* sdk = engine::World::Create();
    sdk->Add<SDKManager>();
    Language::Init();
    // The result isn't used. The call stands here because the object with the SDKManager is
    // destroyed right after it.
    PlatformManager::systemLanguage();
    engine::World::DestroyNow(sdk);
}

TEST(Language, IsTheStoredOneOrElseTheSystems) {
    // The columns can part ways: ChineseTraditional runs in English but keeps its own translation
    // code, while Faroese stays the current language and falls back only in key and code.
    const struct {
        const char *system, *current, *key, *code;
    } cases[] = {{"German", "German", "de", "de"},
                 {"ChineseTraditional", "English", "EN", "zh-Hant"},
                 {"Faroese", "Faroese", "EN", "en"},
                 {"", "English", "EN", "en"}};
    for (const auto& [system, current, key, code] : cases) {
        StartOn(system);
        EXPECT_EQ(Language::currentLanguage(), current);
        EXPECT_EQ(Language::GetLanguageKeyByLanguage(), key);
        EXPECT_EQ(Language::GetSystemLanguageTranslationCode(), code);
    }

    // The stored language wins over the system's: ZN, not de.
    engine::Prefs::SetText("Language", "Chinese");
    StartOn("German");
    EXPECT_EQ(Language::GetLanguageKeyByLanguage(), "ZN");
    // Prefs outlive the test, and a stored language would override the system in the ones that
    // follow.
    engine::Prefs::Delete("Language");
}

TEST(Language, FallsBackToEnglishAndSurvivesADamagedFile) {
    const Bytes file = ConfigFormatter::SerializeLocale({{"English", {{"k", "key"}}}, {"German", {{"k", "Taste"}}}});
    StartOn("French");
    Language::SetLocale(file);
    EXPECT_EQ(Language::GetContent("k"), "key");

    StartOn("German");
    Language::SetLocale(file);
    const Bytes others = ConfigFormatter::SerializeLocale({{"French", {{"k", "touche"}}}});
    // Half a file throws, and so does RequireLocale for one with neither German nor English. Both
    // leave the earlier texts in place, as the last check shows.
    EXPECT_ANY_THROW(Language::SetLocale(ByteSpan(file).first(file.size() / 2)));
    EXPECT_ANY_THROW(Language::RequireLocale(others));
    EXPECT_EQ(Language::GetContent("k"), "Taste");

    // Unlike RequireLocale, SetLocale takes a file without a fitting language, or no bytes at all,
    // and empties the texts. The sound file is set first in each round, so that there is something
    // to lose.
    for (const Bytes& none : {others, Bytes()}) {
        Language::SetLocale(file);
        Language::SetLocale(none);
        EXPECT_FALSE(Language::HasContent("k"));
    }
}

TEST(Language, OnlyTheFormWithOneArgumentForgivesABadText) {
    const support::LogCapture log;
    // {2} asks for a third argument. One argument gives the raw text and a log line, two throw,
    // and a list of three fills it with z.
    Language::SetTexts({{"hi", "Hi {0}"}, {"bad", "Hi {2}"}});
    EXPECT_EQ(Language::GetContent("hi", "x"), "Hi x");
    EXPECT_EQ(Language::GetContent("missing", "x"), "missing");
    EXPECT_EQ(Language::GetContent("bad", "x"), "Hi {2}");
    EXPECT_THAT(log.Lines(),
                testing::ElementsAre(testing::StartsWith("语言表配置错误, key:bad content:Hi {2} arg0:x ")));
    EXPECT_THROW(Language::GetContent("bad", "x", "y"), FormatError);
    EXPECT_EQ(Language::GetContent("bad", std::vector<std::string>{"x", "y", "z"}), "Hi z");
}

TEST(Language, ResolvesKeyPatterns) {
    Language::SetTexts({{"a", "A"}, {"b", "B"}, {"empty", ""}});
    // Only a text wrapped in @ on both sides and without a line break is resolved. "@a,,b@" keeps
    // both commas around its empty key, yet an empty text at the start leaves no comma before B.
    const std::pair<const char*, const char*> cases[] = {{"@a@", "A"},     {"@a,,b@", "A,,B"},  {"@empty,b@", "B"},
                                                         {"@@", ""},       {"@", "@"},          {"@a", "@a"},
                                                         {"x@a@", "x@a@"}, {"@a\nb@", "@a\nb@"}};
    for (const auto& [text, result] : cases) EXPECT_EQ(Language::GetProcessedText(text), result) << text;
    EXPECT_EQ(Language::GetProcessedText("「a」", true), "A");
    // One character of several bytes, without the marks, must come back whole.
    EXPECT_EQ(Language::GetProcessedText("语", true), "语");
}

using LanguageLabels = support::OwnContentTest;

TEST_F(LanguageLabels, OnlyLanguageStringFollowsAChange) {
    AddConfigTypes();
    Language::SetTexts({{"k", "one"}});
    const auto made = engine::MakeTemplate(R"({"name": "root", "children": [
        {"name": "a", "components": [{"type": "Label"}, {"type": "LanguageString", "LanguageKey": "k"}]},
        {"name": "b", "components": [{"type": "Label"}, {"type": "LanguageText", "LanguageListID": "k"}]},
        {"name": "no label", "components": [{"type": "LanguageString", "LanguageKey": "k"}]}]})");
    // Two labels are found. The third child has none, and its LanguageString has to cope with that
    // during the step.
    const auto labels = engine::World::Copy(*made)->AllBelow<engine::Label>();
    Step();
    EXPECT_EQ(labels[0]->Text(), "one");

    Language::SetTexts({{"k", "two"}});
    // No step follows, so the label must change during the sending itself.
    engine::Dispatcher::SendNow("MSG_LANGUAGE_CHANGE");
    EXPECT_EQ(labels[0]->Text(), "two");
    EXPECT_EQ(labels[1]->Text(), "one");
}

TEST_F(LanguageLabels, ATextMeshIsTranslatedWhenCreatedAndWhenAsked) {
    AddConfigTypes();
    Language::SetTexts({{"k", "one"}});
    const auto made = engine::MakeTemplate(R"({"name": "root",
        "components": [{"type": "LanguageMeshText", "LanguageListID": "k"}, {"type": "TextMesh", "text": "?"},
                       {"type": "LanguageMeshTextLineSpacing", "otherLineSpacing": -20}],
        "children": [{"name": "no mesh", "components": [{"type": "LanguageMeshText", "LanguageListID": "k"}]}]})");
    engine::SceneObject* root = engine::World::Copy(*made);
    // Translated by the copying alone, without a step, although LanguageMeshText is listed before
    // the TextMesh that it writes to.
    EXPECT_EQ(root->Get<engine::TextMesh>()->Text(), "one");

    Language::SetTexts({{"k", "two"}});
    root->Send("refreshUI");
    EXPECT_EQ(root->Get<engine::TextMesh>()->Text(), "two");
}

TEST(LanguageThreads, AWorkerReadsWhileTheTextsAreReplaced) {
    Language::SetTexts({{"a", "old"}});
    // The jthread joins when the test's scope ends, so the worker can't outlive it.
    const std::jthread worker([] {
        // A missing key gives back the key itself, so a moment without texts would show here as
        // "a" and fail.
        for (int i = 0; i < 1000; ++i) EXPECT_THAT(Language::GetContent("a"), testing::AnyOf("old", "new"));
    });
    for (int i = 0; i < 1000; ++i) Language::SetTexts({{"a", "new"}});
}

}  // namespace
}  // namespace game
