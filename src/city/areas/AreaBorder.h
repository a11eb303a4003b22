#pragma once

// The rim of the fog round the unlocked areas: an edge for each side of an area that scripts mark, and corners at which
// the edges of neighbours meet. An area holds its edges and the map holds the corners; they only look at each other.

#include "collections/ILDictionary.h"
#include "foundation/Engine.h"

namespace game {

class AreaCornerVO;
class UnlockLandVO;

// How the rim turns at a corner. Up is to the left, round the area's own corner.
enum class CornerDirection : int8_t { Down = -1, None = 0, Up = 1 };
BOOST_DESCRIBE_ENUM(CornerDirection, Down, None, Up)

class AreaEdgeVO : public Object {
public:
    void SetEdge(AreaCornerVO* left, AreaCornerVO* right, int intDir, UnlockLandVO& owner);

    // Works the style out from the two turns. When it changes, the area hears of it, and its id is returned.
    std::string UpdateBorderStyle();

    void Remove();   // tells the area, and leaves it
    void Dispose();  // leaves its corners too, and tells nobody

    void ShallowCopy(const AreaEdgeVO& other);
    bool Equals(const AreaEdgeVO* other) const;  // the same direction, of the same area

    Weak<UnlockLandVO> area;
    Weak<AreaCornerVO> leftCorner, rightCorner;  // where it starts, and ends
    CornerDirection leftCorDir = CornerDirection::None, rightCorDir = CornerDirection::None;
    Vector2Int direction;
    int dirInt = 0;  // the area's side
    int areaIndex = 0;
    int8_t style = -1;  // 0 to 8; its FogMeshType is one more

private:
    BOOST_DESCRIBE_CLASS(AreaEdgeVO, (),
                         (SetEdge, UpdateBorderStyle, Remove, Dispose, ShallowCopy, Equals, area, leftCorner,
                          rightCorner, leftCorDir, rightCorDir, direction, dirInt, areaIndex, style),
                         (), ())
};

class AreaCornerVO : public Object {
public:
    void Initialize(int number) { index = number; }

    // An equal edge changes nothing.
    void SetInEdge(AreaEdgeVO* edge) { Set(inEdge, edge); }
    void SetOutEdge(AreaEdgeVO* edge) { Set(outEdge, edge); }
    void UpdateCornerStyles();  // once it has both

    bool Removable() const { return !inEdge && !outEdge; }
    bool IsInvalid() const { return !inEdge || !outEdge; }
    void Recycle() { inEdge = outEdge = nullptr; }

    int index = 0;
    Weak<AreaEdgeVO> inEdge, outEdge;  // the one that ends here, and the one that starts

private:
    void Set(Weak<AreaEdgeVO>& slot, AreaEdgeVO* edge);

    BOOST_DESCRIBE_CLASS(AreaCornerVO, (),
                         (Initialize, SetInEdge, SetOutEdge, UpdateCornerStyles, Removable, IsInvalid, Recycle, index,
                          inEdge, outEdge),
                         (), ())
};

// The corners of one city, by number.
class AreaCornerMap : public Object {
public:
    AreaCornerVO* GetCorner(int number) const { return _cornerPoints[number].Get(); }
    bool HasCorner(int number) const { return _cornerPoints.ContainsKey(number); }
    AreaCornerVO* GetCornerOrCreate(int number);
    void RemoveCorner(int number);
    void Recycle();  // all corners; edges stay as they are

    Ref<AreaCornerVO> AllocateCorner() const { return MakeRef<AreaCornerVO>(); }
    Ref<AreaEdgeVO> AllocateEdge() const { return MakeRef<AreaEdgeVO>(); }
    void RecycleCorner(AreaCornerVO* corner) const;
    void RecycleEdge(AreaEdgeVO* edge) const;

private:
    ILDictionary<int, Ref<AreaCornerVO>> _cornerPoints{100};

    BOOST_DESCRIBE_CLASS(AreaCornerMap, (),
                         (GetCorner, HasCorner, GetCornerOrCreate, RemoveCorner, Recycle, AllocateCorner, AllocateEdge,
                          RecycleCorner, RecycleEdge),
                         (), ())
};

}  // namespace game
