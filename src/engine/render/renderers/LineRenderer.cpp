/*
 * Builds a camera-facing strip of quads through a list of points, blending width and colour by the
 * distance covered. A line gets its points from outside; a trail adds its object's position after
 * each frame, newest first, and drops the old ones from the back.
 */
#include "engine/render/renderers/LineRenderer.h"

#include "engine/render/frame/Batch.h"
#include "engine/scene/Transform.h"
#include "engine/time/Clock.h"

#include <fmt/format.h>

namespace engine {

Vector3 RibbonRenderer::Position(int index) const {
    if (index >= 0 && index < PositionCount()) return positions[index];
    throw std::out_of_range(fmt::format("a line of {} points has no point {}", PositionCount(), index));
}

void RibbonRenderer::Fill(Batch& batch, Vector3 viewDirection) const {
    const size_t count = positions.size();
    float length = 0;
    for (size_t i = 1; i < count; ++i) length += Distance(positions[i - 1], positions[i]);
    // Covers no points, one point and points that all coincide, and so keeps the division by
    // length below from dividing by zero. Written this way round, it also stops on NaN.
    if (!(length > 0)) return;

    float covered = 0;
    Vertex lastLow, lastHigh;
    for (size_t i = 0; i < count; ++i) {
        const Vector3 here = positions[i], before = positions[i > 0 ? i - 1 : 0];
        const Vector3 along =
            (here - before).Normalised() + (positions[std::min(i + 1, count - 1)] - here).Normalised();
        covered += Distance(before, here);
        const float share = covered / length;
        // With points at 0, 1 and 4 along a line, the second has covered 1 of 4: u is 0.25 when
        // stretched and 1 when tiled. Width and colour take the share in both modes.
        const float u = textureMode == LineTextureMode::Tile ? covered : share;
        const Vector3 aside = Cross(viewDirection, along).Normalised() * (Lerp(startWidth, endWidth, share) / 2);
        const Colour32 colour = ToColour32(Lerp(startColour, endColour, share));

        const Vertex low{here - aside, {u, 0}, colour}, high{here + aside, {u, 1}, colour};
        // The first point only supplies the edge to start from, so n points give n - 1 quads.
        if (i > 0) batch.vertices.insert(batch.vertices.end(), {lastLow, lastHigh, high, low});
        lastLow = low;
        lastHigh = high;
    }
}

Bounds RibbonRenderer::LocalBounds() const {
    Vector3 min = positions.empty() ? Vector3() : positions.front(), max = min;
    for (const Vector3 position : positions) {
        min = Min(min, position);
        max = Max(max, position);
    }
    // The ribbon turns with the view, so half of its greater width is added in every direction.
    // Widths may be negative, hence the absolute values.
    const Vector3 rim = Vector3::One() * (std::max(std::abs(startWidth), std::abs(endWidth)) / 2);
    return Bounds::FromMinMax(min - rim, max + rim);
}

void LineRenderer::SetPosition(int index, Vector3 position) {
    // Called only for its exception.
    Position(index);
    positions[index] = position;
}

void TrailRenderer::Clear() {
    positions.clear();
    _times.clear();
}

void TrailRenderer::OnAfterFrame() {
    if (positions.size() != _times.size()) Clear();  // a copy has only the positions
    while (!_times.empty() && Clock::Reached(Clock::Now(), _times.back() + seconds)) {
        _times.pop_back();
        positions.pop_back();
    }
    const Vector3 here = transform->Position();
    // An object at rest adds nothing, so its trail shortens from the back until a single point is
    // left, which isn't shown.
    if (!positions.empty() && positions.front() == here) return;
    positions.insert(positions.begin(), here);
    _times.insert(_times.begin(), Clock::Now());
}

void TrailRenderer::OnDisabled() {
    // Otherwise an object enabled again elsewhere would draw a ribbon from its old place.
    Clear();
    RibbonRenderer::OnDisabled();
}

}  // namespace engine
