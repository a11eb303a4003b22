#include "engine/core/Shape.h"

#include <fmt/format.h>

namespace engine::detail {

void ThrowOutOfRange(int64_t number) {
    throw ValueError(fmt::format("{} is out of range", number));
}

void ThrowWrongCount(size_t given, size_t wanted) {
    throw ValueError(fmt::format("there are {} values, not {}", given, wanted));
}

std::span<const Value> ItemsOf(const Value& value) {
    const List* list = value.As<List*>();
    return list ? list->items : std::span<const Value>();
}

std::span<const Map::Entry> EntriesOf(const Value& value) {
    const Map* map = value.As<Map*>();
    return map ? map->Entries() : std::span<const Map::Entry>();
}

}  // namespace engine::detail
