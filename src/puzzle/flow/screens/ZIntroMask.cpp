#include "puzzle/flow/screens/ZIntroMask.h"

#include "engine/assets/Material.h"
#include "engine/canvas/Pointer.h"
#include "engine/core/Log.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/view/board/ZEraseMapBoard.h"

namespace game {
namespace {

constexpr size_t mostHoles = 10;
constexpr float holeMargin = 20;

const ZEraseMapBoard* ShownBoard() {
    if (!ZEraseManager::HasInstance() || !ZEraseManager::Instance().currentMap()) return nullptr;
    return ZEraseManager::Instance().eraseController->eraseMapBoard();
}

void AddHoles(std::vector<Vector4>& holes, const ZIntroMask::Rects& rects, size_t most) {
    for (const engine::Rect rect : std::span(rects).first(std::min(most, rects.size()))) {
        holes.push_back(
            {rect.x - holeMargin, rect.y - holeMargin, rect.width + 2 * holeMargin, rect.height + 2 * holeMargin});
    }
}

}  // namespace

void ZIntroMask::OnCreated() {
    if (const auto* graphic = sceneObject->Get<engine::Graphic>()) {
        _canvas = graphic->GetCanvas();
        _material = graphic->material;
    }
    set_MaskArea(maskArea);
    if (!ShownBoard()) return;
    _coordRects = RectsOf(coordAreas);
    _inclickableCoordRects = RectsOf(inclickableCoordAreas);
}

void ZIntroMask::OnFrame() {
    static const int property = engine::Shader::PropertyId("_RectArr");
    if (!_canvas || !_material) return;
    std::vector<Vector4> holes;
    if (_maskRect.width > 0.001f && _maskRect.height > 0.001f)
        holes.push_back({_maskRect.x, _maskRect.y, _maskRect.width, _maskRect.height});
    AddHoles(holes, _coordRects, mostHoles - 1);
    AddHoles(holes, _inclickableCoordRects, mostHoles - holes.size());
    holes.resize(mostHoles);
    _material->values.Set(property, std::move(holes));
}

void ZIntroMask::set_MaskArea(engine::RectTransform* area) {
    maskArea = area;
    _maskRect = {};
    if (!_canvas || !area) return;
    const std::array<Vector3, 4> corners = area->WorldCorners();
    const Transform& space = *_canvas->transform;
    _maskRect = engine::Rect::FromMinMax(space.ToLocal(corners[0]).XY(), space.ToLocal(corners[2]).XY());
}

void ZIntroMask::SetAreas(Areas& kept, Rects& rects, Areas areas) {
    if (!areas.empty() && !ShownBoard()) return engine::Log::Error("Not in game, invalid coords");
    kept = std::move(areas);
    rects = RectsOf(kept);
}

ZIntroMask::Rects ZIntroMask::RectsOf(const Areas& areas) {
    Rects rects;
    if (!_canvas) return rects;
    for (const Vector4 area : areas) rects.push_back(GetCanvasRectOfCoords(area));
    return rects;
}

Vector2 ZIntroMask::GetCanvasPosOfCoord(ZCoordinate cell) const {
    return _canvas->transform->ToLocal(ShownBoard()->Coordinate2WordPos(cell)).XY();
}

engine::Rect ZIntroMask::GetCanvasRectOfCoords(Vector4 area) {
    if (_canvasCellSize == 0) _canvasCellSize = GetCanvasPosOfCoord({2, 1}).x - GetCanvasPosOfCoord({1, 1}).x;
    const float size = _canvasCellSize;
    const ZCoordinate cell{engine::Truncate(area.x), engine::Truncate(area.y)};
    const Vector2 middle = GetCanvasPosOfCoord(cell);
    return {(area.x - float(cell.x)) * size + middle.x - size / 2,
            (area.y - float(cell.y)) * size + middle.y - size / 2, area.z * size, area.w * size};
}

void ZIntroMask::SetMaskVisible(bool isVisible) {
    if (auto* graphic = sceneObject->Get<engine::Graphic>()) graphic->SetEnabled(isVisible);
}

bool ZIntroMask::IsRaycastLocationValid(Vector2 screenPoint, engine::Camera* eventCamera) const {
    if (!IsBlockTouch) return false;
    if (TouchableArea) return !engine::Pointer::Contains(*TouchableArea, screenPoint, eventCamera);
    const auto* space = _canvas ? dynamic_cast<const engine::RectTransform*>(_canvas->transform.Get()) : nullptr;
    const auto point = space ? engine::Pointer::ScreenToLocal(*space, screenPoint, eventCamera) : std::nullopt;
    return !point ||
           std::ranges::none_of(TouchableWorldRects, [&](engine::Rect rect) { return rect.Contains(*point); });
}

}  // namespace game
