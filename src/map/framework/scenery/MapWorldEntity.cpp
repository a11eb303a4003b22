/*
 * Shows one scenery record by requesting an instance of its template and setting its local place,
 * rotation and scale. The record's context decides what is shown: an object's content describes it
 * fully, while a group's content is searched for the sprite. Camera changes can come before the
 * instance does, so the latest distance and level are kept and applied once there is a component.
 */
#include "map/framework/scenery/MapWorldEntity.h"

#include "engine/core/Log.h"
#include "map/framework/camera/CameraRules.h"
#include "map/framework/scenery/MapWorldContent.h"
#include "map/framework/scenery/MapWorldTool.h"

namespace game {
namespace {

// Nothing where it takes the camera's configuration, and there is none.
std::optional<float> ShareOfLevel(float distance, int lod) {
    if (lod > CameraRunTime::OUT_CITY_LOD_3) return 0;
    const CameraConfig* config = CameraRunTime::config();
    if (!config) return std::nullopt;
    if (lod == CameraRunTime::OUT_CITY_LOD_3) distance = std::min(distance, config->MAP_NORMAL_SCALE);
    // With a level that starts at 10 and ends at 30, a distance of 15 gives (15 - 10) / (30 - 10)
    // = 0.25. Nothing is clamped here: a distance below the start gives a negative share.
    const float start = LevelAt(config->mapCameraInfo, lod).z, end = LevelAt(config->mapCameraInfo, lod + 1).z;
    return (distance - start) / (end - start);
}

}  // namespace

void MapWorldEntity::OnReinitialize(MapDisplayData& record) {
    const Value context = record.context();
    if (context.IsNone()) throw std::invalid_argument("MapWorldEntity.OnReinitialize.display context is null");
    const auto* content = context.If<MapWorldElement::Content>();
    if (!content)
        throw std::invalid_argument("MapWorldEntity.OnReinitialize.element context type :" + context.TypeName());
    if (content->isBlock)
        return Show(content->entityAsset, content->entityPosition, content->entityOrientation, content->entityScale);

    // AddRecord put the sprite's id into centerIndex, and the group's children are keyed by the
    // same id.
    const World2DChild* sprite = content->children.Find(record.centerIndex.load());
    if (!sprite) return engine::Log::Error("MapWorldEntity:Init:child is null");
    // A sprite is converted with the placement of this moment, whereas an object's position was
    // already converted when its element was loaded.
    Show(std::string(MapWorldTool::MapStoreFolder) + MapWorldContent::instance().GetPath(sprite->assetId),
         SceneryPlacement::Current().InWorld(sprite->pos), {}, Vector3::One());
}

void MapWorldEntity::Show(std::string_view path, Vector3 place, Quaternion rotation, Vector3 size) {
    _instance.Request(path, [=, this](SceneObject* instance) {
        if (!instance) return;
        instance->transform->SetParent(transform, engine::Keep::LocalPose);
        instance->transform->SetLocalPosition(place);
        instance->transform->SetLocalRotation(rotation);
        instance->transform->SetLocalScale(size);
        _component = instance->Get<MapWorldEntityComponent>();
        if (_component) _component->OnReinitialize();
        // Earlier camera updates found no component and were only stored, so the new instance has
        // to catch up here.
        FitToCamera();
    });
}

void MapWorldEntity::OnUpdateCameraDistance(float distance, int lod) {
    _distance = distance;
    _lod = lod;
    FitToCamera();
}

void MapWorldEntity::FitToCamera() {
    if (!_component) return;
    if (const auto share = ShareOfLevel(_distance, _lod)) _component->OnUpdateCameraDistance(_distance, _lod, *share);
}

void MapWorldEntity::OnRecycle() {
    // Forgotten before the lease ends, so that a later camera update doesn't reach an instance
    // this entity has given up.
    _component = nullptr;
    _instance.End();
}

}  // namespace game
