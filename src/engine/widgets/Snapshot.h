#pragma once

#include "engine/core/EngineObject.h"

#include <array>
#include <cstddef>
#include <cstring>

namespace engine {

// Tells whether some plain values are, to the bit, what they were when it last saw them. This is how the settings of
// widgets can be ordinary fields: whoever draws them asks once a frame, and nobody has to report a change.
template <size_t Bytes>
class Snapshot {
public:
    // Remembers the values. Always the same list; none may have padding.
    template <class... Values>
    bool Changed(const Values&... values) {
        static_assert((sizeof(Values) + ...) <= Bytes);
        std::byte* place = _bytes.data();
        bool changed = false;
        const auto look = [&](const auto& value) {
            if (std::memcmp(place, &value, sizeof value) != 0) {
                std::memcpy(place, &value, sizeof value);
                changed = true;
            }
            place += sizeof value;
        };
        (look(values), ...);
        return changed;
    }

private:
    std::array<std::byte, Bytes> _bytes{};
};

// What a snapshot keeps of an object: an address may be used again, an id isn't.
inline int32_t IdOf(const EngineObject* object) {
    return object ? object->Id() : 0;
}

}  // namespace engine
