/*
 * Finds a cell by column name and converts it, whether it holds a number or a pool index, into the
 * type the caller asks for. The typed Read methods go through Use, which records the key if the
 * table does so and gives the place, then through ReadAt, which writes over the caller's default.
 * Visit unpacks the cell for ReadAt, ReadByKey and TextOf. The layout decides the rest: its
 * generation how bad text and fractions are treated, its `regular` flag whether the saved type
 * must be checked first.
 */
#include "config/files/MetaRow.h"

#include "engine/core/io/ByteReader.h"
#include "engine/core/math/Scalar.h"
#include "foundation/text/NumberText.h"

#include <fmt/format.h>

#include <cmath>
#include <limits>

namespace game {
namespace {

using Type = MetaSerializeTypeV2;

// Calls `take` with what the cell holds: a std::string_view or a number. For an absent cell it doesn't.
template <class Take>
void Visit(const TableLayout& layout, MetaCell cell, Take take) {
    // Every branch is compiled, so `take` must accept a text and all four number types.
    switch (cell.kind) {
        case Type::STRING: return take(layout.TextOf(cell));
        case Type::INT: return take(cell.As<int32_t>());
        case Type::LONG: return take(cell.As<int64_t>());
        case Type::FLOAT: return take(cell.As<float>());
        case Type::DOUBLE: return take(cell.As<double>());
        default: return;
    }
}

bool IsSavedAsNumber(const TableLayout::Column& column) {
    return column.saved >= Type::STRING_INT && column.saved <= Type::STRING_DOUBLE;
}

std::string TextOf(const TableLayout& layout, MetaCell cell) {
    std::string text;
    Visit(layout, cell, [&]<class Held>(Held held) {
        if constexpr (std::same_as<Held, std::string_view>) {
            text = held;
        } else {
            text = FormatNumber(held);
        }
    });
    return text;
}

[[noreturn]] void ThrowOverflow(Number number) {
    throw std::overflow_error(FormatNumber(number) + " is too large or too small for the integer it is read as");
}

template <class Number, class Held>
Number Convert(Held held, bool rounds) {
    if constexpr (std::floating_point<Number>) {
        return static_cast<Number>(held);
    } else if constexpr (std::integral<Held>) {
        // Checked in every generation: a LONG of 3000000000 read as int throws.
        if (!std::in_range<Number>(held)) ThrowOverflow(held);
        return static_cast<Number>(held);
    } else {
        if (!rounds) return engine::Truncate<Number>(held);
        const double whole = std::rint(static_cast<double>(held));
        constexpr auto least = static_cast<double>(std::numeric_limits<Number>::min());
        // -least is the first value past the range, 2147483648 for int, and exact as a double,
        // while the largest int64_t is not. 2147483647.5 rounds to 2147483648 and throws. The
        // negated test also catches NaN.
        if (!(whole >= least && whole < -least)) ThrowOverflow(held);
        return static_cast<Number>(whole);
    }
}

}  // namespace

void TableLayout::Add(Column column) {
    // The place is the size before the push below, so both must stay together. The name is a view,
    // and its text has to outlive the layout.
    if (!places.emplace(column.name, static_cast<int>(columns.size())).second) {
        throw engine::DataError(fmt::format("The table {} has the column {} twice", name, column.name));
    }
    columns.push_back(column);
}

int TableLayout::Find(std::string_view column) const {
    const auto found = places.find(column);
    return found == places.end() ? -1 : found->second;
}

std::string MetaRow::ReadString(std::string_view column, std::string_view absent) const {
    std::string text(absent);
    ReadAt(Use(column, Type::STRING), text);
    return text;
}

int MetaRow::ReadInt(std::string_view column, int absent) const {
    return ReadNumber(column, absent);
}

int64_t MetaRow::ReadLong(std::string_view column, int64_t absent) const {
    return ReadNumber(column, absent);
}

float MetaRow::ReadFloat(std::string_view column, float absent) const {
    return ReadNumber(column, absent);
}

double MetaRow::ReadDouble(std::string_view column, double absent) const {
    return ReadNumber(column, absent);
}

std::optional<std::string> MetaRow::Text(std::string_view column) const {
    // Reads first, so that the key is recorded even if the answer is null.
    std::string text = ReadString(column);
    if (layout.generation == TableGeneration::First && CellAt(layout.Find(column)).IsAbsent()) return std::nullopt;
    return text;
}

bool MetaRow::ContainsKey(std::string_view column) const {
    const int place = layout.Find(column);
    // A place of -1 becomes the largest size_t and is never below the size.
    if (layout.generation == TableGeneration::First) return static_cast<size_t>(place) < cells.size();
    return !CellAt(place).IsAbsent();
}

Value MetaRow::ReadByKey(std::string_view column) const {
    // Unlike the typed Read methods, this records no key and checks no saved type.
    const MetaCell cell = CellAt(layout.Find(column));
    if (cell.IsAbsent()) throw std::out_of_range(fmt::format("A row of {} has no value for {}", layout.name, column));
    if (column == "id") return TextOf(layout, cell);
    Value value;
    Visit(layout, cell, [&](auto held) { value = held; });
    return value;
}

NamedTexts MetaRow::AllToDictionary() const {
    NamedTexts texts;
    for (size_t place = 0; place < cells.size(); ++place) {
        if (!cells[place].IsAbsent()) texts.emplace_back(layout.columns[place].name, TextOf(layout, cells[place]));
    }
    return texts;
}

std::vector<std::string> MetaRow::GetUsedKeys() const {
    if (layout.generation != TableGeneration::First) throw std::logic_error("Only the first generation records keys");
    std::vector<std::string> keys;
    for (const auto& [key, type] : layout.usedKeys.value_or(NamedTypes())) keys.push_back(key);
    return keys;
}

void MetaRow::ReadAt(int place, std::string& target) const {
    const MetaCell cell = CellAt(place);
    if (cell.IsAbsent()) {
        // Here the default is lost: an absent cell of a STRING_INT column gives "0" even when the
        // caller passed another text. A place of -1 also arrives here as absent, hence the test
        // before the lookup.
        if (place >= 0 && IsSavedAsNumber(layout.columns[place])) target = "0";
        return;
    }
    if (!layout.regular) CheckSavedType<std::string>(place);
    target = TextOf(layout, cell);
}

template <class Number>
void MetaRow::ReadAt(int place, Number& target) const {
    const MetaCell cell = CellAt(place);
    if (!layout.regular && !cell.IsAbsent()) CheckSavedType<Number>(place);
    const bool strict = layout.generation != TableGeneration::First;
    Visit(layout, cell, [&]<class Held>(Held held) {
        if constexpr (std::same_as<Held, std::string_view>) {
            // A text like "abc" throws in the strict case; in the first generation the target
            // keeps what it held, which is the caller's default.
            target = strict ? Parse<Number>(held) : TryParse<Number>(held).value_or(target);
        } else {
            target = Convert<Number>(held, strict);
        }
    });
}

template void MetaRow::ReadAt(int, int32_t&) const;
template void MetaRow::ReadAt(int, int64_t&) const;
template void MetaRow::ReadAt(int, float&) const;
template void MetaRow::ReadAt(int, double&) const;

MetaCell MetaRow::CellAt(int place) const {
    return static_cast<size_t>(place) < cells.size() ? cells[place] : MetaCell();
}

int MetaRow::Use(std::string_view column, Type kind) const {
    // The first use of a name decides its kind: ReadInt and then ReadString leave INT. A name
    // without a column is recorded too.
    if (layout.usedKeys && !std::ranges::count(*layout.usedKeys, column, &NamedTypes::value_type::first)) {
        layout.usedKeys->emplace_back(column, static_cast<int>(kind));
    }
    return layout.Find(column);
}

template <class Number>
Number MetaRow::ReadNumber(std::string_view column, Number absent) const {
    // `absent` is both default and target: ReadAt overwrites it only when there is a value.
    ReadAt(Use(column, MetaCell::kindOf<Number>), absent);
    return absent;
}

template <class Wanted>
void MetaRow::CheckSavedType(int place) const {
    const auto& [column, saved] = layout.columns[place];
    // Both callers have found the cell present, so the place is valid. No saved type means the id
    // that was added without a column.
    if (!saved) throw std::out_of_range(fmt::format("The table {} has no column {}", layout.name, column));
    if (saved == Type::STRING && cells[place].kind != Type::STRING) {
        throw engine::DataError(fmt::format("The text column {} of {} holds a number", column, layout.name));
    }
    if constexpr (std::is_arithmetic_v<Wanted>) {
        // What lies above, such as the arrays, can be asked for as text but not as a number.
        if (saved <= Type::STRING_DOUBLE) return;
        constexpr std::string_view kinds[] = {"", "int", "long", "float", "double"};
        throw engine::DataError(fmt::format("{} value error with meta:{} id:{} value:{}",
                                            kinds[static_cast<int>(MetaCell::kindOf<Wanted>)], layout.name,
                                            TextOf(layout, CellAt(layout.Find("id"))), TextOf(layout, cells[place])));
    }
}

}  // namespace game
