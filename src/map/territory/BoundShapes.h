#pragma once

#include "foundation/Engine.h"

namespace game {

// A square of territory: the cells up to `r` from (x, y), claimed by the building on the cell with that index.
struct BoundPoint {
    static BoundPoint Allocate() { return {}; }
    static void Recycle(const std::optional<BoundPoint>&) {}  // a plain value needs no pool
    void Init(int cellX, int cellY, int cellIndex, int halfWidth) { *this = {cellX, cellY, cellIndex, halfWidth}; }

    bool operator==(const BoundPoint&) const = default;

    int x = 0, y = 0, index = 0, r = 0;

    BOOST_DESCRIBE_CLASS(BoundPoint, (), (Allocate, Recycle, Init, x, y, index, r), (), ())
};

// A straight piece of an outline, between two turning cells. All but its ends is filled when it is meshed.
class BoundLine : public Object {
public:
    BoundLine(Vector3 from = {}, Vector3 to = {}) : start(from), end(to) {}

    void Reverse() { std::swap(start, end); }

    Vector3 start, end;  // in cells from the anchor
    int preLineTurn = 0, nextLineTurn = 0;
    int length = 0;
    Weak<BoundLine> preLine, nextLine;

    BOOST_DESCRIBE_CLASS(BoundLine, (), (Reverse, start, end, preLineTurn, nextLineTurn, length, preLine, nextLine), (),
                         ())
};

using BoundLoop = std::vector<Ref<BoundLine>>;

// The ways that a line may go, as the mirrored world shows them, and 0 for any other.
struct BoundDirections {
    static constexpr int Right = 1, Bottom = 2, Left = 3, Up = 4;
    static constexpr std::array<Vector2Int, 5> steps{{{0, 0}, {-1, 0}, {0, -1}, {1, 0}, {0, 1}}};

    BOOST_DESCRIBE_CLASS(BoundDirections, (), (Right, Bottom, Left, Up), (), ())
};

}  // namespace game
