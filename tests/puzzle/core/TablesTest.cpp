#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "support/LogCapture.h"
#include "support/ResourceTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

class TableFilesTest : public support::ResourceTest {
protected:
    void Write(const std::string& name, std::string_view text) { temporaryContent.Write(name + ".json", text); }

    ZTableManager& tables = ZTableManager::Instance();
    support::LogCapture log;
};

TEST_F(TableFilesTest, CellsAreReadByTheirColumnsType) {
    tables.LoadOneTable("m3_element", R"([{"id": "BOMB", "level": 9},
        {"id": "bomb", "group": "line_h", "layer": "7", "width": 2.0, "height": "2", "level": 4294967299, "name": 5,
         "can_swap": 1, "can_swap": 0, "erase_priority": 7}, {"id": "TIRE", "group": "WHEEL", "layer": "OBJECT"}, 3])");
    const M3ElementRow& bomb = *tables.GetM3ElementByID(ZElementName::BOMB);
    EXPECT_EQ(tables.GetM3Element().entries().size(), 4);
    EXPECT_TRUE(bomb.Group == ZElementGroup::LINE_H && bomb.Layer == ZElementLayer::OBJECT);
    EXPECT_THAT((std::array{bomb.Width, bomb.Height, bomb.Level, bomb.CanSwap, bomb.ErasePriority}),
                ElementsAre(0, 0, 3, 1, 3));
    EXPECT_EQ(bomb.Name + bomb.GetValue("level") + bomb.GetValue("height") + bomb.GetValue("other"), "2");
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("WHEEL")));
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("erase_priority 7")));
    tables.LoadOneTable("m3_swap",
                        R"([{"id": "bomb", "wheel": "Roll"}, {"id": "tire", "wheel": "Roll", "bomb": "Bomb"}])");
    EXPECT_THAT(log.Lines(), Contains(HasSubstr("m3_swap has the column wheel")).Times(1));

    tables.LoadOneTable("game_config", R"([{"id": 1, "m3_4_elements_change": 1, "m3_line_h_reward_coin": 2,
        "share_win_constant_cd ": 3, "m3_coin_level_multiply_gem_2": 4, "m3_drop_weight_ratio": 5}])");
    const GameConfigRow& config = tables.Config();
    EXPECT_THAT((std::array{config.M34ElementsChange, config.M3LineHRewardCoin, config.ShareWinConstantCd,
                            config.GetM3CoinLevelMultiplyGemByIndex(1), int(config.M3DropWeightRatio)}),
                ElementsAre(1, 2, 3, 4, 5));
}

TEST_F(TableFilesTest, AMissingOrDamagedFileCostsOneTableButOtherJsonStopsTheLoad) {
    Write("T/m3_swap_0", "[{");
    Write("T/m3_msg_0", R"([{"id": "tire"}])");
    Write("T/booster_0", "{}");
    Write("T/audio_0", R"([{"id": 1}])");
    EXPECT_THAT([&] { tables.LoadTables("T"); },
                testing::ThrowsMessage<ZTableException>(testing::EndsWith("type is OBJECT")));
    EXPECT_THAT(log.Lines(), Contains("LoadTables  T/m3_element==null"));
    EXPECT_TRUE(tables.GetM3MsgByID("tire"));
    EXPECT_FALSE(tables.GetAudioByID(1));
}

TEST_F(TableFilesTest, AGroupFallsBackToGroupZeroAndHeldRowsStay) {
    tables.LoadOneTable("booster", R"([{"id": "b", "order": 1}])");
    const Ref<BoosterRow> held = tables.GetBoosterByID("b");
    Write("T/3/booster_3", R"([{"id": "b", "order": 3}])");
    Write("T/0/audio_0", R"([{"id": 1}])");
    Write("T/0/audio_en_0", R"([{"id": 2}])");
    tables.ReloadTables("T", 3, {{"booster", "audio", "m3_msg", "room"}});
    EXPECT_THAT((std::array{held->Order, tables.GetBoosterByID("b")->Order}), ElementsAre(1, 3));
    EXPECT_TRUE(tables.GetAudioByID(1));
    EXPECT_THAT(log.Lines(), ElementsAre("Table not found: m3_msg"));
    tables.ReloadPartialTable("T", 3, "audio");
    EXPECT_TRUE(tables.GetAudioByID(2));
}

TEST_F(TableFilesTest, ReloadsTakeAFrameATableAndAnAbandonedOneLetsTheNextIn) {
    Component& host = *engine::World::Create()->Add<Component>();
    bool done = false;
    const engine::RoutineHandle first = tables.ReloadTablesCo(host, "T", 0, {}, std::nullopt);
    tables.ReloadTablesCo(host, "T", 0, [&] { done = true; }, {{"audio", "booster"}});
    StepFrames(4);
    first.Stop();
    StepFrames(2);
    EXPECT_FALSE(done);
    Step();
    EXPECT_TRUE(done);
}

TEST_F(TableFilesTest, ScriptsKnowTheColumnsByTheirKeys) {
    for (const auto& [table, name, key] : {
             std::tuple{&engine::TypeOf<ZTableM3Element>(), "KEY_ERASE_COLOR", "erase_color"},
             {&engine::TypeOf<ZTableM3Swap>(), "KEY_MedicalKit", "medicalkit"},
             {&engine::TypeOf<ZTableM3Msg>(), "KEY_CREATE_UNIVERSAL_FLY_To_Target", "universal_fly_to_target"},
             {&engine::TypeOf<ZTableGameConfig>(), "KEY_SHARE_WIN_CONSTANT_CD", "share_win_constant_cd "},
             {&engine::TypeOf<ZTableGameConfig>(), "KEY_M3_COIN_LEVEL_MULTIPLY_GEM_2", "m3_coin_level_multiply_gem_2"},
         }) {
        const engine::FieldInfo* constant = table->FindField(name);
        ASSERT_TRUE(constant) << name;
        EXPECT_EQ(constant->shape->read(constant->address(constant->member, nullptr)), key);
    }
}

}  // namespace
}  // namespace game
