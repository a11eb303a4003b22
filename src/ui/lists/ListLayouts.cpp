#include "ui/lists/ListLayouts.h"

#include "engine/widgets/layout/Grid.h"
#include "engine/widgets/layout/Table.h"
#include "engine/widgets/layout/WrapContent.h"
#include "foundation/scene/Live.h"
#include "ui/lists/Containers.h"

namespace game {
namespace {

template <class Kind>
Kind* ContainerOf(const BaseListComponent& list) {
    return dynamic_cast<Kind*>(list.container.Get());
}

void LayOutContainer(engine::Container* container, bool later) {
    if (!container) return;
    if (!later) return container->Reposition();
    container->repositionNow = true;
}

}  // namespace

void GridListComponent::Reposition(bool asyncMode) {
    LayOutContainer(ContainerOf<engine::Grid>(*this), asyncMode);
}

Vector2 GridListComponent::GetItemRendererSizeAt(int) {
    const engine::Grid& grid = Live(ContainerOf<engine::Grid>(*this));
    return {grid.cellWidth, grid.cellHeight};
}

void TableListComponent::Reposition(bool asyncMode) {
    LayOutContainer(ContainerOf<engine::Table>(*this), asyncMode);
}

Vector2 TableListComponent::GetItemRendererSizeAt(int index) {
    const Ref<IItemRenderer> renderer = GetItemRendererAt(index);
    return renderer ? renderer->size() + Live(ContainerOf<engine::Table>(*this)).padding : Vector2();
}

void CircleListComponent::Reposition(bool asyncMode) {
    LayOutContainer(ContainerOf<UICircle>(*this), asyncMode);
}

void CircleListComponent::ReRotation() {
    if (auto* circle = ContainerOf<UICircle>(*this)) circle->ReSetRotation();
}

void WrapContentListComponent::Reposition(bool) {
    auto* wrap = ContainerOf<engine::WrapContent>(*this);
    if (!wrap) return;
    wrap->Reposition();  // in the order of the entries: new rows lie where the first does
    if (!scrollView) return;

    // Round the middle of the view, as when it starts. Too few to fill it begin with the first until it is turned.
    const engine::Panel& panel = *scrollView->GetPanel();
    const Vector2 size = panel.ViewSize();
    const float length = scrollView->movement == engine::Movement::Horizontal ? size.x : size.y;
    if (float(DataCount()) * wrap->itemSize >= length || panel.clipOffset != Vector2()) wrap->Wrap();
}

void WrapContentListComponent::WrapContent() {
    if (auto* wrap = ContainerOf<engine::WrapContent>(*this)) wrap->Wrap();
}

void PercentGridListComponent::Reposition(bool asyncMode) {
    LayOutContainer(ContainerOf<UIPercentGrid>(*this), asyncMode);
}

}  // namespace game
