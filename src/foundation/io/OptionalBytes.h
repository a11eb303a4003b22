#pragma once

#include "engine/core/types/Shape.h"

// Lets scripts call what takes bytes or none. The span lies in the argument's value.
template <>
struct engine::Conversion<std::optional<engine::ByteSpan>> {
    static constexpr Shape Form() { return Conversion<std::optional<Bytes>>::Form(); }
    static std::optional<ByteSpan> From(const Value& value) {
        if (value.IsNone()) return std::nullopt;
        return ArgumentFrom<ByteSpan>(value);
    }
};
