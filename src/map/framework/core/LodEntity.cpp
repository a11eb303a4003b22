/*
 * Shows an entity through levels of detail, of which the camera's level selects one. The entity
 * hides the old level, lets the new one appear and then hands it the camera distance. Each level
 * passes these steps on to its components, and they all get their data and first initialization in
 * one place, Refresh. A component stays initialized while hidden, until it is recycled, so coming
 * back into view costs only new data and OnAppear.
 */
#include "map/framework/core/LodEntity.h"

#include "config/PlatformManager.h"
#include "engine/core/Log.h"
#include "map/framework/pools/SceneObjectPool.h"

#include <fmt/format.h>
#include <boost/container/small_vector.hpp>

namespace game::ZIV::Framework::Map {

LodEntity::LodEntity(int minLevel, int maxLevel, Ref<ITransformer> transformer)
    : sceneObject(SceneObjectPool::instance().Get()), _transformer(std::move(transformer)) {
    SetLevel(minLevel, maxLevel);
}

Ref<LodEntity> LodEntity::Make(int minLevel, int maxLevel, Ref<ITransformer> transformer) {
    return MakeRef<LodEntity>(minLevel, maxLevel, std::move(transformer));
}

void LodEntity::SetLevel(int minLevel, int maxLevel) {
    minimumLevel = minLevel;
    maximumLevel = maxLevel;
    if (PlatformManager::IsEditor() && sceneObject) {
        sceneObject->name = fmt::format("LodEntity[{}][{}]", minLevel, maxLevel);
    }
}

// Those that are there at the start, and still at their turn. What one throws takes nothing from the others.
void LodEntity::ForEachComponent(const auto& visit) {
    // The copy holds references, so a component that removes itself outlives its own callback, and
    // changes to the dictionary don't disturb the loop. One added meanwhile waits for the next
    // pass.
    const boost::container::small_vector<std::pair<uint8_t, Ref<IMapEntityComponent>>, 8> all(_components.begin(),
                                                                                              _components.end());
    for (const auto& [type, component] : all) {
        if (_components[type] == component) engine::Guarded([&] { visit(*component); });
    }
}

void LodEntity::AddComponent(IMapEntityComponent& component) {
    const uint8_t type = component.type();
    if (_components.ContainsKey(type)) {
        return engine::Log::Error(
            fmt::format("the LodEntity of levels {} to {} has a component of type {} already: {} is left out",
                        minimumLevel, maximumLevel, type, Value(&component).TypeName()));
    }
    // Stored before OnAdd, so that the callback already finds it through GetComponent.
    _components.Add(type, &component);
    component.OnAdd(*this);
}

void LodEntity::OnAttach(MapEntity& entity) {
    sceneObject->transform->SetParent(entity.transform, engine::Keep::WorldPose);
    parent = &entity;
}

void LodEntity::Reinitialize(MapDisplayData& record) {
    // Kept before the hook runs, because Refresh falls back to this record. Components aren't
    // touched here: their OnReinitialize waits for the first refresh in which they can show.
    _displayData = &record;
    OnReinitialize(record);
    if (_transformer) _transformer->OnReinitialize(*sceneObject->transform);
}

void LodEntity::Appear(int lod, float distance) {
    if (_visible) return;
    set_visible(true);
    ForEachComponent([&](IMapEntityComponent& component) {
        // No view is passed, since MapLodEntity calls UpdateCameraDistance right after Appear, and
        // that reaches the components initialized here.
        if (component.refreshOnEntityAppear()) Refresh(component, {}, std::nullopt);
    });
    OnAppear(lod, distance);
}

void LodEntity::UpdateCameraDistance(float distance, int lod) {
    _curDistance = distance;
    _curLod = lod;
    // The transform comes first, so the hook and the components see it as adjusted to this
    // distance.
    if (_transformer) _transformer->OnUpdate(*sceneObject->transform, distance, lod);
    OnUpdateCameraDistance(distance, lod);
    ForEachComponent([&](IMapEntityComponent& component) {
        if (component.initialized()) component.OnUpdateCameraDistance(*this, distance, lod);
    });
}

void LodEntity::Disppear() {
    if (!_visible) return;
    set_visible(false);
    ForEachComponent([](IMapEntityComponent& component) { component.OnDisappear(); });
    OnDisppear();
}

void LodEntity::Recycle() {
    OnRecycle();
    RecycleAllComponent(false);
    // Clears the flag as well as the object, or the next Appear would return at once. The
    // components get OnRecycle here but no OnDisappear.
    set_visible(false);
    if (_transformer) _transformer->OnRecycle(*sceneObject->transform);
}

void LodEntity::set_visible(bool value) {
    if (std::exchange(_visible, value) != value) sceneObject->SetActive(value);
}

void LodEntity::RefreshAllComponent(float viewDistance, int lod, const Value& customData) {
    ForEachComponent([&](IMapEntityComponent& component) { Refresh(component, customData, View{viewDistance, lod}); });
}

void LodEntity::RefreshComponent(uint8_t type, float viewDistance, int lod, const Value& customData) {
    // This reference keeps the component alive if its own callback removes it.
    const Ref component = _components[type];
    if (component) engine::Guarded([&] { Refresh(*component, customData, View{viewDistance, lod}); });
}

void LodEntity::Refresh(IMapEntityComponent& component, const Value& customData, std::optional<View> firstView) {
    // Set before canShow is asked, because the answer may depend on the data.
    component.set_data(customData.IsNone() ? Value(_displayData) : customData);
    if (!component.canShow()) return component.OnDisappear();
    if (!component.initialized()) {
        engine::Guarded([&] {
            component.OnReinitialize(*this);
            if (firstView) component.OnUpdateCameraDistance(*this, firstView->distance, firstView->lod);
        });
        // Set even if OnReinitialize threw, so a failing component isn't initialized again at each
        // refresh, only after a recycle.
        component.set_initialized(true);
    }
    component.OnAppear();
}

void LodEntity::RecycleComponent(uint8_t type, bool remove) {
    const Ref component = _components[type];
    if (!component) return;
    engine::Guarded([&] { RecycleOne(*component); });
    // Removed only after its OnRecycle, which can thus still find it in the level.
    if (remove) _components.Remove(type);
}

void LodEntity::RecycleAllComponent(bool remove) {
    ForEachComponent([&](IMapEntityComponent& component) { RecycleOne(component); });
    if (remove) _components.Clear();
}

void LodEntity::RecycleOne(IMapEntityComponent& component) {
    engine::Guarded([&] { component.OnRecycle(*this); });  // or it would go on showing this element
    component.set_initialized(false);
}

// A callback may add levels; none is ever removed.
void MapLodEntity::ForEachLod(const auto& visit) {
    // AddLod may reallocate and reorder the list during a visit, so the loop runs over a copy.
    // Plain pointers suffice, as the entity keeps its levels.
    boost::container::small_vector<LodEntity*, 4> levels;
    for (const Ref<LodEntity>& level : _lods) levels.push_back(level.Get());
    for (LodEntity* level : levels) visit(*level);
}

void MapLodEntity::AddLod(LodEntity& level) {
    _lods.emplace_back(&level);
    // Sorted only here, so a level needs its final maximum before it is added. Among equal maxima
    // the one added first stays in front.
    std::ranges::stable_sort(_lods, std::greater(), [](const Ref<LodEntity>& lod) { return lod->maximumLevel; });
    level.OnAttach(*this);
}

LodEntity* MapLodEntity::GetLod(int lod) const {
    // The first match wins. With levels 2 to 5 and 1 to 3, camera level 3 gives the former, 1 the
    // latter and 6 none.
    for (const Ref<LodEntity>& level : _lods) {
        if (level->minimumLevel <= lod && lod <= level->maximumLevel) return level.Get();
    }
    return nullptr;
}

IMapEntityComponent* MapLodEntity::GetComponent(uint8_t type) {
    return _working ? _working->GetComponent(type) : nullptr;
}

void MapLodEntity::RefreshAllComponent() {
    if (_working) _working->RefreshAllComponent(_curDistance, _curLod);
}

void MapLodEntity::RefreshComponent(uint8_t type, const Value& customData) {
    if (_working) _working->RefreshComponent(type, _curDistance, _curLod, customData);
}

void MapLodEntity::RecycleComponent(uint8_t type, bool remove) {
    ForEachLod([&](LodEntity& level) { level.RecycleComponent(type, remove); });
}

void MapLodEntity::RecycleAllComponent(bool remove) {
    ForEachLod([&](LodEntity& level) { level.RecycleAllComponent(remove); });
}

void MapLodEntity::OnReinitialize(MapDisplayData& record) {
    ForEachLod([&](LodEntity& level) { level.Reinitialize(record); });
    if (_lods.size() > 1) ForEachLod([](LodEntity& level) { level.Disppear(); });
}

void MapLodEntity::OnUpdateCameraDistance(float distance, int lod) {
    _curDistance = distance;
    _curLod = lod;
    LodEntity* target = GetLod(lod);
    // On a change the old level hides before the new one appears. Without a target nothing is
    // shown, and the stored distance and level still serve later refreshes.
    if (target != _working) {
        if (_working) _working->Disppear();
        if (target) target->Appear(lod, distance);
        _working = target;
    }
    if (target) target->UpdateCameraDistance(distance, lod);
}

void MapLodEntity::OnUpdateLod(int lastLod, int lod) {
    // Zooming from level 3 to 4 with only a level 1 to 3 hides it at once. In the other cases the
    // next distance update decides.
    if (lastLod < lod && !isOutsideRecyclable && _working && !GetLod(lod)) {
        _working->Disppear();
        // Otherwise a return to the same level would look like no change, and it would not appear
        // again.
        _working = nullptr;
    }
    UpdateOnLodChange(lastLod, lod);
}

void MapLodEntity::OnRecycle() {
    ForEachLod([](LodEntity& level) { level.Recycle(); });
    // The levels are hidden now. A pointer left here would keep the next use from calling Appear
    // on the same level.
    _working = nullptr;
}

}  // namespace game::ZIV::Framework::Map
