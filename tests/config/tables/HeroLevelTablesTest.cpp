/*
 * Checks the hero tables for level-ups, level limits, skills and geniuses. The level-up look-ups
 * take a quality and a level, or a quality and a skill, and answer with fixed values such as -1, 0
 * or an empty id when no row fits. Skill cells are split while loading, except for the change map,
 * which is built when it is asked for. A test loads its own rows before it asks.
 */
#include "config/tables/hero/HeroLevelTables.h"

#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(HeroLevelTables, TheNextLevelsRowHoldsThePrice) {
    LoadTables(
        "[HeroNLevelup]\n id=1 quality=1 level=1 warMarchNum=5 cityMarchNum=6 power=7"
        " id=2 quality=1 level=2 exp=100 item=a|4  id=3 quality=1 level=3 item=a|x  id=4 quality=1 level=2 exp=9");
    // Going from level 1 to 2 costs what the row of level 2 says. Rows 2 and 4 both describe that
    // level, and the first gives 100 rather than 9.
    EXPECT_EQ(LevelMeta::GetLevelUpExp(1, 1), 100);
    // Level 3 is the last, so there is no next row. INT_MAX has no next level that fits an int,
    // and must give -1 as well.
    for (const int level : {3, INT_MAX}) EXPECT_EQ(LevelMeta::GetLevelUpExp(1, level), -1);
    EXPECT_THAT(LevelMeta::GetLevelUpItem(1, 1), FieldsAre("a", 4));
    // The count in a|x is unreadable, so the id is dropped along with it.
    EXPECT_THAT(LevelMeta::GetLevelUpItem(1, 2), FieldsAre("", 0));
    EXPECT_THAT((std::array{LevelMeta::GetMarchCapacity(1, 1), LevelMeta::GetCityMarchNum(1, 1),
                            LevelMeta::GetPower(1, 1), LevelMeta::GetPower(2, 1)}),
                ElementsAre(5, 6, 7, 0));
}

TEST(HeroLevelTables, LevelsUnlockSkills) {
    LoadTables(
        "[HeroNLevelup]\n id=1 level=9 skillLevel=2|3  id=2 level=7 skillLevel=1|2  id=3 level=5 skillLevel=2|1");
    // The cell counts skills from 1 and the look-ups from 0: 2|1 in the row of level 5 is skill 1
    // at skill level 1.
    EXPECT_THAT(LevelMeta::GetLevelUnlockSkill(0, 5), FieldsAre(1, 1));
    EXPECT_THAT(LevelMeta::GetLevelUnlockSkill(0, 6), FieldsAre(-1, 0));
    EXPECT_THAT(LevelMeta::GetLevelUnlockedSkillList(0, 4), IsEmpty());
    // By level 9, skill 1 has risen from 1 to 3 and appears once, with its highest level.
    EXPECT_THAT(LevelMeta::GetLevelUnlockedSkillList(0, 9), ElementsAre(Pair(1, 3), Pair(0, 2)));
    EXPECT_EQ(LevelMeta::GetSkillUnlockLevel(0, 1), 5);
    // The only row for skill 0 gives it skill level 2 at level 7, yet the answer is 0 and not 7.
    EXPECT_EQ(LevelMeta::GetSkillUnlockLevel(0, 0), 0);
    EXPECT_EQ(LevelMeta::GetSkillMaxLevel(0, 1), 3);
    EXPECT_EQ(LevelMeta::GetSkillMaxLevel(0, 2), -1);
}

TEST(HeroLevelTables, EachLoadTakesItsFirstLevelLimit) {
    // The second pass shows that the 20 of the first load is forgotten. Row 2 repeats the key
    // without a limit and must not replace the one before it.
    for (const int limit : {20, 10}) {
        LoadTables(fmt::format("[HeroNLevelLimit]\n id=1 quality=1 star=2 levelLimit={} id=2 quality=1 star=2", limit));
        EXPECT_EQ(HeroLevelLimitMeta::GetMaxLevel(1, 2), limit);
    }
    EXPECT_EQ(HeroLevelLimitMeta::GetMaxLevel(2, 1), -1);
}

TEST(HeroLevelTables, TakesASkillsCellsApart) {
    SetTexts("d = Hits hard");
    LoadTables(
        "[HeroNSkill]\n id=1 Desc=d buffTargetEffect=a|1,b|x targetOtherEffect=a|1,b skillChage=a|b,c"
        " id=2 Desc=d paraDesc=5 skillChage=a|b,a|c");
    const HeroSkillMeta &first = *HeroSkillMeta::Get(1), &second = *HeroSkillMeta::Get(2);
    EXPECT_EQ(first.Desc, "Hits hard");
    // Row 2 has a paraDesc, and its Desc stays the bare key instead of being translated.
    EXPECT_EQ(second.Desc, "d");
    EXPECT_THAT(first.buffTargetEffectId, Optional(ElementsAre("a", "b")));
    EXPECT_THAT(first.buffTargetEffectValue, Optional(ElementsAre(1, 0)));
    EXPECT_FALSE(second.buffTargetEffectId);
    EXPECT_THAT(first.targetOtherEffectList, Optional(ElementsAre("a|1", "b")));
    // An entry without a partner, like c, is skipped. Row 2 names a twice, which throws only when
    // the map is read, not during the load.
    EXPECT_THAT(first.skillCnangeMap(), ElementsAre(Pair("a", "b")));
    EXPECT_THROW(second.skillCnangeMap(), std::invalid_argument);
    EXPECT_ANY_THROW(LoadTables("[HeroNSkill]\n id=1 buffTargetEffect=a"));
}

TEST(HeroLevelTables, GroupsGeniusesBothWays) {
    LoadTables("[HeroNAttributeGenius]\n id=1 genius=7 attribute=1  id=2 genius=7 attribute=2");
    EXPECT_THAT(HeroNAttributeGeniusMeta::attributeDict()[7], ElementsAre("1", "2"));
    EXPECT_THAT(HeroNAttributeGeniusMeta::GetIdListByAttribute(2), Optional(ElementsAre("2")));
}

}  // namespace
}  // namespace game
