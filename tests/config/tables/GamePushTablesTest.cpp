#include "config/tables/activity/GamePushTables.h"

#include "config/ClientConfig.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

const std::string window = R"( start_time="1970-01-02 00:00:00" end_time="1970/01/03 00:00:01" )";

const GamePushMeta& Push(const std::string& cells) {
    LoadTables("[GamePush]\n id=1" + window + cells);
    return *GamePushMeta::Get(1);
}

TEST(GamePushTables, ListsTheRowsOfTheLastLoadByTrigger) {
    const std::string table =
        "[GamePush]\n id=1 strategy=3" + window + "id=2 strategy=9" + window + "id=3 strategy=3" + window;
    LoadTables(table);
    LoadTables(table);

    EXPECT_THAT(Ids(*GamePushMeta::TryGetMetasBy(GamePushStrategyType::BuildingUpgrade)), ElementsAre("1", "3"));
    EXPECT_FALSE(GamePushMeta::TryGetMetasBy(GamePushStrategyType::MissionComplete));
    const GamePushMeta& odd = *GamePushMeta::TryGetMetasBy(GamePushStrategyType{9})->front();
    EXPECT_FALSE(odd.strategy);
    EXPECT_FALSE(odd.content);
    EXPECT_EQ(odd.pushStartTime, 86'400'000);
    EXPECT_EQ(odd.pushEndTime, 172'801'000);
}

TEST(GamePushTables, ALimitNeedsBothNumbers) {
    EXPECT_EQ(Push("popup_frequency=5").popup_frequency, 300'000);
    EXPECT_FALSE(Push("popup_frequency=5").hasPopupLimit());
    EXPECT_FALSE(Push("popup_times=1").hasPopupLimit());
    EXPECT_TRUE(Push("popup_times=1 popup_frequency=43200").hasPopupLimit());
}

TEST(GamePushTables, StrategiesJudgeTheirEvents) {
    const auto upgrade = [](const char* group, int level) -> Value {
        return MakeRef<engine::List>(std::vector<Value>{group, level});
    };
    const std::string building = "strategy=3 strategyParam=a|(1-5,10-12);b|(3-3);a|(20-20)";
    const std::tuple<std::string, Value, bool> cases[] = {
        {"strategy=1", 0, false},
        {"strategy=1", 1, true},
        {"strategy=1", 7, false},
        {"strategy=2", 1, false},
        {"strategy=2", 2, true},
        {building, upgrade("a", 5), true},
        {building, upgrade("a", 6), false},
        {building, upgrade("a", 10), true},
        {building, upgrade("a", 20), true},
        {building, upgrade("b", 3), true},
        {building, upgrade("c", 3), false},
        {"strategy=3", upgrade("a", 1), false},
        {"strategy=4 strategyParam=7", "7", true},
        {"strategy=4 strategyParam=7", 7, false},
        {"strategy=5 strategyParam=7", "7", true},
        {"strategy=5 strategyParam=7", "8", false},
    };
    for (const auto& [cells, event, reached] : cases) {
        EXPECT_EQ(Push(cells).strategy->IsStrategyReached(event), reached) << cells << " " << event.ToText();
    }
    EXPECT_ANY_THROW(Push("strategy=1").strategy->IsStrategyReached("1"));
    EXPECT_ANY_THROW(Push(building).strategy->IsStrategyReached(3));
}

TEST(GamePushTables, BuildsContentsAndConditions) {
    SetTexts("hello = Hello");
    ClientConfig::Release_CDN = "https://cdn.test/";
    const auto picture = RefCast<GamePushPicture>(Push("popup_type=1 art=a.png art_title=hello").content);
    EXPECT_EQ(picture->assetUrl, "https://cdn.test/Assets/Common/Images/a.png");
    EXPECT_EQ(picture->title, "Hello");
    EXPECT_EQ(RefCast<GamePushPicture>(Push("popup_type=1").content)->assetUrl, "");
    EXPECT_EQ(RefCast<GamePushGift>(Push("popup_type=2 popup_param=g").content)->giftId, "g");
    EXPECT_EQ(Push("popup_type=3 popup_priority=4").content->priority(), 4);

    EXPECT_FALSE(Push("condition=1").condition);
    EXPECT_EQ(Push("condition=4").condition->type(), GamePushConditionType{4});
    const auto country = RefCast<CountryGamePushCondition>(Push("condition=3 condition_parameter=DE").condition);
    EXPECT_TRUE(country->IsConditionReached("DE"));
    EXPECT_FALSE(country->IsConditionReached(3));
    const auto level = RefCast<BuildingLevelGamePushCondition>(Push("condition=5 condition_parameter=a|2|9").condition);
    EXPECT_THAT(std::tie(level->buildingGroupId, level->buildingMinLevel, level->buildingMaxLevel),
                FieldsAre("a", 2, 9));
    const auto age = RefCast<RegisterTimeGamePushCondition>(Push("condition=6 condition_parameter=2|99999").condition);
    EXPECT_EQ(age->minMilliSecond, 172'800'000);
    EXPECT_EQ(age->maxMilliSecond, 8'639'913'600'000);
}

TEST(GamePushTables, AMalformedRowEntersNeitherTableNorIndex) {
    for (const std::string& cells :
         {std::string("start_time=soon"), window + "strategyParam=a|(1-x)", window + "strategyParam=a|",
          window + "condition=5 condition_parameter=a|1", window + "condition=6 condition_parameter=1"}) {
        EXPECT_THAT(LoadTables("[GamePush]\n id=1 strategy=3 " + cells, TableGeneration::First), Not(IsEmpty()))
            << cells;
        EXPECT_EQ(GamePushMeta::GetMetaTotalCount(), 0);
        EXPECT_FALSE(GamePushMeta::TryGetMetasBy(GamePushStrategyType::BuildingUpgrade));
    }
}

}  // namespace
}  // namespace game
