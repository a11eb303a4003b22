/*
 * Checks the tables of recruiting cards and of heroes sold in the city. Cards have their cells
 * split into ids, counts, positions and colours during the load. Heroes for sale are grouped by
 * the city level they need, but their prices are parsed only when the price map is first read, so
 * the order of calls on a row matters.
 */
#include "config/tables/hero/HeroRecruitTables.h"

#include "foundation/text/Parse.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(HeroRecruitTables, TakesACardsCellsApart) {
    LoadTables(
        "[CardTypeN]\n id=1 needResource=6|500 multiNeedItem=2001|x heroPos1=10|-20 heroPos2=15 backgroundHero2=b "
        "wordColor=a|b"
        "  id=2 wordColor=a");
    const CardTypeMeta& card = *CardTypeMeta::Get(1);
    // The missing cell for the multiple draw leaves its resource type at -1.
    EXPECT_THAT(std::tie(card.resourceType, card.resourceValue, card.multiResourceType), FieldsAre(6, 500, -1));
    EXPECT_THAT(std::tie(card.multiNeedItemId, card.multiNeedItemCount), FieldsAre("2001", 0));
    // The second position has one number instead of two and becomes the zero vector, yet its
    // background still makes an entry in the list.
    EXPECT_THAT(card.listExhibitDatas,
                ElementsAre(FieldsAre("", "", 0, 0, Vector3{10, -20, 0}), FieldsAre("", "b", 0, 0, Vector3{})));
    EXPECT_THAT(card.listgradientColor, ElementsAre("a", "b"));
    // A single colour makes no gradient, so the list stays empty.
    EXPECT_THAT(CardTypeMeta::Get(2)->listgradientColor, IsEmpty());
    // Positions are whole numbers, and a fraction fails the load.
    EXPECT_ANY_THROW(LoadTables("[CardTypeN]\n id=1 heroPos1=1.5|2"));
}

TEST(HeroRecruitTables, ListsHeroesForSaleByCityLevel) {
    LoadTables("[CityBuyHero_QRV]\n id=1 cityLevel=10001|5  id=2");
    EXPECT_THAT(Ids(CityBuyHeroMeta::GetCityBuyHeroMetaByLevel(5).value()), ElementsAre("1"));
    // A hero without a city level is listed under level 0.
    EXPECT_THAT(Ids(CityBuyHeroMeta::GetCityBuyHeroMetaByLevel(0).value()), ElementsAre("2"));
    EXPECT_THAT(CityBuyHeroMeta::Get(1)->levelUnlockMap(), ElementsAre(Pair("10001", 5)));
    // The cell may hold one pair only, and a second one makes the load throw.
    EXPECT_ANY_THROW(LoadTables("[CityBuyHero_QRV]\n id=1 cityLevel=1|5,2|6"));
}

TEST(HeroRecruitTables, APriceCountsOnceItsMapWasRead) {
    LoadTables("[CityBuyHero_QRV]\n id=1 needResource=6:1|7|6:1000  id=2 needResource=7:20  id=3 needResource=6  id=4");
    const CityBuyHeroMeta& hero = *CityBuyHeroMeta::Get(1);
    // The price is 0 until needResourceMap has been called, so this check must come before the
    // next one.
    EXPECT_EQ(hero.GetResCountByCurrency(GameCurrencyEnum::Food), 0);
    // The entry 7 has no amount and is skipped, and of the two for 6 the later one wins, 1000.
    EXPECT_THAT(hero.needResourceMap(), Optional(ElementsAre(Pair(6, 1000))));
    EXPECT_EQ(hero.GetResCountByCurrency(GameCurrencyEnum::Food), 1000);
    EXPECT_THAT(CityBuyHeroMeta::Get(2)->needResourceMap(), Optional(ElementsAre(Pair(7, 20))));
    // Standing alone, an entry without an amount is an error, raised by the read and not by the
    // load.
    EXPECT_THROW(CityBuyHeroMeta::Get(3)->needResourceMap(), FormatError);
    EXPECT_FALSE(CityBuyHeroMeta::Get(4)->needResourceMap());
}

}  // namespace
}  // namespace game
