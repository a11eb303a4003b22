#pragma once

#include "config/files/MetaRawContext.h"
#include "config/files/TableSource.h"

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
