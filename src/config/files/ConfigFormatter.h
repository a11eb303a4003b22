#pragma once

#include "config/files/MetaRawContext.h"
#include "config/files/TableSource.h"
#include "engine/core/io/ByteReader.h"

#include <functional>

namespace game {

// Table name, then column name, to a type code of the first generation; 7 leaves the column empty.
using ColumnTypes = ILDictionary<std::string, ILDictionary<std::string, int>>;

// Reads and writes the table file of the first generation, locale files and the asset list file; their layouts are in
// docs/table-files.md. Damage throws. Any thread.
class ConfigFormatter {
public:
    using Texts = ILDictionary<std::string, std::string>;
    using Languages = ILDictionary<std::string, Texts>;
    using Progress = std::function<void(std::string_view line)>;

    static MetaRawContext DeserializeMeta(ByteSpan file) { return MetaRawContext(engine::ToBytes(file)); }

    // A cell that doesn't suit its column's declared type throws FormatError.
    static Bytes SerializeMeta(const TextTables& metaSets, const ColumnTypes* metaPropTypeMap = nullptr,
                               const Progress& progress = {});

    // The narrowest type code that gives the text back exactly.
    static int CheckType(std::string_view text);

    // Throws std::out_of_range for an index that doesn't fit beside the type.
    static uint32_t GetIndexWithType(size_t index, int type);

    // Rows as pairs of indexes into a list of texts: a second layout of a payload, which no table has so far. The
    // writer looks a key up in `indexes`, and takes a value for the decimal text of its index.
    static void WriteSet(std::span<const Texts> rows, const ILDictionary<std::string, int>& indexes,
                         engine::ByteWriter& writer);
    static std::vector<Texts> ReadSet(engine::ByteReader& reader, const std::vector<std::string>& texts);
    static void SkipSet(engine::ByteReader& reader);

    // The language's texts, else the fallback's, else nothing. An empty fallback is none.
    static std::optional<Texts> DeserializeLocale(ByteSpan file, std::string_view language, std::string_view fallback);
    static Languages DeserializeLocale(ByteSpan file);
    static Bytes SerializeLocale(const Languages& languageKeyMap);

    // The file holds a JSON text, whose shape is its callers' matter: a bare list of assets, or one with a version.
    static std::string DeserializeAssetsList(ByteSpan file);
    static Bytes SerializeAssetsList(std::string_view json);

private:
    BOOST_DESCRIBE_CLASS(ConfigFormatter, (), (DeserializeAssetsList, SerializeAssetsList), (), ())
};

}  // namespace game
