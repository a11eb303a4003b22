#include "engine/widgets/layout/Table.h"

#include <numeric>

namespace engine {

void Table::Arrange(std::span<Transform* const> children) {
    if (children.empty()) return;
    const size_t perRow = columns > 0 ? std::min<size_t>(columns, children.size()) : children.size();

    // The edges of columns and rows: first the sizes, then their sums.
    std::vector<Rect> boxes;
    std::vector<float> xs(perRow + 1), ys((children.size() - 1) / perRow + 2);
    for (size_t i = 0; i < children.size(); ++i) {
        const Bounds bounds = WidgetBounds(*children[i], children[i], !hideInactive);
        const Matrix4 scale = Matrix4::Compose({}, {}, children[i]->LocalScale());
        const Rect box =
            boxes.emplace_back(TransformRect(scale, Rect::FromMinMax(bounds.Min().XY(), bounds.Max().XY())));
        xs[i % perRow + 1] = std::max(xs[i % perRow + 1], box.width + 2 * padding.x);
        ys[i / perRow + 1] = std::max(ys[i / perRow + 1], box.height + 2 * padding.y);
    }
    std::partial_sum(xs.begin(), xs.end(), xs.begin());
    std::partial_sum(ys.begin(), ys.end(), ys.begin());

    const float way = direction == TableDirection::Up ? 1 : -1;
    const Vector2 share = PivotFraction(pivot);
    const Vector2 origin{xs.back() * share.x, way * ys.back() * (1 - share.y)};
    for (size_t i = 0; i < children.size(); ++i) {
        const size_t column = i % perRow, row = i / perRow;
        const Vector2 corner{xs[column], std::min(way * ys[row], way * ys[row + 1])};
        const Vector2 spare =
            Vector2{xs[column + 1] - xs[column], ys[row + 1] - ys[row]} - padding * 2 - boxes[i].Size();
        Place(*children[i], corner + padding + Scale(spare, PivotFraction(cellAlignment)) - boxes[i].Min() - origin);
    }
}

}  // namespace engine
