#include "config/records/ColumnReader.h"

#include "engine/core/ByteReader.h"

#include <fmt/format.h>

namespace game {
namespace {

// Nearly every cell is of its field's kind, and needs none of the row's conversions.
template <class Held, class Field>
void Copy(const MetaRow& row, int place, Field& field) {
    if (row.layout.regular && static_cast<size_t>(place) < row.cells.size()) {
        const MetaCell& cell = row.cells[place];
        if (const Held* held = std::get_if<Held>(&cell)) return void(field = *held);
        if (std::is_arithmetic_v<Field> && std::holds_alternative<std::monostate>(cell)) return;
    }
    row.ReadAt(place, field);
}

}  // namespace

ColumnReader::ColumnReader(std::span<const ColumnField> fields, const TableLayout& layout) : _layout(&layout) {
    for (const ColumnField& field : fields) {
        const std::string_view name = field.name;
        if (name == "sn" && field.kind == ColumnField::Kind::Int) {
            _numberedId = field.int32;
        } else if (const int place = layout.Find(name); place >= 0) {
            _steps.push_back({field, place});
        }
    }
}

void ColumnReader::Fill(IMeta& record, const MetaRow& row) const {
    for (const auto& [field, place] : _steps) {
        try {
            switch (field.kind) {
                case ColumnField::Kind::Text: Copy<std::string_view>(row, place, record.*field.text); break;
                case ColumnField::Kind::Int: Copy<int32_t>(row, place, record.*field.int32); break;
                case ColumnField::Kind::Long: Copy<int64_t>(row, place, record.*field.int64); break;
                case ColumnField::Kind::Float: Copy<float>(row, place, record.*field.float32); break;
                case ColumnField::Kind::Double: Copy<double>(row, place, record.*field.float64); break;
                case ColumnField::Kind::Other: field.read(record, row, field.name); break;
            }
        } catch (const std::exception& failure) {
            throw engine::DataError(fmt::format("column {}: {}", field.name, failure.what()));
        }
    }
    if (_numberedId) record.*_numberedId = Parse<int32_t>(record.id);
}

}  // namespace game
