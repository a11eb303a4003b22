#include "config/files/ConfigFormatterV2.h"

#include "engine/text/Text.h"
#include "foundation/io/codecs/Deflate.h"
#include "foundation/text/Parse.h"

namespace game {

using namespace table_format;
using engine::ByteWriter;
using Type = MetaSerializeTypeV2;

TableGeneration ConfigFormatterV2::GenerationOf(ByteSpan file) {
    const std::string_view text = engine::AsText(file);
    if (text.starts_with(secondMagic)) return TableGeneration::Second;
    if (text.starts_with(thirdMagic)) return TableGeneration::Third;
    if (secondMagic.starts_with(text)) throw engine::DataError("The table file ends inside its magic");
    return TableGeneration::First;
}

Bytes ConfigFormatterV2::Inflate(ByteSpan file) {
    engine::ByteReader reader(file);
    reader.Skip(secondMagic.size());
    const auto declared = reader.Read<int32_t>();
    if (declared < 0) throw engine::DataError("The table file declares a negative length");
    return game::Inflate(DeflateFormat::Gzip, reader.Rest(), declared);
}

MetaRawContextV2 ConfigFormatterV2::DeserializeMeta(ByteSpan file) {
    MetaRawContextV2 context;
    context.Deserialize(Inflate(file));
    return context;
}

Bytes ConfigFormatterV2::SerializeMeta(const TextTables& metaSets, const ColumnTypes* metaPropTypeMap) {
    MetaRawContext source(ConfigFormatter::SerializeMeta(metaSets, metaPropTypeMap));
    TableFileWriter writer(TableFileWriter::RepeatedId::Replaces);
    writer.AddAll(source);
    return writer.File(TableGeneration::Second);
}

// What the cells of a column have shown of it so far.
struct TableFileWriter::Column {
    void See(std::string_view text) {
        isUsed = isUsed || !text.empty();
        std::erase_if(candidates, [text](Type type) { return !SpellsExactly(text, type); });
    }

    Type Stored() const { return candidates.empty() ? Type::STRING : candidates.front(); }

    std::string name;
    bool isUsed = false;
    std::vector<Type> candidates = {Type::INT, Type::LONG, Type::FLOAT, Type::DOUBLE};
};

TableFileWriter::TableFileWriter(RepeatedId rule) : _rule(rule) {
    _pool.Add("");
}

void TableFileWriter::AddMeta(IMetaItemSet& source, std::string_view className) {
    std::vector<Column> columns = {{"id"}};
    for (const std::string& name : source.PropNames()) {
        if (name != "id") columns.push_back({name});
    }
    for (source.Reset(); source.MoveNext();) {
        for (Column& column : columns) column.See(source.Current()->ReadString(column.name));
    }
    std::erase_if(columns, [](const Column& column) { return !column.isUsed; });
    if (columns.size() > mostColumns) throw FormatError("The table " + source.name() + " has too many columns");

    ByteWriter writer;
    writer.WriteText(className);
    writer.WriteText(source.name());
    writer.Write<int32_t>(columns.size());
    for (const Column& column : columns) {
        writer.Write<int32_t>(_pool.Add(column.name));
        writer.Write<Type>(Type::STRING);
        writer.Write<uint8_t>(static_cast<int>(column.Stored()) + (column.candidates.empty() ? 0 : savedAsNumber));
    }
    const auto rows = ReadRows(source, columns);
    writer.Write<int32_t>(rows.size());
    for (const auto& row : rows) WriteRow(writer, columns, row);

    const auto folded = [](const auto& table) { return engine::ToLower(table.first); };
    const auto next = std::ranges::upper_bound(_tables, engine::ToLower(source.name()), {}, folded);
    _tables.emplace(next, source.name(), writer.Take());
}

void TableFileWriter::AddAll(MetaRawContext& source) {
    for (const std::string& name : source.GetAllMetaNames()) AddMeta(*source.GetMetaItemSet(name));
}

Bytes TableFileWriter::Payload() const {
    ByteWriter writer;
    writer.Write<int32_t>(_pool.values.size());
    for (const std::string& text : _pool.values) writer.WriteText(text);
    writer.Write<int32_t>(_tables.size());
    for (const auto& [name, entry] : _tables) {
        writer.Write<int32_t>(entry.size());
        writer.WriteBytes(entry);
    }
    return writer.Take();
}

Bytes TableFileWriter::File(TableGeneration generation) const {
    if (generation == TableGeneration::First) throw std::invalid_argument("The first generation has its own writer");
    const Bytes payload = Payload();
    ByteWriter writer;
    writer.WriteBytes(engine::AsBytes(generation == TableGeneration::Second ? secondMagic : thirdMagic));
    writer.Write<int32_t>(payload.size());
    writer.WriteBytes(Deflate(DeflateFormat::Gzip, payload));
    return writer.Take();
}

std::vector<std::vector<std::string>> TableFileWriter::ReadRows(IMetaItemSet& source,
                                                                std::span<const Column> columns) const {
    std::vector<std::vector<std::string>> rows;
    ILDictionary<std::string, size_t> placeOfId;
    for (source.Reset(); source.MoveNext();) {
        const std::string id = source.Current()->ReadString("id");
        if (id.empty()) throw FormatError("A row of " + source.name() + " has no id");
        const bool isNew = !placeOfId.ContainsKey(id) || _rule == RepeatedId::Stays;
        if (!isNew && _rule == RepeatedId::Throws) {
            throw FormatError(fmt::format("The table {} has the id {} twice", source.name(), id));
        }
        if (isNew) placeOfId.Set(id, rows.size());

        std::vector<std::string>& row = isNew ? rows.emplace_back() : rows[placeOfId[id]];
        row.clear();
        for (const Column& column : columns) row.push_back(source.Current()->ReadString(column.name));
    }
    return rows;
}

void TableFileWriter::WriteRow(ByteWriter& writer, std::span<const Column> columns, std::span<const std::string> row) {
    const Type idType = columns[0].Stored();
    WriteValue(writer, idType <= Type::LONG ? idType : Type::STRING, row[0], true);

    Bytes defaults((columns.size() - 1) / 8 + 1);
    if (row[0] == "0" && idType != Type::STRING) defaults[0] = std::byte(1);
    ByteWriter values;
    for (size_t i = 1; i < columns.size(); ++i) {
        if (!WriteValue(values, columns[i].Stored(), row[i], false)) defaults[i / 8] |= std::byte(1 << i % 8);
    }
    writer.Write<uint8_t>(defaults.size());
    writer.WriteBytes(defaults);
    writer.WriteBytes(values.Written());
}

// Returns whether it wrote the value. The empty text is entry 0 of the pool, so it is a zero like the others.
bool TableFileWriter::WriteValue(ByteWriter& writer, Type type, const std::string& text, bool zeroToo) {
    const auto write = [&]<class Number>(Number number) {
        if (number == 0 && !zeroToo) return false;
        writer.Write<Number>(number);
        return true;
    };
    switch (type) {
        case Type::INT: return write(Parse<int32_t>(text));
        case Type::LONG: return write(Parse<int64_t>(text));
        case Type::FLOAT: return write(Parse<float>(text));
        case Type::DOUBLE: return write(Parse<double>(text));
        default: return write(static_cast<int32_t>(_pool.Add(text)));
    }
}

Bytes WriteTableFile(const TextTables& tables, TableGeneration generation, TableFileWriter::RepeatedId rule) {
    Bytes first = ConfigFormatter::SerializeMeta(tables);
    if (generation == TableGeneration::First) return first;
    MetaRawContext source(std::move(first));
    TableFileWriter writer(rule);
    writer.AddAll(source);
    return writer.File(generation);
}

}  // namespace game
