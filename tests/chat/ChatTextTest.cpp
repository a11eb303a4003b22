#include "ChatFixture.h"

#include "chat/text/MapLinks.h"
#include "chat/text/TranslateService.h"
#include "chat/text/WordFilter.h"
#include "engine/device/Deployment.h"
#include "engine/time/Clock.h"
#include "engine/widgets/text/Markup.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/io/codecs/Md5.h"

namespace game {
namespace {

using ChatTextTest = ChatTest;

TEST_F(ChatTextTest, TheFilterMasksInTheOrderOfItsWords) {
    struct Case {
        std::vector<std::string> words;
        std::string text, masked;
        int start = 0;
    };
    const Case cases[] = {
        {{"bad", "badly"}, "Badly done", "***ly done"},
        {{"badly", "bad"}, "Badly done", "***** done"},
        {{"abc"}, "ABC abc", "*** ***"},
        {{"Abc", ""}, "Abc abc", "Abc abc"},
        {{"ab", "cd"}, "acd ab", "acd **"},
        {{"ab"}, "ab a", "** a", 3},
        {{"ab"}, "ab x", "ab x", 3},
        {{"öl", "坏蛋"}, "ÖL 😀 坏蛋!", "** 😀 **!", -4},
    };
    WordFilter& filter = WordFilter::Instance();
    for (const auto& [words, text, masked, start] : cases) {
        filter.Clear();
        for (const std::string& word : words) filter.AddWord(word);
        EXPECT_EQ(filter.replaceSensitive(text, start), masked);
    }
    EXPECT_TRUE(filter.isSensitive("ein öl", 1000, -1));
    EXPECT_FALSE(filter.isSensitive("ein öl", 4, 0));
    EXPECT_FALSE(filter.isSensitive("ein Öl", 1000, 0));
}

TEST_F(ChatTextTest, TypedEmojiGoAndThePickersCodesStay) {
    EXPECT_EQ(ChatManager::FilterEmoji("a😀\u2701\u2702\u27B0\u27B1\uE000\u0378[#003]好"), "a\u2701\u27B1[#003]好");
    EXPECT_EQ(ChatManager::FilterEmoji("❤️👨‍👩‍👧🤷‍♂️"), "") << "no invisible rest";
    EXPECT_EQ(ChatManager::FilterEmoji("☺️ ක්‍ර"), "☺️ ක්‍ර");
}

TEST_F(ChatTextTest, TheSameTextIsRefusedForFiveSeconds) {
    int notices = 0;
    ApplicationFacade::instance().RegisterObserver("ShowNotice", this, [&](engine::Notification&) { ++notices; });
    EXPECT_FALSE(ChatManager::CheckChat("a"));
    engine::Clock::Advance(5.5);
    EXPECT_TRUE(ChatManager::CheckChat("a"));
    engine::Clock::Advance(1);
    EXPECT_FALSE(ChatManager::CheckChat("a"));
    EXPECT_FALSE(ChatManager::CheckChat("b"));
    EXPECT_EQ(notices, 1);
}

TEST_F(ChatTextTest, CoordinatesBecomeLinksThatLeadThere) {
    engine::Deployment::Set(MapLinks::siteSetting, "https://site");
    EXPECT_EQ(MapLinks::MarkCoordinates("nothing"), "[FFFFFF]nothing[-]");
    EXPECT_EQ(MapLinks::MarkCoordinates("到 345:678!"),
              "[FFFFFF]到 [url=https://site*345*678][u][00519d]345:678[-][/u][/url]!");

    const std::pair<std::string, LinkedPlace> cases[] = {
        {"K:12 1100,200", {12, 1100, 200}}, {"|:3 1;2", {3, 1, 2}}, {"1200:5", {0, 200, 5}}, {"1:2 or 3:4", {0, 3, 4}}};
    for (const auto& [text, place] : cases) {
        const std::string marked = MapLinks::MarkCoordinates(text);
        EXPECT_EQ(engine::StripMarkup(marked), text);
        const std::string_view link = std::string_view(marked).substr(marked.rfind("[url=") + 5);
        EXPECT_EQ(MapLinks::Read(link.substr(0, link.find(']'))), place) << text;
    }
    EXPECT_EQ(MapLinks::Read("vavedu_zozirara*12*300*400*$"), (LinkedPlace{12, 300, 400}));
    for (const char* url : {"", "https://other*1*2", "https://site*1", "https://site*x*2", "vavedu_zozirara*1*2"}) {
        EXPECT_EQ(MapLinks::Read(url), std::nullopt) << url;
    }
}

TEST_F(ChatTextTest, TheTranslationsSignatureNeedsTheDeploymentsSecret) {
    EXPECT_THROW(TranslateService::GetMD5String(5, "a", "b"), engine::DeploymentError);
    engine::Deployment::Set(TranslateService::channelSetting, "c0ffee");
    engine::Deployment::Set(TranslateService::secretSetting, "SECRET");
    EXPECT_EQ(TranslateService::GetMD5String(5, "a", "b"),
              Md5::HexOf(engine::AsBytes(std::string_view("abc0ffee5SECRET"))));
}

}  // namespace
}  // namespace game
