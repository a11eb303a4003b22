#include "engine/core/types/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/lists/Containers.h"
#include "ui/lists/KListView.h"
#include "ui/lists/ListContract.h"
#include "ui/lists/effects/KitParticleWidget.h"
#include "ui/lists/pages/EasyPage.h"
#include "ui/lists/pages/PageView.h"

namespace game {

void AddUiListTypes() {
    using engine::Types;
    Types::Add<IItemRenderer, IReusableItemRenderer, IItemRendererHost, IItemRendererFactory, ItemRendererEventNames,
               ItemEventArgs, AbstractListComponent>();
    Types::Add<DragReceiver, DragForwarder, DragEventSplitState, DataListComponent, BaseListComponent,
               GridListComponent, TableListComponent, CircleListComponent, WrapContentListComponent,
               PercentGridListComponent>();
    Types::Add<UIPercentGrid, UIPercentGrid::Direction, UICircle, UICircle::Arrangement, UICircle::StartPosition,
               UISector, SpringScrollViewToTop>();
    Types::Add<ReuseAbtractListComponent, ReuseAbtractListComponent::StartAt, ReuseGridListComponent,
               ReuseGridListComponent::Arrangement, UIDragReuseGridListComponent>();
    Types::Add<IListItem, ListContent, ViewListItem, ViewListItem::ItemEventArgs, KListView>();
    Types::Add<PageController, PageController::MovementType, EasyPage, EasyPageForReuseGridList, PagedScrollView,
               PagedScrollView::MovementType, PageView, VariationSizePageView, UIDragPageView>();
    Types::Add<UIPlaceHolderWidget, KitParticleWidget, KitParticleRenderQueueAdjustor>();
}

}  // namespace game
