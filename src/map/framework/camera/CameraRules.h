#pragma once

// What the two controllers of the map's camera have in common.

#include "engine/core/math/Rect.h"
#include "map/framework/camera/CameraConfig.h"

#include <optional>
#include <span>

namespace game {

// The end of a move that code has asked for: false when it was replaced, cancelled or interrupted.
using CameraMoveCallback = std::function<void(bool success, Vector3 position)>;

// For the first of two moves: starts the second with `done`, or reports the failure to that.
CameraMoveCallback ThenMove(std::function<void(CameraMoveCallback)> second, CameraMoveCallback done);

using CameraLevels = std::span<const MapCameraInfo>;

const MapCameraInfo& LevelAt(CameraLevels levels, int level);  // throws std::out_of_range
int LevelOfScale(CameraLevels levels, float scale);            // the first and the last have no outer end
float FieldOfViewAt(CameraLevels levels, float scale);

// A pinch moves a value whose fourth power is the scale: slowly near the city, fast far out.
struct PinchCurve {
    float ValueOf(float scale) const;
    float ScaleOf(float value) const;

    // The value after one step of the fingers; closing them (`in`) raises it. Nothing when it is at that end already.
    std::optional<float> Step(float value, bool in, float deltaPinch, float deltaTime) const;

    float minValue, maxValue, overrun;
    float minScale, maxScale;
    float speed;
};

// Where the point that the camera looks at may lie.
struct PanBounds {
    // The nearest place within these bounds and between the middles of the map's first and last of these cells.
    Vector2 Clamp(Vector2 point, engine::RectInt cells) const;

    static constexpr float far = std::numeric_limits<float>::max();
    Vector2 min{-far, -far}, max{far, far};
};

// The glide after a swipe. CameraManager keeps the direction in startPos, the speed in currentTime, and when it began
// in totalTime.
struct ScrollMoveContext {
    void Clear() { currentTime = totalTime = 0; }

    Vector2 startPos, endPos;
    float currentTime = 0;
    double totalTime = 0;
};
BOOST_DESCRIBE_STRUCT(ScrollMoveContext, (), (Clear, startPos, endPos, currentTime, totalTime))

// From 0 to 1, fast at first.
float GlideEase(float time, float duration);

}  // namespace game
