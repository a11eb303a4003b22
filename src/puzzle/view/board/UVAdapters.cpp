#include "puzzle/view/board/UVAdapters.h"

#include "puzzle/core/level/ZEraseRandom.h"

namespace game {
namespace {

// A corner of one field of a texture's grid, a little inside it so that the neighbours don't bleed in.
Vector2 FieldCorner(int column, int row, Vector2 size, bool right, bool top) {
    constexpr float border = 0.01f;
    return {column * size.x + (right ? size.x - border : border), row * size.y + (top ? size.y - border : border)};
}

}  // namespace

int ZUVGroundAdapter::ConvertIndex(int mask, bool& flipX, bool& flipY, bool& flipOdd) {
    constexpr struct {
        int shape;
        bool flipX, flipY;
    } shapes[16] = {{-1, false, false}, {0, false, false}, {0, true, false}, {1, false, false},
                    {0, false, true},   {2, false, false}, {3, true, false}, {4, true, false},
                    {0, true, true},    {3, false, false}, {2, true, false}, {4, false, false},
                    {1, false, true},   {4, true, true},   {4, false, true}, {5, false, false}};
    const auto& found = shapes[mask > 0 && mask < 16 ? mask : 0];
    flipX = found.flipX;
    flipY = found.flipY;
    flipOdd = flipX != flipY;
    return found.shape;
}

Vector2 ZUVGroundAdapter::GetUV(int x, int y, int corner, int mask) const {
    if (corner < 0 || corner > 3) return {1, 0};
    const bool right = corner % 2, top = corner / 2;
    bool flipX, flipY, flipOdd;
    const int shape = ConvertIndex(mask, flipX, flipY, flipOdd);
    if (shape < 0) return {right ? 0.955f : 0.95f, top ? 0.155f : 0.15f};

    const bool takesOtherColours = bool((x ^ y) & 1) == flipOdd;
    return FieldCorner(shape % 3, shape / 3 + (takesOtherColours ? 2 : 0), {1.0f / 3, 0.25f}, right != flipX,
                       top != flipY);
}

Vector2 ZUVElementAdapter::GetUV(int x, int y, int corner, int mask) const {
    if (corner < 0 || corner > 3) return {1, 0};
    int field = mask & 15;
    if (hasDecoration && field == 15) field += ZConsistentRandom(int(10000u + x + y)).Range(0, 4);
    return FieldCorner(field % 4, field / 4, {0.25f, hasDecoration ? 0.2f : 0.25f}, corner % 2, corner / 2);
}

}  // namespace game
