/*
 * Checks items, drop groups and fashions. What an item's parameters mean depends on its function
 * number: an amount to format, a blueprint and its scrap, or a hero. The load works this out,
 * fills in the item's texts and builds static indexes that the next load replaces. An item with a
 * bad amount stays in the table and is reported through the logger, whereas several other
 * malformed cells make the load throw.
 */
#include "config/tables/hero/HeroTables.h"
#include "config/tables/item/DropTables.h"
#include "config/tables/item/FashionTables.h"
#include "config/tables/item/ItemTables.h"
#include "foundation/log/OutputLogger.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(ItemTables, EachFunctionShowsItsAmountInItsOwnWay) {
    SetTexts("n = N<{0}>\nd = D<{0}>\nalliance281 = {0}m\nkeyItemName100 = {0}h\nkeyItemName101 = {0}d");
    // The texts have a {0} where the amount goes. The field inner is the short form of the amount,
    // and onIcon the expected ShouldShowInnerCount. Function 101 shortens 1500 to 1.5K but writes
    // 1,500 in the texts. Function 106 gets 5000000000, more than 32 bits hold. Function 301 turns
    // 90000 seconds, or 25 hours, into whole days, 1d. Where a function doesn't fill a text, the
    // {0} stays.
    const struct {
        int function;
        std::string amount, inner, name, desc;
        bool onIcon;
    } cases[] = {
        {101, "1500", "1.5K", "N<1,500>", "D<1,500>", true},
        {105, "1500", "1.5K", "N<1.5K>", "D<1.5K>", true},
        {106, "5000000000", "5B", "N<5,000,000,000>", "D<5,000,000,000>", true},
        {107, "1500", "1,500", "N<1,500>", "D<1,500>", false},
        {108, "1500", "1,500", "N<1,500>", "D<1,500>", true},
        {111, "1500", "1,500", "N<{0}>", "D<1500>", true},
        {201, "7200", "2h", "N<2h>", "D<2h>", true},
        {205, "300", "5m", "N<5m>", "D<5m>", true},
        {301, "90000", "1d", "N<1d>", "D<1d>", true},
        {401, "0", "0", "N<>", "D<>", false},
        {601, "x", "", "N<{0}>", "D<{0}>", false},
    };
    for (const auto& c : cases) {
        LoadTables(fmt::format("[Item_QRV]\n id=1 name=n desc=d function={} param1={}", c.function, c.amount));
        const ItemMeta& item = *ItemMeta::Get(1);
        EXPECT_THAT(std::tie(item.inner, item.name, item.desc, item.ShouldShowInnerCount),
                    FieldsAre(c.inner, c.name, c.desc, c.onIcon))
            << c.function;
    }
}

TEST(ItemTables, ABadAmountIsLoggedAndTheItemStays) {
    // The list is declared before the subscription, so it is destroyed after it, and the handler
    // can't write to a list that is gone.
    std::vector<std::string> logged;
    const auto listening = OutputLogger::NewEntry.Add([&](const auto& entry) { logged.push_back(entry.Message); });
    // The load returns no message for these amounts; they go to the logger instead.
    EXPECT_THAT(LoadTables("[Item_QRV]\n id=1 name=food function=101 param1=x  id=2 name=gold function=105"),
                IsEmpty());

    // Other entries may be logged as well. The two expected ones begin with the name cell of their
    // item.
    EXPECT_THAT(logged, IsSupersetOf({StartsWith("food\n"), StartsWith("gold\n")}));
    EXPECT_THAT(Ids(ItemMeta::GetitemMetaListByFunction(101).value()), ElementsAre("1"));
    // The name is left empty here, yet the item above is still found by its function.
    EXPECT_EQ(ItemMeta::Get(1)->name, "");
    // The two rows differ: function 101 with an unreadable amount still shows its count, function
    // 105 without an amount does not.
    EXPECT_TRUE(ItemMeta::Get(1)->ShouldShowInnerCount);
    EXPECT_FALSE(ItemMeta::Get(2)->ShouldShowInnerCount);
}

TEST(ItemTables, IndexesEquipmentUntilTheNextLoad) {
    LoadTables(R"([Item_QRV]
        id=1 function=9915 param1=2001|5 param2=3   id=2 function=9915 param1=2002|x param2=x
        id=3 function=9916 param1=1|5 param2=3      id=4 function=9916 param1=1 param2=3
        id=5 function=9917 param1=7                 id=6 function=9917 param1=x)");
    // The slot comes from param2. Item 2 has an unreadable one and is in no list.
    EXPECT_THAT(Ids(ItemMeta::GetEquipBlueprintListBySlot(3).value()), ElementsAre("1"));
    // Item 4 names blueprint 1 without a count. That is enough for the list by slot, but not for
    // the link from scrap to blueprint checked below.
    EXPECT_THAT(Ids(ItemMeta::GetEquipBlueprintScrapListBySlot(3).value()), ElementsAre("3", "4"));
    EXPECT_THAT(Ids(ItemMeta::GetEquipMaterialListByCategory(7).value()), ElementsAre("5"));
    // Blueprint 1 needs 5 of item 2001. For blueprint 2 the count is unreadable, so the id is
    // dropped too.
    EXPECT_THAT(ItemMeta::GetEquipBlueprintScrap("1"), FieldsAre("2001", 5));
    EXPECT_THAT(ItemMeta::GetEquipBlueprintScrap("2"), FieldsAre("", 0));
    EXPECT_THAT(ItemMeta::GetEquipBlueprintByScrap("3"), FieldsAre("1", 5));
    EXPECT_THAT(ItemMeta::GetEquipBlueprintByScrap("4"), FieldsAre("", 0));

    LoadTables("[Item_QRV]\n id=1");
    EXPECT_FALSE(ItemMeta::GetEquipBlueprintListBySlot(3));
    EXPECT_THAT(ItemMeta::GetEquipBlueprintScrap("1"), FieldsAre("", 0));
}

TEST(ItemTables, SortsByAmountAndKnowsTheItemsOfHeroes) {
    // The amounts 2000000000 and -2000000000 are further apart than an int can hold, so a
    // comparison by subtraction would get their order wrong.
    LoadTables(R"([Item_QRV]
        id=1 function=401 param1=2000000000  id=2 function=401 param1=-2000000000  id=3 function=401 param1=5
        id=4 function=403 param1=101         id=5 function=403 param1=101
        [HeroN]
        id=101)");
    // The lists are put in order by this call, from the smallest amount to the largest.
    ItemMeta::sortItemFunctionDictionary();
    EXPECT_THAT(Ids(ItemMeta::GetitemMetaListByFunction(401).value()), ElementsAre("2", "3", "1"));
    EXPECT_GT(ItemMeta::sortItemFunctionDictionarySort(ItemMeta::Get(1), ItemMeta::Get(2)), 0);

    EXPECT_EQ(ItemMeta::GetDesignateHeroEXPItemMetaByItemID("3"), ItemMeta::Get(3));
    // Item 4 exists, but its function is 403 and not 401, so it is no experience item.
    EXPECT_EQ(ItemMeta::GetDesignateHeroEXPItemMetaByItemID("4"), nullptr);
    // Items 4 and 5 both name hero 101 and the first is kept. Loading the items thus also fills
    // the index that belongs to HeroMeta.
    EXPECT_EQ(HeroMeta::GetHeroSynthesisItem("101"), "4");
}

TEST(ItemTables, ACombinationNeedsItemAndCount) {
    LoadTables("[CombinationMeta]\n id=1 combination=2001|5\n[BreakDownMeta]\n id=1 combination=2002|3");
    EXPECT_THAT(std::tie(CombinationMeta::Get(1)->fromItemId, CombinationMeta::Get(1)->needCount),
                FieldsAre("2001", 5));
    EXPECT_THAT(std::tie(BreakDownMeta::Get(1)->toItemId, BreakDownMeta::Get(1)->toItemCount), FieldsAre("2002", 3));
    EXPECT_ANY_THROW(LoadTables("[CombinationMeta]\n id=1"));
    // An id without a count fails the load, as does the missing cell before it.
    EXPECT_ANY_THROW(LoadTables("[BreakDownMeta]\n id=1 combination=2001"));
}

TEST(DropTables, ReadsRewardsAndOtherGroups) {
    // A drop has five parts: type, id, least, most and one more number. An entry of type 99 refers
    // to another group, 7, and its remaining parts are not read as numbers. Entries with fewer
    // than five parts are skipped, and a sixth part is ignored.
    LoadTables("[Dropgroup_QRV]\n id=1 dropConfig=1:a:5:10:50|99:7:x:x:x|1:b:1:1|c||2:d:05:5:9:more  id=2");
    const Dropgroup_QRVMeta& group = *Dropgroup_QRVMeta::Get(1);
    // The last field is the range as text. If both ends are equal it is the first number as
    // written, hence 05, although the number itself is 5.
    EXPECT_THAT(group.listDropItemInfos,
                ElementsAre(FieldsAre(1, "a", 5, 10, 50, "5-10"), FieldsAre(2, "d", 5, 5, 9, "05")));
    EXPECT_THAT(group.listGroupSNs, ElementsAre("7"));
    EXPECT_TRUE(group.isDropGroup);
    EXPECT_FALSE(Dropgroup_QRVMeta::Get(2)->isDropGroup);
    // With all five parts present, an unreadable number is an error.
    EXPECT_ANY_THROW(LoadTables("[Dropgroup_QRV]\n id=1 dropConfig=1:a:x:1:1"));
}

TEST(DropTables, OnlyTheLaterGenerationsReadPastAGapAndKnowTheListForm) {
    // Row 1 has no id3, which makes a gap before id4. Row 2 gives the same kind of data as two
    // lists.
    constexpr auto rows = R"([DropGroupMeta]
        id=1 id1=a count1=3 id2=b count2=1|4 id4=c count4=2
        id=2 idStrs=x,y countStrs=1|2,7)";
    LoadTables(rows, TableGeneration::First);
    // The first generation stops at the gap and never reaches c.
    EXPECT_THAT(DropGroupMeta::Get(1)->itemIds(), ElementsAre("a", "b"));

    for (const auto generation : {TableGeneration::Second, TableGeneration::Third}) {
        LoadTables(rows, generation);
        EXPECT_THAT(DropGroupMeta::Get(1)->itemIds(), ElementsAre("a", "b", "c"));
        EXPECT_THAT(DropGroupMeta::Get(1)->itemCounts(), ElementsAre(3, 1, 2));
        // A single count is both least and most, so 3 gives 3 and 3, while 1|4 gives 1 and 4.
        EXPECT_THAT(DropGroupMeta::Get(1)->itemMaxCounts(), ElementsAre(3, 4, 2));
        EXPECT_THAT(DropGroupMeta::Get(2)->itemIds(), ElementsAre("x", "y"));
        EXPECT_THAT(DropGroupMeta::Get(2)->itemMaxCounts(), ElementsAre(2, 7));
    }
}

TEST(FashionTables, ReadsUnlocksAndBuffs) {
    LoadTables(R"([Fashion]
        id=1 fashionType=1 bigIcon=b shop=2
        id=2 fashionType=4 bigIcon=b shop=1 unlockParameter=2|01001|1|0 usingBuff=301|0.05,302|x)");
    const FashionMeta &plain = *FashionMeta::Get(1), &sold = *FashionMeta::Get(2);
    EXPECT_EQ(plain.bigIcon, "Materials/Fashion/b");
    // A row without the cell still gets one entry, permanent and unlocked by default, which makes
    // it a default fashion.
    EXPECT_THAT(plain.unlockParameters,
                ElementsAre(FieldsAre(UnlockTimeType::Permanent, "", UnlockMethod::Default, "")));
    EXPECT_TRUE(plain.IsDefaultUnlock());
    EXPECT_FALSE(plain.activeBuff);

    // Type 4 keeps the icon as written, while type 1 above got a folder in front.
    EXPECT_EQ(sold.bigIcon, "b");
    // The id 01001 loses its leading zero, and the numbers 2 and 1 become the time type and the
    // method.
    EXPECT_THAT(sold.unlockParameters,
                ElementsAre(FieldsAre(UnlockTimeType::ThirtyDay, "1001", UnlockMethod::CPpurchase, "0")));
    EXPECT_FALSE(sold.IsDefaultUnlock());
    EXPECT_THAT(sold.activeBuff.value(), ElementsAre(FieldsAre("301", 0.05f), FieldsAre("302", 0.0f)));

    EXPECT_THAT(Ids(FashionMeta::GetDefaultMetas()), ElementsAre("1"));
    EXPECT_THAT(Ids(FashionMeta::GetByType(FashionType::HeadIcon)), ElementsAre("2"));

    // These cells throw: three parts instead of four, an id that is no number, a buff without a
    // value, and an empty entry after a comma. An unreadable buff value, like 302|x above, does
    // not.
    for (const std::string cell :
         {"unlockParameter=1|2|3", "unlockParameter=1|x|1|0", "usingBuff=301", "unlockBuff=1|1,"}) {
        EXPECT_ANY_THROW(LoadTables("[Fashion]\n id=1 " + cell)) << cell;
    }
}

}  // namespace
}  // namespace game
