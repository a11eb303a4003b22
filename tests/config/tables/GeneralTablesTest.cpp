/*
 * Checks how the rows of several client tables turn into look-ups by type, group, language, level
 * range or id. A test writes a small table as text, hands it to LoadTables and then asks the
 * static look-ups of the row types. Those look-ups are shared by the tests, so the checks depend
 * on the load that came last before them.
 */
#include "config/tables/client/GeneralTables.h"

#include "config/tables/battle/HeroMatchLevelTables.h"
#include "config/tables/world/MigrationTables.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(GeneralTables, IndexesSwitchesMailsAndLanguagesAnewInEachLoad) {
    SetTexts("english = English");
    // These rows must leave no trace: after the second load neither old nor mail type 9 may turn
    // up in the indexes.
    LoadTables("[MessageNoticeSwitch]\n id=old switchType=2\n[EmailClassify]\n id=1 emailType=9");
    LoadTables(R"([MessageNoticeSwitch]
        id=a switchType=2  id=b switchType=1  id=c switchType=2
        [EmailClassify]
        id=3 emailType=10,11  id=4 emailType=11  id=none
        [Language]
        id=1 key=english keyUse=en  id=2 key=other keyUse=en)");

    EXPECT_THAT(MessageNoticeSwitchMeta::switchTypeDic()[2], ElementsAre("a", "c"));
    // Rows 3 and 4 both name type 11 and the later one takes it, while the row none names no type
    // and adds nothing.
    EXPECT_THAT(EmailClassifyMeta::EmailTypeToClassifyTypeMap(), ElementsAre(Pair(10, 3), Pair(11, 4)));
    EXPECT_THAT(Ids(LanguageMeta::GetLanguageList()), ElementsAre("1", "2"));
    EXPECT_EQ(LanguageMeta::TryGetMeta("en")->name, "English");
    EXPECT_EQ(LanguageMeta::TryGetMeta("fr"), nullptr);
}

TEST(GeneralTables, AGroupKeepsItsFirstColumnWidths) {
    // Row 2 names group a again, so a keeps the widths of row 1 and the load returns a message.
    // Group c is new and gets a single 0 from the missing cell.
    EXPECT_THAT(LoadTables("[DetailedList]\n id=1 width=100,200,x groupId=a,b  id=2 groupId=a,c"),
                ElementsAre(HasSubstr("尝试为a保存列宽")));
    EXPECT_THAT(DetailedListMeta::TryGetColumnWidthByGroupID("a"), Optional(ElementsAre(100, 200, 0)));
    EXPECT_THAT(DetailedListMeta::TryGetColumnWidthByGroupID("c"), Optional(ElementsAre(0)));
    EXPECT_FALSE(DetailedListMeta::TryGetColumnWidthByGroupID("d"));
}

TEST(GeneralTables, FindsTheRuleOfMigration) {
    EXPECT_EQ(MigrationRuleMeta::GetByLevel(1), nullptr);
    LoadTables("[migrationRule]\n id=1 level=1|10  id=2 level=11|20 needNewPlayerItem=1");
    // Both ends of a range belong to it, as 11 and 20 show. Level 40 lies beyond both ranges and
    // falls back to row 1.
    for (const auto& [level, id] : {std::pair(10, "1"), {11, "2"}, {20, "2"}, {40, "1"}}) {
        EXPECT_EQ(MigrationRuleMeta::GetByLevel(level)->id, id) << level;
    }
    EXPECT_EQ(MigrationRuleMeta::GetNewPlayerMeta()->id, "2");

    LoadTables("[migrationRule]\n id=1 level=1|10");
    EXPECT_EQ(MigrationRuleMeta::GetNewPlayerMeta(), nullptr);
    EXPECT_EQ(MigrationRuleMeta::GetNewPlayerMigrateLevel(), 20);
}

TEST(GeneralTables, ALevelsConditionsMayHaveGaps) {
    LoadTables("[LevelInfo_QRV]\n id=2005 victoryCondition=1:5||2:3:4");
    const LevelInfo_QRVMeta& level = *LevelInfo_QRVMeta::Get(2005);
    // The empty entry between the two bars keeps its place as nullopt, so the third entry stays
    // third. A gap inside an entry, as in 1::5, makes the load throw instead.
    EXPECT_THAT(level.victoryCondition,
                Optional(ElementsAre(Optional(ElementsAre(1, 5)), std::nullopt, Optional(ElementsAre(2, 3, 4)))));
    EXPECT_EQ(level.failureCondition, std::nullopt);
    EXPECT_THROW(LoadTables("[LevelInfo_QRV]\n id=1 victoryCondition=1::5"), std::runtime_error);
}

}  // namespace
}  // namespace game
