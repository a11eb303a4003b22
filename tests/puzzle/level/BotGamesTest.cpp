#include "LevelFixture.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

#include <set>

namespace game {
namespace {

class BotGamesTest : public LevelFixture, public testing::WithParamInterface<int> {
protected:
    BotGamesTest() { support::LoadDefaultTables(); }
};

constexpr int shares = 6;

TEST_P(BotGamesTest, EveryGameEndsAndKeepsTheBoardSound) {
    const std::vector<std::vector<int>> levels = BotGame::Levels();
    for (size_t i = GetParam(); i < levels.size(); i += shares) {
        EXPECT_EQ(BotGame(levels[i], 1).PlayWatched(), "") << "level " << levels[i][0];
        EXPECT_EQ(BotGame(levels[i], 2, {"pre_line_erase", "pre_color_erase", "pre_double_bomb"}).PlayWatched(true), "")
            << "level " << levels[i][0] << ", restless";
    }
}
INSTANTIATE_TEST_SUITE_P(Share, BotGamesTest, testing::Range(0, shares));

TEST_F(BotGamesTest, TheSameSeedsGiveTheSameGame) {
    const auto story = [](int seed) {
        BotGame game({1}, seed);
        EXPECT_EQ(game.PlayWatched(), "");
        return fmt::format("{} {} {}", game.ticks, game.moves, Picture(*game.level->eraseMap()));
    };
    const std::string first = story(3);
    EXPECT_NE(story(5), first);
    EXPECT_EQ(story(3), first);
}

TEST_F(BotGamesTest, TheLevelsBringUpEveryGroupAndEachGoalHasAnIcon) {
    using enum ZElementGroup;
    std::set<ZElementGroup> missing;
    for (uint32_t group = 0; group < uint32_t(COUNT); ++group) missing.insert(ZElementGroup(group));
    // The rules know nothing of these, and the specials come from matches.
    for (const auto group : {NONE, EMPTY, TREASURE_ICE, CONVEYER, MOUSE, ZONE_NANSHIMING, ZONE_NVSHIMING,
                             ZONE_JIANGSHINANBAOAN, ZONE_JIANGSHINANBIANYIREN, COLOR_ERASE}) {
        missing.erase(group);
    }
    for (const PuzzleMiniLevel_QRVMeta* row : PuzzleMiniLevel_QRVMeta::array()) {
        const Ref<ZEraseMapData> page = ZEraseManager::GetLevelDataById(row->sn);
        const Ref<ZEraseMap> map = ZEraseMap::Make(*page, nullptr, true);
        ForEachSlot(*map, [&](auto&, auto, const ZEraseElement& piece) { missing.erase(piece.group()); });
        EXPECT_FALSE(ZMapPickeUtil::MaxColor(*map).cells.empty()) << "a colour special finds nothing in " << row->json;
        for (const auto& target : page->targets)
            EXPECT_TRUE(ZTableManager::Instance().GetM3GoalByID(page->KindOf(target))) << target.name;
    }
    EXPECT_THAT(missing, testing::IsEmpty());
}

}  // namespace
}  // namespace game
