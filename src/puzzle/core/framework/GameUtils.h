#pragma once

#include "engine/core/Random.h"
#include "foundation/Engine.h"

namespace game::ZGame {

// Small helpers of the puzzle. Their chance is the engine's, not ZEraseRandom. Main thread only.
class GameUtils {
public:
    // A name or a decimal number; else std::invalid_argument.
    template <class Enum>
    static Enum ParseEnum(std::string_view text, bool ignoreCase = false) {
        return Enum(ParseEnumerator(engine::Enumerators<Enum>(), text, ignoreCase));
    }
    // Only an exact name.
    template <class Enum>
    static Enum TryParseEnum(std::string_view text, Enum fallback) {
        return engine::EnumValue<Enum>(text).value_or(fallback);
    }

    // The last index when no weight is hit; -1 without weights.
    static int RandomIndexByWeight(std::span<const int> weights);
    // No item at all is std::out_of_range.
    template <std::ranges::range Items>
    static std::ranges::range_value_t<Items> RandomElement(const Items& items) {
        return items.at(engine::Random::Int(0, int(items.size())));
    }
    template <std::ranges::range Items>
    static std::ranges::range_value_t<Items> RandomElementByWeight(const Items& items, std::span<const int> weights) {
        return items.at(RandomIndexByWeight(weights));
    }
    // Leaves no item in its place.
    template <std::ranges::range Items>
    static void ArrayShuffle(Items& items) {
        for (int i = int(items.size()) - 1; i >= 0; --i) std::swap(items[i], items[engine::Random::Int(0, i)]);
    }

private:
    static int32_t ParseEnumerator(std::span<const engine::Enumerator> all, std::string_view text, bool ignoreCase);
};

}  // namespace game::ZGame
