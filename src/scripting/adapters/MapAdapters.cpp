/*
 * Registers the native map, state machine and animator bases that scripts derive from, and names
 * the callbacks that go with them. Most of the adapters come from MapAdapters.h; the two defined
 * here serve EntityComponentView and StateBehaviour. AddMapAdapters is the way in: it runs two
 * further registration functions, then adds its own bases and last its callback names.
 */
#include "scripting/adapters/MapAdapters.h"

#include "engine/animation/Animator.h"
#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "foundation/scripting/HotFixFacade.h"
#include "map/framework/input/TouchManager.h"
#include "map/framework/pools/SpritePacks.h"
#include "map/views/EntityComponentView.h"

namespace game {
namespace {

// clang-format off
class EntityComponentViewAdapter : public Adaptor<EntityComponentView> {
    using View = EntityComponentView;

    // The fallback names View:: so that it runs the native body; an unqualified call would be
    // virtual and return to this adapter.
    void Replace(SceneObject& viewObj) override { Override("Replace", [&] { View::Replace(viewObj); }, viewObj); }
    void AfterBindSkin() override { Override("AfterBindSkin", [&] { View::AfterBindSkin(); }); }
    Transform* GetViewRoot() override { return Override("GetViewRoot", [&] { return View::GetViewRoot(); }); }
    // Does nothing unless the script overrides it, and so do Refresh, OnLoadComplete,
    // OnUpdateCameraDistance and BeforeViewDispose. The other members fall back on the native
    // view.
    void OnDataChange() override { Override("OnDataChange", [] {}); }
    void ResetFollowTarget() override { Override("ResetFollowTarget", [&] { View::ResetFollowTarget(); }); }
    void Refresh() override { Override("Refresh", [] {}); }
    void OnLoadComplete() override { Override("OnLoadComplete", [] {}); }
    void OnAppear() override { Override("OnAppear", [&] { View::OnAppear(); }); }
    void OnUpdateCameraDistance(LodEntity& entity, float distance, int lod) override {
        Override("OnUpdateCameraDistance", [] {}, entity, distance, lod);
    }
    void OnDisappear() override { Override("OnDisappear", [&] { View::OnDisappear(); }); }
    void AddGuide(Vector3 offset, int depth, const std::string& assetPath) override {
        Override("AddGuide", [&] { View::AddGuide(offset, depth, assetPath); }, offset, depth, assetPath);
    }
    void RemoveGuide() override { Override("RemoveGuide", [&] { View::RemoveGuide(); }); }
    void BeforeViewDispose() override { Override("BeforeViewDispose", [] {}); }
};
// clang-format on

// Unless the script has a Copy of its own, each animator gets a new object of the class.
class StateBehaviourAdapter : public Adaptor<engine::StateBehaviour> {
    using Animator = engine::Animator;
    using StateInfo = engine::StateInfo;

    // The fallback makes the new object from the class name alone, so nothing that this object
    // holds is carried over. A script class whose copies must start with its values needs a Copy
    // of its own.
    Ref<StateBehaviour> Copy() const override {
        // The return type is spelled out because one branch returns nullptr and the other a Ref,
        // from which the compiler can't deduce a common type.
        return Override("Copy", [this]() -> Ref<StateBehaviour> {
            // Without a script class there is no name to make an object from, so the result is
            // null.
            if (!Class()) return nullptr;
            // The object is made in the facade's domain, whichever domain the adapter was
            // registered with, so the class has to be known there by this name.
            return RefCast<StateBehaviour>(HotFixFacade::Instance().appdomain.Make(Class()->Name()));
        });
    }
    // These three have no native fallback, unlike Copy: the script class supplies them.
    void OnEnter(Animator& animator, const StateInfo& info) override { Implement("OnEnter", animator, info); }
    void OnUpdate(Animator& animator, const StateInfo& info) override { Implement("OnUpdate", animator, info); }
    void OnExit(Animator& animator, const StateInfo& info) override { Implement("OnExit", animator, info); }
};

}  // namespace

// Called through the name of MapAdapters.cpp and the folder src/map, so function, file and folder
// have to keep matching.
void AddMapAdapters(engine::Domain& domain) {
    // These two get their turn from here, so they need no call elsewhere. Registering the same
    // bases in the domain again would throw.
    AddMapBarAdapters(domain);
    AddStoryAdapters(domain);
    domain.AddBase<IBatchRenderContext, IBatchRenderContextAdapter>();
    domain.AddBase<MapElement, MapElementAdapter>();
    domain.AddBase<MapEntityPool, MapEntityPoolAdapter>();
    domain.AddBase<IMapContent, IMapContentAdapter>();
    domain.AddBase<MapEntity, MapEntityAdapter>();
    domain.AddBase<MapLodEntity, MapLodEntityAdapter>();
    domain.AddBase<IMapEntityComponent, IMapEntityComponentAdapter>();
    domain.AddBase<EntityComponentView, EntityComponentViewAdapter>();
    domain.AddBase<MapAsynRequest, MapAsynRequestAdapter>();
    domain.AddBase<LodEntity::ITransformer, ITransformerAdapter>();
    domain.AddBase<BaseComponentConfig, BaseComponentConditionAdapter>();
    domain.AddBase<ZIV::Framework::FSM::State, StateMachineAdapter>();
    domain.AddBase<engine::StateBehaviour, StateBehaviourAdapter>();

    // RegisterDelegate doesn't add these four names, so a domain that skips AddMapAdapters lacks
    // them.
    domain.AddCallback<void(const PointerEvent&)>("TouchManager.PointerEventDelegate");
    domain.AddCallback<void(const TwoPointerEvent&)>("TouchManager.TwoPointerEventDelegate");
    domain.AddCallback<void(SingleSpriteInfo&)>("SpriteInfoAction");
    domain.AddCallback<bool(Ref<engine::List>)>("ZIV.Framework.FSM.FuncParamHandler");
}

}  // namespace game
