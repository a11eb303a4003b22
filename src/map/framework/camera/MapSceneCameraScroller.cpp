#include "map/framework/camera/MapSceneCameraScroller.h"

#include "engine/core/Log.h"
#include "engine/input/Gestures.h"
#include "engine/time/Clock.h"
#include "map/framework/camera/CameraManager.h"
#include "map/framework/camera/CameraUtil.h"
#include "map/framework/layout/MapUtils.h"

#include <fmt/format.h>

namespace game {

using engine::Gesture;
using engine::Log;

void MapSceneCameraScroller::InitCameraPos(engine::Camera& camera, Vector3 defaultCenter,
                                           std::vector<MapCameraInfo> levels, int defaultLevel, float maximumScale) {
    const MapCameraInfo level = LevelAt(levels, defaultLevel);
    _cameraInfos = std::move(levels);
    _mainCamera = &camera;
    const auto cameras = camera.sceneObject->AllBelow<engine::Camera>();
    _cameras.assign(cameras.begin(), cameras.end());
    _cameraTrans = camera.transform.Get();
    _container = _cameraTrans->Parent();
    _cameraTrans->SetLocalPosition(_nextSwipePos = defaultCenter);

    _minScale = _cameraInfos.front().z;
    _maxScale = std::min(maximumScale, _cameraInfos.back().z);
    _currentLevel = defaultLevel;
    InternalSetCameraZValue(0, level.z);
    ApplyLens(level.fov, level.farClip);
}

// ---- The scale

void MapSceneCameraScroller::set_maxScale(float scale) {
    _maxScale = std::min(scale, _config->DEFAULT_MAX_SCALE);
    _scrollingZ |= _currentScale > _maxScale;
}

void MapSceneCameraScroller::set_minScale(float scale) {
    _minScale = std::max(scale, _config->DEFAULT_MIN_SCALE);
    _scrollingZ |= _currentScale < _minScale;
}

float MapSceneCameraScroller::currentScale() const {
    return CameraManager::instance().GetCurrentScale();
}

void MapSceneCameraScroller::ChangeCameraScale(float scale) {
    if (!Vetoes(scale)) set_currentScale(scale);
}

void MapSceneCameraScroller::InternalSetCurrentScale(float scale) {
    _currentLevel = LevelOfScale(_cameraInfos, scale);
    InternalSetCameraZValue(_currentScale, scale);
    ApplyLens(FieldOfViewAt(_cameraInfos, scale), LevelAt(_cameraInfos, _currentLevel).farClip);
}

void MapSceneCameraScroller::InternalSetCameraZValue(float oldZ, float newZ) {
    const Vector3 shift{0, oldZ - newZ, 0};
    _container->SetLocalPosition(engine::ToVector3(_container->LocalPosition().XY(), newZ));
    _cameraTrans->SetLocalPosition(_cameraTrans->LocalPosition() + shift);
    _nextSwipePos += shift;
    _currentScale = newZ;
    _currentPinchValue = Pinch().ValueOf(newZ);
}

PinchCurve MapSceneCameraScroller::Pinch() const {
    return {.minValue = PINCH_MIN_VALUE,
            .maxValue = PINCH_MAX_VALUE,
            .overrun = OVER_Z,
            .minScale = _config->DEFAULT_MIN_SCALE,
            .maxScale = _config->DEFAULT_MAX_SCALE,
            .speed = 0.5f};
}

bool MapSceneCameraScroller::Vetoes(float scale) const {
    const auto interceptor = scaleInterceptor;  // it may replace itself
    return interceptor && interceptor(_currentScale, scale);
}

void MapSceneCameraScroller::ApplyLens(float fov, float farClip) const {
    for (const Weak<engine::Camera>& camera : _cameras) {
        if (!camera) continue;
        camera->fieldOfView = fov;
        camera->farClip = farClip;
    }
}

void MapSceneCameraScroller::JumpToMaxScale(bool needed) {
    if (needed) set_currentScale(_maxScale);
    if (std::exchange(_scrollingZ, false)) _onPinch = false;
    StopGlide();
}

// ---- Moves

void MapSceneCameraScroller::MoveCameraToGrid(Vector2Int grid, float stepFactor, CameraMoveCallback callback) {
    MoveCameraToPosition(MapUtils::GlobalGridPosToWorldPos(grid.x, grid.y), stepFactor, std::move(callback));
}

void MapSceneCameraScroller::MoveCameraToPosition(Vector3 position, float stepFactor, CameraMoveCallback callback) {
    StartMove(CameraOver(position), _currentScale, stepFactor, std::move(callback));
}

void MapSceneCameraScroller::MoveCameraScaleTo(float scale, float stepFactor, CameraMoveCallback callback) {
    StartMove(_cameraTrans->LocalPosition(), engine::Clamp(scale, _minScale, _maxScale), stepFactor,
              std::move(callback));
}

void MapSceneCameraScroller::MoveCameraToPositionWithScale(Vector3 position, float scale, float stepFactor,
                                                           CameraMoveCallback callback) {
    StartMove(CameraOver(position), scale, stepFactor, std::move(callback));
}

void MapSceneCameraScroller::MoveCameraToPositionAppendScale(Vector3 position, float scale, float moveStepFactor,
                                                             float scaleStepFactor, CameraMoveCallback callback) {
    const auto zoom = std::bind_front(&MapSceneCameraScroller::MoveCameraScaleTo, this, scale, scaleStepFactor);
    MoveCameraToPosition(position, moveStepFactor, ThenMove(zoom, std::move(callback)));
}

void MapSceneCameraScroller::MoveCameraQuickToGrid(Vector2Int grid) {
    MoveCameraQuickToPosition(MapUtils::GlobalGridPosToWorldPos(grid.x, grid.y));
}

void MapSceneCameraScroller::MoveCameraQuickToPosition(Vector3 position) {
    _cameraTrans->SetLocalPosition(_nextSwipePos = CameraOver(position));
    CancelMove();
}

void MapSceneCameraScroller::CancelMove() {
    _autoScroll = false;
    StopGlide();
    ReplaceCallback(nullptr);
}

void MapSceneCameraScroller::ResetAutoMoveCallback(bool notify) {
    if (notify) return ReplaceCallback(nullptr);
    _onMapMoveComplete = nullptr;
}

void MapSceneCameraScroller::StartMove(Vector3 target, float scale, float stepFactor, CameraMoveCallback callback) {
    StopGlide();
    _nextSwipePos = target;
    _nextZ = scale;
    _stepFactor = stepFactor;
    _autoScroll = true;
    ReplaceCallback(std::move(callback));
}

void MapSceneCameraScroller::ReplaceCallback(CameraMoveCallback callback) {
    const auto replaced = std::exchange(_onMapMoveComplete, std::move(callback));
    if (replaced) replaced(false, _cameraTrans->LocalPosition());
}

// ---- Gestures

void MapSceneCameraScroller::OnTouchStart(const Gesture&) {
    _onSwipe = false;
    if (!_onPinch) CancelMove();
}

void MapSceneCameraScroller::OnSwipeStart(const Gesture& gesture) {
    Log::Info("swipeStart");
    if (_onPinch) return;
    _nextSwipePos = _cameraTrans->LocalPosition();
    _onSwipe = true;
    _prevGesturePos = gesture.position;
    _lastOffset = {};
    _lastFinalSpeed = 0;
    CancelMove();
}

bool MapSceneCameraScroller::OnSwipe(const Gesture& gesture) {
    if (_onPinch) return false;
    _lastOffset = CameraUtil::PanFor(*_mainCamera, _prevGesturePos, gesture.position);
    _prevGesturePos = gesture.position;
    _cameraTrans->SetLocalPosition(_nextSwipePos += engine::ToVector3(_lastOffset));
    if (gesture.deltaTime > 0) _lastFinalSpeed = _lastOffset.Length() / gesture.deltaTime;
    return true;
}

void MapSceneCameraScroller::OnSwipeEnd(const Gesture& gesture) {
    Log::Info("swipeEnd");
    if (_onPinch || !std::exchange(_onSwipe, false) || _autoScroll) return;
    if (_lastFinalSpeed > 0) return StartGlide(_lastOffset, _lastFinalSpeed);
    const Vector2 offset = CameraUtil::PanFor(*_mainCamera, _prevGesturePos, gesture.position);
    StartGlide(offset, gesture.deltaTime > 0 ? offset.Length() / gesture.deltaTime : 0);
}

// As far as a third of the speed would carry it, if that fell to a fifth every half second until it is below 0.02.
void MapSceneCameraScroller::StartGlide(Vector2 direction, float speed) {
    constexpr float decay = 0.2f, logOfDecay = -1.609438f, stepSeconds = 0.5f, standstill = 0.02f;
    StopGlide();
    if (!(speed > _currentScale * 4.5f / _config->MAP_NORMAL_SCALE)) return;

    const float start = speed / 3;
    const float steps = std::ceil(engine::Ln(standstill / start) / logOfDecay);
    if (steps < 1) return;
    const float distance = start * (1 + (engine::Pow(decay, steps) - 1) * -decay / (1 - decay)) * stepSeconds;
    const Vector2 from = _cameraTrans->LocalPosition().XY();
    _scrollMoveContext = {from, from + direction.Normalised() * distance, 0, steps * stepSeconds};
    _continueScroll = true;
}

void MapSceneCameraScroller::StopGlide() {
    _continueScroll = false;
    _scrollMoveContext.Clear();
}

void MapSceneCameraScroller::FollowPinch(const Gesture& gesture, bool in) {
    Log::Info(in ? "pinchIn" : "pinchOut");
    _scrollingZ = false;
    _onPinch = true;
    const std::optional<float> value = Pinch().Step(_currentPinchValue, in, gesture.deltaPinch, gesture.deltaTime);
    if (!value || Vetoes(Pinch().ScaleOf(*value))) return;
    if (in) Log::Info(fmt::to_string(*value));
    set_currentScale(Pinch().ScaleOf(*value));
}

void MapSceneCameraScroller::OnPinchEnd(const Gesture&) {
    Log::Info("pinchEnd");
    _scrollingZ = _onPinch = true;
}

// ---- Each frame

void MapSceneCameraScroller::CalculateCameraPos(Vector3& position) {
    const Ref<MapSceneCameraScroller> self(this);
    position = _cameraTrans->LocalPosition();
    if (_scrollingZ) SpringScale();

    bool finished = false;
    if (_autoScroll) {
        const bool panned = StepPan(position), zoomed = StepZoom();
        finished = panned && zoomed;
        if (finished) _autoScroll = false;
    } else if (_continueScroll) {
        StepGlide(position);
    }
    if (const Vector3 inside = WithinBounds(position); inside != position) {
        _cameraTrans->SetLocalPosition(position = inside);
    }

    if (!finished) return;
    if (const auto done = std::exchange(_onMapMoveComplete, nullptr)) done(true, position);
}

void MapSceneCameraScroller::SpringScale() {
    _onPinch = false;
    const float target = engine::Clamp(_currentScale, _minScale, _maxScale);
    const float nearer = engine::Lerp(_currentScale, target, 0.2f);
    _scrollingZ = std::abs(target - nearer) > 0.01f;
    if (target != _currentScale) InternalSetCurrentScale(_nextZ = _scrollingZ ? nearer : target);
}

bool MapSceneCameraScroller::StepPan(Vector3& position) {
    const Vector3 target = WithinBounds(_nextSwipePos), rest = target - position;
    if (position == target) return true;
    const bool arrived = rest.SquaredLength() <= (_currentLevel == 0 ? 0.00003f : 0.003f);
    position = arrived ? target : position + rest * _stepFactor;
    _cameraTrans->SetLocalPosition(position);
    return arrived;
}

bool MapSceneCameraScroller::StepZoom() {
    const float target = engine::Clamp(_nextZ, _minScale, _maxScale), rest = target - _currentScale;
    if (rest == 0) return true;
    const bool arrived = std::abs(rest) <= 0.01f;
    ChangeCameraScale(arrived ? target : _currentScale + rest * _stepFactor);
    return arrived;
}

void MapSceneCameraScroller::StepGlide(Vector3& position) {
    ScrollMoveContext& glide = _scrollMoveContext;
    if (glide.currentTime < glide.totalTime) {
        glide.currentTime += engine::Clamp(engine::Clock::SmoothDelta(), 0, 0.03333f);
        const Vector2 point = engine::Lerp(glide.startPos, glide.endPos, GlideEase(glide.currentTime, glide.totalTime));
        _cameraTrans->SetLocalPosition(_nextSwipePos = position = engine::ToVector3(point, position.z));
    }
    _continueScroll = glide.currentTime < glide.totalTime;
}

// It looks at the point so far ahead as the scale.
Vector3 MapSceneCameraScroller::WithinBounds(Vector3 position) const {
    const engine::RectInt map{0, 0, MapPlaceConfig::mapGlobalGridWidth, MapPlaceConfig::mapGlobalGridHeight};
    const Vector2 ahead{0, _currentScale}, seen = position.XY() + ahead, inside = _bounds.Clamp(seen, map);
    return inside == seen ? position : engine::ToVector3(inside - ahead, position.z);
}

}  // namespace game
