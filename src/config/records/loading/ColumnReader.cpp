/*
 * Fills records from table rows in two phases. The constructor matches fields to columns once and
 * sorts them by type into lists, apart for cells that can be copied as they are and cells that
 * must be converted. Fill then walks these lists for each row, so the row must have the layout
 * that the constructor saw. Fields of other types go through their own reader function, by column
 * name.
 */
#include "config/records/loading/ColumnReader.h"

#include "config/files/TableFormat.h"
#include "engine/core/io/ByteReader.h"

#include <fmt/format.h>

namespace game {
namespace {

template <class Read>
void NamingTheColumn(std::string_view column, Read read) {
    try {
        read();
    } catch (const std::exception& failure) {
        throw engine::DataError(fmt::format("column {}: {}", column, failure.what()));
    }
}

void CopyCell(const TableLayout& layout, const MetaCell& cell, std::string& field) {
    if (!cell.IsAbsent()) field = layout.TextOf(cell);
}

// Chance decides which numbers are absent, so there is no branch on it.
template <class Number>
void CopyCell(const TableLayout&, const MetaCell& cell, Number& field) {
    using Bits = MetaCell::Bits<Number>;
    // All ones when the cell is absent, else zero. A field holding 5 thus stays 5 for an absent
    // cell, and becomes 12 for a cell with 12.
    const Bits keep = -Bits(cell.IsAbsent());
    field = std::bit_cast<Number>((cell.As<Bits>() & ~keep) | (std::bit_cast<Bits>(field) & keep));
}

// How the second and third generation save a column of such values.
template <class Field>
constexpr auto savedAs =
    static_cast<MetaSerializeTypeV2>(static_cast<int>(MetaCell::kindOf<Field>) + table_format::savedAsNumber);
template <>
constexpr auto savedAs<std::string> = MetaSerializeTypeV2::STRING;

}  // namespace

// A text column for an int field, say, doesn't fit and is converted for each row.
template <class Field>
void ColumnReader::Steps<Field>::Add(Field IMeta::*field, int place, const TableLayout& layout) {
    // The id, at place 0, is stored by rules of its own.
    const bool fits = layout.regular && place > 0 && layout.columns[place].saved == savedAs<Field>;
    (fits ? copied : converted).emplace_back(field, place);
}

template <class Field>
void ColumnReader::Steps<Field>::Fill(IMeta& record, const MetaRow& row) const {
    const std::span cells = row.cells;
    for (const auto& [field, place] : copied) CopyCell(row.layout, cells[place], record.*field);
    for (const auto& [field, place] : converted) {
        NamingTheColumn(row.layout.columns[place].name, [&] { row.ReadAt(place, record.*field); });
    }
}

ColumnReader::ColumnReader(std::span<const ColumnField> fields, const TableLayout& layout) : _layout(&layout) {
    for (const ColumnField& field : fields) {
        // An int field named sn takes its value from the record's id, even if the table has such a
        // column.
        if (field.name == std::string_view("sn") && field.kind == ColumnField::Kind::Int) {
            _numberedId = field.int32;
            continue;
        }
        const int place = layout.Find(field.name);
        // A column that the table lacks is no error: the field keeps the value it had.
        if (place < 0) continue;
        switch (field.kind) {
            case ColumnField::Kind::Text: _texts.Add(field.text, place, layout); break;
            case ColumnField::Kind::Int: _ints.Add(field.int32, place, layout); break;
            case ColumnField::Kind::Long: _longs.Add(field.int64, place, layout); break;
            case ColumnField::Kind::Float: _floats.Add(field.float32, place, layout); break;
            case ColumnField::Kind::Double: _doubles.Add(field.float64, place, layout); break;
            case ColumnField::Kind::Other: _others.push_back(field); break;
        }
    }
}

void ColumnReader::Fill(IMeta& record, const MetaRow& row) const {
    _texts.Fill(record, row);
    _ints.Fill(record, row);
    _longs.Fill(record, row);
    _floats.Fill(record, row);
    _doubles.Fill(record, row);
    for (const ColumnField& field : _others) NamingTheColumn(field.name, [&] { field.read(record, row, field.name); });
    // Comes from the record, not the row, so callers must set the id before Fill; an id that is no
    // number throws.
    if (_numberedId) record.*_numberedId = Parse<int32_t>(record.id);
}

}  // namespace game
