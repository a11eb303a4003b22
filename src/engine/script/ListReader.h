#pragma once

#include "engine/core/types/Shape.h"

namespace engine {

// A parameter that reads a script's list, array or native container where it lies, in the place of a copy. For a
// function that looks at a few elements only. Null counts as empty.
class ListReader {
public:
    explicit ListReader(const Value& list);  // throws ValueError for what is no list

    int Count() const;
    Value At(int position) const;  // throws std::out_of_range

    static bool IsList(const Value& value);

private:
    Ref<Object> _list;
};

template <>
struct Conversion<ListReader> {
    static constexpr Shape Form() {
        return {.kind = ShapeKind::Object, .type = &typeid(List), .isInstance = ListReader::IsList, .constant = true};
    }
    static ListReader From(const Value& value) { return ListReader(value); }
};

}  // namespace engine
