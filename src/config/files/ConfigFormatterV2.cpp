/*
 * Writes and reads table files made of a magic, a payload length and a gzip stream. Writing starts
 * from a first-generation file: TableFileWriter goes over each table twice, first to learn which
 * columns are used and which number types fit them, then to collect the rows. The finished drafts
 * are written one after another, as they share one text pool, and File wraps the result. Reading
 * goes through Inflate into a MetaRawContextV2, either on the calling thread or on the thread
 * pool.
 */
#include "config/files/ConfigFormatterV2.h"

#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "foundation/io/codecs/Deflate.h"
#include "foundation/text/Parse.h"
#include "foundation/threading/SideBySide.h"
#include "foundation/threading/ThreadPool.h"

namespace game {

using namespace table_format;
using engine::ByteWriter;
using Type = MetaSerializeTypeV2;

namespace {

// Both getting the payload and reading it happen inside the task, so an exception from either ends
// as a null context. The completion is called outside the try block: what it throws isn't taken
// for a damaged file, and it isn't called a second time.
void ReadOnPool(std::function<Bytes()> givePayload, ConfigFormatterV2::Completion completion) {
    ThreadPool::Queue([givePayload = std::move(givePayload), completion = std::move(completion)] {
        auto context = MakeRef<MetaRawContextV2>();
        try {
            context->DeserializeThread(givePayload());
        } catch (const std::exception& damage) {
            engine::Log::Exception(damage);
            context = nullptr;
        }
        completion(context);
    });
}

}  // namespace

TableGeneration ConfigFormatterV2::GenerationOf(ByteSpan file) {
    const std::string_view text = engine::AsText(file);
    if (text.starts_with(secondMagic)) return TableGeneration::Second;
    if (text.starts_with(thirdMagic)) return TableGeneration::Third;
    // Comes after the tests for a whole magic, so it catches only files that are too short. An
    // empty file is among them, since every text starts with the empty one.
    if (secondMagic.starts_with(text)) throw engine::DataError("The table file ends inside its magic");
    return TableGeneration::First;
}

Bytes ConfigFormatterV2::Inflate(ByteSpan file) {
    engine::ByteReader reader(file);
    // The same length is skipped for either generation, so the two magics have to be equally long.
    reader.Skip(secondMagic.size());
    const auto declared = reader.Read<int32_t>();
    // Has to come before the cast below: -1 would turn into a huge size_t, and the limit would
    // become mostMemory instead of an error.
    if (declared < 0) throw engine::DataError("The table file declares a negative length");
    return game::Inflate(DeflateFormat::Gzip, reader.Rest(), std::min<size_t>(declared, mostMemory));
}

MetaRawContextV2 ConfigFormatterV2::DeserializeMeta(ByteSpan file) {
    MetaRawContextV2 context;
    context.Deserialize(Inflate(file));
    return context;
}

void ConfigFormatterV2::DeserializeMetaThread(Bytes file, Completion completion) {
    ReadOnPool([file = std::move(file)] { return Inflate(file); }, std::move(completion));
}

void ConfigFormatterV2::DeserializeMetaThreadWithUncompressData(Bytes payload, Completion completion) {
    // Moving the payload out saves a copy but leaves the function empty, so it is good for one
    // call, which is what ReadOnPool makes.
    ReadOnPool([payload = std::move(payload)]() mutable { return std::move(payload); }, std::move(completion));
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
        // Erasing keeps the order, so the front stays the narrowest type that fits the cells so
        // far. After "5" and "3000000000" INT is gone and LONG is stored; a cell "abc" removes the
        // rest, which makes the column STRING for good.
        std::erase_if(candidates, [text](Type type) { return !SpellsExactly(text, type); });
    }

    Type Stored() const { return candidates.empty() ? Type::STRING : candidates.front(); }

    std::string name;
    bool isUsed = false;
    std::vector<Type> candidates = {Type::INT, Type::LONG, Type::FLOAT, Type::DOUBLE};
};

TableFileWriter::TableFileWriter(RepeatedId rule) : _rule(rule) {
    // Has to be the first entry: WriteValue takes index 0 for the empty text and leaves it out.
    _pool.Add("");
}

// A table as it will be written, but for the pool, which all share.
struct TableFileWriter::Draft {
    Draft(IMetaItemSet& source, std::string_view className, RepeatedId rule)
        : className(className), name(source.name()) {
        for (const std::string& column : source.PropNames()) {
            if (column != "id") columns.push_back({column});
        }
        // Every row counts for the types, even one that ReadRows then replaces by a later row with
        // the same id.
        for (source.Reset(); source.MoveNext();) {
            for (Column& column : columns) column.See(source.Current()->ReadString(column.name));
        }
        // A table without rows loses even its id column. Where there are rows, the id stays in
        // front, since ReadRows refuses an empty one. The limit below applies to the columns that
        // are left.
        std::erase_if(columns, [](const Column& column) { return !column.isUsed; });
        if (columns.size() > mostColumns) throw FormatError("The table " + name + " has too many columns");
        rows = ReadRows(source, columns, rule);
    }

    std::string className, name;
    std::vector<Column> columns = {{"id"}};
    std::vector<std::vector<std::string>> rows;
};

void TableFileWriter::AddMeta(IMetaItemSet& source, std::string_view className) {
    Write(Draft(source, className, _rule));
}

void TableFileWriter::AddAll(MetaRawContext& source) {
    std::vector<Ref<IMetaItemSet>> tables;
    for (const std::string& name : source.GetAllMetaNames()) tables.push_back(source.GetMetaItemSet(name));
    std::vector<std::optional<Draft>> drafts(tables.size());
    // Each task fills only its own slot and leaves the pool alone. Write does touch it, so it runs
    // afterwards in the order of the names; the indexes then don't depend on which task ended
    // first.
    SideBySide(tables.size(), [&](size_t i) { drafts[i].emplace(*tables[i], "", _rule); });
    for (const std::optional<Draft>& draft : drafts) Write(*draft);
}

void TableFileWriter::Write(const Draft& table) {
    ByteWriter writer;
    writer.WriteText(table.className);
    writer.WriteText(table.name);
    writer.Write<int32_t>(table.columns.size());
    for (const Column& column : table.columns) {
        writer.Write<int32_t>(_pool.Add(column.name));
        writer.Write<Type>(Type::STRING);
        // The flag tells a column whose cells all spell numbers from one of plain texts, which has
        // no candidates left.
        writer.Write<uint8_t>(static_cast<int>(column.Stored()) + (column.candidates.empty() ? 0 : savedAsNumber));
    }
    writer.Write<int32_t>(table.rows.size());
    for (const auto& row : table.rows) WriteRow(writer, table.columns, row);

    const auto folded = [](const auto& written) { return engine::ToLower(written.first); };
    // Keeps the tables sorted by name without regard to case. A table whose name equals an earlier
    // one goes behind it.
    const auto next = std::ranges::upper_bound(_tables, engine::ToLower(table.name), {}, folded);
    _tables.emplace(next, table.name, writer.Take());
}

Bytes TableFileWriter::Payload() const {
    ByteWriter writer;
    writer.Write<int32_t>(_pool.values.size());
    for (const std::string& text : _pool.values) writer.WriteText(text);
    writer.Write<int32_t>(_tables.size());
    for (const auto& [name, entry] : _tables) {
        // The length in front lets a reader pass over a table without reading its rows.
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

std::vector<std::vector<std::string>> TableFileWriter::ReadRows(IMetaItemSet& source, std::span<const Column> columns,
                                                                RepeatedId rule) {
    std::vector<std::vector<std::string>> rows;
    ILDictionary<std::string, size_t> placeOfId;
    for (source.Reset(); source.MoveNext();) {
        const std::string id = source.Current()->ReadString("id");
        if (id.empty()) throw FormatError("A row of " + source.name() + " has no id");
        // With the ids 1, 2, 1, Replaces gives two rows, the first with the cells of the third;
        // Stays gives three, and Throws stops at the third.
        const bool isNew = !placeOfId.ContainsKey(id) || rule == RepeatedId::Stays;
        if (!isNew && rule == RepeatedId::Throws) {
            throw FormatError(fmt::format("The table {} has the id {} twice", source.name(), id));
        }
        if (isNew) placeOfId.Set(id, rows.size());

        std::vector<std::string>& row = isNew ? rows.emplace_back() : rows[placeOfId[id]];
        // A replaced row still holds its old cells, and the new ones would be appended to them.
        row.clear();
        for (const Column& column : columns) row.push_back(source.Current()->ReadString(column.name));
    }
    return rows;
}

void TableFileWriter::WriteRow(ByteWriter& writer, std::span<const Column> columns, std::span<const std::string> row) {
    const Type idType = columns[0].Stored();
    // An id column that only FLOAT or DOUBLE fits is written as text. The id is written even when
    // it is zero, unlike the other values.
    WriteValue(writer, idType <= Type::LONG ? idType : Type::STRING, row[0], true);

    // One bit for each column, with bit 0 for the id. With 9 columns this makes 8 / 8 + 1 = 2
    // bytes, and column 8 has the lowest bit of the second.
    Bytes defaults((columns.size() - 1) / 8 + 1);
    // Assigns the whole byte, so it has to come before the loop that adds the bits of the other
    // columns.
    if (row[0] == "0" && idType != Type::STRING) defaults[0] = std::byte(1);
    // The values wait in a buffer of their own, since the bits that precede them are known only
    // after the last column.
    ByteWriter values;
    for (size_t i = 1; i < columns.size(); ++i) {
        if (!WriteValue(values, columns[i].Stored(), row[i], false)) defaults[i / 8] |= std::byte(1 << i % 8);
    }
    // The size has to fit into one byte, which allows up to 2040 columns: 2039 / 8 + 1 = 255. The
    // limit mostColumns must not go beyond that.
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
