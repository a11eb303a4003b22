#pragma once

#include "engine/core/Describe.h"

#include <string_view>

namespace engine {

// The layers that a scene object may lie on. Cameras and rays choose among them by a mask, bit n for layer n.
class Layers {
public:
    static constexpr int Default = 0, Terrain = 8, UI = 9, Foreground = 10, NeedShadow = 11, Fog = 20, Hidden = 31;
    static constexpr int Count = 32;

    static int Find(std::string_view name);   // -1 for an unknown name
    static std::string_view Name(int layer);  // empty for a layer without one

    static constexpr bool InMask(uint32_t mask, int layer) {
        return layer >= 0 && layer < Count && (mask >> layer & 1);
    }

    BOOST_DESCRIBE_CLASS(Layers, (), (Find, Name), (), ())
};

}  // namespace engine
