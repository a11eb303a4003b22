/*
 * Holds the adapters that let scripts derive from the map's elements, entities, pools, components,
 * requests and states; AddMapAdapters registers them. Members with a native fallback go through
 * Override with a lambda, and those that the script has to supply go through Implement. The
 * wrapping of a name matters as much as the name: Own narrows where a property is looked for, and
 * Lasting marks how an exception is dealt with. Several classes can run off the main thread, as
 * noted at each.
 */
#pragma once

#include "engine/script/Domain.h"
#include "map/framework/core/BaseComponentConfig.h"
#include "map/framework/core/LodEntity.h"
#include "map/framework/core/MapContents.h"
#include "map/framework/core/MapEntityPool.h"
#include "map/framework/core/MapScheduler.h"
#include "map/framework/fsm/StateMachine.h"
#include "map/framework/pools/IBatchRenderContext.h"
#include "scripting/adapters/Adapter.h"

namespace game {

void AddMapBarAdapters(engine::Domain& domain);  // and of coordinates; AddMapAdapters calls it
void AddStoryAdapters(engine::Domain& domain);   // and of the tutorial; likewise

// Of a member without a native body that an exception silences.
inline engine::MemberName Lasting(engine::MemberName member) {
    // Takes a MemberName and not just text, so it can be put around Own, as the id of
    // StateMachineAdapter does to get both effects.
    return Marked(Marking::Lasting, member);
}

// clang-format off
// GetDisplayData and OnAsynUpdate also run on the quadtree's worker.
class MapElementAdapter : public Adaptor<MapElement> {
    // Without an override nothing happens. OnReinitialise, OnRecycle and GetDisplayData have the
    // same empty fallback.
    void OnAsynUpdate() override { Override("OnAsynUpdate", [] {}); }
    // Because of Own, an index that only a script base declares isn't used. If Tree derives from
    // Plant in script and only Plant declares index, a Tree answers with MapElement::index(). The
    // same goes for type and for both writers.
    int index() const override { return Override(Own("index"), [&] { return MapElement::index(); }); }
    void set_index(int value) override { Override(Own("set_index"), [&] { MapElement::set_index(value); }, value); }
    int type() const override { return Override(Own("type"), [&] { return MapElement::type(); }); }
    void set_type(int value) override { Override(Own("set_type"), [&] { MapElement::set_type(value); }, value); }
    void OnReinitialise() override { Override("OnReinitialise", [] {}); }
    void OnRecycle() override { Override("OnRecycle", [] {}); }
    // The queue is left as it was when the script has no override, so such an element adds nothing
    // to it.
    void GetDisplayData(VisibleQueue& queue) override { Override("GetDisplayData", [] {}, queue); }
};

// What all entities forward. OnUpdateLod never is.
template <class Entity>
class EntityAdapter : public Adaptor<Entity> {
    // The fallback is qualified with Entity:: to run the native body and not come back here, and
    // this-> is needed because the base depends on the template parameter. The names carry no
    // marking, unlike the class-wide ones of BuildingAdapter.
    void OnCameraVisible(bool visible) override {
        this->Override("OnCameraVisible", [&] { Entity::OnCameraVisible(visible); }, visible);
    }
    void OnReinitialize(MapDisplayData& record) override {
        this->Override("OnReinitialize", [&] { Entity::OnReinitialize(record); }, record);
    }
    void OnRecycle() override { this->Override("OnRecycle", [&] { Entity::OnRecycle(); }); }
    void OnUpdateCameraDistance(float distance, int lod) override {
        this->Override("OnUpdateCameraDistance", [&] { Entity::OnUpdateCameraDistance(distance, lod); }, distance, lod);
    }
    // OnUpdate and PlayAnim fall back on the entity's native body here, whereas BuildingAdapter
    // has an empty fallback for both.
    void OnUpdate() override { this->Override("OnUpdate", [&] { Entity::OnUpdate(); }); }
    void PlayAnim(int animId) override { this->Override("PlayAnim", [&] { Entity::PlayAnim(animId); }, animId); }
    IMapEntityComponent* GetComponent(uint8_t type) override {
        return this->Override("GetComponent", [&] { return Entity::GetComponent(type); }, type);
    }
    void RefreshAllComponent() override { this->Override("RefreshAllComponent", [&] { Entity::RefreshAllComponent(); }); }
    void RefreshComponent(uint8_t type, const Value& customData) override {
        this->Override("RefreshComponent", [&] { Entity::RefreshComponent(type, customData); }, type, customData);
    }
    // The arguments appear twice on purpose: the lambda captures them for the native body, and the
    // list after it hands them to the script. A new parameter has to be added in both places.
    void RecycleComponent(uint8_t type, bool remove) override {
        this->Override("RecycleComponent", [&] { Entity::RecycleComponent(type, remove); }, type, remove);
    }
    void RecycleAllComponent(bool remove) override {
        this->Override("RecycleAllComponent", [&] { Entity::RecycleAllComponent(remove); }, remove);
    }
};

// Adds position to what all entities forward. Reader and writer are looked up apart, so a script
// class that declares just one of them keeps the native version of the other.
class MapEntityAdapter : public EntityAdapter<MapEntity> {
    Vector3 position() const override { return Override(Own("position"), [&] { return MapEntity::position(); }); }
    void set_position(Vector3 value) override {
        Override(Own("set_position"), [&] { MapEntity::set_position(value); }, value);
    }
};

// Without an override a change of level does nothing here. Position isn't forwarded for this base,
// so a script's own position isn't reached by native calls.
class MapLodEntityAdapter : public EntityAdapter<MapLodEntity> {
    void UpdateOnLodChange(int oldLod, int newLod) override { Override("UpdateOnLodChange", [] {}, oldLod, newLod); }
};

// The script has to supply the cache count and the making of an entity; the count must be declared
// by the pool's own class, not by a script base of it.
class MapEntityPoolAdapter : public Adaptor<MapEntityPool> {
    int defaultCacheCount() const override { return Implement<int>(Own("defaultCacheCount")); }
    Ref<MapEntity> Create() override { return Implement<Ref<MapEntity>>("Create"); }
    // Built here and never asked of the script. A pool of class TreePool gets "ILRecycledEntity
    // Root:TreePool", and one without a class gets the text up to the colon. Two pools of the same
    // class therefore share a name.
    std::string RootName() const override { return "ILRecycledEntity Root:" + (Class() ? Class()->Name() : ""); }
};

// The interface has no native bodies to fall back on, so the script supplies all of it. Properties
// are wrapped in Own and must stand in the component's own class. The events are wrapped in
// Lasting instead, so a script base may supply them.
class IMapEntityComponentAdapter : public Adaptor<IMapEntityComponent> {
    // One byte, the same type that the entities' GetComponent takes, so a script's number has to
    // lie between 0 and 255.
    uint8_t type() const override { return Implement<uint8_t>(Own("type")); }
    Value data() const override { return Implement<Value>(Own("data")); }
    void set_data(const Value& value) override { Implement(Own("set_data"), value); }
    bool canShow() const override { return Implement<bool>(Own("canShow")); }
    bool refreshOnEntityAppear() const override { return Implement<bool>(Own("refreshOnEntityAppear")); }
    bool initialized() const override { return Implement<bool>(Own("initialized")); }
    void set_initialized(bool value) override { Implement(Own("set_initialized"), value); }
    void OnAdd(LodEntity& level) override { Implement(Lasting("OnAdd"), level); }
    void OnReinitialize(LodEntity& level) override { Implement(Lasting("OnReinitialize"), level); }
    void OnRecycle(LodEntity& level) override { Implement(Lasting("OnRecycle"), level); }
    void OnUpdateCameraDistance(LodEntity& level, float distance, int lod) override {
        Implement(Lasting("OnUpdateCameraDistance"), level, distance, lod);
    }
    void OnAppear() override { Implement(Lasting("OnAppear")); }
    void OnDisappear() override { Implement(Lasting("OnDisappear")); }
};

class IMapContentAdapter : public Adaptor<IMapContent> {
    void UpdateViewport(engine::RectInt viewport, float distance, int lod) override {
        // The viewport goes to the script as a const lvalue; the distance and the level are passed
        // as they are.
        Implement(Lasting("UpdateViewport"), std::as_const(viewport), distance, lod);
    }
    void Clear() override { Implement(Lasting("Clear")); }
};

// Process runs on the map's worker.
class MapAsynRequestAdapter : public Adaptor<MapAsynRequest> {
    void Process() override { Implement(Lasting("Process")); }
    void Notify() override { Implement(Lasting("Notify")); }
};

// The transform comes as an argument on each of the three calls, so a script has no need to keep
// one between them.
class ITransformerAdapter : public Adaptor<LodEntity::ITransformer> {
    void OnReinitialize(Transform& transform) override { Implement(Lasting("OnReinitialize"), transform); }
    void OnUpdate(Transform& transform, float distance, int lod) override {
        Implement(Lasting("OnUpdate"), transform, distance, lod);
    }
    void OnRecycle(Transform& transform) override { Implement(Lasting("OnRecycle"), transform); }
};

// Active and supportGPUInstance are looked up without Own, so a script base may declare them,
// unlike the properties of the other adapters here. None of the four names is marked Lasting.
class IBatchRenderContextAdapter : public Adaptor<IBatchRenderContext> {
    bool active() const override { return Implement<bool>("active"); }
    bool supportGPUInstance() const override { return Implement<bool>("supportGPUInstance"); }
    void OnGPUInstanceRender() override { Implement("OnGPUInstanceRender"); }
    void OnNormalRender() override { Implement("OnNormalRender"); }
};

class BaseComponentConditionAdapter : public Adaptor<BaseComponentConfig> {
    bool IsCompleted() override { return Implement<bool>(Lasting("IsCompleted")); }
    void Recycle() override { Implement(Lasting("Recycle")); }
    // The host is a pointer, so its type allows null, unlike the references that the component
    // events get.
    void Reset(MapElement* host) override { Implement(Lasting("Reset"), host); }
};

class StateMachineAdapter : public Adaptor<ZIV::Framework::FSM::State> {
    using StateMachine = ZIV::Framework::FSM::StateMachine;

    // Both wrappers apply: the id has to be declared by the state's own class, so a state that
    // derives from another script state must declare its own and can't take over the number of its
    // base.
    int id() const override { return Implement<int>(Lasting(Own("id"))); }
    void OnEnter(StateMachine& machine, int prevStateId) override { Implement(Lasting("OnEnter"), machine, prevStateId); }
    void Execute(StateMachine& machine) override { Implement(Lasting("Execute"), machine); }
    void OnExit(StateMachine& machine) override { Implement(Lasting("OnExit"), machine); }
};
// clang-format on

}  // namespace game
