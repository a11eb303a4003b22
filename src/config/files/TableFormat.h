#pragma once

// What the readers and the writers of the table file agree on. The layout is told in docs/table-files.md.

#include "config/files/MetaRow.h"
#include "engine/core/io/ByteReader.h"

namespace game::table_format {

// The first generation. A cell reference has its type in the top three bits and an index into that type's pool below.
constexpr int typeShift = 29;
constexpr uint32_t indexMask = (1u << typeShift) - 1;
constexpr int emptyType = 7;
constexpr uint8_t compressedFlag = 1;
constexpr size_t largestPlainTable = 20'480;
constexpr int chunkSize = 65'536;

// The second and third.
constexpr std::string_view secondMagic = "vfw10";
constexpr std::string_view thirdMagic = "vfw11";
constexpr size_t mostColumns = 255 * 8;  // the length of a row's bitmap is one byte

// A text column that is stored as numbers has the code of their type plus this.
constexpr int savedAsNumber = 10;

// An int32 that says how many items of at least that size follow.
inline size_t ReadCount(engine::ByteReader& reader, size_t leastItemSize) {
    const auto count = reader.Read<int32_t>();
    return reader.CheckCount(count, leastItemSize);
}

// A small file may be packed a thousandfold. So what it unpacks to, the list of its texts and the rows that are kept
// may each take this much memory, which is far more than any real one needs. Throws for more.
constexpr size_t mostMemory = size_t(512) << 20;
void CheckMemory(size_t bytes);

// How many strings follow.
size_t ReadTextCount(engine::ByteReader& reader);

// A count, then so many strings.
std::vector<std::string_view> ReadTexts(engine::ByteReader& reader);

[[noreturn]] void ThrowOutsidePool(size_t index, size_t size);

template <class T>
const T& PoolEntry(const std::vector<T>& pool, size_t index) {
    if (index >= pool.size()) ThrowOutsidePool(index, pool.size());
    return pool[index];
}

// Numbers the distinct values that it is given.
template <class T>
struct PoolBuilder {
    size_t Add(const T& value) {
        const auto [entry, added] = indexes.try_emplace(value, values.size());
        if (added) values.push_back(value);
        return entry->second;
    }

    std::vector<T> values;
    boost::unordered_flat_map<T, size_t, std::hash<T>> indexes;
};

// Whether the text is what a number of the type, INT to DOUBLE, reads back as, so that the number can stand for it.
bool SpellsExactly(std::string_view text, MetaSerializeTypeV2 type);

}  // namespace game::table_format
