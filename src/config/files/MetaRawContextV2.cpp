/*
 * Reads the text pool of a payload, then its tables. ReadPool must come first, since column names
 * and texts are indexes into the pool, which all tables share. The constructor of MetaSetV2 stops
 * at the row count, from where KeepRows or StreamRows takes over with the same reader. KeepRows
 * copies each row and lists it by id, for Deserialize and DeserializeThread; StreamRows refills
 * one row for the handler of DeserializeV3.
 */
#include "config/files/MetaRawContextV2.h"

#include "config/files/TableFormat.h"
#include "foundation/threading/SideBySide.h"

#include <atomic>
#include <deque>

namespace game {

using namespace table_format;
using engine::ByteReader;
using engine::DataError;

struct MetaRawContextV2::Pool {
    Bytes bytes;
    std::vector<std::string_view> texts;
    mutable std::atomic<size_t> tableMemory = 0;  // of all that read from it, side by side
};

namespace {

using Type = MetaSerializeTypeV2;

constexpr size_t leastTableSize = 4;
constexpr size_t columnSize = 6;
constexpr size_t columnMemory = 128;  // about, with its place by name
constexpr size_t leastRowSize = 5;

// 11 to 14 as 1 to 4.
constexpr int PlainCode(Type type) {
    return static_cast<int>(type) - (type >= Type::STRING_INT ? savedAsNumber : 0);
}

// What a present value is in a row: STRING to DOUBLE, or NONE for no bytes at all.
Type StoredAs(Type value, Type saved) {
    // A text saved as STRING_LONG lies in the row as a LONG of eight bytes, 12 becoming 2, while a
    // value that is INT itself stays INT whatever it is saved as. Pairs that end as NONE take no
    // bytes and read as absent.
    if (value != Type::STRING) return value <= Type::DOUBLE ? value : Type::NONE;
    if (saved >= Type::STRING_INT && saved <= Type::STRING_DOUBLE) return static_cast<Type>(PlainCode(saved));
    return saved == Type::STRING ? saved : Type::NONE;
}

// Reads the values of one column. What differs between the kinds is data here, since a branch on the kind of each
// cell costs more than all the rest of reading it.
class CellReader {
public:
    CellReader(Type stored, size_t poolSize)
        : _limit(stored == Type::STRING ? poolSize : SIZE_MAX),
          _kind(stored),
          _size(stored == Type::NONE                             ? 0
                : stored == Type::LONG || stored == Type::DOUBLE ? 8
                                                                 : 4) {}

    void Read(ByteReader& reader, MetaCell& cell) const {
        // Eight bytes are loaded for every kind where that many are left, but the reader moves on
        // by `_size` only. A cell of four bytes thus has its neighbour's bytes in the upper half,
        // which MetaCell::As cuts off.
        ByteReader value = reader;
        reader.Skip(_size);
        uint64_t bits = 0;
        if (value.Remaining() >= sizeof(uint64_t)) [[likely]] {
            bits = value.Read<uint64_t>();
        } else if (_size > 0) {
            bits = value.Read<uint32_t>();
        }
        const auto index = static_cast<uint32_t>(bits);
        if (index >= _limit) ThrowOutsidePool(index, _limit);
        cell.bits = bits;
        cell.kind = _kind;
    }

private:
    size_t _limit;
    Type _kind;
    uint8_t _size;
};

// A bit for each of the 64 columns from `first` on that has a value in the row. The id is not among them.
uint64_t PresentColumns(ByteSpan defaults, size_t first, size_t columns) {
    // A set bit in the bitmap means absent, and the bit of the first column is set by hand. With
    // 10 columns and the bytes 04 00, bits 0, 2 and 10 to 63 are absent, which leaves 1 and 3 to
    // 9.
    uint64_t absent = first == 0 ? 1 : 0;
    for (size_t byte = first / 8; byte < std::min(first / 8 + 8, defaults.size()); ++byte) {
        absent |= std::to_integer<uint64_t>(defaults[byte]) << byte % 8 * 8;
    }
    if (columns - first < 64) absent |= ~uint64_t(0) << (columns - first);
    return ~absent;
}

class MetaSetV2 final : public IMetaItemSet {
public:
    // Reads a table entry from its class name up to its row count.
    MetaSetV2(std::shared_ptr<const MetaRawContextV2::Pool> pool, ByteReader& reader, TableGeneration generation)
        : _pool(std::move(pool)) {
        reader.ReadText();
        _layout.name = reader.ReadText();
        _layout.generation = generation;
        _layout.texts = _pool->texts;
        ReadColumns(reader);
    }

    void StreamRows(ByteReader& reader, const MetaRawContextV2::RowHandler& handler) {
        const size_t count = ReadCount(reader, leastRowSize);
        if (count > 0 && _stored.empty()) throw DataError(fmt::format("The table {} has no columns", name()));
        _row.cells.resize(_layout.columns.size());
        for (size_t i = 0; i < count; ++i) {
            reader = ReadRow(reader);
            handler(_row);
        }
    }

    void KeepRows(ByteReader& reader) {
        const size_t rowMemory = sizeof(MetaRow) + _layout.columns.size() * sizeof(MetaCell);
        // StreamRows reads the count again, so this looks ahead with a copy. The memory has to be
        // checked before the first row is kept.
        ByteReader ahead = reader;
        CheckMemory(_pool->tableMemory += ReadCount(ahead, leastRowSize) * rowMemory);
        StreamRows(reader, [this](const MetaRow& row) {
            // ReadByKey gives the id as text even if it is stored as a number: 7 is listed as "7".
            const std::string id = row.ReadByKey("id").As<std::string>();
            if (_ids.ContainsKey(id)) throw DataError(fmt::format("The table {} has the id {} twice", name(), id));
            _ids.Set(id, &_rows.emplace_back(row));
        });
    }

    int totalCount() const override { return _ids.Count(); }

    std::vector<std::string> PropNames() const override {
        auto names = IMetaItemSet::PropNames();
        names.resize(_stored.size());
        return names;
    }

    const MetaRow* GetMetaPropsById(std::string_view id) override {
        if (!HasMetaProps(id)) throw std::out_of_range(fmt::format("The table {} has no id {}", name(), id));
        return _ids[id];
    }

    bool HasMetaProps(std::string_view id) const override { return _ids.ContainsKey(id); }

    NamedTypes GetAllPropertyNameAndType() const override {
        NamedTypes types;
        for (const auto& [column, saved] : _layout.columns) {
            if (saved) types.emplace_back(column, PlainCode(*saved));
        }
        return types;
    }

private:
    const MetaRow& RowAt(int position) override { return _rows[position]; }

    void ReadColumns(ByteReader& reader) {
        size_t left = ReadCount(reader, columnSize);
        CheckMemory(_pool->tableMemory += sizeof *this + left * columnMemory);
        for (; left > 0; --left) {
            const std::string_view column = PoolEntry(_pool->texts, reader.Read<uint32_t>());
            const auto value = reader.Read<Type>();
            const auto saved = reader.Read<Type>();
            _layout.Add({column, saved});
            _stored.emplace_back(StoredAs(value, saved), _pool->texts.size());
            // Clearing this makes every read of a present cell go through CheckSavedType, for all
            // columns of the table.
            if (value != Type::STRING || saved > Type::STRING_DOUBLE) _layout.regular = false;
        }

        // A row always has an id, whatever the first column is called.
        if (_layout.Find("id") != 0) _layout.regular = false;
        if (_layout.Find("id") < 0) _layout.Add({"id"});
        _idPlace = _layout.Find("id");
        // There is a column by now, since "id" was added if missing. The id in front of each row
        // is a pool index, unless the first column is "id" and saved as STRING_INT or STRING_LONG;
        // then it is that number.
        const auto saved = _layout.columns[0].saved;
        if (_idPlace == 0 && (saved == Type::STRING_INT || saved == Type::STRING_LONG)) {
            _id = CellReader(static_cast<Type>(PlainCode(*saved)), 0);
        }
    }

    // Takes and returns the reader, so that it stays in registers while the cells are written.
    ByteReader ReadRow(ByteReader reader) {
        MetaCell id;
        _id.Read(reader, id);
        const ByteSpan defaults = reader.ReadBytes(reader.Read<uint8_t>());
        const std::span<const CellReader> stored = _stored;
        // One bit for each column: nine columns need two bytes. A single column needs none, as the
        // first one is never read from the values.
        if (stored.size() > 1 && defaults.size() * 8 < stored.size()) {
            throw DataError(fmt::format("A row of {} has too short a bitmap", name()));
        }

        // All cells are emptied first: then the loop meets only the others, and has no branch that chance decides.
        MetaCell* cells = _row.cells.data();
        for (MetaCell& cell : _row.cells) cell.kind = Type::NONE;
        for (size_t first = 0; first < stored.size(); first += 64) {
            // Clearing the lowest bit each time visits the places in rising order, the order of
            // the values in the row: 1010 gives place 1, then 3.
            for (uint64_t left = PresentColumns(defaults, first, stored.size()); left != 0; left &= left - 1) {
                const size_t place = first + std::countr_zero(left);
                stored[place].Read(reader, cells[place]);
            }
        }
        // A column "id" behind the first place keeps its own value if the row has one. Otherwise
        // the id in front fills the cell, also for an id column that was added, whose place lies
        // past `stored`.
        const bool hasOwnId = _idPlace > 0 && std::cmp_less(_idPlace, stored.size()) && !cells[_idPlace].IsAbsent();
        if (!hasOwnId) cells[_idPlace] = id;
        return reader;
    }

    std::shared_ptr<const MetaRawContextV2::Pool> _pool;
    std::vector<CellReader> _stored;  // of each column in the file
    int _idPlace = 0;
    CellReader _id{Type::STRING, _pool->texts.size()};
    MetaRow _row{_layout};
    // A deque, because `_ids` points to the rows and growing at the end must not move them.
    std::deque<MetaRow> _rows;
    ILDictionary<std::string, const MetaRow*> _ids;
};

}  // namespace

void MetaRawContextV2::Deserialize(ByteSpan payload) {
    ByteReader reader(payload);
    ReadPool(reader);
    for (size_t left = ReadCount(reader, leastTableSize); left > 0; --left) {
        reader.Skip(4);
        const auto table = MakeRef<MetaSetV2>(_pool, reader, TableGeneration::Second);
        table->KeepRows(reader);
        Keep(table);
    }
}

void MetaRawContextV2::DeserializeThread(ByteSpan payload) {
    ByteReader reader(payload);
    ReadPool(reader);
    std::vector<ByteReader> entries;
    for (size_t left = ReadCount(reader, leastTableSize); left > 0; --left) {
        const auto length = reader.Read<uint32_t>();
        entries.push_back(reader);
        reader.Skip(length);
    }
    std::vector<Ref<IMetaItemSet>> tables(entries.size());
    SideBySide(entries.size(), [&](size_t i) {
        const auto table = MakeRef<MetaSetV2>(_pool, entries[i], TableGeneration::Second);
        table->KeepRows(entries[i]);
        tables[i] = table;
    });
    // Each task has written only its own slot; `_tables` is filled here, in one thread and in the
    // order of the file.
    for (const Ref<IMetaItemSet>& table : tables) Keep(table);
}

void MetaRawContextV2::Keep(const Ref<IMetaItemSet>& table) {
    if (_tables.ContainsKey(table->name())) throw DataError("The file has the table " + table->name() + " twice");
    _tables.Set(table->name(), table);
}

void MetaRawContextV2::DeserializeV3(ByteSpan payload, const RowHandlers& metaHandlers,
                                     const std::function<void(size_t)>& doneUpTo) {
    ByteReader reader(payload);
    ReadPool(reader);
    for (size_t left = ReadCount(reader, leastTableSize); left > 0; --left) {
        const auto length = reader.Read<uint32_t>();
        ByteReader names = reader;
        names.ReadText();
        const RowHandler* handler = metaHandlers.Find(names.ReadText());
        if (handler) {
            const auto table = MakeRef<MetaSetV2>(_pool, reader, TableGeneration::Third);
            // Kept before the first row goes out, so that a handler may hold on to the row object
            // even if a later row throws.
            _streamed.push_back(table);
            table->StreamRows(reader, *handler);
        } else {
            reader.Skip(length);
        }
        if (doneUpTo) doneUpTo(reader.Position());
    }
}

void MetaRawContextV2::ReadPool(ByteReader& reader) {
    const ByteSpan rest = reader.Rest();
    // Walks over the texts once just to find where the pool ends, so that only its bytes are
    // copied: with 100 bytes before and 70 left after, the first 30. The texts are then read from
    // the copy, since tables may outlive the payload.
    for (size_t left = ReadTextCount(reader); left > 0; --left) reader.ReadText();

    const auto pool = std::make_shared<Pool>(engine::ToBytes(rest.first(rest.size() - reader.Remaining())));
    ByteReader copy(pool->bytes);
    pool->texts = ReadTexts(copy);
    _pool = pool;
}

}  // namespace game
