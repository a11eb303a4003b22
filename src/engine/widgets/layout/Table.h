#pragma once

#include "engine/widgets/WidgetMath.h"
#include "engine/widgets/layout/Container.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(TableDirection, Down, Up)

// Puts its children into rows and columns that are as large as the widgets in them.
class Table : public Container {
public:
    int columns = 0;  // 0: one row
    TableDirection direction = TableDirection::Down;
    Vector2 padding;  // on each side of a cell
    Pivot cellAlignment = Pivot::TopLeft;
    Pivot pivot = Pivot::TopLeft;  // the point of the table that lies on its origin; upside down where it grows up

protected:
    void Arrange(std::span<Transform* const> children) override;

private:
    BOOST_DESCRIBE_CLASS(Table, (Container), (columns, direction, padding, cellAlignment, pivot), (), ())
};

}  // namespace engine
