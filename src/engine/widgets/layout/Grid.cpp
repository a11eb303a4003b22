#include "engine/widgets/layout/Grid.h"

namespace engine {

void Grid::Arrange(std::span<Transform* const> children) {
    const int count = static_cast<int>(children.size());
    if (count == 0) return;
    const int perLine = maxPerLine > 0 ? std::min(maxPerLine, count) : count;
    const auto offsetOf = [this](int along, int line) {
        const Vector2Int cell =
            arrangement == GridArrangement::Vertical ? Vector2Int{line, along} : Vector2Int{along, line};
        return Scale(cell.ToFloat(), {cellWidth, -cellHeight});
    };

    const Vector2 share = PivotFraction(pivot);
    const Vector2 origin = Scale(offsetOf(perLine - 1, (count - 1) / perLine), {share.x, 1 - share.y});
    for (int i = 0; i < count; ++i) Place(*children[i], offsetOf(i % perLine, i / perLine) - origin);
}

}  // namespace engine
