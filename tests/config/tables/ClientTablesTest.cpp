#include "config/tables/client/ClientTables.h"
#include "config/tables/client/SoundTables.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(ClientTables, ABundleSortsByItsNameThenByTheFirstPrefixAndKeepsTheAnswer) {
    LoadTables(R"([BundleSort_QRV]
        id=1 BundleName=ui/ Sort=7 boolPre=1  id=2 BundleName=ui/ma Sort=5 boolPre=1
        id=3 BundleName=ui/main Sort=2        id=4 BundleName=ui/main Sort=3)");
    for (int load = 0; load < 2; ++load) {
        EXPECT_EQ(BundleSort_QRVMeta::GetSortByBundleName("ui/main"), 3);
        EXPECT_EQ(BundleSort_QRVMeta::GetSortByBundleName("ui/mail"), 7);
        EXPECT_EQ(BundleSort_QRVMeta::GetSortByBundleName("map/x"), 100000);
        LoadTables("[BundleSort_QRV]\n id=1 BundleName=map/x Sort=1");
    }
}

TEST(ClientTables, TheRatingPromptIsTheFirstOfThisStore) {
    LoadTables("[StarComment]\n id=1 channel=apple  id=2 channel=google  id=3 channel=google");
    EXPECT_EQ(StarCommentMeta::GetStarCommentMeta()->id, "2");
}

TEST(SoundTables, AnIndexOutsideANamesRulesGivesTheFirst) {
    LoadTables("[musicOverview]\n id=9 musicName=city");
    LoadTables("[musicOverview]\n id=1 musicName=city  id=2  id=3 musicName=city");
    const auto rule = MusicOverviewMeta::GetMusicOverviewMetaByMusicName;
    EXPECT_EQ(rule("city", 1)->id, "3");
    for (const int index : {0, 2, -1}) EXPECT_EQ(rule("city", index)->id, "1") << index;
    EXPECT_EQ(rule("", 0), nullptr);
    EXPECT_EQ(rule("world", 0), nullptr);
}

}  // namespace
}  // namespace game
