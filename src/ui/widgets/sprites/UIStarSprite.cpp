#include "ui/widgets/sprites/UIStarSprite.h"

#include <numbers>

namespace game {

bool UIStarSprite::LookChanged() {
    const bool spriteChanged = SpriteWidget::LookChanged();
    if (_drawnCount == PointsCount && _drawnValues == NormalizedValue) return spriteChanged;
    _drawnCount = PointsCount;
    _drawnValues = NormalizedValue;
    return true;
}

void UIStarSprite::Fill(engine::Geometry& geometry) {
    const std::optional<engine::PicturePart> part = Part();
    const int count = PointsCount;
    if (!part || count < 3 || std::ssize(NormalizedValue) < count) return;

    const engine::Rect place = DrawingRect();
    const auto add = [&](Vector2 share) {
        geometry.vertices.push_back({engine::ToVector3(place.Min() + Scale(place.Size(), share)),
                                     part->uv.Min() + Scale(part->uv.Size(), share),
                                     engine::ToColour32(DrawnColour())});
    };
    const auto addPoint = [&](int index) {
        if (index >= count) index = 0;
        // With an even count a side lies on top, else a point.
        const float angle = std::numbers::pi_v<float> * (1 + float(2 * index + (count % 2 == 0)) / float(count));
        const float radius = 0.5f * engine::Clamp01(NormalizedValue[index]);
        add({0.5f - radius * engine::Sin(angle), 0.5f - radius * engine::Cos(angle)});
    };
    for (int first = 0; first < count; first += 2) {
        add({0.5f, 0.5f});
        for (int index = first; index <= first + 2; ++index) addPoint(index);
    }
}

}  // namespace game
