#include "config/tables/alliance/AllianceTables.h"

#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(AllianceTables, IndexesHoldOnlyTheLastLoad) {
    LoadTables("[AllianceBeauty]\n id=9 country=US\n[AllianceGift]\n id=9\n[AllianceLevel_QRV]\n id=9 allianceLevel=9");
    LoadTables(R"([AllianceBeauty]
        id=1 country=US icon=a,b|c  id=2 country=US
        [AllianceGift]
        id=1  id=3  id=2
        [AllianceLevel_QRV]
        id=1 allianceLevel=5  id=2 allianceLevel=4)");

    EXPECT_THAT(AllianceBeautyMeta::groupList()["US"]->icon, Optional(ElementsAre("a", "b|c")));
    EXPECT_EQ(AllianceGiftMeta::maxGiftLevel(), 3);
    EXPECT_EQ(AllianceLevel_QRVMeta::maxAllianceLevel(), 5);
}

TEST(AllianceTables, RightsAreWordsNotNumbers) {
    LoadTables("[AllianceRank]\n id=1 rank1=TRUE rank2=1 rank3=false rank5=\" true \"");
    const AllianceRankMeta& right = *AllianceRankMeta::Get(1);
    EXPECT_THAT((std::array{right.rank1, right.rank2, right.rank3, right.rank4, right.rank5}),
                ElementsAre(true, false, false, false, true));
}

TEST(AllianceTables, TheShopListsItsLevelsAsTheyFirstAppear) {
    LoadTables("[AllianceShop]\n id=1 unlockLevel=5  id=2 unlockLevel=1  id=3 unlockLevel=5  id=4 unlockLevel=3");

    EXPECT_THAT(Ids(AllianceShopMeta::GetAllianceShopMetaListByLevel(4)), ElementsAre("2", "4"));
    EXPECT_THAT(Ids(AllianceShopMeta::GetAllianceShopMetaListByLevel(5)), ElementsAre("1", "3", "2", "4"));
    EXPECT_THAT(AllianceShopMeta::GetAllianceShopMetaListByUnlockLevel(2), IsEmpty());
}

TEST(AllianceTables, ChineseAlsoStandsForItsSimplifiedForm) {
    LoadTables("[LanguageAlliance]\n id=1 keyUse=Chinese  id=2 keyUse=ChineseSimplified");
    EXPECT_EQ(LanguageAllianceMeta::TryGetMeta("ChineseSimplified")->id, "1");
}

TEST(AllianceTables, TheFirstListOfMarksStays) {
    LoadTables("[AllianceMark]\n id=2  id=1");
    EXPECT_THAT(AllianceMarkMeta::metaIdList(), ElementsAre("2", "1"));
    LoadTables("[AllianceMark]\n id=3");
    EXPECT_THAT(AllianceMarkMeta::metaIdList(), ElementsAre("2", "1"));
}

}  // namespace
}  // namespace game
