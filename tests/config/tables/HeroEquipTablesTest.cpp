/*
 * Checks the tables of hero equipment: materials that decompose into one another, the forge
 * recipes that consume them, and pieces and suits. The material rows form chains, and the forge
 * multiplies a recipe's count by the depth of its material in such a chain. The tests therefore
 * load chain and recipes together where totals are asked for. LoadTables returns the messages
 * about broken chains, which the tests compare by a part of their text.
 */
#include "config/tables/hero/HeroEquipTables.h"

#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

using Forge = HeroEquipForgeMeta;
using Material = HeroEquipMaterialMeta;

// A decomposes into B and B into C, so C is the base of the chain and A its top.
const std::string chain = R"(
    [HeroNEquipMaterial]
    id=A decompose=B  id=B decompose=C compose=A  id=C compose=B)";

const std::string recipes = R"(
    [Item_QRV]
    id=A function=9917  id=X function=9915
    [HeroNEquip]
    id=1 equipmentPart=2 selectType=1  id=2 equipmentPart=2 selectType=1
    [HeroNEquipForge]
    id=1 consumeItem=A|3,X|2,A|9,B,C|x consumeRes=2|abc SuitId=5  id=2  id=3 consumeItem=A|1)";

// A test for each generation, since only the first load of a process has no earlier settings to fall back on.
using FirstLoad = TestWithParam<TableGeneration>;
INSTANTIATE_TEST_SUITE_P(HeroEquipTables, FirstLoad,
                         Values(TableGeneration::First, TableGeneration::Second, TableGeneration::Third));

// The settings must be filled before the forge's post step, though they come later in the order of the tables.
TEST_P(FirstLoad, CountsMaterialsWithTheSettings) {
    // The defaults are loaded here without any load before them in the test, and the total below
    // already needs the settings for its factor.
    ASSERT_THAT(LoadDefaultTables(GetParam()), IsEmpty());
    EXPECT_EQ(Forge::GetEquipMaterialChainTotal("202", "19917002"), 8);
}

TEST(HeroEquipTables, FollowsChainsOfMaterials) {
    LoadDefaultTables();
    ASSERT_THAT(LoadTables(chain), IsEmpty());
    // A step down the chain yields four of the next material: one B is 4 C and one A is 4 * 4 = 16
    // C. The base counts as 1, and so does an unknown id.
    for (const auto& [id, count] : {std::pair{"A", 16}, {"B", 4}, {"C", 1}}) {
        EXPECT_EQ(Material::GetDeepDecomposeResult(id), "C");
        EXPECT_EQ(Material::GetDeepDecomposeCount(id), count);
    }
    EXPECT_EQ(Material::GetDeepDecomposeCount("unknown"), 1);
    EXPECT_EQ(Material::GetComposeResult("B"), "A");
    // A chain is listed from its base upwards and filled up with empty strings to five places. It
    // is found by its base only, so asking for B, in the middle, gives nothing.
    EXPECT_THAT(Material::GetComposeChain("C"), Optional(ElementsAre("C", "B", "A", "", "")));
    EXPECT_FALSE(Material::GetComposeChain("B"));
}

TEST(HeroEquipTables, IndexesRecipes) {
    LoadDefaultTables();
    ASSERT_THAT(LoadTables(chain + recipes), IsEmpty());
    // B has no count and C an unreadable one, so both are dropped, while the second entry for A
    // stays in the list.
    EXPECT_THAT(Forge::Get(1)->consumeItemList, ElementsAre(Pair("A", 3), Pair("X", 2), Pair("A", 9)));
    EXPECT_EQ(Forge::Get(1)->consumeResId, 2);
    // An unreadable count becomes -1, but a missing cell, as in recipe 2, leaves 0.
    EXPECT_EQ(Forge::Get(1)->consumeResCount, -1);
    EXPECT_EQ(Forge::Get(2)->consumeResCount, 0);
    // Recipe 1 names A twice and is listed once. An empty material stands for no filter and
    // returns the three recipes.
    EXPECT_THAT(Forge::GetEquipMetaIdsByMaterial("A"), Optional(ElementsAre("1", "3")));
    EXPECT_THAT(Forge::GetEquipMetaIdsByMaterial(""), Optional(ElementsAre("1", "2", "3")));
    EXPECT_FALSE(Forge::GetEquipMetaIdsByMaterial("B"));
    // The first entry for A decides: 3 pieces of 16 C each make 48. The later A|9 would have given
    // 144.
    EXPECT_EQ(Forge::GetEquipMaterialChainTotal("1", "A"), 48);
    EXPECT_EQ(Forge::GetEquipMaterialChainTotal("1", "X"), -1);
    EXPECT_EQ(Forge::GetEquipMaterialChainTotal("3", "A"), -1);
    // With true, recipe 1 is left out because it has a SuitId. The part comes before the select
    // type, so 1, 2 below finds nothing.
    EXPECT_THAT(Ids(Forge::GetMetaListBySlot(2, 1, true).value()), ElementsAre("2"));
    EXPECT_THAT(Ids(Forge::GetMetaListBySlot(2, 1, false).value()), ElementsAre("1", "2"));
    EXPECT_FALSE(Forge::GetMetaListBySlot(1, 2, false));
}

TEST(HeroEquipTables, ReportsBrokenChains) {
    const std::string materials = "\n[HeroNEquipMaterial]\n";
    // Four steps from 4 down to z make five materials, just enough for the five places of a chain.
    // The row with id 5 adds a fifth step and is reported.
    const std::string fourSteps =
        materials + "id=4 decompose=3 id=3 decompose=2 id=2 decompose=1 id=1 decompose=z id=z";
    EXPECT_THAT(LoadTables(fourSteps), IsEmpty());
    EXPECT_THAT(LoadTables(fourSteps + " id=5 decompose=4"), ElementsAre(HasSubstr("5 or more steps")));
    EXPECT_THAT(LoadTables(materials + "id=A decompose=B"), ElementsAre(HasSubstr("unknown B")));
    // A and B decompose into each other, so following them has no end. The load must still return,
    // with two messages.
    EXPECT_THAT(LoadTables(recipes + materials + "id=A decompose=B id=B decompose=A"),
                ElementsAre(HasSubstr("in a circle"), HasSubstr("5 or more steps")));
}

TEST(HeroEquipTables, ReadsPiecesAndSuits) {
    LoadTables(
        "[HeroNEquip]\n id=1 genius=1,2 decomposeMaterial=a|1,b  id=2\n"
        "[HeroNEquipSuit]\n id=1 componentEquipId=1||3 equipmentEffects2=101|0.5 equipmentEffects4=102|x");
    EXPECT_TRUE(HeroEquipMeta::Get(1)->ContainsGenius(2));
    EXPECT_FALSE(HeroEquipMeta::Get(2)->ContainsGenius(2));
    EXPECT_THAT(HeroEquipMeta::Get(1)->decomposeMaterialList, Optional(ElementsAre(Pair("a", 1))));
    const HeroEquipSuitMeta& suit = *HeroEquipSuitMeta::GetList().front();
    // The empty id between the bars is kept, so the third component stays in third place.
    EXPECT_THAT(suit.equipmentList, ElementsAre("1", "", "3"));
    EXPECT_THAT(std::tie(suit.effect2Id, suit.effect2Value, suit.effect4Id, suit.effect4Value),
                FieldsAre("101", 0.5f, "102", 0));
    // An effect without a value fails the load, whereas an unreadable value, like 102|x above,
    // counts as 0.
    EXPECT_ANY_THROW(LoadTables("[HeroNEquipSuit]\n id=1 equipmentEffects2=101"));
}

}  // namespace
}  // namespace game
