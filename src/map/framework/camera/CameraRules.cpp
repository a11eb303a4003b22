#include "map/framework/camera/CameraRules.h"

#include "map/framework/layout/MapUtils.h"

#include <fmt/format.h>

namespace game {

using engine::Clamp;

CameraMoveCallback ThenMove(std::function<void(CameraMoveCallback)> second, CameraMoveCallback done) {
    return [second = std::move(second), done = std::move(done)](bool success, Vector3 position) {
        if (success) return second(done);
        if (done) done(false, position);
    };
}

const MapCameraInfo& LevelAt(CameraLevels levels, int level) {
    if (level >= 0 && level < std::ssize(levels)) return levels[level];
    throw std::out_of_range(fmt::format("the camera has {} levels, and no level {}", levels.size(), level));
}

int LevelOfScale(CameraLevels levels, float scale) {
    int level = 0;
    while (level + 1 < std::ssize(levels) && levels[level + 1].z <= scale) ++level;
    return level;
}

float FieldOfViewAt(CameraLevels levels, float scale) {
    const int level = LevelOfScale(levels, scale);
    const MapCameraInfo& own = LevelAt(levels, level);
    if (level + 1 == std::ssize(levels)) return own.fov;
    const MapCameraInfo& next = levels[level + 1];
    return engine::Lerp(own.fov, next.fov, engine::InverseLerp(own.z, next.z, scale));
}

float PinchCurve::ValueOf(float scale) const {
    const float share = std::max(0.0f, (scale - minScale) / (maxScale - minScale));
    return minValue + (maxValue - minValue) * engine::Pow(share, 0.25f);
}

float PinchCurve::ScaleOf(float value) const {
    return engine::Lerp(minScale, maxScale, engine::Pow((value - minValue) / (maxValue - minValue), 4.0f));
}

std::optional<float> PinchCurve::Step(float value, bool in, float deltaPinch, float deltaTime) const {
    constexpr float longestStep = 0.0333333f;
    const float lower = minValue - overrun, upper = maxValue + overrun;
    if (in ? value >= upper : value <= lower) return std::nullopt;
    const float step = deltaPinch * Clamp(deltaTime, 0, longestStep) * 1.4142135f * speed;
    return in ? std::min(value + step, upper) : std::max(value - step, lower);
}

Vector2 PanBounds::Clamp(Vector2 point, engine::RectInt cells) const {
    const Vector3 first = MapUtils::GlobalGridPosToWorldPos(cells.x, cells.y);
    const Vector3 last = MapUtils::GlobalGridPosToWorldPos(cells.x + cells.width - 1, cells.y + cells.height - 1);
    const auto within = [](Vector2 place, Vector2 low, Vector2 high) {
        return engine::Max(low, engine::Min(place, high));
    };
    const Vector2 low{last.x, first.y}, high{first.x, last.y};  // x is mirrored
    return within(point, within(min, low, high), within(max, low, high));
}

float GlideEase(float time, float duration) {
    return time == duration ? 1 : 1 - engine::Exp2(-10 * time / duration);
}

}  // namespace game
