#include "config/files/ConfigFormatterV2.h"
#include "foundation/io/LZ4Stream.h"
#include "foundation/text/Parse.h"
#include "foundation/threading/ThreadPool.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::DataError;
using enum TableGeneration;
using namespace testing;

// Two hexadecimal digits are a byte, a word in angle brackets is its letters, and #n is an int32.
Bytes Raw(std::string_view text) {
    engine::ByteWriter writer;
    std::istringstream words{std::string(text)};
    for (std::string word; words >> word;) {
        if (word[0] == '<') {
            writer.WriteBytes(engine::AsBytes(word.substr(1, word.size() - 2)));
        } else if (word[0] == '#') {
            writer.Write<int32_t>(std::stoi(word.substr(1)));
        } else {
            writer.Write<uint8_t>(std::stoi(word, nullptr, 16));
        }
    }
    return writer.Take();
}

// A file of the first generation with the texts "id" and "a", the int32 7, and a table T of that payload.
Bytes FirstWith(std::string_view payload) {
    const Bytes pools = LZ4Stream::Compress(Raw("#2 02 <id> 01 <a>  #1 #7  #0 #0 #0"));
    engine::ByteWriter file;
    file.Write<int32_t>(pools.size());
    file.WriteBytes(pools);
    file.WriteBytes(Raw(fmt::format("#1 01 <T> 00 #{} {}", Raw(payload).size(), payload)));
    return file.Take();
}

// A payload of the later generations with the texts "", "id" and "a", and a table T of those columns and rows.
Bytes SecondWith(std::string_view table) {
    return Raw(fmt::format("#3 00 02 <id> 01 <a>  #1 #{} 00 01 <T> {}", Raw(table).size() + 3, table));
}

Ref<IMetaItemSet> ReadSecond(const Bytes& payload) {
    MetaRawContextV2 context;
    context.Deserialize(payload);
    return context.GetMetaItemSet("T");
}

// At its first row.
Ref<IMetaItemSet> Table(std::string_view rows, TableGeneration generation) {
    const Bytes file = WriteTableFile(ParseTableSource(rows, "T"), generation);
    const auto table = generation == First ? MetaRawContext(file).GetMetaItemSet("T")
                                           : ConfigFormatterV2::DeserializeMeta(file).GetMetaItemSet("T");
    table->MoveNext();
    return table;
}

TEST(TableFiles, TheFirstGenerationIsLaidOutAsAgreed) {
    EXPECT_EQ(ConfigFormatter::SerializeMeta({{"T", {{"id", "a"}, {"a", "7"}, {"id", std::nullopt}, {"a"}}}}),
              FirstWith("#4 #2 #0 #1  #2 #1 00 00 00 20  #2 #0 00 00 00 E0  #1 #1"));
}

TEST(TableFiles, TheLaterGenerationsAreLaidOutAsAgreed) {
    const TextTables tables = ParseTableSource("id=42 unused= a=5  id=0 a=0", "T");
    const Bytes file = ConfigFormatterV2::SerializeMeta(tables);
    const Bytes payload = SecondWith("#2 #1 00 0B #2 00 0B  #2  #42 01 00 #5  #0 01 03");
    EXPECT_EQ(Bytes(file.begin(), file.begin() + 11), Raw(fmt::format("<vfw10> #{} 1F 8B", payload.size())));
    EXPECT_EQ(ConfigFormatterV2::Inflate(file), payload);
    EXPECT_EQ(ConfigFormatterV2::GenerationOf(WriteTableFile(tables, Third)), Third);
    EXPECT_EQ(ConfigFormatterV2::GenerationOf(Raw("<vfw12>")), First);
    EXPECT_THROW(ConfigFormatterV2::GenerationOf(Raw("<vfw1>")), DataError);
}

TEST(TableFiles, AColumnIsStoredAsTheNarrowestTypeThatGivesItsTextsBack) {
    const std::pair<std::string_view, int> cases[] = {{"5", 1},   {"5000000000", 2}, {"0.5", 3}, {"0.123456789", 4},
                                                      {"007", 0}, {"+5", 0},         {"1.0", 0}, {" 5", 0}};
    for (const auto& [text, type] : cases) {
        EXPECT_EQ(ConfigFormatter::CheckType(text), type) << text;
        for (const TableGeneration generation : {First, Second}) {
            const auto table = Table(fmt::format("id=x a=\"{}\"  id=y a=1", text), generation);
            EXPECT_THAT(table->GetAllPropertyNameAndType(), ElementsAre(Pair("id", 0), Pair("a", type))) << text;
            EXPECT_EQ(table->Current()->ReadString("a"), text);
        }
    }
    EXPECT_THAT(Table("id=x a=1  id=y", Second)->GetAllPropertyNameAndType(), Contains(Pair("a", 0)));
    EXPECT_THAT(Table("id=1 heroId=2 identity=3 a=0.5  id=2 a=5000000000", First)->GetAllPropertyNameAndType(),
                ElementsAre(Pair("id", 0), Pair("heroId", 0), Pair("identity", 1), Pair("a", 4)));
}

TEST(TableFiles, TheGenerationsReadCellsByTheirOwnRules) {
    struct Case {
        std::string_view cell, first, second;  // as an int with the default 5
    };
    for (const Case& c : std::initializer_list<Case>{{"0", "0", "5"},
                                                     {"", "5", "5"},
                                                     {"012", "12", "12"},
                                                     {"abc", "5", "throws"},
                                                     {"2.5", "2", "2"},
                                                     {"3.5", "3", "4"},
                                                     {"-2.7", "-2", "-3"},
                                                     {"1E+20", "2147483647", "throws"},
                                                     {"3000000000", "throws", "throws"}}) {
        for (const auto& [generation, expected] : {std::pair(First, c.first), std::pair(Second, c.second)}) {
            const auto table = Table(fmt::format("id=1 a={}", c.cell), generation);
            if (expected == "throws") {
                EXPECT_THROW(table->Current()->ReadInt("a", 5), std::runtime_error) << c.cell;
            } else {
                EXPECT_EQ(std::to_string(table->Current()->ReadInt("a", 5)), expected) << c.cell;
            }
        }
    }
}

TEST(TableFiles, TheGenerationsDifferInWhatIsAbsent) {
    const std::string_view rows = "id=1 zero=0 empty=  id=2 zero=1 empty=x beyond=x";
    const auto first = Table(rows, First), second = Table(rows, Second);
    const auto has = [](const MetaRow& row) {
        return std::tuple(row.ContainsKey("zero"), row.ContainsKey("empty"), row.ContainsKey("beyond"));
    };
    EXPECT_THAT(has(*first->Current()), FieldsAre(true, true, false));
    EXPECT_THAT(has(*second->Current()), FieldsAre(false, false, false));
    EXPECT_EQ(first->Current()->Text("empty"), std::nullopt);
    EXPECT_EQ(second->Current()->Text("empty"), "");
    EXPECT_EQ(second->Current()->ReadString("zero", "default"), "0");
    EXPECT_EQ(second->Current()->ReadString("empty", "default"), "default");
    EXPECT_THAT(first->Current()->AllToDictionary(), ElementsAre(Pair("id", "1"), Pair("zero", "0")));
    EXPECT_THAT(second->Current()->AllToDictionary(), ElementsAre(Pair("id", "1")));
}

TEST(TableFiles, ColumnsThatOurWriterNeverMakesAreReadAsAgreed) {
    const auto row = [](std::string_view table) {
        const auto read = ReadSecond(SecondWith(table));
        read->MoveNext();
        return read;
    };
    const auto withA = [&](std::string_view types, std::string_view value) {
        return row(fmt::format("#2 #1 00 0B #2 {} #1 #42 01 00 {}", types, value));
    };
    EXPECT_EQ(withA("01 01", "#7")->Current()->ReadFloat("a"), 7);
    EXPECT_FALSE(withA("00 03", "")->Current()->ContainsKey("a"));
    EXPECT_THROW(withA("01 00", "#7")->Current()->ReadString("a"), DataError);
    EXPECT_THAT([&] { withA("01 32", "#7")->Current()->ReadLong("a"); },
                ThrowsMessage<DataError>("long value error with meta:T id:42 value:7"));

    const auto otherName = row("#1 #2 00 0B #1 #2 01 00");
    EXPECT_THAT(otherName->Current()->AllToDictionary(), ElementsAre(Pair("id", "a")));
    EXPECT_THAT(otherName->PropNames(), ElementsAre("a"));
    EXPECT_THROW(otherName->Current()->ReadString("id"), std::out_of_range);
}

TEST(TableFiles, DamageIsRefused) {
    for (const std::string_view payload : {
             "#0 #0",                     // no header row
             "#2147483647 #1 #0",         // more rows than bytes
             "#2 #1 #0  #-1",             // a negative count of cells
             "#2 #1 #0  #2 #0 #0",        // more cells than columns
             "#2 #1 #0  #1 01 00 00 20",  // beyond the pool of int32
             "#1 #2 #0 #0",               // a column twice
         }) {
        EXPECT_THROW(MetaRawContext(FirstWith(payload)).GetMetaItemSet("T")->MoveNext(), DataError) << payload;
    }
    for (const std::string_view table : {
             "#0 #1 #1 01 00",                     // a row without columns
             "#-1",                                // a negative count of columns
             "#1 #3 00 00 #0",                     // a name beyond the pool
             "#2 #1 00 00 #1 00 00 #0",            // a column twice
             "#2 #1 00 0B #2 00 0B #1 #42 00 #5",  // too short a bitmap
             "#1 #1 00 0B #2 #4 01 00 #4 01 00",   // an id twice
         }) {
        EXPECT_THROW(ReadSecond(SecondWith(table)), DataError) << table;
    }
}

TEST(TableFiles, WhatWouldTakeGigabytesIsRefusedBeforeItDoes) {
    const auto isTooMuch = ThrowsMessage<DataError>(HasSubstr("memory"));
    const auto withZeros = [](Bytes payload) {
        payload.resize(44 << 20);
        return payload;
    };
    EXPECT_THAT([&] { ReadSecond(withZeros(Raw("#35000000"))); }, isTooMuch) << "texts";
    EXPECT_THAT([&] { ReadSecond(withZeros(SecondWith("#2 #1 00 0B #2 00 0B #9000000"))); }, isTooMuch) << "rows";

    Bytes file = FirstWith("");
    const Bytes tables = Raw("#2  01 <T> 01 #0 #300000000  01 <U> 01 #0 #300000000");
    file.insert(file.end() - Raw("#1 01 <T> 00 #0").size(), tables.begin(), tables.end());
    EXPECT_THAT([&] { MetaRawContext context(file); }, isTooMuch) << "packed tables";
}

TEST(TableFiles, TheThirdGenerationNeverDecodesATableWithoutAHandler) {
    const Bytes payload = SecondWith("#-1");
    EXPECT_NO_THROW(MetaRawContextV2().DeserializeV3(payload, {}));
    EXPECT_THROW(MetaRawContextV2().DeserializeV3(payload, {{"T", [](const MetaRow&) {}}}), DataError);
}

TEST(TableFiles, ADeclaredLengthMayBeTooLongAndTheMagicAnything) {
    Bytes file = WriteTableFile(ParseTableSource("id=1", "T"), Second);
    std::ranges::copy(Raw("<other> #2147483647"), file.begin());
    EXPECT_TRUE(ConfigFormatterV2::DeserializeMeta(file).GetMetaItemSet("T")->HasMetaProps("1"));
}

TEST(TableFiles, LargeAndWideTablesComeBackWhole) {
    TextTable rows(7);
    for (size_t column = 0; column < table_format::mostColumns; ++column) {
        rows[0].push_back(column == 0 ? "id" : fmt::format("c{}", column));
        for (size_t row = 1; row < rows.size(); ++row) rows[row].push_back(std::to_string((row + column) % 7));
    }
    const Bytes first = WriteTableFile({{"T", rows}}, First);
    EXPECT_LT(first.size(), 4 * rows.size() * rows[0].size()) << "compressed";

    const auto table = ConfigFormatterV2::DeserializeMeta(WriteTableFile({{"T", rows}}, Second)).GetMetaItemSet("T");
    for (const TextRow& row : std::span(rows).subspan(1)) {
        ASSERT_TRUE(table->MoveNext());
        for (size_t i = 0; i < row.size(); ++i) ASSERT_EQ(table->Current()->ReadString(*rows[0][i]), row[i]);
    }
    for (TextRow& row : rows) row.push_back("one more");
    EXPECT_THROW(WriteTableFile({{"T", rows}}, Second), FormatError);
}

TEST(TableFilesThreads, TablesThatAreReadSideBySideAreAllThere) {
    for (const int count : {0, 1, 1000}) {
        TextTables tables;
        for (int i = 0; i < count; ++i) tables.Set(fmt::format("T{}", i), {{"id", "a"}, {std::to_string(i), "text"}});
        Ref<MetaRawContextV2> read;
        ConfigFormatterV2::DeserializeMetaThread(WriteTableFile(tables, Second),
                                                 [&](const auto& done) { read = done; });
        ThreadPool::Close();
        ASSERT_TRUE(read) << count;
        ASSERT_EQ(std::ssize(read->GetAllMetaNames()), count);
        for (int i = 0; i < count; ++i) {
            ASSERT_TRUE(read->GetMetaItemSet(fmt::format("T{}", i))->HasMetaProps(std::to_string(i)));
        }
    }
    bool failed = false;
    ConfigFormatterV2::DeserializeMetaThreadWithUncompressData(SecondWith("#-1"), [&](auto& read) { failed = !read; });
    ThreadPool::Close();
    EXPECT_TRUE(failed);
}

TEST(TableFiles, TheWritersRefuseWhatTheyCannotStore) {
    const ColumnTypes types = {{"T", {{"a", 1}}}};
    EXPECT_THAT([&] { ConfigFormatter::SerializeMeta(ParseTableSource("id=1 a=0.5", "T"), &types); },
                ThrowsMessage<FormatError>("Error: a type conflict with script and excel"));
    EXPECT_THROW(WriteTableFile(ParseTableSource("id= a=1", "T"), Second), FormatError);

    const TextTables repeated = ParseTableSource("id=1 a=old  id=2 a=x  id=1 a=new", "T");
    EXPECT_THROW(WriteTableFile(repeated, Second), FormatError);
    const auto table =
        ConfigFormatterV2::DeserializeMeta(ConfigFormatterV2::SerializeMeta(repeated)).GetMetaItemSet("T");
    table->MoveNext();
    EXPECT_EQ(table->Current()->ReadString("a"), "new");
}

TEST(TableFiles, TheFirstGenerationFindsRowsByIdInDelayModeAndRecordsKeysOnDemand) {
    EXPECT_THROW(Table("id=1", First)->HasMetaProps("1"), std::logic_error);

    MetaRawContext context(WriteTableFile(ParseTableSource("id=1 a=5  id=2 a=6", "T"), First));
    MetaItemSet::RECORD_KEYS = true;
    const auto table = context.GetMetaItemSet("T", true);
    MetaItemSet::RECORD_KEYS = false;
    EXPECT_EQ(table->GetMetaPropsById("2")->ReadLong("a"), 6);
    EXPECT_EQ(table->GetMetaPropsById("3"), nullptr);
    EXPECT_THAT(table->UsedKeysTypes(), ElementsAre(Pair("a", 2)));
    EXPECT_EQ(context.GetMetaItemSet("T"), table);
}

TEST(TableFiles, RowsOfPairsAreIndexesIntoTexts) {
    using Texts = ConfigFormatter::Texts;
    engine::ByteWriter writer;
    ConfigFormatter::WriteSet(std::vector<Texts>{{{"key", "0"}}, {}}, {{"key", 1}}, writer);
    EXPECT_EQ(engine::ToBytes(writer.Written()), Raw("#2 #1 #1 #0 #0"));

    engine::ByteReader reader(writer.Written()), skipper = reader;
    EXPECT_THAT(ConfigFormatter::ReadSet(reader, {"value", "key"}), ElementsAre(Texts{{"key", "value"}}, IsEmpty()));
    ConfigFormatter::SkipSet(skipper);
    EXPECT_TRUE(skipper.AtEnd());
}

TEST(LocaleFiles, GiveTheLanguageOrElseTheFallback) {
    const ConfigFormatter::Languages languages = {{"English", {{"k", std::string(70'000, 'e')}}}, {"French", {}}};
    const Bytes file = ConfigFormatter::SerializeLocale(languages);
    EXPECT_EQ(ConfigFormatter::DeserializeLocale(file), languages);
    EXPECT_EQ(ConfigFormatter::DeserializeLocale(file, "French", "English"), languages["French"]);
    EXPECT_EQ(ConfigFormatter::DeserializeLocale(file, "Spanish", "English"), languages["English"]);
    EXPECT_EQ(ConfigFormatter::DeserializeLocale(file, "Spanish", "english"), std::nullopt);

    const auto read = [](std::string_view plain) {
        return ConfigFormatter::DeserializeLocale(LZ4Stream::Compress(Raw(plain)), "L", "");
    };
    EXPECT_THAT(*read("#1 01 <L> #1 01 <k> 02 <hi>"), ElementsAre(Pair("k", "hi")));
    EXPECT_THROW(read("#1 01 <L> #2 01 <k> 00 01 <k> 00"), DataError);
    EXPECT_THROW(read("#2 01 <L> #0 01 <M> #1 01"), DataError) << "cut behind the wanted language";
}

TEST(AssetListFiles, HoldABigEndianLengthAndOneBlock) {
    const std::string json(300, '7');
    Bytes file = ConfigFormatter::SerializeAssetsList(json);
    EXPECT_EQ(Bytes(file.begin(), file.begin() + 4), Raw("00 00 01 2C"));
    EXPECT_EQ(ConfigFormatter::DeserializeAssetsList(file), json);
    EXPECT_EQ(ConfigFormatter::DeserializeAssetsList(ConfigFormatter::SerializeAssetsList("")), "");
    for (const std::string_view length : {"00 00 01 2D", "7F FF FF FF", "FF FF FF FF"}) {
        std::ranges::copy(Raw(length), file.begin());
        EXPECT_THAT([&] { ConfigFormatter::DeserializeAssetsList(file); },
                    ThrowsMessage<std::exception>("outputLength is not valid"));
    }
}

TEST(TableSources, AreReadOrRefusedWithTheirLine) {
    EXPECT_EQ(ParseTableSource("# note\r\n[T]\nid=1 a=x=y\n  b=\"p \\\"q\\\"\\n\"  id=2 b=")["T"],
              (TextTable{{"id", "a", "b"}, {"1", "x=y", "p \"q\"\n"}, {"2", std::nullopt, std::nullopt}}));
    EXPECT_THAT(ParseLocaleSource("\uFEFFa = one = 1 \nb=\" two\""),
                ElementsAre(Pair("a", "one = 1"), Pair("b", " two")));
    EXPECT_THAT([] { ParseLocaleSource("a = 1\nb = caf\xE9"); }, ThrowsMessage<FormatError>(StartsWith("line 2: ")));
    for (const std::string_view line : {"a=1", "id=1 a", "id=1 a=\"x", "id=1 a=1 a=2", "[T]"}) {
        EXPECT_THAT([&] { ParseTableSource(fmt::format("[T]\n{}", line)); },
                    ThrowsMessage<FormatError>(StartsWith("line 2: ")));
    }
}

}  // namespace
}  // namespace game
