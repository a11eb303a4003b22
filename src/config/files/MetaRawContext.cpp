/*
 * Decodes a table file of the first generation: packed pools of texts and numbers, then named
 * tables whose cells are references into those pools. The constructor unpacks the pools but only
 * notes where the bytes of each table lie; GetMetaItemSet builds the MetaItemSet on the first
 * request and keeps it. That set holds spans of references and resolves them through File::CellOf
 * when a row is reached. Context and sets share the File, which owns the pools and the bytes of
 * the file.
 */
#include "config/files/MetaRawContext.h"

#include "config/files/TableFormat.h"
#include "foundation/io/LZ4Codec.h"
#include "foundation/io/LZ4Stream.h"

namespace game {

using namespace table_format;
using engine::ByteReader;
using engine::DataError;

struct MetaRawContext::File {
    std::string_view TextOf(uint32_t reference) const { return PoolEntry(texts, reference & indexMask); }

    // The high bits choose the pool, the low bits the entry. A text stays an index, checked here
    // because TableLayout::TextOf looks it up unchecked; a number is copied out of its pool. Any
    // other type code gives an absent cell.
    MetaCell CellOf(uint32_t reference) const {
        const uint32_t index = reference & indexMask;
        switch (static_cast<MetaSerializeTypeV2>(reference >> typeShift)) {
            case MetaSerializeTypeV2::STRING:
                if (index >= texts.size()) ThrowOutsidePool(index, texts.size());
                return {index, MetaSerializeTypeV2::STRING};
            case MetaSerializeTypeV2::INT: return MetaCell::Of(PoolEntry(ints, index));
            case MetaSerializeTypeV2::LONG: return MetaCell::Of(PoolEntry(longs, index));
            case MetaSerializeTypeV2::FLOAT: return MetaCell::Of(PoolEntry(floats, index));
            case MetaSerializeTypeV2::DOUBLE: return MetaCell::Of(PoolEntry(doubles, index));
            default: return {};
        }
    }

    Bytes bytes;
    Bytes pools;  // the texts point into this
    std::vector<std::string_view> texts;
    std::vector<int32_t> ints;
    std::vector<int64_t> longs;
    std::vector<float> floats;
    std::vector<double> doubles;
};

namespace {

template <class Number>
void ReadNumbers(ByteReader& reader, std::vector<Number>& pool) {
    pool.resize(ReadCount(reader, sizeof(Number)));
    for (Number& number : pool) number = reader.Read<Number>();
}

void ReadPools(MetaRawContext::File& file, ByteSpan chunks) {
    file.pools = LZ4Stream::Decompress(chunks, mostMemory);
    ByteReader reader(file.pools);
    file.texts = ReadTexts(reader);
    ReadNumbers(reader, file.ints);
    ReadNumbers(reader, file.longs);
    ReadNumbers(reader, file.floats);
    ReadNumbers(reader, file.doubles);
}

// The type that holds the values of both.
MetaSerializeTypeV2 Merge(MetaSerializeTypeV2 a, MetaSerializeTypeV2 b) {
    using enum MetaSerializeTypeV2;
    // The higher code wins, so INT and LONG give LONG. STRING is the lowest code but takes over
    // everything, and LONG with FLOAT goes up to DOUBLE, which keeps more digits of a long than
    // FLOAT does.
    const auto [lower, higher] = std::minmax(a, b);
    if (lower == STRING) return STRING;
    return lower == LONG && higher == FLOAT ? DOUBLE : higher;
}

}  // namespace

MetaRawContext::MetaRawContext(Bytes file) : _file(std::make_shared<File>(std::move(file))) {
    ByteReader reader(_file->bytes);
    ReadPools(*_file, reader.ReadBytes(ReadCount(reader, 1)));

    size_t unpacked = 0;
    for (size_t left = ReadCount(reader, 6); left > 0; --left) {
        const std::string name(reader.ReadText());
        const bool compressed = reader.Read<uint8_t>() == compressedFlag;
        const size_t length = ReadCount(reader, 1);
        Table table;
        if (compressed) table.plainLength = reader.Read<int32_t>();
        // The sum over the tables is checked, not each size alone: tables of 10 and 20 bytes are
        // checked as 10, then 30.
        CheckMemory(unpacked += table.plainLength.value_or(0));
        table.data = reader.ReadBytes(length);
        if (_tables.ContainsKey(name)) throw DataError("The file has the table " + name + " twice");
        _tables.Set(name, std::move(table));
    }
}

Ref<IMetaItemSet> MetaRawContext::GetMetaItemSet(std::string_view name, bool delayMode) {
    Table* table = _tables.Find(name);
    if (!table) return nullptr;
    if (!table->decoded) table->decoded = MakeRef<MetaItemSet>(name, _file, table->data, table->plainLength, delayMode);
    return table->decoded;
}

MetaItemSet::MetaItemSet(std::string_view name, std::shared_ptr<const MetaRawContext::File> file, ByteSpan data,
                         std::optional<int32_t> plainLength, bool delayMode)
    : _file(std::move(file)) {
    if (plainLength) _unpacked = LZ4Codec::Decode(data, *plainLength);
    ByteReader reader(plainLength ? _unpacked : data);

    const size_t rowsWithHeader = ReadCount(reader, 4);
    // A row can be four bytes in the file, just its cell count, but takes a whole ByteSpan here.
    CheckMemory(rowsWithHeader * sizeof(ByteSpan));
    if (rowsWithHeader == 0) throw DataError(fmt::format("The table {} has no header row", name));
    _layout.name = name;
    _layout.texts = _file->texts;
    for (size_t left = ReadCount(reader, 4); left > 0; --left) _layout.Add({_file->TextOf(reader.Read<uint32_t>())});
    // The header counts as a row: a count of 4 leaves 3. The check for 0 above keeps this from
    // wrapping around.
    _rows.resize(rowsWithHeader - 1);
    for (ByteSpan& row : _rows) row = reader.ReadBytes(4 * ReadCount(reader, 4));

    if (delayMode) ListIds();
    if (RECORD_KEYS) _layout.usedKeys.emplace();
}

const MetaRow* MetaItemSet::GetMetaPropsById(std::string_view id) {
    if (!_ids) throw std::logic_error("请使用delayMode获取此对象");
    const int* position = _ids->Find(id);
    // The row is `_row`, so a lookup also overwrites what Current points to.
    return position ? &RowAt(*position) : nullptr;
}

bool MetaItemSet::HasMetaProps(std::string_view id) const {
    if (!_ids) throw std::logic_error("请在delayMode下调用");
    return _ids->ContainsKey(id);
}

NamedTypes MetaItemSet::GetAllPropertyNameAndType() const {
    std::vector<std::optional<MetaSerializeTypeV2>> types(_layout.columns.size());
    // A row of its own, so that the scan leaves `_row` alone.
    MetaRow row(_layout);
    for (const ByteSpan references : _rows) {
        Fill(row, references);
        for (size_t place = 0; place < row.cells.size(); ++place) {
            const MetaCell cell = row.cells[place];
            if (!cell.IsAbsent()) types[place] = Merge(types[place].value_or(cell.kind), cell.kind);
        }
    }

    NamedTypes named;
    for (size_t place = 0; place < types.size(); ++place) {
        if (types[place]) named.emplace_back(_layout.columns[place].name, static_cast<int>(*types[place]));
    }
    return named;
}

const MetaRow& MetaItemSet::RowAt(int position) {
    Fill(_row, _rows[position]);
    return _row;
}

void MetaItemSet::Fill(MetaRow& row, ByteSpan references) const {
    row.cells.clear();
    // Cells match columns by place, so a longer row would have cells without a column. A shorter
    // one is fine: CellAt treats the rest as absent.
    if (references.size() / 4 > _layout.columns.size()) {
        throw DataError(fmt::format("A row of {} has more cells than the table has columns", name()));
    }
    for (ByteReader reader(references); !reader.AtEnd();) row.cells.push_back(_file->CellOf(reader.Read<uint32_t>()));
}

void MetaItemSet::ListIds() {
    _ids.emplace(totalCount());
    for (const ByteSpan references : _rows) {
        // The id is the first cell taken as a text, whatever its type bits say. A row without
        // cells uses reference 0, the first text of the pool.
        const std::string id(_file->TextOf(references.empty() ? 0 : ByteReader(references).Read<uint32_t>()));
        if (_ids->ContainsKey(id)) throw DataError(fmt::format("The table {} has the id {} twice", name(), id));
        // Each row adds one id, so the count before the insertion is the row's position.
        _ids->Set(id, _ids->Count());
    }
}

}  // namespace game
