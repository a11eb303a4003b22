/*
 * Checks how table rows become records: which cells are filled, when the post steps run, what a
 * reload or a bad row leaves behind, and how records are looked up by id and by name. Small record
 * types are described here and bound through EntryOf; Load() writes a text as a file of the wanted
 * generation, loads it and gives back the reported errors. Post steps leave their traces in the
 * global steps. The records stay loaded between calls, and several tests compare with what an
 * earlier load left.
 */
#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "config/files/ConfigFormatterV2.h"
#include "config/records/BindTables.h"
#include "config/records/MetaCache.h"
#include "config/records/PayMetaBase.h"
#include "config/records/loading/TableLoad.h"
#include "foundation/log/OutputLogger.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

#include <set>

namespace game {
namespace {

using enum TableGeneration;
using namespace testing;
using support::Ids;
using Texts = std::vector<std::string>;

// Has a single value, so the tint=9 used below names none. The number is kept all the same.
enum class Tint { Red = 1 };
BOOST_DESCRIBE_ENUM(Tint, Red)

struct Cost {
    std::string item;
    int count;
    bool operator==(const Cost&) const = default;
};
BOOST_DESCRIBE_STRUCT(Cost, (), (item, count))

struct Price : PayMetaBase<Price> {
    int level;
};
DESCRIBE_RECORD(Price, (level), ())

template <class T>
struct Named : MetaBase<T> {
    std::string name;
};

// Its first base keeps a pointer to it from being one to its IMeta.
struct Sellable {
    virtual ~Sellable() = default;
};

// The order in which post steps ran, over all tables. Tests that read it clear it first.
Texts steps;

struct Area : Sellable, Named<Area> {
    // A row without an order cell keeps the -1, while the fields without an initializer come out
    // as 0. sn takes the number of the id: 12 for id=12.
    int level, order = -1, sn, derived = 5;
    int64_t big;
    double ratio;
    uint8_t small;
    bool isOpen;
    Tint tint;
    std::vector<Cost> costs;
    std::vector<std::vector<int>> grid;

    using MetaBase::GetMeta;
    // at() throws for a place beyond the group.
    static const Area* GetMeta(std::string_view name, int place) { return Indexes().byName[name].at(place); }
    static OptionalList<const Area*> ByName(std::string_view name) { return Indexes().byName.Group(name); }

    struct Index {
        Grouped<std::string, const Area*> byName;
    };
    // Runs when the described columns are filled: name and id are both used here.
    void UpdatePropertyFrom(const MetaRow& row) override {
        // Fills costs from a column of another name; the comma parts the items and the bar the
        // name from the count, as in wood|2,iron|3.
        ReadCell(row, "price", costs, ",|");
        Indexes().byName.Add(name, this);
        // Makes a Price with the same id from the same row.
        if (name == "paid") Price::GenerateMeta(id, row);
    }
    void UpdatePropertyFromPost() override {
        // Lets a test make the post step fail at a row of its choice.
        if (name == "late") throw std::runtime_error("too late");
        steps.push_back(id);
    }
};
// Only the first list is filled from columns. The second is for reflection, so a cell derived=1
// leaves the 5 in place, and costs=x is never parsed.
DESCRIBE_RECORD(Area, (name, level, order, sn, big, ratio, small, isOpen, tint, grid),
                (derived, costs, (const Area*(std::string_view, int))GetMeta, ByName))

struct Mark : MetaBase<Mark> {
    // Notes how many areas there are at this moment, which shows whether another table's rows were
    // ready before this post step.
    void UpdatePropertyFromPost() override { steps.push_back("mark sees " + std::to_string(Area::array().size())); }
};
DESCRIBE_RECORD(Mark, (), (UpdatePropertyFromPost))

struct Rules : TableBinding {
    void Init() override {}
    void AddRow(const MetaRow&) override {}
    void Post() override { steps.push_back("rules"); }
    void Publish() noexcept override {}
};

template <class T>
TableRegistry::Entry EntryOf(std::string table) {
    // The table's name serves as the class name too, and each call makes a fresh RecordTable.
    return {table, table, std::make_shared<RecordTable>(RecordClass::Of<T>())};
}

Texts Load(std::string_view text, TableGeneration generation, std::vector<TableRegistry::Entry> tables) {
    // Rows before the first heading belong to Area. Repeated ids must stay in the file, as one
    // test is about what the loader does with them.
    const Bytes file = WriteTableFile(ParseTableSource(text, "Area"), generation, TableFileWriter::RepeatedId::Stays);
    LoadTableFile(file, generation, tables);
    // Taking the errors also clears them, so each load reports only its own.
    return ClientConfig::TakeMetaErrors();
}

Texts Load(std::string_view rows, TableGeneration generation = Third) {
    return Load(rows, generation, {EntryOf<Area>("Area")});
}

class Generations : public TestWithParam<TableGeneration> {
    void SetUp() override { steps.clear(); }
};
INSTANTIATE_TEST_SUITE_P(Records, Generations, Values(First, Second, Third));

TEST_P(Generations, FillTheDescribedColumnsAndNoOthers) {
    // Some cells are odd on purpose: small=257 wraps to 1 in eight bits, isOpen=2 is not true, and
    // the empty middle of 1:2||3 is an empty list, not a gap.
    ASSERT_THAT(Load(R"(id=12 name=7 level=3 order=2 big=5000000000 ratio=0.5 small=257 isOpen=1 tint=9 grid=1:2||3
                              price=wood|2,iron|3 derived=1 costs=x
                        id=13 isOpen=2)",
                     GetParam()),
                IsEmpty());
    const auto fields = [](const Area& a) {
        return std::tuple(a.name, a.level, a.order, a.sn, a.big, a.ratio, a.small, a.isOpen, int(a.tint), a.derived);
    };
    EXPECT_THAT(fields(*Area::Get(12)), FieldsAre("7", 3, 2, 12, 5000000000, 0.5, 1, true, 9, 5));
    EXPECT_THAT(fields(*Area::Get("13")), FieldsAre("", 0, -1, 13, 0, 0, 0, false, 0, 5));
    EXPECT_THAT(Area::Get(12)->grid, ElementsAre(ElementsAre(1, 2), IsEmpty(), ElementsAre(3)));
    EXPECT_THAT(Area::Get(12)->costs, ElementsAre(Cost{"wood", 2}, Cost{"iron", 3}));
    EXPECT_THAT(Area::array(), ElementsAre(Area::Get(12), Area::GetMeta(13)));
}

TEST_P(Generations, PostStepsFollowAllRowsInTheRegistrysOrder) {
    // Listed last below, but PostOrder::First puts its step ahead. Mark follows in the order of
    // the list and already sees both areas, though Area is listed after it.
    const TableRegistry::Entry rules = {"Rules", "Rules", std::make_shared<Rules>(), TableRegistry::PostOrder::First};
    Load("id=1 id=2\n[Mark]\nid=1\n[Rules]\n[Unbound]\nid=1", GetParam(),
         {EntryOf<Mark>("Mark"), EntryOf<Area>("Area"), rules});
    EXPECT_THAT(steps, ElementsAre("rules", "mark sees 2", "1", "2"));
}

TEST_P(Generations, AReloadReplacesRowsAndIndexesButAnEmptyTableKeepsItsIndex) {
    Load("id=1 name=a  id=2 name=b", GetParam());
    const Area* old = Area::Get(1);
    Load("id=3 name=a", GetParam());
    EXPECT_THAT(Ids(*Area::ByName("a")), ElementsAre("3"));
    EXPECT_EQ(Area::ByName("b"), std::nullopt);
    EXPECT_EQ(Area::Get(1), nullptr);
    // The old record can still be read after the reload, so pointers held elsewhere stay usable.
    EXPECT_EQ(old->name, "a");

    // Twice, as the index of the load before must survive more than one empty table. The records
    // themselves are gone.
    for (int load = 0; load < 2; ++load) Load("", GetParam());
    EXPECT_EQ(Area::GetMetaTotalCount(), 0);
    EXPECT_THAT(Ids(*Area::ByName("a")), ElementsAre("3"));
}

TEST_P(Generations, AFailingPostStepEndsOnlyItsTable) {
    const Texts errors =
        Load("id=1  id=2 name=late  id=3\n[Mark]\nid=1", GetParam(), {EntryOf<Area>("Area"), EntryOf<Mark>("Mark")});
    // Row 3 gets no post step after row 2 failed, but Mark's still runs and sees all three areas.
    EXPECT_THAT(steps, ElementsAre("1", "mark sees 3"));
    if (GetParam() == Third) {
        EXPECT_THAT(errors, ElementsAre(AllOf(HasSubstr("Area GenerateMetaPostV3 exception:"),
                                              EndsWith("Area id 2: too late"))));
    } else {
        EXPECT_THAT(errors, ElementsAre(StartsWith("配置表错了，快点喊策划:Area;\nException:"),
                                        HasSubstr("Area id 2: too late")));
    }
}

TEST(Records, ARepeatedIdKeepsItsFirstRow) {
    const auto reported = ElementsAre(EndsWith("Area meta id 2 duplicated!找策划,id重复了"));
    const std::string_view rows = "id=1  id=2 level=1  id=2 level=2  id=3";
    steps.clear();
    EXPECT_THAT(Load(rows, First), reported);
    // In the first generation the dropped repeat still gets its post step, so 2 stands here twice.
    EXPECT_THAT(std::exchange(steps, {}), ElementsAre("1", "2", "2", "3"));
    EXPECT_THAT(Load(rows, Third), reported);
    EXPECT_THAT(steps, ElementsAre("1", "2", "3"));
    EXPECT_EQ(Area::Get(2)->level, 1);
    // The second generation doesn't report the repeat but refuses the whole file.
    EXPECT_THROW(Load(rows, Second), engine::DataError);
}

TEST(Records, ABadRowEndsItsTableOrInTheThirdGenerationTheLoad) {
    for (const TableGeneration generation : {First, Second}) {
        EXPECT_THAT(
            Load("id=1  id=a12  id=3", generation),
            ElementsAre(StartsWith("配置数据错误:Area;\n"), HasSubstr("Area id a12"), _, StartsWith("Failed Post:")));
        // Row 1 stays, and row 3 is not reached, because the bad row ended the table.
        EXPECT_THAT(Ids(Area::array()), ElementsAre("1"));
    }
    EXPECT_THAT([] { Load("id=5  id=6 level=x"); }, ThrowsMessage<std::exception>(HasSubstr("id 6: column level")));
    // Still the record of the second generation's load: a load that throws leaves the earlier
    // records alone, and not even the good row 5 gets in.
    EXPECT_THAT(Ids(Area::array()), ElementsAre("1"));
}

TEST(Records, AMissingTableIsSilentOnlyInTheThirdGeneration) {
    Texts events;
    // The subscription must be kept in a variable for as long as events are wanted.
    const auto listening = DataCountUtils::onEvent.Add(
        [&](auto, const engine::Map& event) { events.push_back(event.Find("error")->ToText()); });
    EXPECT_THAT(Load("", Third, {EntryOf<Mark>("Mark")}), IsEmpty());
    EXPECT_THAT(Load("", Second, {EntryOf<Mark>("Mark")}),
                ElementsAre("找不到配置表：Mark", "Failed:metaRawContext.GetMetaItemSet name:Mark",
                            "Failed Post:metaRawContext.GetMetaItemSet name:Mark"));
    // Two equal texts: the missing table is met once when loading and once more in the post step.
    EXPECT_EQ(events, Texts(2, "meta parse error, name:Mark"));
}

TEST(Records, ANumberStandsForItsDecimalTextOnly) {
    Load("[Mark]\n id=7  id=007  id=-3  id=0  id=-0  id=5000000000  id=x", Third, {EntryOf<Mark>("Mark")});
    for (const std::string_view id : {"7", "007", "-3", "0", "-0", "5000000000", "x"}) EXPECT_EQ(Mark::Get(id)->id, id);
    // The number 7 finds "7" and not "007", and 0 finds "0" and not "-0".
    for (const int id : {7, -3, 0}) EXPECT_EQ(Mark::Get(id)->id, std::to_string(id));

    Texts logged;
    const auto listening = OutputLogger::NewEntry.Add([&](const auto& entry) { logged.push_back(entry.Message); });
    // None of these is logged: asking HasMeta for an empty id, or Get for an unknown one. Only Get
    // with an empty id is, as seen below.
    EXPECT_FALSE(Mark::HasMeta("") || Mark::Get("+7") || Mark::Get(8));
    EXPECT_THAT(logged, IsEmpty());
    EXPECT_EQ(Mark::Get(""), nullptr);
    EXPECT_THAT(logged, Contains(StartsWith(" Trying to read is null or empty id from Meta [")));
}

TEST(Records, KeepTheirRowAsTheGenerationAllows) {
    const std::string_view rows = "id=1 note=first  id=2 note=last";
    Load(rows, First);
    // The first generation keeps no row to read from.
    EXPECT_THROW(Area::Get(1)->ReadByKey("note"), std::out_of_range);
    Load(rows, Second);
    // Here each record has its own row, so record 1 gives its own note. In the third generation
    // below it gives the note of the last row read.
    EXPECT_EQ(Area::Get(1)->ReadByKey("note"), Value("first"));
    Load(rows, Third);
    EXPECT_EQ(Area::Get(1)->ReadByKey("note"), Value("last"));
}

TEST(Records, PaymentRecordsOutlastLoadsThatSucceed) {
    Load("id=1 name=paid level=1");
    // Rows 2 and 3 make prices before row 4 fails on its price cell. None of them may remain.
    EXPECT_ANY_THROW(Load("id=2 name=paid level=9  id=3 name=paid  id=4 price=x"));
    EXPECT_THAT(Ids(Price::GetMetaList()), ElementsAre("1"));
    Load("id=1 name=paid level=2  id=2 name=paid level=3");
    EXPECT_THAT(Ids(Price::GetMetaList()), ElementsAre("1", "2"));
    // Price 1 was there already and keeps its level 1, not 2. Price 2 is new and has 3, not the 9
    // of the failed load.
    EXPECT_EQ(Price::GetMeta("1")->level, 1);
    EXPECT_EQ(Price::GetMeta("2")->level, 3);
    EXPECT_EQ(Price::GetMeta("3"), nullptr);
}

TEST(Records, AreReachedByName) {
    Load("id=1 name=a level=4  id=2 name=a");
    const engine::TypeInfo& type = engine::TypeOf<Area>();
    // The null says that no object is needed, as all of these are static. The overload is picked
    // by the number and the types of the arguments.
    const auto call = [&](std::string_view method, std::vector<Value> given) {
        return type.Call(nullptr, method, given);
    };

    EXPECT_EQ(type.Get(type.AddressOf(call("Get", {1})), "level"), Value(4));
    EXPECT_EQ(call("GetMeta", {"2"}), Value(Area::Get(2)));
    EXPECT_EQ(call("Get", {int64_t{2}}), Value(Area::Get(2)));
    // Two arguments lead to Area's own GetMeta: place 1 in the group "a" is its second record.
    EXPECT_EQ(call("GetMeta", {"a", 1}), Value(Area::Get(2)));
    EXPECT_EQ(call("Get", {3}), Value());
    EXPECT_EQ(call("HasMeta", {"3"}), Value(false));
    EXPECT_EQ(call("GetMetaTotalCount", {}), Value(2));
    EXPECT_THAT(call("array", {}).As<engine::List*>()->items, ElementsAre(Value(Area::Get(1)), Value(Area::Get(2))));
}

TEST(Records, AreBuiltOnlyOverBytesThatWereReadAndOutlastThem) {
    constexpr size_t recordSize = 1000;
    // Declared outside the block, so that it outlives the payload and the records are still there
    // for the last check.
    const TableLoadScope scope;
    std::vector<std::span<std::byte>> records;
    {
        ReusedBytes payload(Bytes(1'000'000, std::byte(1)));
        constexpr size_t read = 300'001;
        // The first 300,001 bytes are free for records now. At most 300 of the 600 records fit
        // there, and the others need memory from elsewhere.
        payload.DoneUpTo(read);
        for (int i = 0; i < 600; ++i) {
            records.emplace_back(static_cast<std::byte*>(AllocateRecord(recordSize)), recordSize);
            // The number wraps at 256, but neighbours always differ, so an overlap would show in
            // the counts below.
            std::ranges::fill(records.back(), std::byte(i));
        }
        EXPECT_EQ(records[0].data(), payload.All().data());
        // Not one of the 699,999 bytes that are still to be read may have been written over.
        EXPECT_EQ(std::ranges::count(payload.All().subspan(read), std::byte(1)), 1'000'000 - read);
    }
    for (int i = 0; i < 600; ++i) ASSERT_EQ(std::ranges::count(records[i], std::byte(i)), recordSize) << i;
}

TEST(Cells, TakeTextsApartAsTheirTypeSays) {
    using Pair = std::pair<int, int>;
    // The x is no pair and is skipped, 1:3 comes too late for its key, and of 4:5:6 the third part
    // is ignored.
    EXPECT_THAT((ParseCell<FirstWins<int, int>>("1:2|x|1:3|4:5:6")), ElementsAre(Pair(1, 2), Pair(4, 5)));
    EXPECT_THAT((ParseCell<LastWins<int, int>>("1:2|1:3")), ElementsAre(Pair(1, 3)));
    // One separator for each level, from the outside in: ; between entries, | between key and
    // value, and the comma inside the set.
    EXPECT_THAT((ParseCell<std::map<int, std::set<int>>>("1|3,2,3", ";|,")[1]), ElementsAre(2, 3));
    EXPECT_EQ(ParseCell<Vector2Int>("3|4|5"), Vector2Int(3, 4));
    // b, c|x and the empty piece make no item and are passed over without an error.
    EXPECT_THAT(ParseGoodItems<Cost>("a|1,b,c|x,,d|4", ",|"), ElementsAre(Cost{"a", 1}, Cost{"d", 4}));
    EXPECT_THROW(ParseCell<Pair>("1"), FormatError);
    // The last bar leaves an empty piece behind it, which is no number.
    EXPECT_THROW(ParseCell<std::vector<int>>("1|2|"), FormatError);
    // A list of pairs needs two separators. Giving one is a mistake in the code, not in the cell,
    // so even the Try form throws.
    EXPECT_THROW(TryParseCell<std::vector<Pair>>("1:2", "|"), std::logic_error);
}

TEST(Cells, LazyAndSharedPartsAreMadeOnceButAgainAfterAFailure) {
    const Lazy<int> lazy;
    // A maker that throws leaves the part unmade, so the next one runs. After a success, later
    // makers are ignored.
    EXPECT_THROW(lazy.Get([] { return Parse<int>("x"); }), FormatError);
    EXPECT_EQ(lazy.Get([] { return 1; }), 1);
    EXPECT_EQ(lazy.Get([] { return 2; }), 1);

    ParsedTexts<int> shared;
    EXPECT_THROW(shared.Get("x", Parse<int>), FormatError);
    // Equal texts share one parsed object: the pointers are compared here, not the numbers.
    EXPECT_EQ(shared.Get("1", Parse<int>), shared.Get("1", Parse<int>));
    // The failure for "x" was not remembered, so the new parser gets its turn.
    EXPECT_EQ(*shared.Get("x", [](auto) { return 7; }), 7);
}

}  // namespace
}  // namespace game
