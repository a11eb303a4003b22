#pragma once

#include "engine/widgets/WidgetMath.h"
#include "engine/widgets/layout/Container.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(GridArrangement, Horizontal, Vertical)

// Puts its children at even steps, to the right and down, whatever their size.
class Grid : public Container {
public:
    GridArrangement arrangement = GridArrangement::Horizontal;  // which way a line runs
    int maxPerLine = 0;                                         // 0: one line
    float cellWidth = 200;
    float cellHeight = 200;
    Pivot pivot = Pivot::TopLeft;  // the point of all the children's positions that lies on its origin

protected:
    void Arrange(std::span<Transform* const> children) override;

private:
    BOOST_DESCRIBE_CLASS(Grid, (Container), (arrangement, maxPerLine, cellWidth, cellHeight, pivot), (), ())
};

}  // namespace engine
