#pragma once

#include "foundation/Engine.h"

#include <boost/unordered/unordered_flat_map.hpp>

#include <bit>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace game {

enum class TableGeneration { First = 1, Second, Third };

// How the second and third generation store a column. 0 to 4 are the first generation's type codes too.
enum class MetaSerializeTypeV2 : uint8_t {
    STRING = 0,
    INT = 1,
    LONG = 2,
    FLOAT = 3,
    DOUBLE = 4,
    STRING_INT = 11,
    STRING_LONG = 12,
    STRING_FLOAT = 13,
    STRING_DOUBLE = 14,
    STRING_ARRAY = 50,
    INT_ARRAY = 51,
    LONG_ARRAY = 52,
    FLOAT_ARRAY = 53,
    DOUBLE_ARRAY = 54,
    NONE = 100,
};

// One cell. It is the same few bytes for every kind, so that rows are decoded and copied without asking for the kind.
struct MetaCell {
    template <class Number>
    static constexpr auto kindOf =
        std::integral<Number> ? (sizeof(Number) == 4 ? MetaSerializeTypeV2::INT : MetaSerializeTypeV2::LONG)
                              : (sizeof(Number) == 4 ? MetaSerializeTypeV2::FLOAT : MetaSerializeTypeV2::DOUBLE);
    template <class Number>
    using Bits = std::conditional_t<sizeof(Number) == 4, uint32_t, uint64_t>;

    template <class Number>
    static MetaCell Of(Number number) {
        return {std::bit_cast<Bits<Number>>(number), kindOf<Number>};
    }
    template <class Number>
    Number As() const {
        return std::bit_cast<Number>(static_cast<Bits<Number>>(bits));
    }
    bool IsAbsent() const { return kind == MetaSerializeTypeV2::NONE; }

    uint64_t bits = 0;  // a number, or a text's index in its pool; above a value of 32 bits there may be anything
    MetaSerializeTypeV2 kind = MetaSerializeTypeV2::NONE;  // STRING to DOUBLE, or NONE
};

// Names with a type code or a text each, in the order in which they were met.
using NamedTypes = std::vector<std::pair<std::string, int>>;
using NamedTexts = std::vector<std::pair<std::string, std::string>>;

// What the rows of one table have in common.
struct TableLayout {
    struct Column {
        std::string_view name;
        std::optional<MetaSerializeTypeV2> saved;  // none in the first generation, and for an id without a column
    };

    // A name that is there throws DataError.
    void Add(Column column);

    // -1 when there is no such column.
    int Find(std::string_view column) const;

    std::string_view TextOf(MetaCell text) const { return texts[text.As<uint32_t>()]; }

    std::string name;
    std::span<const std::string_view> texts;  // the file's pool; whoever makes a cell has checked its index
    TableGeneration generation = TableGeneration::First;
    std::vector<Column> columns;
    boost::unordered_flat_map<std::string_view, int, std::hash<std::string_view>> places;
    bool regular = true;                         // every cell is of the kind that its column's saved type promises
    mutable std::optional<NamedTypes> usedKeys;  // while keys are recorded: the columns read, and as what
};

// One row of a table, read by column name. The same object may be refilled for the next row: take what you need.
//
// An absent cell gives the default. The generations differ in what is absent, and in how they convert:
//
//                             first                 second and third
//   a cell that holds 0       is there              is absent in a column of numbers, but reads as the text "0"
//   a text that is no number  gives the default     throws
//   a fraction as an integer  is cut toward zero    is rounded, halves to even
class IMetaKeyValueCollection {
public:
    explicit IMetaKeyValueCollection(const TableLayout& tableLayout) : layout(tableLayout) {}

    std::string ReadString(std::string_view column) const { return ReadString(column, {}); }
    std::string ReadString(std::string_view column, std::string_view absent) const;
    int ReadInt(std::string_view column) const { return ReadInt(column, 0); }
    int ReadInt(std::string_view column, int absent) const;
    int64_t ReadLong(std::string_view column, int64_t absent = 0) const;
    float ReadFloat(std::string_view column, float absent = 0) const;
    double ReadDouble(std::string_view column, double absent = 0) const;

    // ReadString for whoever must tell no text, which only the first generation knows, from the empty one.
    std::optional<std::string> Text(std::string_view column) const;

    // In the first generation an empty cell counts, as long as the row reaches it.
    bool ContainsKey(std::string_view column) const;

    // The cell as it is stored. Throws std::out_of_range when it is absent.
    Value ReadByKey(std::string_view column) const;

    NamedTexts AllToDictionary() const;

    // Throws std::logic_error in the second and third generation.
    std::vector<std::string> GetUsedKeys() const;

    // By a column's place in the layout, or -1. They leave the target alone when the cell is absent.
    void ReadAt(int place, std::string& target) const;
    template <class Number>
    void ReadAt(int place, Number& target) const;

    // For the readers of the files. A row may have fewer cells than its table has columns.
    const TableLayout& layout;
    std::vector<MetaCell> cells;

private:
    MetaCell CellAt(int place) const;
    int Use(std::string_view column, MetaSerializeTypeV2 kind) const;
    template <class Number>
    Number ReadNumber(std::string_view column, Number absent) const;
    template <class Number>
    void CheckSavedType(int place) const;

    BOOST_DESCRIBE_CLASS(IMetaKeyValueCollection, (),
                         ((std::string(std::string_view) const)ReadString,
                          (std::string(std::string_view, std::string_view) const)ReadString,
                          (int(std::string_view) const)ReadInt, (int(std::string_view, int) const)ReadInt, ReadLong,
                          ReadFloat, ReadDouble, ContainsKey),
                         (), ())
};

using MetaRow = IMetaKeyValueCollection;

}  // namespace game
