/*
 * Checks the hero table, the attributes of heroes and the texts of their speech bubbles. The load
 * derives paths, translated names and lists from a row and builds static indexes over the rows,
 * for example from an item to the star steps that use it. The link between statue items and heroes
 * is different: it is filled by calls to SetStatueItem, and a load of the hero table empties it.
 * In most of these indexes the first entry for a key stays.
 */
#include "config/tables/hero/HeroTables.h"

#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(HeroTables, DerivesPathsAndLists) {
    SetTexts("mara = Mara");
    LoadTables(
        "[HeroN]\n id=1 name=mara asset=a bindHero=7 isMonster=1 willStar=3|4 selectType=2"
        " id=2 isMonster=true selectType=2");
    const HeroMeta &full = *HeroMeta::Get(1), &bare = *HeroMeta::Get(2);
    // Without an asset the texture path is just its folder, not an empty string.
    EXPECT_THAT((std::array{full.name, full.heroPreview, full.bindHeroSn, bare.headTexture}),
                ElementsAre("Mara", "Materials/HeroPortrait/a", "7", "Serialized/HeroHead/"));
    EXPECT_THAT(full.willStarValues, Optional(ElementsAre(3, 4)));
    EXPECT_FALSE(bare.willStarValues);
    // The cell counts as true when it is 1, while the word true is read as false.
    EXPECT_TRUE(full.isMonster);
    EXPECT_FALSE(bare.isMonster);
    // Both heroes have select type 2, which makes one entry.
    EXPECT_THAT(HeroMeta::heroSelectTypeDic(), ElementsAre(Pair(2, FieldsAre(2, ""))));
}

TEST(HeroTables, IndexesTheStarStepsThatHaveACount) {
    LoadTables("[HeroN]\n id=h heroStarUpgradeCost=a|2,b|x,,a|5");
    // Steps are numbered from 1 by their place in the cell. The empty third entry makes no step,
    // but it still counts, so a|5 is step 4.
    EXPECT_THAT(HeroMeta::Get("h")->heroStarUpgradeCostDic,
                ElementsAre(Key(1), Pair(2, ElementsAre("b", "x")), Key(4)));
    // The index leads from item to hero to step and count: hero h needs 2 of a for step 1 and 5
    // for step 4. The entry b|x has no readable count and is left out of it.
    EXPECT_THAT(HeroMeta::GetItemForHeroStarUpgrade("a"),
                Optional(ElementsAre(Pair("h", ElementsAre(Pair(1, 2), Pair(4, 5))))));
    EXPECT_FALSE(HeroMeta::GetItemForHeroStarUpgrade("b"));
    EXPECT_ANY_THROW(LoadTables("[HeroN]\n id=h heroStarUpgradeCost=a"));
}

TEST(HeroTables, AStatueKeepsItsFirstHeroUntilTheNextLoad) {
    LoadTables("[HeroN]\n id=1");
    HeroMeta::SetStatueItem("statue", "1");
    HeroMeta::SetStatueItem("statue", "2");
    HeroMeta::SetStatueItem("bust", "1");
    // The two directions are kept apart. The statue stays with hero 1, which came first, but hero
    // 2 still finds the statue, and hero 1 keeps it over the later bust.
    EXPECT_EQ(HeroMeta::GetHeroMetaIdBySynthesisItemMetaId("statue"), "1");
    EXPECT_EQ(HeroMeta::GetHeroSynthesisItem("1"), "statue");
    EXPECT_EQ(HeroMeta::GetHeroSynthesisItem("2"), "statue");
    LoadTables("[HeroN]\n id=1");
    EXPECT_EQ(HeroMeta::GetHeroSynthesisItem("1"), "");
}

TEST(HeroTables, TheFirstAttributeRowOfEachKeyCounts) {
    using Meta = HeroAttributeMeta;
    LoadTables(R"([HeroNAttribute]
        id=1 attribute=1 type=1 showKey=k
        id=2 attribute=1 type=2 building=b buildingEffectId=e buildingEffectValue=5
        id=3 attribute=2 type=2 building=b buildingEffectId=f buildingEffectValue=6 showKey=k
        id=4 attribute=4 type=4 worldResType=6
        id=5 attribute=5 type=4 worldResType=6
        id=6 attribute=8 type=3 collectionResType=7)");
    EXPECT_THAT(Meta::strengthList(), ElementsAre("1"));
    // Row 2 has the same type as row 3 but no showKey, and is missing from the list.
    EXPECT_THAT(Meta::willList(), ElementsAre("3"));
    // Rows 1 and 3 share the showKey k, so only the first of them is listed.
    EXPECT_THAT(Ids(Meta::MarchEffectList()), ElementsAre("1"));
    EXPECT_EQ(Meta::GetEffectId("b"), "e");
    EXPECT_EQ(Meta::GetEffectValue("b"), 5);
    EXPECT_EQ(Meta::GetEffectValue(""), 0);
    // Attributes 4 and 5 both name resource type 6. The way from the type leads to the first, 4,
    // while 5 still finds its own type below.
    EXPECT_EQ(Meta::GetAttrFromWorldResType(6), 4);
    EXPECT_EQ(Meta::GetWorldResTypeFromAttr(5), 6);
    EXPECT_EQ(Meta::GetAttrFromCollectionResType(7), 8);
    EXPECT_EQ(Meta::GetCollectionResTypeFromAttr(8), 7);
    EXPECT_EQ(Meta::GetCollectionResTypeFromAttr(4), -1);
}

TEST(HeroTables, EachBubbleTypeReadsTheColumnOfItsName) {
    // The first enumerator is left out and the next 34 are taken. A column is then written for
    // each under its own name, so a type that reads the wrong column is found by its text.
    const auto types = engine::Enumerators<HeroBubbleType>().subspan(1, 34);
    std::string table = "[HeroBubble]\n id=mute id=1";
    for (const auto& type : types) table += fmt::format(" {0}={0}|b", type.name);
    LoadTables(table);
    const HeroBubbleMeta& bubbles = *HeroBubbleMeta::Get(1);
    for (const auto& type : types)
        EXPECT_THAT(bubbles.GetText(static_cast<int>(type.value)), Optional(ElementsAre(type.name, "b")));

    std::set<std::string> said;
    // With two texts to choose from, a hundred draws make it practically certain that both come
    // up.
    for (int i = 0; i < 100; ++i) said.insert(bubbles.GetRandomText(1));
    EXPECT_THAT(said, ElementsAre("Idle", "b"));
    // The values -1, 0 and 35 lie just outside the range of types and give an empty text, as does
    // a row without texts.
    for (const int type : {-1, 0, 35}) EXPECT_EQ(bubbles.GetRandomText(type), "");
    EXPECT_EQ(HeroBubbleMeta::Get("mute")->GetRandomText(1), "");
}

}  // namespace
}  // namespace game
