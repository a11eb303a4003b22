#include "city/areas/AreaBorder.h"

#include "city/areas/AreaSide.h"
#include "city/areas/UnlockLandVO.h"

namespace game {

void AreaEdgeVO::SetEdge(AreaCornerVO* left, AreaCornerVO* right, int intDir, UnlockLandVO& owner) {
    area = &owner;
    areaIndex = owner.index();
    dirInt = intDir;
    leftCorner = left;
    rightCorner = right;
    const auto side = AreaSide::Of(intDir);
    direction = CityConst::GetCityDir(side ? side->direction : CityDirection::NONE);
}

std::string AreaEdgeVO::UpdateBorderStyle() {
    const auto turns = static_cast<int8_t>(static_cast<int>(leftCorDir) + 3 * static_cast<int>(rightCorDir) + 4);
    if (std::exchange(style, turns) == turns || !area) return {};
    area->AddChange(UnlockLandVOField::ON_FOG_STYLE_CHANGE);
    return area->metaId;
}

void AreaEdgeVO::Remove() {
    style = -1;
    if (area) area->AddChange(UnlockLandVOField::ON_FOG_EDGE_DELETE);
    area = nullptr;
}

void AreaEdgeVO::Dispose() {
    if (leftCorner && leftCorner->outEdge == this) leftCorner->outEdge = nullptr;
    if (rightCorner && rightCorner->inEdge == this) rightCorner->inEdge = nullptr;
    area = nullptr;
    leftCorner = rightCorner = nullptr;
    leftCorDir = rightCorDir = CornerDirection::None;
    style = -1;
}

void AreaEdgeVO::ShallowCopy(const AreaEdgeVO& other) {
    style = other.style;
    area = other.area;
    dirInt = other.dirInt;
    leftCorDir = other.leftCorDir;
    rightCorDir = other.rightCorDir;
}

bool AreaEdgeVO::Equals(const AreaEdgeVO* other) const {
    return other && other->direction == direction && other->areaIndex == areaIndex;
}

void AreaCornerVO::Set(Weak<AreaEdgeVO>& slot, AreaEdgeVO* edge) {
    if (slot ? slot->Equals(edge) : !edge) return;
    slot = edge;
    UpdateCornerStyles();
}

void AreaCornerVO::UpdateCornerStyles() {
    if (IsInvalid()) return;
    const Vector2Int in = inEdge->direction, out = outEdge->direction;
    const int64_t leftward = int64_t{in.x} * out.y, rightward = int64_t{in.y} * out.x;
    outEdge->leftCorDir = inEdge->rightCorDir = CornerDirection((leftward > rightward) - (leftward < rightward));
}

AreaCornerVO* AreaCornerMap::GetCornerOrCreate(int number) {
    Ref<AreaCornerVO>& corner = _cornerPoints.GetOrAdd(number);
    if (!corner) (corner = AllocateCorner())->Initialize(number);
    return corner.Get();
}

void AreaCornerMap::RemoveCorner(int number) {
    RecycleCorner(GetCorner(number));
    _cornerPoints.Remove(number);
}

void AreaCornerMap::Recycle() {
    for (const auto& [number, corner] : _cornerPoints) corner->Recycle();
    _cornerPoints.Clear();
}

void AreaCornerMap::RecycleCorner(AreaCornerVO* corner) const {
    if (corner) corner->Recycle();
}

void AreaCornerMap::RecycleEdge(AreaEdgeVO* edge) const {
    if (edge) edge->Dispose();
}

}  // namespace game
