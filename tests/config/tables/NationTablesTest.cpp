/*
 * Checks the nation and country tables: cells are translated, prefixed or split while loading, and
 * rows are then found by camp or country code. If several rows share such a key, the first is
 * kept.
 */
#include "config/tables/world/NationTables.h"

#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(NationTables, TranslatesPrefixesAndSplits) {
    SetTexts("north = Northern League");
    LoadTables(R"([NationSelect]
        id=1 nationName=north heroPreview=a mainBack=b troopsGetNum=500 voice=one|two
        id=2 campID=2)");

    const NationSelectMeta& nation = *NationSelectMeta::Get(1);
    EXPECT_EQ(nation.nationName, "Northern League");
    EXPECT_EQ(nation.heroPreview, "Materials/Camp/a");
    EXPECT_EQ(nation.mainBack, "UITexture/Camp/b");
    // The cell holds just 500, and the load puts the x in front.
    EXPECT_EQ(nation.troopsGetNum, "x500");
    EXPECT_THAT(nation.voice, Optional(ElementsAre("one", "two")));
    // Row 2 has no voice cell and gets no list at all, rather than an empty one.
    EXPECT_EQ(NationSelectMeta::Get(2)->voice, std::nullopt);
}

TEST(NationTables, TheFirstOfACampOrCodeWins) {
    LoadTables(R"([NationSelect]
        id=1 campID=7  id=2 campID=7
        [CountryQuality]
        id=1 countryCode=US  id=2 countryCode=US)");

    // Looking up a camp that no row names gives null, so a caller has to check.
    EXPECT_EQ(NationSelectMeta::GetByCamp("7")->id, "1");
    EXPECT_EQ(NationSelectMeta::GetByCamp("8"), nullptr);
    EXPECT_EQ(CountryQualityMeta::countryCodeDic()["US"]->id, "1");
}

}  // namespace
}  // namespace game
