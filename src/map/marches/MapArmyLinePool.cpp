#include "map/marches/MapArmyLinePool.h"

#include "engine/render/Draw.h"
#include "foundation/helpers/CommonUtil.h"
#include "map/framework/camera/CameraConfig.h"
#include "map/framework/pools/GameBatchRenderManager.h"

namespace game {
namespace {

void PlaceLineCorners(MapArmyLine& line, float width) {
    if (!line.mesh) return;
    constexpr float height = 0.011f;
    const Vector2 start = line.startPos, end = line.endPos;
    const Vector2 along = start == end ? Vector2::Right() : (end - start).Normalised();
    const Vector2 left = Vector2{-along.y, along.x} * (width / 2);
    line.mesh->vertices = {ToVector3(start - left, height), ToVector3(start + left, height),
                           ToVector3(end + left, height), ToVector3(end - left, height)};
}

}  // namespace

MapArmyLinePool::MapArmyLinePool() {
    if (GameBatchRenderManager::instance) GameBatchRenderManager::instance->PostRender(*this);
}

Ref<MapArmyLine> MapArmyLinePool::AllocateAline(Vector2 startPos, Vector2 endPos, float width,
                                                engine::Material* material, int fieldId) {
    lineWidth = width;
    if (_liveCount == std::ssize(_lines)) {
        const Ref<engine::Mesh> mesh = _lines.emplace_back(MakeRef<MapArmyLine>())->mesh = MakeRef<engine::Mesh>();
        mesh->submeshes.emplace_back(CommonUtil::DEFAULT_INVERT_TRIANGLES.begin(),
                                     CommonUtil::DEFAULT_INVERT_TRIANGLES.end());
    }
    const Ref<MapArmyLine> line = _lines[_liveCount];
    line->id = _liveCount++;
    line->material = material;
    line->scrollDeta = 0;
    line->active = true;
    line->fieldId = fieldId;
    UpdateLineParam(line.Get(), startPos, endPos, width);
    return line;
}

void MapArmyLinePool::UpdateLineParam(MapArmyLine* line, Vector2 startPos, Vector2 endPos, float width) {
    if (!line || !line->mesh) return;
    line->startPos = startPos;
    line->endPos = endPos;
    line->_width = width;
    PlaceLineCorners(*line, width);
    const float repeats = width == 0 ? 0 : Distance(startPos, endPos) / width;
    line->mesh->uvs = {{1, 0}, {0, 0}, {0, repeats}, {1, repeats}};
    line->mesh->RecalculateBounds();
}

void MapArmyLinePool::RecycleLine(MapArmyLine* line) {
    if (!line || GetAt(line->id) != line) return;
    const int slot = line->id;
    std::swap(_lines[slot], _lines[--_liveCount]);
    _lines[slot]->id = slot;
    line->id = _liveCount;
    line->material = nullptr;
    line->active = false;
    line->data = {};
}

void MapArmyLinePool::OnViewDistanceChanged(float distance, int, int level) {
    _lodActive = level < CameraRunTime::MAP_VIEW_LEVEL_2;
    layer = level == CameraRunTime::IN_CITY_LOD ? Layers::DEFAULT : Layers::FORCEGROUND;
    if (std::exchange(_distance, distance) == distance) return;
    const float scale =
        engine::Lerp(minimumScale, maximumScale, engine::InverseLerp(minimumDistance, maximumDistance, distance));
    for (const Ref<MapArmyLine>& line : Live()) {
        if (line->active) PlaceLineCorners(*line, line->_width * scale);
    }
}

void MapArmyLinePool::Dispose() {
    _liveCount = 0;
    _lodActive = false;
    for (const Ref<MapArmyLine>& line : std::exchange(_lines, {})) {
        line->mesh = nullptr;
        line->material = nullptr;
    }
}

void MapArmyLinePool::OnGPUInstanceRender() {
    throw std::logic_error("MapArmyLinePool.OnGPUInstanceRender is not implemented");
}

void MapArmyLinePool::OnNormalRender() {
    for (const Ref<MapArmyLine>& line : Live()) {
        if (!line->active || !line->mesh) continue;
        _properties.Set(_stepId, line->scrollDeta);
        engine::Draw::Mesh(*line->mesh, {}, line->material, layer, _properties);
    }
}

}  // namespace game
