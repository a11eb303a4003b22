#include "map/framework/core/MapEntity.h"

#include "map/framework/core/MapManager.h"
#include "map/framework/pools/SceneObjectPool.h"

namespace game::ZIV::Framework::Map {

MapEntity::MapEntity() : sceneObject(SceneObjectPool::instance().Get()), transform(sceneObject->transform) {
    set_active(true);
}

void MapEntity::Reinitialize(MapDisplayData& record) {
    bounds = record.bound;
    identity = record.signature();
    type = record.type;
    _context = record.context();
    _edition = record.edition;
    _cameraState = CameraState::None;
    OnReinitialize(record);
}

void MapEntity::UpdateCameraDistance(float distance, int lod) {
    OnUpdateCameraDistance(distance, lod);
    _lastDistance = distance;
    _lastLod = lod;
}

void MapEntity::UpdateLod(int lastLod, int lod) {
    if (!isOutsideRecyclable) {
        if (_cameraState == CameraState::LodUpdated) return;
        if (_cameraState == CameraState::Disvisible) _cameraState = CameraState::LodUpdated;
    }
    if (lod == _lastLod) return;
    OnUpdateLod(lastLod, lod);
    _lastLod = lod;
}

void MapEntity::SetVisibleToCamera(bool visible, float distance, int lod) {
    if (isOutsideRecyclable) return;
    const CameraState before = std::exchange(_cameraState, visible ? CameraState::Visible : CameraState::Disvisible);
    if (!visible || before == CameraState::Visible) return;
    if (lod != _lastLod || distance != _lastDistance) UpdateCameraDistance(distance, lod);
}

void MapEntity::Recycle() {
    const Ref<MapEntity> self(this);
    OnRecycle();
    UnrequestUpdate();
    set_position({});
    set_scale(Vector3::One());
    _cameraState = CameraState::None;
    _lastLod = -1;
    _context = {};
}

void MapEntity::RequestUpdate() {
    if (!_isUpdating) MapManager::instance().RequestUpdate(*this);
}

void MapEntity::set_ForceActive(bool value) {
    if (std::exchange(_forceActive, value) != value) set_active(value);
}

}  // namespace game::ZIV::Framework::Map
