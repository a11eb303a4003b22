#pragma once

#include "config/records/IMeta.h"
#include "config/records/loading/Cells.h"

namespace game {

// A field that is filled from the column of its name. The common types are plain data, so that a record class costs
// no code for them.
struct ColumnField {
    enum class Kind : uint8_t { Text, Int, Long, Float, Double, Other };
    using Reader = void (*)(IMeta& record, const MetaRow& row, std::string_view column);

    constexpr ColumnField(const char* n, std::string IMeta::*field) : name(n), kind(Kind::Text), text(field) {}
    constexpr ColumnField(const char* n, int32_t IMeta::*field) : name(n), kind(Kind::Int), int32(field) {}
    constexpr ColumnField(const char* n, int64_t IMeta::*field) : name(n), kind(Kind::Long), int64(field) {}
    constexpr ColumnField(const char* n, float IMeta::*field) : name(n), kind(Kind::Float), float32(field) {}
    constexpr ColumnField(const char* n, double IMeta::*field) : name(n), kind(Kind::Double), float64(field) {}
    constexpr ColumnField(const char* n, Reader reader) : name(n), kind(Kind::Other), read(reader) {}

    const char* name;
    Kind kind;
    union {
        std::string IMeta::*text;
        int32_t IMeta::*int32;
        int64_t IMeta::*int64;
        float IMeta::*float32;
        double IMeta::*float64;
        Reader read;
    };
};

// Fills the records of one class from the rows of one table; it looks the columns up only once.
class ColumnReader {
public:
    ColumnReader(std::span<const ColumnField> fields, const TableLayout& layout);

    bool IsFor(const TableLayout& layout) const { return &layout == _layout; }

    // A failure names its column.
    void Fill(IMeta& record, const MetaRow& row) const;

private:
    // Fields with their columns' places. Each type has lists of its own, which are walked without a switch.
    template <class Field>
    struct Steps {
        void Add(Field IMeta::*field, int place, const TableLayout& layout);
        void Fill(IMeta& record, const MetaRow& row) const;

        std::vector<std::pair<Field IMeta::*, int>> copied;  // each cell is of the field's kind, or absent
        std::vector<std::pair<Field IMeta::*, int>> converted;
    };

    const TableLayout* _layout;
    Steps<std::string> _texts;
    Steps<int32_t> _ints;
    Steps<int64_t> _longs;
    Steps<float> _floats;
    Steps<double> _doubles;
    std::vector<ColumnField> _others;
    int32_t IMeta::*_numberedId = nullptr;
};

namespace column_detail {

template <class Record, auto member>
void Read(IMeta& record, const MetaRow& row, std::string_view column) {
    ReadCell(row, column, static_cast<Record&>(record).*member);
}

// Only a field of a class that itself derives from IMeta can be reached as a member of that.
template <class Record, auto member, class Type, class Class>
constexpr ColumnField FieldOf(const char* name, Type Class::*) {
    if constexpr (std::derived_from<Class, IMeta> && std::is_constructible_v<ColumnField, const char*, Type IMeta::*>) {
        return {name, static_cast<Type IMeta::*>(member)};
    } else {
        return {name, &Read<Record, member>};
    }
}

template <class Record, template <class...> class List, class... Descriptions>
std::span<const ColumnField> FieldsOf(List<Descriptions...>) {
    static constexpr std::array<ColumnField, sizeof...(Descriptions)> fields = {
        FieldOf<Record, Descriptions::pointer>(Descriptions::name, Descriptions::pointer)...};
    return fields;
}

}  // namespace column_detail

// The first list of the record's DESCRIBE_RECORD.
template <class Record>
std::span<const ColumnField> ColumnsOf() {
    using Fields = boost::describe::describe_members<Record, boost::describe::mod_public>;
    constexpr size_t count = ColumnCountOf(static_cast<const Record*>(nullptr));
    return column_detail::FieldsOf<Record>(boost::mp11::mp_take_c<Fields, count>());
}

}  // namespace game
