#include "config/records/ColumnReader.h"

#include "engine/core/ByteReader.h"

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

// Nearly every cell is of its field's kind, and needs none of the row's conversions.
template <class Held, class Steps>
void Copy(const Steps& steps, const MetaRow& row, IMeta& record) {
    const auto plainCells = row.layout.regular ? std::span(row.cells) : std::span<const MetaCell>();
    for (const auto& [member, place] : steps) {
        if (static_cast<size_t>(place) < plainCells.size()) {
            const MetaCell& cell = plainCells[place];
            if (const Held* held = std::get_if<Held>(&cell)) {
                record.*member = *held;
                continue;
            }
            if (std::is_arithmetic_v<Held> && std::holds_alternative<std::monostate>(cell)) continue;
        }
        NamingTheColumn(row.layout.columns[place].name, [&] { row.ReadAt(place, record.*member); });
    }
}

}  // namespace

ColumnReader::ColumnReader(std::span<const ColumnField> fields, const TableLayout& layout) : _layout(&layout) {
    for (const ColumnField& field : fields) {
        if (field.name == std::string_view("sn") && field.kind == ColumnField::Kind::Int) {
            _numberedId = field.int32;
            continue;
        }
        const int place = layout.Find(field.name);
        if (place < 0) continue;
        switch (field.kind) {
            case ColumnField::Kind::Text: _texts.emplace_back(field.text, place); break;
            case ColumnField::Kind::Int: _ints.emplace_back(field.int32, place); break;
            case ColumnField::Kind::Long: _longs.emplace_back(field.int64, place); break;
            case ColumnField::Kind::Float: _floats.emplace_back(field.float32, place); break;
            case ColumnField::Kind::Double: _doubles.emplace_back(field.float64, place); break;
            case ColumnField::Kind::Other: _others.push_back(field); break;
        }
    }
}

void ColumnReader::Fill(IMeta& record, const MetaRow& row) const {
    Copy<std::string_view>(_texts, row, record);
    Copy<int32_t>(_ints, row, record);
    Copy<int64_t>(_longs, row, record);
    Copy<float>(_floats, row, record);
    Copy<double>(_doubles, row, record);
    for (const ColumnField& field : _others) NamingTheColumn(field.name, [&] { field.read(record, row, field.name); });
    if (_numberedId) record.*_numberedId = Parse<int32_t>(record.id);
}

}  // namespace game
