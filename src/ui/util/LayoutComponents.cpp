#include "ui/util/LayoutComponents.h"

#include "engine/scene/SceneObject.h"

namespace game {
namespace {

bool IsGridOrTable(const engine::Container* container) {
    return dynamic_cast<const engine::Grid*>(container) || dynamic_cast<const engine::Table*>(container);
}

void AskForLayout(engine::Container* container) {
    if (container) container->repositionNow = true;
}

}  // namespace

void GridLayoutContent::OnEnabled() {
    AskForLayout(grid);
}

void GridLayoutContent::OnDisabled() {
    if (!sceneObject->ActiveSelf()) AskForLayout(grid);
}

void TableLayoutContent::ForceLayout() {
    AskForLayout(table);
}

void TableLayoutContent::OnDisabled() {
    if (!sceneObject->ActiveSelf()) ForceLayout();
}

void UpdateParentGridOrTable::OnCreated() {
    if (IsGridOrTable(selfLayouter)) selfLayouter->onReposition.Add(this, &UpdateParentGridOrTable::PassOn);
}

void UpdateParentGridOrTable::PassOn() {
    if (IsGridOrTable(parentLayouter)) AskForLayout(parentLayouter);
}

void EasyWidgetDepthHelper::set_Depth(int depth) {
    for (const auto& [widget, originDepth] : allWidgets) {
        if (widget) widget->depth = engine::Truncate(double(depth) + originDepth);
    }
}

}  // namespace game
