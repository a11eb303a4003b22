#include "config/tables/puzzle/PuzzleTables.h"

#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using support::LoadTables;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

TEST(PuzzleTablesTest, ALevelKnowsItsLockAndTheFirstToFollowOutlastsAReload) {
    LoadTables("[PuzzleLevel_QRV]\n id=2 before=1 unlock=2|5  id=3 before=1 unlock=1|2|3");
    EXPECT_EQ(PuzzleLevel_QRVMeta::Get(2)->miniLock->lockType, MiniTowerLockType::Building);
    EXPECT_FALSE(PuzzleLevel_QRVMeta::Get(3)->miniLock);
    LoadTables("[PuzzleLevel_QRV]\n id=9 before=1");
    EXPECT_EQ(PuzzleLevel_QRVMeta::GetIdByUnlockID(1), 2);
}

TEST(PuzzleTablesTest, AResultKeepsItsReadablePairsUnderItsType) {
    LoadTables("[PuzzleResult_QRV]\n id=1 resultType=1 taskParam=4:10|5:x|6  id=2 resultType=3 taskParam=4:10");
    EXPECT_THAT(PuzzleResult_QRVMeta::Get(1)->dicTaskParamSuccess, ElementsAre(Pair(4, 10)));
    EXPECT_THAT(PuzzleResult_QRVMeta::Get(2)->dicTaskParamChoice, ElementsAre(Pair(4, 10)));
    EXPECT_ANY_THROW(LoadTables("[PuzzleResult_QRV]\n id=1 resultType=2 taskParam=4:1|4:2"));
}

TEST(PuzzleTablesTest, BattlesCanBeLoadedAgain) {
    LoadTables("[PuzzleMiniBattleMeta]\n id=1 time=5");
    EXPECT_THAT(LoadTables("[PuzzleMiniBattleMeta]\n id=1 time=6"), IsEmpty());
    EXPECT_EQ(PuzzleMiniBattleMeta::GetMeta(1)->time, 6);
    EXPECT_EQ(PuzzleMiniBattleMeta::GetRandomMeta()->time, 6);
}

}  // namespace
}  // namespace game
