/*
 * Packs text tables, locale dictionaries and the asset list into binary files, and reads the
 * latter two back. SerializeMeta sends each table through TablePayload, which replaces its cells
 * by 32-bit references into typed pools that the tables of a file share. Those pools are complete
 * only after the last table, yet stand first in the file. CheckType decides the type of a cell
 * when neither its column's name nor a declaration does. Locale files are walked by
 * ForEachLanguage, for both DeserializeLocale overloads.
 */
#include "config/files/ConfigFormatter.h"

#include "config/files/TableFormat.h"
#include "foundation/io/LZ4Codec.h"
#include "foundation/io/LZ4Stream.h"
#include "foundation/text/Parse.h"

namespace game {
namespace {

using namespace table_format;
using engine::ByteReader;
using engine::ByteWriter;
using engine::DataError;
using Type = MetaSerializeTypeV2;

// The five pools of a file that is being written.
class Pools {
public:
    // Each type has its own pool, so an index means nothing without its type: index 3 as INT and
    // index 3 as LONG are different entries.
    uint32_t Reference(const std::string& text, int type) {
        return ConfigFormatter::GetIndexWithType(Add(text, static_cast<Type>(type)), type);
    }

    // The pools follow each other in a fixed order, each with its count in front and nothing to
    // name its type. Whoever reads the block relies on that order.
    Bytes Pack() const {
        ByteWriter writer;
        writer.Write<int32_t>(_texts.values.size());
        for (const std::string& text : _texts.values) writer.WriteText(text);
        WriteNumbers(writer, _ints.values);
        WriteNumbers(writer, _longs.values);
        WriteNumbers(writer, _floats.values);
        WriteNumbers(writer, _doubles.values);
        return LZ4Stream::Compress(writer.Written(), chunkSize);
    }

private:
    size_t Add(const std::string& text, Type type) {
        switch (type) {
            case Type::STRING: return _texts.Add(text);
            case Type::INT: return _ints.Add(Parse<int32_t>(text));
            case Type::LONG: return _longs.Add(Parse<int64_t>(text));
            case Type::FLOAT: return _floats.Add(Parse<float>(text));
            case Type::DOUBLE: return _doubles.Add(Parse<double>(text));
            // Reached with emptyType, for a null cell or a column that is to stay empty. Nothing
            // is added; the type bits of the reference alone tell it from entry 0 of a pool.
            default: return 0;
        }
    }

    template <class Number>
    static void WriteNumbers(ByteWriter& writer, const std::vector<Number>& numbers) {
        writer.Write<int32_t>(numbers.size());
        for (const Number number : numbers) writer.Write<Number>(number);
    }

    PoolBuilder<std::string> _texts;
    PoolBuilder<int32_t> _ints;
    PoolBuilder<int64_t> _longs;
    PoolBuilder<float> _floats;
    PoolBuilder<double> _doubles;
};

int TypeOfCell(const std::string& column, const std::string& text, const ColumnTypes::mapped_type& declaredTypes) {
    using enum MetaSerializeTypeV2;
    // The name wins over any declaration: "heroId" is text even if declared INT. The test minds
    // the case, so "heroid" is an ordinary column.
    if (column == "id" || column.ends_with("Id")) return static_cast<int>(STRING);
    const int spelled = ConfigFormatter::CheckType(text);
    // Without a declaration each cell has the type of its own spelling, so one column may hold "5"
    // as INT and "abc" as STRING.
    const int declared = declaredTypes.TryGetValue(column).value_or(spelled);

    const auto [wanted, given] = std::pair(static_cast<Type>(declared), static_cast<Type>(spelled));
    const bool isKnown = (declared >= 0 && declared <= static_cast<int>(DOUBLE)) || declared == emptyType;
    // A FLOAT column takes "5", which is spelled as INT, but not a cell that needs LONG or DOUBLE.
    // A column declared emptyType passes whatever its cells hold, and they are then dropped.
    if (!isKnown || (wanted == INT && given > INT) || (wanted == FLOAT && (given == LONG || given == DOUBLE))) {
        throw FormatError("Error: " + column + " type conflict with script and excel");
    }
    return declared;
}

Bytes TablePayload(const TextTable& rows, const ColumnTypes::mapped_type& declaredTypes, Pools& pools) {
    const TextRow& header = rows.at(0);
    ByteWriter writer;
    // The header is counted too: two rows under a header give 3.
    writer.Write<int32_t>(rows.size());
    writer.Write<int32_t>(header.size());
    // A null column name throws here, which is why the loop below may dereference the header's
    // cells.
    for (const auto& column : header) writer.Write<uint32_t>(pools.Reference(column.value(), 0));

    for (const TextRow& row : std::span(rows).subspan(1)) {
        // A shorter row is fine, as it writes its own cell count. A longer one would read past the
        // end of the header.
        if (row.size() > header.size()) throw FormatError("A row has more cells than its table has columns");
        writer.Write<int32_t>(row.size());
        for (size_t i = 0; i < row.size(); ++i) {
            const int type = row[i] ? TypeOfCell(*header[i], *row[i], declaredTypes) : emptyType;
            writer.Write<uint32_t>(pools.Reference(row[i].value_or(""), type));
        }
    }
    return writer.Take();
}

void WriteTableEntry(ByteWriter& writer, std::string_view name, const Bytes& payload) {
    const bool compressed = payload.size() > largestPlainTable;
    const Bytes data = compressed ? LZ4Codec::Encode(payload, LZ4Codec::Effort::High) : payload;
    writer.WriteText(name);
    writer.Write<uint8_t>(compressed ? compressedFlag : 0);
    writer.Write<int32_t>(data.size());
    // The plain length is there only when the flag says compressed, so a reader has to look at the
    // flag first.
    if (compressed) writer.Write<int32_t>(payload.size());
    writer.WriteBytes(data);
}

// Walks all languages, so that damage behind the wanted one shows too. Gives each with a reader at its pairs.
void ForEachLanguage(ByteSpan plain, const std::function<void(std::string_view, ByteReader)>& take) {
    ByteReader reader(plain);
    for (size_t languages = ReadCount(reader, 5); languages > 0; --languages) {
        const std::string_view language = reader.ReadText();
        // The reader is passed by value and stands before the pair count. The callback may read
        // from its copy or keep it, without moving the walk.
        take(language, reader);
        for (size_t strings = 2 * ReadCount(reader, 2); strings > 0; --strings) reader.ReadText();
    }
}

ConfigFormatter::Texts ReadDict(ByteReader reader) {
    const size_t count = ReadCount(reader, 2);
    // The count comes from the file, so the memory it asks for is checked before the dictionary is
    // made.
    CheckMemory(count * sizeof(std::pair<std::string, std::string>));
    ConfigFormatter::Texts texts(static_cast<int>(count));
    for (size_t i = 0; i < count; ++i) {
        const std::string_view key = reader.ReadText();
        texts.GetOrAdd(key) = reader.ReadText();
        // A new key makes the size i + 1. If the second key equals the first, the size is still 1
        // while i is 1, and that gives the repeat away.
        if (texts.size() == i) throw DataError(fmt::format("The locale has the key {} twice", key));
    }
    return texts;
}

}  // namespace

Bytes ConfigFormatter::SerializeMeta(const TextTables& metaSets, const ColumnTypes* metaPropTypeMap,
                                     const Progress& progress) {
    const ColumnTypes none;
    const ColumnTypes& types = metaPropTypeMap ? *metaPropTypeMap : none;
    Pools pools;
    // The tables are collected apart, because writing them is what fills the pools, and the pool
    // block has to precede them in the file.
    ByteWriter tables;
    for (const auto& [name, rows] : metaSets) {
        if (progress && metaPropTypeMap && !types.ContainsKey(name)) progress(name + " don't in script");
        if (progress) progress("Serialize Meta " + name);
        WriteTableEntry(tables, name, TablePayload(rows, types[name], pools));
    }

    const Bytes poolBlock = pools.Pack();
    ByteWriter file;
    file.Write<int32_t>(poolBlock.size());
    file.WriteBytes(poolBlock);
    file.Write<int32_t>(metaSets.size());
    file.WriteBytes(tables.Written());
    return file.Take();
}

int ConfigFormatter::CheckType(std::string_view text) {
    // Goes from narrow to wide and takes the first that fits: "3000000000" is too large for INT
    // and becomes LONG. A text such as "007" fits none, since a number would lose its zeros, and
    // stays STRING.
    for (const Type type : {Type::INT, Type::LONG, Type::FLOAT, Type::DOUBLE}) {
        if (SpellsExactly(text, type)) return static_cast<int>(type);
    }
    return static_cast<int>(Type::STRING);
}

uint32_t ConfigFormatter::GetIndexWithType(size_t index, int type) {
    // A larger index would spill into the type bits and turn the reference into one of another
    // type.
    if (index > indexMask) throw std::out_of_range("index");
    return static_cast<uint32_t>(type) << typeShift | static_cast<uint32_t>(index);
}

void ConfigFormatter::WriteSet(std::span<const Texts> rows, const ILDictionary<std::string, int>& indexes,
                               ByteWriter& writer) {
    writer.Write<int32_t>(rows.size());
    for (const Texts& row : rows) {
        writer.Write<int32_t>(row.size());
        for (const auto& [key, value] : row) {
            if (!indexes.ContainsKey(key)) throw std::out_of_range("The key " + key + " has no index");
            writer.Write<int32_t>(indexes[key]);
            // The value is itself an index in decimal: "12" is stored as the number 12, for which
            // ReadSet gives back entry 12 of its texts.
            writer.Write<int32_t>(Parse<int32_t>(value));
        }
    }
}

std::vector<ConfigFormatter::Texts> ConfigFormatter::ReadSet(ByteReader& reader,
                                                             const std::vector<std::string>& texts) {
    std::vector<Texts> rows(ReadCount(reader, 4));
    for (Texts& row : rows) {
        for (size_t pairs = ReadCount(reader, 8); pairs > 0; --pairs) {
            const std::string& key = PoolEntry(texts, reader.Read<uint32_t>());
            row.Add(key, PoolEntry(texts, reader.Read<uint32_t>()));
        }
    }
    return rows;
}

void ConfigFormatter::SkipSet(ByteReader& reader) {
    // A pair is two indexes of 4 bytes, so a row is passed over by its count alone, and the
    // indexes are not checked against any list.
    for (size_t rows = ReadCount(reader, 4); rows > 0; --rows) reader.Skip(8 * ReadCount(reader, 8));
}

std::optional<ConfigFormatter::Texts> ConfigFormatter::DeserializeLocale(ByteSpan file, std::string_view language,
                                                                         std::string_view fallback) {
    const Bytes plain = LZ4Stream::Decompress(file, mostMemory);
    // Both readers point into the plain bytes, which therefore have to live until ReadDict has
    // copied the texts.
    std::optional<ByteReader> wanted, spare;
    ForEachLanguage(plain, [&](std::string_view name, ByteReader pairs) {
        // The first language of a name wins, and a repeated one is passed over here, whereas the
        // other overload throws for it. Only the chosen language is made into a dictionary.
        if (!wanted && name == language) wanted = pairs;
        if (!spare && !fallback.empty() && name == fallback) spare = pairs;
    });
    if (!wanted && !spare) return std::nullopt;
    return ReadDict(wanted ? *wanted : *spare);
}

ConfigFormatter::Languages ConfigFormatter::DeserializeLocale(ByteSpan file) {
    Languages languages;
    ForEachLanguage(LZ4Stream::Decompress(file, mostMemory), [&](std::string_view name, ByteReader pairs) {
        if (languages.ContainsKey(name)) throw DataError(fmt::format("The locale has the language {} twice", name));
        languages.GetOrAdd(name) = ReadDict(pairs);
    });
    return languages;
}

Bytes ConfigFormatter::SerializeLocale(const Languages& languageKeyMap) {
    ByteWriter writer;
    writer.Write<int32_t>(languageKeyMap.size());
    for (const auto& [language, texts] : languageKeyMap) {
        writer.WriteText(language);
        writer.Write<int32_t>(texts.size());
        for (const auto& [key, text] : texts) {
            writer.WriteText(key);
            writer.WriteText(text);
        }
    }
    return LZ4Stream::Compress(writer.Written(), chunkSize);
}

std::string ConfigFormatter::DeserializeAssetsList(ByteSpan file) {
    ByteReader reader(file);
    // The length is stored big-endian. The decoder needs it, as an LZ4 block doesn't carry its
    // decoded size.
    const auto plainLength = reader.ReadBig<int32_t>();
    // The text is copied out before the decoded bytes, a temporary, are gone.
    return std::string(engine::AsText(LZ4Codec::Decode(reader.Rest(), plainLength)));
}

Bytes ConfigFormatter::SerializeAssetsList(std::string_view json) {
    ByteWriter writer;
    writer.WriteBig<int32_t>(json.size());
    writer.WriteBytes(LZ4Codec::Encode(engine::AsBytes(json)));
    return writer.Take();
}

}  // namespace game
