#include "map/framework/camera/CameraContext.h"

#include "config/ClientConfig.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "map/framework/CityFacts.h"
#include "map/framework/camera/MainCameraManager.h"
#include "map/framework/layout/MapUtils.h"

#include <fmt/format.h>

namespace game {

using engine::Camera;

void CameraContext::Init(Camera& camera, const ViewChange& viewChangeAction, Vector3, CameraConfig& config, int,
                         float maximumScale) {
    if (!camera.transform->Parent()) throw std::invalid_argument("the map's camera has no parent to move");
    minScale = LevelAt(config.mapCameraInfo, 0).z;
    maxScale = std::min(maximumScale, config.mapCameraInfo.back().z);
    cameraConfig = &config;
    _onViewDistanceChanged = viewChangeAction;
    mainCamera = &camera;
    transform = camera.transform.Get();
    container = transform->Parent();
    childCameras.clear();
    for (const Transform* child : transform->Children()) {
        if (auto* childCamera = child->sceneObject->Get<Camera>()) childCameras.emplace_back(childCamera);
    }
    engine::Log::Info(fmt::format("_minScale=={}=={}", minScale, maxScale));
    ChangeScale(minScale);
}

Vector3 CameraContext::position() const {
    return container->Position();
}

void CameraContext::set_position(Vector3 value) {
    container->SetPosition(value);
}

Vector3 CameraContext::ClampPosition(Vector3 value) const {
    const Vector2Int first = MapUtils::GetGlobalGridPosByBlockIndex(ClientConfig::mapBlockIndex);
    const engine::RectInt block{first.x, first.y, MapPlaceConfig::mapBlockGridWidth,
                                MapPlaceConfig::mapBlockGridHeight};
    const auto limit = _limit;
    return engine::ToVector3(PanBounds().Clamp((limit ? (*limit)(value) : value).XY(), block), value.z);
}

void CameraContext::SetLimit(Limit limit) {
    _limit = limit ? std::make_shared<const Limit>(std::move(limit)) : nullptr;
}

void CameraContext::BoundsChecking() {
    const Vector3 now = position(), inside = ClampPosition(now);
    if (inside != now) set_position(inside);
}

void CameraContext::set_curLevel(int level) {
    LevelAt(Levels(), level);
    _curLevel = level;
}

void CameraContext::ChangeScale(float value, bool ignoreLimit) {
    const Ref<CameraContext> self(this);
    StepScale(value, ignoreLimit);
    if (needScale) PaceZoom();
}

void CameraContext::StepScale(float value, bool ignoreLimit) {
    const auto inSteps = [](float scale) { return engine::Truncate(scale * 10000); };
    const bool differs = inSteps(_curScale) != inSteps(value);
    const int oldLevel = _curLevel;
    InternalSetCurrentScale(ignoreLimit ? value : ClampScale(value));
    if (differs) _onViewDistanceChanged.Raise(_curScale, oldLevel, _curLevel);
}

void CameraContext::PaceZoom() {
    scaleStep = (nextZ - _curScale) * stepFactor;
}

bool CameraContext::OnPinchScale(float value) {
    if (SelfCityState::isInCity && value >= LevelAt(Levels(), CameraRunTime::OUT_CITY_LOD_0).z) return false;
    ChangeScale(value);
    return true;
}

void CameraContext::DoPinch() {
    if (!std::exchange(pinchNew, false)) return;
    const std::optional<float> value = Pinch().Step(currentPinchValue, pinchIn, deltaPinch, deltaTime);
    if (!value) return;

    const float scale = Pinch().ScaleOf(*value);
    const bool allowed = SelfCityState::isInCity ? scale < LevelAt(Levels(), CameraRunTime::OUT_CITY_LOD_0).z
                                                 : scale > LevelAt(Levels(), CameraRunTime::OUT_CITY_LOD_2).z;
    if (!allowed || scale == -1) return;
    const Ref<CameraContext> self(this);
    ChangeScale(scale);
    currentPinchValue = *value;
}

void CameraContext::SwitchCameraState(bool enabled) {
    if (MainCameraManager* manager = MainCameraManager::Instance()) manager->SetMainCameraState(enabled);
    ForEachCamera([&](Camera& camera) { camera.SetEnabled(enabled); });
}

void CameraContext::InternalSetCurrentScale(float scale) {
    set_curLevel(LevelOfScale(Levels(), scale));
    _curScale = scale;
    InternalSetCameraZValue(scale);
    InternalSetCameraFOV(FieldOfViewAt(Levels(), scale));
    InternalSetCameraFarClip(Levels()[_curLevel].farClip);
}

void CameraContext::InternalSetCameraZValue(float scale) {
    transform->SetLocalPosition({0, -scale, scale});
    currentPinchValue = Pinch().ValueOf(_curScale);
}

void CameraContext::InternalSetCameraFOV(float fov) {
    ForEachCamera([&](Camera& camera) { camera.fieldOfView = fov; });
}

void CameraContext::InternalSetCameraFarClip(float farClip) {
    ForEachCamera([&](Camera& camera) { camera.farClip = farClip; });
}

CameraLevels CameraContext::Levels() const {
    return Config().mapCameraInfo;
}

PinchCurve CameraContext::Pinch() const {
    const CameraConfig& config = Config();
    return {.minValue = config.PINCH_MIN_VALUE,
            .maxValue = config.PINCH_MAX_VALUE,
            .overrun = config.OVER_Z,
            .minScale = config.DEFAULT_MIN_SCALE,
            .maxScale = config.DEFAULT_MAX_SCALE,
            .speed = 0.25f};
}

const CameraConfig& CameraContext::Config() const {
    if (!cameraConfig) throw std::logic_error("the camera's context has no configuration");
    return *cameraConfig;
}

void CameraContext::ForEachCamera(const std::function<void(Camera&)>& change) const {
    change(*mainCamera);
    for (const Weak<Camera>& child : childCameras) {
        if (child) change(*child);
    }
}

}  // namespace game
