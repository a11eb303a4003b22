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
    wrap->SortBasedOnScrollMovement();
    if (scrollView && scrollView->GetPanel()->clipOffset != Vector2()) wrap->Wrap();  // it has been turned
}

void WrapContentListComponent::WrapContent() {
    if (auto* wrap = ContainerOf<engine::WrapContent>(*this)) wrap->Wrap();
}

void PercentGridListComponent::Reposition(bool asyncMode) {
    LayOutContainer(ContainerOf<UIPercentGrid>(*this), asyncMode);
}

}  // namespace game
