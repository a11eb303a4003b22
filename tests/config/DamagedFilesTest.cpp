/*
 * Feeds cut, bit-flipped and randomly damaged files to the readers of tables, locales and asset
 * lists. Formats() pairs a sound sample of each kind with a function that turns all it reads into
 * one text, so that two readings can be compared. TryRead maps a refusal by exception to an empty
 * optional, and the three tests differ only in how they damage the bytes and what they then
 * demand.
 */
#include "config/files/ConfigFormatterV2.h"
#include "foundation/io/LZ4Stream.h"

#include <gmock/gmock.h>

#include <random>

namespace game {
namespace {

// A kind of file, and a reader that tells all that it found in one.
struct Format {
    std::string name;
    Bytes file;
    std::function<std::string(ByteSpan)> read;
    bool hasChecksum = false;
};

// Walks the cells as text first, then reads three columns by type. In the sample f is 0.5 but read
// as a long, and l is 5000000000 but read as a float, so the conversions run too. Table B has none
// of the three columns, and its sound file must still be readable.
std::string Show(const MetaRow& row) {
    std::string text = row.ReadString("id");
    for (const auto& [column, cell] : row.AllToDictionary()) text += column + "=" + cell + " ";
    return text + fmt::format("{} {} {}\n", row.ReadInt("n"), row.ReadLong("f"), row.ReadFloat("l"));
}

// Takes a forwarding reference because callers pass both a named context and a temporary.
template <class Context>
std::string ShowTables(Context&& context) {
    std::string text;
    for (const std::string& name : context.GetAllMetaNames()) {
        const auto table = context.GetMetaItemSet(name);
        while (table->MoveNext()) text += Show(*table->Current());
    }
    return text;
}

// Opens each table but walks no row, so the text holds table names only.
std::string DecodeTables(ByteSpan file) {
    MetaRawContext context = ConfigFormatter::DeserializeMeta(file);
    std::string text;
    for (const std::string& name : context.GetAllMetaNames()) text += context.GetMetaItemSet(name)->name();
    return text;
}

std::string ReadWhole(ByteSpan payload) {
    MetaRawContextV2 context;
    context.Deserialize(payload);
    return ShowTables(context);
}

// Only rows of table A reach the text; B has no callback here. Each row is shown inside the
// callback, while it is being delivered.
std::string ReadStreaming(ByteSpan payload) {
    std::string text;
    MetaRawContextV2().DeserializeV3(payload, {{"A", [&](const MetaRow& row) { text += Show(row); }}});
    return text;
}

std::string ReadLocale(ByteSpan file) {
    // value() throws when there is no locale to be had, which TryRead then counts as a refusal.
    return ConfigFormatter::DeserializeLocale(file, "English", "").value()["a"];
}

std::vector<Format> Formats() {
    const TextTables tables = ParseTableSource(R"([A]
        id=1 t=one n=1 l=5000000000 f=0.5 d=0.123456789 x=1 y=2 z=3  id=2 n=0 l=1 f=2 d=3 x=4 y=5 z=6
        [B]
        id=b t=two)");
    const TextTables large = {{"L", TextTable(2000, {"id", "t"})}};
    // Serves three entries: whole, with its checksum, and twice inflated, so that the reader of
    // whole payloads and the streaming one both meet the same bytes.
    const Bytes third = WriteTableFile(tables, TableGeneration::Third);
    // The repeated word gives LZ4 something to encode as a match, not only as literals.
    const Bytes locale = ConfigFormatter::SerializeLocale(
        {{"English", {{"a", "one one one one one one"}, {"b", "two"}}}, {"German", {{"a", "eins"}}}});
    const auto readFirst = [](ByteSpan file) { return ShowTables(ConfigFormatter::DeserializeMeta(file)); };

    // What lies under a compression is damaged apart, or few mistakes would get through to its reader.
    return {
        {"First", WriteTableFile(tables, TableGeneration::First), readFirst},
        {"FirstCompressed", WriteTableFile(large, TableGeneration::First), DecodeTables},
        {"Third", third, [](ByteSpan file) { return ReadStreaming(ConfigFormatterV2::Inflate(file)); }, true},
        {"SecondPayload", ConfigFormatterV2::Inflate(third), ReadWhole},
        {"ThirdPayload", ConfigFormatterV2::Inflate(third), ReadStreaming},
        {"Locale", locale, ReadLocale},
        {"LocalePayload", LZ4Stream::Decompress(locale),
         [](ByteSpan b) { return ReadLocale(LZ4Stream::Compress(b, 256)); }},
        {"AssetList", ConfigFormatter::SerializeAssetsList(R"({"a": [1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1], "b": []})"),
         ConfigFormatter::DeserializeAssetsList},
    };
}

// Nothing when the reader refuses. Wanting more memory than there is, is no refusal.
std::optional<std::string> TryRead(const Format& format, const Bytes& file) {
    try {
        return format.read(file);
    } catch (const std::bad_alloc&) {
        // bad_alloc is itself a std::exception, so its handler has to stand before the general
        // one.
        throw;
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

TEST(DamagedFiles, ACutFileIsAlwaysRefused) {
    for (const Format& format : Formats()) {
        // The sound file must be readable, or a reader that refuses everything would pass the loop
        // below.
        ASSERT_TRUE(TryRead(format, format.file)) << format.name;
        // Runs from the empty file to the one that lacks just its last byte.
        for (auto end = format.file.begin(); end != format.file.end(); ++end) {
            ASSERT_EQ(TryRead(format, {format.file.begin(), end}), std::nullopt) << format.name;
        }
    }
}

TEST(DamagedFiles, AFlippedBitDoesNoHarmAndNeverPassesAChecksum) {
    for (const Format& format : Formats()) {
        const std::string sound = format.read(format.file);
        for (size_t bit = 0; bit < 8 * format.file.size(); ++bit) {
            Bytes file = format.file;
            // Bit 13, for example, is in byte 1 under the mask 1 << 5.
            file[bit / 8] ^= std::byte(1 << bit % 8);
            const auto found = TryRead(format, file);
            // A refusal passes, as value_or puts the sound text in its place. Without a checksum a
            // changed reading passes too; there the reader only has to end normally or with a
            // std::exception other than bad_alloc.
            ASSERT_TRUE(!format.hasChecksum || found.value_or(sound) == sound) << format.name << " bit " << bit;
        }
    }
}

// Makes one fault at a random place. The file must not be empty, because its size is a divisor,
// and no case here empties it.
void Damage(Bytes& file, std::mt19937& random) {
    constexpr int32_t edges[] = {0, 1, -1, 255, 2041, 65536, INT32_MAX, INT32_MIN, 0x20000000};
    const size_t at = random() % file.size();
    // One to eight bytes, but never beyond the end: at the last byte the length is 1.
    const size_t length = std::min<size_t>(1 + random() % 8, file.size() - at);
    const auto place = file.begin() + at;
    switch (random() % 5) {
        case 0: *place = std::byte(random()); break;
        case 1: *place = std::byte(random() % 16); break;
        // A length under four writes only a part of the number, which keeps the copy inside the
        // file.
        case 2: std::memcpy(&*place, &edges[random() % std::size(edges)], std::min<size_t>(4, length)); break;
        // Takes out length - 1 bytes, so none to seven, and at least one byte of the file remains
        // for the next fault.
        case 3: file.erase(place, place + length - 1); break;
        default: file.insert(place, length, file[random() % file.size()]);
    }
}

// The sanitizers are the judge. For a longer hunt: --gtest_repeat=1000 --gtest_shuffle, which changes the seed.
TEST(DamagedFiles, RandomDamageDoesNoHarm) {
    // Without shuffling the seed is 1, so a failure comes back with the same bytes. All formats
    // draw from this one generator: a new entry in Formats() changes the damage done to those
    // behind it.
    std::mt19937 random(GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 1);
    for (const Format& format : Formats()) {
        int refused = 0;
        for (int round = 0; round < 500; ++round) {
            Bytes file = format.file;
            for (int faults = 1 + random() % 3; faults > 0; --faults) Damage(file, random);
            refused += !TryRead(format, file);
        }
        // Of 500 rounds more than 100 must be refused, which shows that the damage really reaches
        // the reader's checks.
        EXPECT_GT(refused, 100) << format.name;
    }
}

}  // namespace
}  // namespace game
