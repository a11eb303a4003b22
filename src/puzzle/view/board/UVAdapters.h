#pragma once

#include "foundation/Engine.h"

namespace game {

// Says where in its texture a tile of a ZEraseGroundMesh lies. The corners are 0 and 1 below, 2 and 3 above.
class IUVAdapter : public virtual Object {
public:
    virtual Vector2 GetUV(int x, int y, int corner, int mask) const = 0;

    BOOST_DESCRIBE_CLASS(IUVAdapter, (), (GetUV), (), ())
};

// Six shapes in three columns, mirrored as needed; above them the same six in the chequer's other colours.
class ZUVGroundAdapter : public IUVAdapter {
public:
    Vector2 GetUV(int x, int y, int corner, int mask) const override;

    // The shape; -1 for a mask that isn't from 1 to 15.
    static int ConvertIndex(int mask, bool& flipX, bool& flipY, bool& flipOdd);

    BOOST_DESCRIBE_CLASS(ZUVGroundAdapter, (IUVAdapter), (ConvertIndex), (), ())
};

// The sixteen masks in four columns; with decoration a fifth row has four more full tiles.
class ZUVElementAdapter : public IUVAdapter {
public:
    explicit ZUVElementAdapter(bool decorated = false) : hasDecoration(decorated) {}

    Vector2 GetUV(int x, int y, int corner, int mask) const override;

    bool hasDecoration;

    BOOST_DESCRIBE_CLASS(ZUVElementAdapter, (IUVAdapter), (hasDecoration), (), ())
};

}  // namespace game
