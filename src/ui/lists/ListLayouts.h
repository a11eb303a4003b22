#pragma once

// A list for each kind of container. With a container of another kind it lays nothing out.

#include "ui/lists/BaseListComponent.h"

namespace game {

class GridListComponent : public BaseListComponent {
public:
    void Reposition(bool asyncMode) override;
    Vector2 GetItemRendererSizeAt(int index) override;  // the cell's

    BOOST_DESCRIBE_CLASS(GridListComponent, (BaseListComponent), (), (), ())
};

class TableListComponent : public BaseListComponent {
public:
    void Reposition(bool asyncMode) override;
    Vector2 GetItemRendererSizeAt(int index) override;  // the renderer's, and the padding

    BOOST_DESCRIBE_CLASS(TableListComponent, (BaseListComponent), (), (), ())
};

class CircleListComponent : public BaseListComponent {
public:
    void Reposition(bool asyncMode) override;
    void ReRotation();  // sets the renderers upright again

    BOOST_DESCRIBE_CLASS(CircleListComponent, (BaseListComponent), (ReRotation), (), ())
};

class WrapContentListComponent : public BaseListComponent {
public:
    void Reposition(bool asyncMode) override;  // always at once
    void WrapContent();

    BOOST_DESCRIBE_CLASS(WrapContentListComponent, (BaseListComponent), (WrapContent), (), ())
};

class PercentGridListComponent : public BaseListComponent {
public:
    void Reposition(bool asyncMode) override;

    BOOST_DESCRIBE_CLASS(PercentGridListComponent, (BaseListComponent), (), (), ())
};

}  // namespace game
