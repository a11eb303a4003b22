#include "map/entities/NodeEntity.h"

#include "map/entities/EffectContexts.h"
#include "map/entities/LodTransformers.h"
#include "map/framework/CityFacts.h"
#include "map/framework/layout/MapUtils.h"
#include "map/nodes/MapComponentType.h"
#include "map/weather/Weather.h"

namespace game {

// Says whose it is.
struct NodeEntity::Reaction {
    void operator()() const {
        if (const Ref<NodeEntity> held = entity.Lock()) react();
    }

    Weak<NodeEntity> entity;
    std::function<void()> react;
};

NodeEntity::NodeEntity(std::string className, Habits habits) : _habits(habits) {
    set_name(std::move(className));
}

void NodeEntity::AddLevel(int lowest, int highest, Components components, Ref<LodEntity::ITransformer> transformer) {
    if (!transformer && _lods.empty()) transformer = MakeRef<BaseMapLodTransformer>();
    const Ref<LodEntity> level = LodEntity::Make(lowest, highest, std::move(transformer));
    for (const Ref<IMapEntityComponent>& component : components) level->AddComponent(*component);
    AddLod(*level);
}

void NodeEntity::Occupy(std::function<void()>& slot, std::function<void()> reaction) {
    slot = Reaction{this, std::move(reaction)};
    _slots.push_back(&slot);
}

void NodeEntity::RefreshOnChange(std::string_view field) {
    _changes = _node->onFieldChanged.Add([this, field](const std::string& changed) {
        if (changed == field) RefreshAllComponent();
    });
}

void NodeEntity::OnReinitialize(MapDisplayData& record) {
    LetGo();  // only a script binds it twice
    MapLodEntity::OnReinitialize(record);
    set_position(_habits.shifted ? MapCellOffset::WorldPosOf(record.centerX, record.centerY)
                                 : MapUtils::GlobalGridPosToWorldPos(record.centerX, record.centerY));
    _index = record.centerIndex;
    _node = NodeIn(record);
    if (!_node) return;
    if (WeatherDayAndNight* weather = _habits.followsNight ? DayAndNightInForce() : nullptr) {
        _weather = weather->OnWeatherChange.Add([this](int) { Refresh(MapComponentType::MAP_EFFECT); });
    }
    Bind();
}

void NodeEntity::OnUpdateCameraDistance(float distance, int lod) {
    const LodEntity* before = _working;
    MapLodEntity::OnUpdateCameraDistance(distance, lod);
    if (std::exchange(_tmpLastLod, lod) == lod) return;
    if (_working == before) RefreshAllComponent();  // else those of a new range have just been asked
    OnCameraLevel(lod);
}

void NodeEntity::OnRecycle() {
    LetGo();
    MapLodEntity::OnRecycle();
}

void NodeEntity::LetGo() {
    _tmpLastLod = -1;
    if (!_node) return;
    Unbind();
    for (std::function<void()>* slot : _slots) {
        const Reaction* reaction = slot->target<Reaction>();
        if (reaction && reaction->entity == this) *slot = nullptr;
    }
    _slots.clear();
    _changes.End();
    _weather.End();
    _node = nullptr;
}

}  // namespace game
