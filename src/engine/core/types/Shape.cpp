#include "engine/core/types/Shape.h"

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

Map::Walk EntriesOf(const Value& value) {
    const Map* map = value.As<Map*>();
    return map ? map->Entries() : Map::Walk();
}

void* RecordIn(const Value& value, const TypeInfo& type, bool toChange) {
    void* record = type.AddressOf(value);
    if (!record) value.ThrowIsNot(*type.Own().id);
    const RecordBox* box = toChange ? value.If<RecordBox>() : nullptr;
    if (toChange && (value.Kind() == ValueKind::Row || (box && box->readOnly))) {
        throw ValueError(fmt::format("this {} can only be read", type.Name()));
    }
    return record;
}

RecordLoan::RecordLoan(const TypeInfo& type, void* record)
    : _box(MakeRef<RecordBox>(type, std::function<void*()>([record] { return record; }))) {}

RecordLoan::~RecordLoan() {
    _box->EndLoan();
}

}  // namespace engine::detail
