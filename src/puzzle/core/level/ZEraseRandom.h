#pragma once

#include "foundation/Engine.h"

#include <span>
#include <vector>

namespace game {

// A generator whose whole state is its seed.
class ZConsistentRandom {
public:
    explicit ZConsistentRandom(int seed = 0) : seed(seed) {}

    void SetSeed(int value) { seed = value; }
    double Random();              // from 0 to below 1
    int Range(int min, int max);  // both included

    int seed;

    BOOST_DESCRIBE_CLASS(ZConsistentRandom, (), (SetSeed, Random, Range, seed), (), ())
};

// The one source of chance of the board and its rules. The order of draws decides a game. Main thread only.
class ZEraseRandom {
public:
    // Seeded with the clock's millisecond at its first use. Seed it to repeat a game.
    static ZConsistentRandom& Generator();

    static int Range(int min, int max) { return Generator().Range(min, max); }

    // One draw for each item.
    template <std::ranges::range Items>
    static void ArrayShuffle(Items& items) {
        for (int i = static_cast<int>(std::size(items)) - 1; i >= 0; --i) {
            std::iter_swap(std::begin(items) + i, std::begin(items) + Range(0, i));
        }
    }

    // One draw each. No item at all is std::out_of_range.
    template <std::ranges::range Items>
    static std::ranges::range_value_t<Items> RandomElement(const Items& items) {
        return items[Index(std::size(items))];
    }
    // The last item when no weight is hit.
    template <std::ranges::range Items>
    static std::ranges::range_value_t<Items> RandomElementByWeight(const Items& items, std::span<const int> weights) {
        return items[IndexByWeight(std::size(items), weights)];
    }

    // `size` flags, of which `count` are set.
    static std::vector<bool> RandomPut(int size, int count);

    // For scripts.
    static engine::List& ArrayShuffle(engine::List& list) {
        ArrayShuffle(list.items);
        return list;
    }
    static Value RandomElement(const engine::List& list) { return RandomElement(list.items); }
    static Value RandomElementByWeight(const engine::List& list, std::span<const int> weights) {
        return RandomElementByWeight(list.items, weights);
    }

private:
    static size_t Index(size_t count);
    static size_t IndexByWeight(size_t count, std::span<const int> weights);

    BOOST_DESCRIBE_CLASS(ZEraseRandom, (),
                         (Range, RandomPut, (engine::List & (engine::List&)) ArrayShuffle,
                          (Value(const engine::List&))RandomElement,
                          (Value(const engine::List&, std::span<const int>))RandomElementByWeight),
                         (), ())
};

}  // namespace game
