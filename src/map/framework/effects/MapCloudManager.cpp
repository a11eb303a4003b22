/*
 * Follows the camera with clouds over the world map. Each update first drops all clouds if the
 * distance has crossed a threshold, then works out where a new one would go, drops those left far
 * behind, and makes one if none of the wanted kind is near. A cloud remembers where the camera was
 * when it was made, and its distances are measured from there, not from the cloud itself.
 */
#include "map/framework/effects/MapCloudManager.h"

#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "foundation/device/GameMain.h"
#include "map/framework/camera/CameraManager.h"

namespace game {
namespace {

constexpr size_t mostClouds = 20;

// By type.
constexpr struct {
    Vector3 offset;  // from the point that the camera looks at; z is the height
    // In each row createDistance is the smaller, so a new cloud comes while the old one still
    // hangs. For the first kind that is at 17, and the old one goes beyond 40.
    float recycleDistance, createDistance;
    std::string_view effect;
} cloudKinds[] = {
    {{0, -11, 14.5f}, 40, 17, "Effects/Map/effect_map_cloud"},
    {{0, -50, 50}, 90, 50, "Effects/Map/effect_map_cloud"},
    {{12, -120, 120}, 100, 50, "Effects/Map/effect_map_cloud_02"},
};

uint8_t CloudTypeMadeAt(int lod, float distance) {
    return lod < CameraRunTime::MAP_VIEW_LEVEL_2 ? 0 : distance > MapCloudManager::Cloud2Distance ? 2 : 1;
}

// The same where level 7 begins at Cloud1Distance, as it must: else every frame in between makes a cloud.
uint8_t CloudTypeWantedAt(float distance) {
    return distance > MapCloudManager::Cloud2Distance ? 2 : distance > MapCloudManager::Cloud1Distance ? 1 : 0;
}

}  // namespace

void MapCloudManager::MapCloud::Initilize(Vector3 place, int level, float distance, Vector3 camera) {
    set_position(place);
    cameraPosition = camera;
    lod = level;
    type = CloudTypeMadeAt(level, distance);
    recycleDistance = cloudKinds[type].recycleDistance;
    createDistance = cloudKinds[type].createDistance;
    // A cloud that already has its instance is only moved, which set_position has done above.
    if (go()) return;
    _instance.Request(cloudKinds[type].effect, [this](SceneObject* instance) {
        if (!instance) return;
        instance->transform->SetParent(MapCloudManager::instance().root(), engine::Keep::LocalPose);
        // While the instance was loading, set_position could only store the place, so it is
        // applied here.
        set_position(_position);
    });
}

void MapCloudManager::MapCloud::set_position(Vector3 place) {
    _position = place;
    if (go()) go()->transform->SetPosition(place);
}

void MapCloudManager::Initialize() {
    _frames = GameMain::EachFrame([this] { Update(); });
}

void MapCloudManager::Dispose() {
    _frames.End();
    Recycle();
}

void MapCloudManager::Update() {
    const CameraManager& camera = CameraManager::instance();
    const int lod = camera.GetCurrentLod();
    if (lod < CameraRunTime::OUT_CITY_LOD_3) return Recycle();
    // At exactly this level the clouds stay as they are: none is made and none is dropped.
    if (lod == CameraRunTime::OUT_CITY_LOD_3) return;
    _secondsOverMap += engine::Clock::Delta();
    if (_secondsOverMap < 1) return;

    const float distance = camera.GetCurrentScale();
    const Vector3 position = camera.GetCameraPosition();
    if (CrossedThreshold(distance)) Recycle();
    // This must come before CreateCloud, which places the cloud at centerWorldPos.
    SetCenterWorldPos(distance, lod, position);
    const bool oneIsNear = DropFarClouds(distance, position);
    if (!oneIsNear && _clouds.size() < mostClouds) CreateCloud(lod, distance, position);
    _lastDistance = distance;
}

// The near clouds stay when the camera rises.
bool MapCloudManager::CrossedThreshold(float distance) const {
    const auto falls = [&](float threshold) { return distance < threshold && _lastDistance > threshold; };
    // Going from 60 to 45 or from 130 to 110 drops all clouds, and so does rising from 110 to 130.
    // Rising from 45 to 60 doesn't.
    return falls(Cloud1Distance) || falls(Cloud2Distance) ||
           (distance > Cloud2Distance && _lastDistance < Cloud2Distance);
}

// Tells whether one of the wanted type is near.
bool MapCloudManager::DropFarClouds(float distance, Vector3 camera) {
    bool oneIsNear = false;
    for (size_t i = 0; i < _clouds.size();) {
        // This reference keeps the cloud alive for Recycle after erase has taken it from the list.
        const Ref<MapCloud> cloud = _clouds[i];
        const float away = engine::Distance(cloud->cameraPosition.XY(), camera.XY());
        oneIsNear |= cloud->type == CloudTypeWantedAt(distance) && away < cloud->createDistance;
        if (away > cloud->recycleDistance) {
            _clouds.erase(_clouds.begin() + i);
            cloud->Recycle();
        } else {
            ++i;
        }
    }
    return oneIsNear;
}

void MapCloudManager::Recycle() {
    for (const Ref<MapCloud>& cloud : std::exchange(_clouds, {})) cloud->Recycle();
}

void MapCloudManager::SetCenterWorldPos(float distance, int lod, Vector3 camera) {
    // With the camera over (100, 200), the first kind goes to (100, 189), as its offset is -11 in
    // y.
    centerWorldPos = engine::ToVector3(camera.XY()) + cloudKinds[CloudTypeMadeAt(lod, distance)].offset;
}

void MapCloudManager::CreateCloud(int lod, float distance, Vector3 camera) {
    const Ref<MapCloud> cloud = _clouds.emplace_back(MapCloud::Create());
    cloud->Initilize(centerWorldPos, lod, distance, camera);
}

Transform* MapCloudManager::root() {
    if (!_root) _root = engine::World::Create("MapCloud")->transform.Get();
    return _root;
}

}  // namespace game
