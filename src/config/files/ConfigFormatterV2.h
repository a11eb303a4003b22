#pragma once

#include "config/files/ConfigFormatter.h"
#include "config/files/MetaRawContextV2.h"
#include "config/files/TableFormat.h"

namespace game {

// Reads and writes table files of the second and third generation; see docs/table-files.md. Any thread.
class ConfigFormatterV2 {
public:
    // By its magic; a file without one is of the first. Throws DataError for one that ends inside a magic.
    static TableGeneration GenerationOf(ByteSpan file);

    // The payload, whatever the magic. It may be shorter than declared; a stream that is longer, is cut or fails its
    // checksum throws.
    static Bytes Inflate(ByteSpan file);

    // Reads any such file as one of the second generation.
    static MetaRawContextV2 DeserializeMeta(ByteSpan file);

    // Returns at once. The callback comes on a thread of the pool, with null for a damaged file, which is logged. The
    // second takes what Inflate gives.
    using Completion = std::function<void(const Ref<MetaRawContextV2>&)>;
    static void DeserializeMetaThread(Bytes file, Completion completion);
    static void DeserializeMetaThreadWithUncompressData(Bytes payload, Completion completion);

    // Of rows with the same id, the last stands in the place of the first.
    static Bytes SerializeMeta(const TextTables& metaSets, const ColumnTypes* metaPropTypeMap = nullptr);

    BOOST_DESCRIBE_CLASS(ConfigFormatterV2, (), (DeserializeMetaThread, DeserializeMetaThreadWithUncompressData), (),
                         ())
};

// Puts such a file together from tables of the first generation. It leaves out the columns that are empty in all rows,
// and stores a column as numbers when each of its cells spells one.
class TableFileWriter {
public:
    enum class RepeatedId { Throws, Replaces, Stays };

    explicit TableFileWriter(RepeatedId rule = RepeatedId::Throws);

    // Throws FormatError for a row without an id, and for too many columns.
    void AddMeta(IMetaItemSet& source, std::string_view className = {});
    void AddAll(MetaRawContext& source);  // reads the tables side by side, and gives the same file

    Bytes Payload() const;
    Bytes File(TableGeneration generation) const;

private:
    struct Column;
    struct Draft;

    static std::vector<std::vector<std::string>> ReadRows(IMetaItemSet& source, std::span<const Column> columns,
                                                          RepeatedId rule);
    void Write(const Draft& table);
    void WriteRow(engine::ByteWriter& writer, std::span<const Column> columns, std::span<const std::string> row);
    bool WriteValue(engine::ByteWriter& writer, MetaSerializeTypeV2 type, const std::string& text, bool zeroToo);

    RepeatedId _rule;
    table_format::PoolBuilder<std::string> _pool;
    std::vector<std::pair<std::string, Bytes>> _tables;  // by name
};

// The tables as a file of any generation. The first keeps repeated ids, whatever the rule.
Bytes WriteTableFile(const TextTables& tables, TableGeneration generation,
                     TableFileWriter::RepeatedId rule = TableFileWriter::RepeatedId::Throws);

}  // namespace game
