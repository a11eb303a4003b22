#include "foundation/helpers/AtlasUtil.h"
#include "foundation/helpers/CollectionExtensions.h"
#include "foundation/helpers/ExtraMethods.h"
#include "foundation/text/Parse.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <map>

namespace game {
namespace {

using testing::ElementsAre;

TEST(CollectionExtensions, ConvertsWhatIsThereAndDefaultsOnlyWhatIsAbsent) {
    engine::Map map;
    for (const auto& [key, value] :
         {engine::Map::Entry{"none", {}}, {"half", 2.5}, {"text", "12"}, {"huge", 1e10}, {"spot", Vector2{}}})
        map.Set(key, value);
    const auto readInt = [&](const char* key) { return CollectionExtensions::GetIntValue(map, key, 7); };

    EXPECT_THAT((std::array{readInt("absent"), readInt("none"), readInt("half"), readInt("text")}),
                ElementsAre(7, 0, 2, 12));
    EXPECT_THROW(readInt("huge"), std::overflow_error);
    EXPECT_THROW(readInt("spot"), engine::ValueError);
    EXPECT_THROW(CollectionExtensions::GetBoolValue(map, "text", false), FormatError);
    EXPECT_TRUE(CollectionExtensions::GetBoolValue(map, "half", false));
    EXPECT_EQ(CollectionExtensions::GetStringValue(map, "half", "x"), "2.5");
    EXPECT_EQ(CollectionExtensions::GetStringValue(map, "none", "x"), "");
}

TEST(CollectionExtensions, AMissingKeyIsLogged) {
    const support::LogCapture log;
    const std::map<int, int> prices{{1, 10}};
    EXPECT_EQ(CollectionExtensions::TryGetValueWithLog(prices, 1, "prices"), 10);
    EXPECT_FALSE(CollectionExtensions::TryGetValueWithLog(prices, 2, "prices"));
    EXPECT_THAT(log.Lines(), ElementsAre("Dictionary prices don't have key: 2"));
}

TEST(ArrayUtils, OnlyANullBonusIsLeftOut) {
    EXPECT_THAT(ArrayUtils::ListPlus<int>({1}, {2}, 0), ElementsAre(1, 0, 2));
    EXPECT_THAT(ArrayUtils::ListPlus<Ref<Object>>({}, {}, nullptr), ElementsAre());
}

TEST(ExtraMethods, UnixTimeRoundsHalvesToEven) {
    EXPECT_EQ(ExtraMethods::ToDateTime(86400), DateTime(1970, 1, 2));
    EXPECT_EQ(ExtraMethods::ToUnixTime(DateTime::FromEpochMilliseconds(1500, DateTimeKind::Local)), 2);
    EXPECT_EQ(ExtraMethods::ToUnixTime(DateTime::FromEpochMilliseconds(2500)), 2);
    EXPECT_THROW(ExtraMethods::ToUnixTime(DateTime(2040, 1, 1)), std::overflow_error);
}

TEST(AtlasUtil, TheAtlasNeverCombinesTens) {
    EXPECT_EQ(AtlasUtil::NumberToRomaAtlas(49), "XXXXIX");
    EXPECT_EQ(AtlasUtil::NumberToRomaAtlas(-3), "");
    EXPECT_EQ(AtlasUtil::ToRoman(1994), "MCMXCIV");
    for (const int number : {-1, 4000}) EXPECT_THROW(AtlasUtil::ToRoman(number), std::out_of_range);
}

}  // namespace
}  // namespace game
