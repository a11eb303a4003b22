#pragma once

#include "engine/core/math/Colour.h"
#include "engine/widgets/WidgetRect.h"

namespace engine {

class Panel;

BOOST_DEFINE_ENUM_CLASS(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

// From the left and from the bottom: 0, ½ or 1.
Vector2 PivotFraction(Pivot pivot);

// A rectangle that a panel draws. Its object's transform is its pivot point.
class Widget : public WidgetRect {
public:
    static constexpr int leastSide = 2;

    void SetSize(int newWidth, int newHeight);  // a side below the least counts as that
    void SetRect(float x, float y, float newWidth, float newHeight) override;
    Rect LocalRect() const override;

    void SetPivot(Pivot newPivot);                          // the rectangle stays, the transform moves
    void SetRawPivot(Pivot newPivot) { pivot = newPivot; }  // the transform stays, the rectangle moves

    Panel* GetPanel() const;  // the nearest, on its own object or above

    int width = 100;
    int height = 100;
    int depth = 0;
    Colour colour = Colour::White();
    Pivot pivot = Pivot::Center;
    Vector4 drawRegion{0, 0, 1, 1};  // the part that is drawn, as fractions: left, bottom, right, top
    std::function<void()> onDimensionsChanged;

private:
    Vector2 Size() const;

    BOOST_DESCRIBE_CLASS(Widget, (WidgetRect),
                         (SetSize, SetPivot, SetRawPivot, GetPanel, width, height, depth, colour, pivot, drawRegion,
                          onDimensionsChanged),
                         (), ())
};

}  // namespace engine
