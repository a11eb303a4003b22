#include "scripting/adapters/MapAdapters.h"

#include "engine/core/TypeOf.h"
#include "engine/script/Domain.h"
#include "map/framework/input/TouchManager.h"
#include "map/framework/pools/SpritePacks.h"

namespace game {

void AddMapAdapters(engine::Domain& domain) {
    domain.AddBase<IBatchRenderContext, IBatchRenderContextAdapter>();
    domain.AddBase<MapElement, MapElementAdapter>();
    domain.AddBase<MapEntityPool, MapEntityPoolAdapter>();
    domain.AddBase<IMapContent, IMapContentAdapter>();
    domain.AddBase<MapEntity, MapEntityAdapter>();
    domain.AddBase<MapLodEntity, MapLodEntityAdapter>();
    domain.AddBase<IMapEntityComponent, IMapEntityComponentAdapter>();
    domain.AddBase<MapAsynRequest, MapAsynRequestAdapter>();
    domain.AddBase<LodEntity::ITransformer, ITransformerAdapter>();
    domain.AddBase<BaseComponentConfig, BaseComponentConditionAdapter>();
    domain.AddBase<ZIV::Framework::FSM::State, StateMachineAdapter>();

    domain.AddCallback<void(const PointerEvent&)>("TouchManager.PointerEventDelegate");
    domain.AddCallback<void(const TwoPointerEvent&)>("TouchManager.TwoPointerEventDelegate");
    domain.AddCallback<void(SingleSpriteInfo&)>("SpriteInfoAction");
    domain.AddCallback<bool(Ref<engine::List>)>("ZIV.Framework.FSM.FuncParamHandler");
}

}  // namespace game
