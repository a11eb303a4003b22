/*
 * Checks the tables behind hero matches: heroes completed from a power template and a skill group,
 * hero pieces, cards, skills and fight effects. A hero row names its template and group by id, and
 * the load joins them and returns a message if one is missing or too short. The last test reads
 * the same tables from a compiled script, which covers nested lists, static look-ups and returned
 * structures. Malformed cells are mostly skipped or read as zeros.
 */
#include "config/tables/hero/HeroMatchTables.h"

#include "config/ConfigTypes.h"
#include "config/tables/hero/HeroCardTables.h"
#include "config/tables/hero/HeroMatchSkillTables.h"
#include "engine/script/Domain.h"
#include "support/Scripts.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

// The text ends with the header of the hero table, so a test appends its own hero rows. In a skill
// group, 12:5 means skill 12 from level 5 on.
const std::string growth = R"(
    [HeroPowerTemplate_QRV]
    id=1 initPowers=1|2|3|4 upLvPowers=5|6|7|8 strengthPowers=9|10|11|12  id=2 initPowers=1|2|3
    [HeroSkillGroup_QRV]
    id=1 skillConfig=11:1|12:5|13:10  id=2 skillConfig=21:3||7|22:6  id=3
    [HeroBase_QRV]
)";

TEST(HeroMatchTables, CompletesHeroesFromTemplateAndSkillGroup) {
    ASSERT_THAT(LoadTables(growth + "id=1 powerTemplate=1 matchSkillGroup=1 matchNormalAtkSkill=3 icon=h1"), IsEmpty());
    const HeroBase_QRVMeta& hero = *HeroBase_QRVMeta::Get(1);
    // The twelve numbers of the template run from 1 to 12, so two fields that were swapped would
    // show up here.
    EXPECT_THAT((std::array{hero.power, hero.atk, hero.defence, hero.hp, hero.powerUpLv, hero.atkUpLv, hero.defUpLv,
                            hero.hpUpLv, hero.powerUpgrade, hero.atkUpgrade, hero.defUpgrade, hero.hpUpgrade}),
                ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12));
    // The special skill is the first of the group, 11. The icon gets its folder in front, while
    // iconFileNmae keeps the cell as written.
    EXPECT_THAT(std::tie(hero.atkSkill, hero.specialSkill, hero.icon, hero.iconFileNmae),
                FieldsAre(3, 11, "Serialized/HeroHead/h1", "h1"));

    // Template 2 exists but has only three starting powers, and it is reported just like template
    // 9, which has no row.
    for (const auto& [row, error] : {std::pair{"id=1 powerTemplate=2", "power template 2"},
                                     {"id=1 powerTemplate=9", "power template 9"},
                                     {"id=1 powerTemplate=1 matchSkillGroup=9", "skill group 9"}}) {
        EXPECT_THAT(LoadTables(growth + row), ElementsAre(HasSubstr(error)));
    }
}

TEST(HeroMatchTables, PicksTheSkillOfALevel) {
    LoadTables(growth + "id=1 powerTemplate=1 matchSkillGroup=1");
    // A case holds group, level and expected skill. Level 9 still gives 12, as 13 starts at 10.
    // Group 2 answers level 1 with 21 although that starts at 3, and level 6 with 22, past the gap
    // and the entry without a level. A group that is empty or unknown gives -1.
    const int cases[][3] = {{1, 1, 11}, {1, 5, 12}, {1, 9, 12}, {1, 99, 13},
                            {2, 1, 21}, {2, 6, 22}, {3, 1, -1}, {9, 1, -1}};
    for (const auto& [group, level, skill] : cases)
        EXPECT_EQ(HeroBase_QRVMeta::GetSkillId(group, level), skill) << group << " at " << level;
}

TEST(HeroMatchTables, APieceBelongsToTheFirstHeroOfTheLatestLoad) {
    LoadTables("[HeroBase_QRV]\n id=9 selfPieceId=70");
    // Heroes 2 and 3 share piece 70 and the first gets it. Hero 9 of the earlier load must not
    // keep it.
    LoadTables("[HeroBase_QRV]\n id=1  id=2 selfPieceId=70  id=3 selfPieceId=70");
    EXPECT_THAT(HeroBase_QRVMeta::HeroChipDict(), ElementsAre(Pair("70", "2")));
}

TEST(HeroMatchTables, ReadsTheOddCellsOfCardsAndSkills) {
    LoadTables(R"([HeroLevelUp_QRV]
        id=1 item=1:3001:5|x|1:3|2:3002:1
        [HeroRelation_QRV]
        id=1 recruitNameColor=ff8800  id=2 recruitNameColor="#ff8800"  id=3
        [HeroMatchSkill_QRV]
        id=1 value=a:b||c)");
    // Entries with fewer than three parts, x and 1:3, are skipped. The cell puts the type before
    // the item id, the result the id first.
    EXPECT_THAT(HeroLevelUp_QRVMeta::Get(1)->item, ElementsAre(FieldsAre("3001", 1, 5), FieldsAre("3002", 2, 1)));
    // A missing # is added to a colour, but an empty cell stays empty and does not become a lone
    // #.
    for (const auto* relation : HeroRelation_QRVMeta::array())
        EXPECT_EQ(relation->recruitNameColor, relation->sn == 3 ? "" : "#ff8800");
    EXPECT_THAT(HeroMatchSkill_QRVMeta::Get(1)->value,
                Optional(ElementsAre(Optional(ElementsAre("a", "b")), std::nullopt, Optional(ElementsAre("c")))));
}

TEST(HeroMatchTables, MalformedFightParametersLeaveZeros) {
    LoadTables(
        "[HeroNFightEffect]\n id=1 signal=2 newParam6=301|0.5,302|x,303  id=2 signal=3 newParam6=301,302|2  id=3");
    // The tuple holds references to fields of the table's row, not to locals of the lambda, so it
    // can be returned.
    const auto read = [](int id) {
        const FightEffectMeta& effect = *FightEffectMeta::Get(id);
        return std::tie(effect.signal, effect.newParam6SkillId, effect.newParam6Values);
    };
    // The values keep one place for each entry: 0.5, then 0 for the unreadable x and 0 for the
    // missing number. The skill id comes from the first entry, and stays empty in row 2, where
    // that entry has no value.
    EXPECT_THAT(read(1), FieldsAre(-1, "301", Optional(ElementsAre(0.5f, 0, 0))));
    EXPECT_THAT(read(2), FieldsAre(1, "", Optional(ElementsAre(0, 2))));
    EXPECT_THAT(read(3), FieldsAre(1, "", std::nullopt));
}

TEST(HeroMatchTables, AScriptReadsNestedListsAndLookUps) {
    LoadDefaultTables();
    AddConfigTypes();
    engine::Domain domain;
    domain.AddListedTypes();
    domain.AddSource("test.as", R"(namespace Test { string Run() {
        List@ form = HeroSkillGroup_QRVMeta::Get(1).skillConfig[1];
        int skill = form[0];
        string atlas = HeroMatchSkill_QRVMeta::SkillIconAtlasName[1];
        string hero = HeroBase_QRVMeta::GetHeroIdbyChipId("10403001");
        return atlas + " " + skill + " " + hero + " " + LevelMeta::GetLevelUpItem(1, 2).itemId + " " +
               SoldierMeta::GetNextLevelSoldierNeedBuildingLevel("10009", 1).soldier.name;
    } })");
    domain.Compile();
    // The 12 is the first number of the second entry in skill group 1, reached through an untyped
    // List and turned into an int by the script.
    EXPECT_EQ(CallScript(domain, "Test.Run"), Value("PuzzleSkill2Atlas 12 101 10401001 Guards"));
}

}  // namespace
}  // namespace game
