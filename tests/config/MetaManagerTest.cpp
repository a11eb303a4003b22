/*
 * Checks MetaManager as a whole: loading a table file, recognising the same file again, refusing
 * bad ones, giving out raw rows, exporting, and loading on a worker. FileOf makes each input from
 * a short text, and the results are read through record classes such as CampMeta. These records
 * and the flag metaParseFinished are shared by all tests, so a test first loads the state that it
 * compares with.
 */
#include "config/MetaManager.h"

#include "config/ClientConfig.h"
#include "config/ConfigTypes.h"
#include "config/MetaExport.h"
#include "config/files/ConfigFormatterV2.h"
#include "config/tables/world/NationTables.h"
#include "engine/core/MainThread.h"
#include "engine/core/io/Files.h"
#include "engine/script/Domain.h"
#include "foundation/device/BiUtil.h"
#include "support/Folders.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

#include <set>

namespace game {
namespace {

using enum TableGeneration;
using namespace testing;

Bytes FileOf(std::string_view text, TableGeneration generation = Third) {
    return WriteTableFile(ParseTableSource(text), generation);
}

class MetaManagerTest : public Test {
    // Takes the collected errors and drops them, so that they don't turn up in the next test.
    void TearDown() override { ClientConfig::TakeMetaErrors(); }
};
using MetaManagerThreads = MetaManagerTest;

TEST_F(MetaManagerTest, KnowsEachTableOnceAndBindsThemInOrder) {
    std::set<std::string_view> tables, classes;
    for (const auto& [table, className] : KnownTables()) tables.insert(table), classes.insert(className);
    // The sets drop repeats, so a name used twice doesn't count twice. A new table changes both
    // numbers.
    EXPECT_EQ(tables.size(), 242u);
    EXPECT_EQ(classes.size(), 242u);

    // Compares iterators from separate calls, so KnownTables() must give the same container each
    // time. A table it doesn't know gets the end and so sorts last.
    const auto place = [](const auto& entry) {
        return std::ranges::find(KnownTables(), entry.table, &TableName::table);
    };
    EXPECT_TRUE(std::ranges::is_sorted(TableRegistry::Game().Tables(), {}, place));
}

TEST_F(MetaManagerTest, TheSameFileAgainOnlySetsTheFlag) {
    // Static, because the callback below captures nothing and can still reach it.
    static int started = 0;
    BiUtil::Init([](auto name, auto&) { started += name == "ParseMetaStart"; },
                 [](int) { return MakeRef<engine::Map>(); });
    const Bytes file = FileOf("[Camp]\n id=1 hero=1");
    MetaManager::StartParseMeta(file);
    const CampMeta* camp = CampMeta::Get(1);

    ClientConfig::metaParseFinished = false;
    MetaManager::StartParseMeta(file);
    EXPECT_TRUE(ClientConfig::metaParseFinished);
    // The same address, not just an equal record: nothing was built anew.
    EXPECT_EQ(CampMeta::Get(1), camp);
    EXPECT_EQ(started, 1);
}

TEST_F(MetaManagerTest, AFileThatFailedIsNotRememberedAndChangesNothing) {
    MetaManager::StartParseMeta(FileOf("[Camp]\n id=1 hero=2"));
    Bytes cut = FileOf("[Camp]\n id=1 hero=3");
    cut.resize(20);
    ClientConfig::metaParseFinished = false;
    // The cut file stands here twice on purpose. Were it remembered after its first failure, the
    // second try would pass as "the same file again" and not throw. In the fourth one Camp is fine
    // and Station is bad, so hero=3 must not get through either.
    for (const Bytes& file : {cut, cut, Bytes(), FileOf("[Camp]\n id=1 hero=3\n[Station]\n id=1 level=x"),
                              FileOf("[Unbound]\n id=1"), FileOf("", First), FileOf("", Second)}) {
        EXPECT_THROW(MetaManager::StartParseMeta(file), engine::DataError);
    }
    EXPECT_FALSE(ClientConfig::metaParseFinished);
    EXPECT_EQ(CampMeta::Get(1)->hero, 2);
}

TEST_F(MetaManagerTest, TheOlderGenerationsKeepTheirRawRows) {
    for (const TableGeneration generation : {First, Second}) {
        MetaManager::StartParseMeta(FileOf("[Camp]\n id=1\n[Scripted]\n id=1 a=5", generation));
        // Camp is bound to a record class, and its set has no row left to give after the load.
        // Scripted is bound to none and can still be walked.
        EXPECT_FALSE(MetaManager::GetMetaItemByName("Camp")->MoveNext());
        const auto rows = MetaManager::GetMetaItemByName("Scripted");
        ASSERT_TRUE(rows->MoveNext());
        EXPECT_EQ(rows->Current()->ReadInt("a"), 5);
    }
    MetaManager::StartParseMeta(FileOf("[Camp]\n id=1"));
    // The third generation keeps no raw set, not even for a table that was in the file.
    EXPECT_EQ(MetaManager::GetMetaItemByName("Camp"), nullptr);
}

TEST_F(MetaManagerTest, AScriptListsRecordsAndReadsRawRows) {
    MetaManager::StartParseMeta(
        FileOf("[NationSelect]\n id=1 campID=a flag=red  id=2 campID=b flag=blue\n"
               "[Scripted]\n id=1 note=raw",
               Second));
    AddConfigTypes();
    engine::Domain domain;
    domain.AddListedTypes();
    // The pieces of the answer in order: "1a 2b " from the list, "redblue" from the look-ups by
    // number and by text, "2" by camp, " no third " for the absent id, and "raw" from the unbound
    // table.
    domain.AddSource("test.as", R"(namespace Test { string Run() {
        string text;
        const List@ all = NationSelectMeta::array();
        for (int i = 0; i < all.Count(); i++) {
            const NationSelectMeta@ nation = all[i];
            text += nation.id + nation.campID + " ";
        }
        text += NationSelectMeta::Get(1).flag + NationSelectMeta::GetMeta("2").flag;
        text += NationSelectMeta::GetByCamp("b").id;
        if (NationSelectMeta::Get(3) is null && !NationSelectMeta::HasMeta("3")) text += " no third ";
        IMetaItemSet@ rows = MetaManager::GetMetaItemByName("Scripted");
        while (rows.MoveNext()) text += rows.Current().ReadString("note");
        return text;
    } })");
    domain.Compile();
    EXPECT_EQ(domain.FindClass("Test")->FindStatic("Run", 0).Call(nullptr), Value("1a 2b redblue2 no third raw"));
}

TEST_F(MetaManagerTest, ExportsTheBoundTablesAsTheSecondGeneration) {
    const support::TemporaryFolder folder;
    const std::vector<std::string> arguments = {"-metaFilePath", folder / "old", "-newPath", folder / "new"};
    // There is no old file yet, which gives false. Arguments that end in a flag without its value
    // throw instead.
    EXPECT_FALSE(MetaExport::ExportFromShell(arguments));
    EXPECT_THROW(MetaExport::ExportFromShell(std::span(arguments).first(3)), std::invalid_argument);
    // A repeated id can't be exported. It throws, and no new file may be left behind.
    engine::WriteFile(folder / "old", FileOf("[Camp]\n id=1  id=1", First));
    EXPECT_THROW(MetaExport::ExportFromShell(arguments), std::runtime_error);
    EXPECT_FALSE(exists(folder / "new"));

    engine::WriteFile(folder / "old", FileOf("[Station]\n id=1 level=4\n[Camp]\n id=1\n[Unbound]\n id=1", First));
    ASSERT_TRUE(MetaExport::ExportFromShell(arguments));
    const MetaRawContextV2 exported = ConfigFormatterV2::DeserializeMeta(*engine::ReadFile(folder / "new"));
    // Unbound has no record class and is left out, and Camp comes first although Station does in
    // the old file.
    EXPECT_THAT(exported.GetAllMetaNames(), ElementsAre("Camp", "Station"));
    EXPECT_EQ(exported.GetMetaItemSet("Station")->GetMetaPropsById("1")->ReadInt("level"), 4);
}

TEST_F(MetaManagerThreads, TheMainThreadSeesOnlyWholeTablesDuringAReload) {
    // The number of the load is written into each row, so a row tells which load it came from. 1 +
    // load % 3 gives 3, 1 and 2 for the loads 2, 3 and 4, so each reload has another generation.
    const auto fileOf = [](int load) {
        std::string text = "[CountryQuality]\n";
        for (int id = 1; id <= 300; ++id) text += fmt::format("id={0} countryCode=c{0} userQuality={1}\n", id, load);
        return FileOf(text, static_cast<TableGeneration>(1 + load % 3));
    };
    // Loaded here on the main thread, so that the loop below finds whole tables from its first
    // look.
    MetaManager::StartParseMeta(fileOf(1));

    MetaParseWorker worker;
    for (int load = 2; load <= 4; ++load) {
        // Must be cleared before the start, or the loop below would end at once on the flag of the
        // load before.
        ClientConfig::metaParseFinished = false;
        worker.Start(fileOf(load), [](const std::string& message) { FAIL() << message; });
        while (!ClientConfig::metaParseFinished) {
            ASSERT_EQ(CountryQualityMeta::array().size(), 300u);
            // While the worker runs, the old or the new load may be seen, but always with all 300
            // rows and an index that leads to the right one.
            ASSERT_THAT(CountryQualityMeta::Get(300)->userQuality, AnyOf(load - 1, load));
            ASSERT_EQ(CountryQualityMeta::countryCodeDic()["c300"]->id, "300");
            std::this_thread::yield();
        }
        // Once the flag is set, the new load must be visible.
        EXPECT_EQ(CountryQualityMeta::countryCodeDic()["c1"]->userQuality, load);
    }
}

TEST_F(MetaManagerThreads, AFailureComesBackOnTheMainThread) {
    std::string failure;
    MetaParseWorker worker;
    worker.Start({}, [&](const std::string& message) { failure = message; });
    worker.Wait();
    // The worker has finished, yet the callback hasn't run: its message waits until the main
    // thread runs what was posted.
    EXPECT_EQ(failure, "");
    engine::MainThread::RunPosted();
    EXPECT_THAT(failure, HasSubstr("magic"));
}

}  // namespace
}  // namespace game
