#include "config/files/TableFormat.h"

#include "foundation/text/NumberText.h"

#include <fmt/format.h>

namespace game::table_format {

void CheckMemory(size_t bytes) {
    if (bytes > mostMemory) throw engine::DataError(fmt::format("The file would take {} bytes of memory", bytes));
}

size_t ReadTextCount(engine::ByteReader& reader) {
    const size_t count = ReadCount(reader, 1);
    CheckMemory(count * sizeof(std::string_view));
    return count;
}

std::vector<std::string_view> ReadTexts(engine::ByteReader& reader) {
    std::vector<std::string_view> texts(ReadTextCount(reader));
    for (std::string_view& text : texts) text = reader.ReadText();
    return texts;
}

void ThrowOutsidePool(size_t index, size_t size) {
    throw engine::DataError(fmt::format("Entry {} of a pool of {} is asked for", index, size));
}

bool SpellsExactly(std::string_view text, MetaSerializeTypeV2 type) {
    const auto givesText = [text](auto number) { return number && FormatNumber(*number) == text; };
    switch (type) {
        case MetaSerializeTypeV2::INT: return givesText(TryParse<int32_t>(text));
        case MetaSerializeTypeV2::LONG: return givesText(TryParse<int64_t>(text));
        case MetaSerializeTypeV2::FLOAT: return givesText(TryParse<float>(text));
        case MetaSerializeTypeV2::DOUBLE: return givesText(TryParse<double>(text));
        default: return false;
    }
}

}  // namespace game::table_format
