#pragma once

#include "engine/core/Describe.h"
#include "engine/core/math/Vector.h"

#include <functional>
#include <string>

namespace game {

// Bits; TOP is towards higher rows.
enum class ZDirection : uint8_t {
    NONE = 0,
    LEFT = 1,
    RIGHT = 2,
    TOP = 16,
    BOTTOM = 32,
    LEFT_TOP = 17,
    RIGHT_TOP = 18,
    LEFT_BOTTOM = 33,
    RIGHT_BOTTOM = 34,
};
BOOST_DESCRIBE_ENUM(ZDirection, NONE, LEFT, RIGHT, TOP, BOTTOM, LEFT_TOP, RIGHT_TOP, LEFT_BOTTOM, RIGHT_BOTTOM)

// A cell of the puzzle board. Its arithmetic wraps.
struct ZCoordinate {
    int x = 0;  // column, from the left
    int y = 0;  // row, from the bottom

    static const ZCoordinate zero, Left, Right, Top, Bottom;
    static const ZCoordinate invalid;  // no cell

    bool operator==(const ZCoordinate&) const = default;
    constexpr ZCoordinate operator+(ZCoordinate other) const { return {int(0u + x + other.x), int(0u + y + other.y)}; }
    constexpr ZCoordinate operator-(ZCoordinate other) const { return {int(0u + x - other.x), int(0u + y - other.y)}; }
    constexpr ZCoordinate operator*(int factor) const { return {int(1u * x * factor), int(1u * y * factor)}; }
    constexpr ZCoordinate operator+(ZDirection direction) const { return *this + Step(direction); }

    // Zero for what is none of the eight directions.
    static constexpr ZCoordinate Step(ZDirection direction) {
        const int across = int(direction) & 0x0F, along = int(direction) >> 4;
        if (across > 2 || along > 2) return {};
        return {across == 1 ? -1 : across / 2, along == 2 ? -1 : along};
    }

    bool IsInBox(int width, int height) const { return x >= 0 && x < width && y >= 0 && y < height; }
    bool IsConnect(ZCoordinate other) const;  // side by side

    // In board units: the middle of the cell, and of its lower edge.
    engine::Vector2 ToMapPosition() const;
    engine::Vector2 CurtainEffectToMapPos() const;

    static ZDirection MakeDirection(ZCoordinate from, ZCoordinate to);
    static float GetDistance(ZCoordinate a, ZCoordinate b);  // in board units

    std::string ToString() const;  // "<3,4>"
    int GetHashCode() const { return int(unsigned(y) | unsigned(x) << 10); }

    // The operators, for scripts.
    bool Equals(ZCoordinate other) const { return *this == other; }
    bool opEquals(ZCoordinate other) const { return *this == other; }
    ZCoordinate opAdd(ZCoordinate other) const { return *this + other; }
    ZCoordinate opAdd(ZDirection direction) const { return *this + direction; }
    ZCoordinate opSub(ZCoordinate other) const { return *this - other; }
    ZCoordinate opMul(int factor) const { return *this * factor; }
    static ZCoordinate Make(int x, int y) { return {x, y}; }
};
inline constexpr ZCoordinate ZCoordinate::zero{}, ZCoordinate::Left{-1, 0}, ZCoordinate::Right{1, 0},
    ZCoordinate::Top{0, 1}, ZCoordinate::Bottom{0, -1}, ZCoordinate::invalid{-1, -1};
BOOST_DESCRIBE_STRUCT(ZCoordinate, (),
                      (x, y, zero, Left, Right, Top, Bottom, invalid, IsInBox, IsConnect, ToMapPosition,
                       CurtainEffectToMapPos, MakeDirection, GetDistance, ToString, GetHashCode, Equals, opEquals,
                       (ZCoordinate(ZCoordinate) const)opAdd, (ZCoordinate(ZDirection) const)opAdd, opSub, opMul, Make))

}  // namespace game

template <>
struct std::hash<game::ZCoordinate> {
    size_t operator()(game::ZCoordinate cell) const noexcept { return unsigned(cell.GetHashCode()); }
};
