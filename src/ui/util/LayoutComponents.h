#pragma once

// Small components that templates carry to keep their layout and depths in order.

#include "engine/widgets/Widget.h"
#include "engine/widgets/layout/Grid.h"
#include "engine/widgets/layout/Table.h"
#include "foundation/Engine.h"

namespace game {

// On a child of a container: has that laid out again, in its next frame, when the child is shown or hidden.
class GridLayoutContent : public Component {
public:
    Weak<engine::Grid> grid;

private:
    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(GridLayoutContent, (Component), (grid), (), ())
};

class TableLayoutContent : public Component {
public:
    void ForceLayout();

    Weak<engine::Table> table;

private:
    void OnEnabled() override { ForceLayout(); }
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(TableLayoutContent, (Component), (ForceLayout, table), (), ())
};

// Has an outer grid or table laid out again whenever an inner one has been.
class UpdateParentGridOrTable : public Component {
public:
    Weak<engine::Container> selfLayouter, parentLayouter;

private:
    void OnCreated() override;
    void PassOn();

    BOOST_DESCRIBE_CLASS(UpdateParentGridOrTable, (Component), (selfLayouter, parentLayouter), (), ())
};

// Shifts the depths of a set of widgets together.
class EasyWidgetDepthHelper : public Component {
public:
    struct WidgetDepth {
        Weak<engine::Widget> widget;
        int originDepth = 0;  // above the set's

        BOOST_DESCRIBE_CLASS(WidgetDepth, (), (widget, originDepth), (), ())
    };

    void set_Depth(int depth);

    int baseDepth = 0;  // is set when it is created
    std::vector<WidgetDepth> allWidgets;

private:
    void OnCreated() override { set_Depth(baseDepth); }

    BOOST_DESCRIBE_CLASS(EasyWidgetDepthHelper, (Component), (set_Depth, baseDepth, allWidgets), (), ())
};

// These two only carry settings of the artists' tool.
class ReportLayout : public Component {
public:
    int width = 1334, height = 750;
    bool isCenter = true;
    Colour outline = Colour::Red();

    BOOST_DESCRIBE_CLASS(ReportLayout, (Component), (width, height, isCenter, outline), (), ())
};

class UIPanelDepthEdit : public Component {
public:
    bool ignoreAutoDepth = false;
    bool resetDepth = true;
    int addDepth = 1;

    BOOST_DESCRIBE_CLASS(UIPanelDepthEdit, (Component), (ignoreAutoDepth, resetDepth, addDepth), (), ())
};

}  // namespace game
