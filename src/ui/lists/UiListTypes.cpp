#include "engine/core/TypeOf.h"
#include "ui/UiTypes.h"
#include "ui/lists/ListContract.h"
#include "ui/lists/effects/BakedAnimationUpdateFacade.h"
#include "ui/lists/effects/KitParticleWidget.h"
#include "ui/lists/effects/UIFollowTarget.h"

namespace game {

void AddUiListTypes() {
    using engine::Types;
    Types::Add<IItemRenderer, IReusableItemRenderer, IItemRendererHost, IItemRendererFactory, ItemRendererEventNames,
               ItemEventArgs, AbstractListComponent>();
    Types::Add<BakedFrameInfo, SubMeshTriangle, BakedAnimationUpdateFacade>();
    Types::Add<UIFollowTarget>();
    Types::Add<UIPlaceHolderWidget, KitParticleWidget, KitParticleRenderQueueAdjustor>();
}

}  // namespace game
