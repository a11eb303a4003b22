/*
 * Decides which effect a node shows, and whether it is visible now. AssetGetter hands its record
 * to Fill, which for most contexts calls one of the rules in node_effects. A rule writes the path
 * and the visibility, and some add a callback that poses the effect once it has loaded. There are
 * two ways to show nothing: a record with canShow off, or false, which yields no record.
 */
#include "map/entities/EffectContexts.h"

#include "map/nodes/AllianceNodes.h"
#include "map/nodes/MapNodeAssetPath.h"
#include "map/nodes/NodeKinds.h"
#include "map/units/render/MaterialComponents.h"
#include "map/weather/Weather.h"

namespace game {
namespace {

using EffectRecord = MapEffectComponentVO;

// Compared with the building's Status(). Another value, such as 0, shows neither result.
constexpr int8_t BattleWon = 1, BattleLost = 2;

// Returns true even when shown is false, so a rule can end with this call and still deliver a
// record.
bool NameEffect(EffectRecord& record, std::string_view path, bool shown) {
    record.assetPath = path;
    record.canShow = shown;
    return true;
}

// Scale and position are captured by value, because the callback runs after the rule has returned.
void PoseEffect(EffectRecord& record, float scale, Vector3 position = {}) {
    record.onEffectLoadComplete = [=](SceneObject* effect) {
        if (!effect) return;
        effect->transform->SetLocalScale(Vector3::One() * scale);
        effect->transform->SetLocalPosition(position);
    };
}

// Data without a castle counts as ownerless too, so the mark is then shown.
bool NameOwnerlessMark(EffectRecord& record, const MapDisplayData* data, float scale) {
    const auto* castle = NodeOf<MapNodeAllianceCastleVO>(data);
    PoseEffect(record, scale);
    return NameEffect(record, "Effects/Map/effect_map_world_notoccupy", !castle || !castle->isHasOwner());
}

// Without a building there is no record; with one in another status there is a record that stays
// hidden.
bool NameBattleResult(EffectRecord& record, const MapDisplayData* data, int8_t status, std::string_view path) {
    auto* building = NodeOf<MapNodeAllianceBuildingVO>(data);
    return building && NameEffect(record, path, building->Status() == status);
}

void ScaffoldOnLoadComplete(SceneObject& scaffold, float y) {
    scaffold.transform->SetLocalPosition({0, y, 0});
    scaffold.transform->SetLocalScale(Vector3::One() * 35);
    scaffold.transform->SetAngles({0, 0, 45});
    if (auto* tint = scaffold.Get<NormalRendererColorAdjustor>()) {
        // Made transparent first, so that the half-second fade to white starts from nothing.
        tint->SetColor(Colour::Clear());
        tint->DOColor(Colour::White(), 0.5f);
    }
}

}  // namespace

WeatherDayAndNight* DayAndNightInForce() {
    // The cast also turns a null or a weather of another class into null, so callers need just one
    // check.
    return dynamic_cast<WeatherDayAndNight*>(WeatherManager::Instance().GetWeather(WeatherType::DayAndNight));
}

Ref<MapEffectComponentVO> EffectContext::AssetGetter(const MapDisplayData* data) {
    // Disposed before each filling, because rules set only what they need: Fireflies, for one,
    // leaves onEffectLoadComplete alone. The same record is returned each time, so a later call
    // changes what an earlier caller holds.
    _effectVO->Dispose();
    return Fill(*_effectVO, data) ? _effectVO : nullptr;
}

bool MapNpcSelectEffectContext::Fill(EffectRecord& record, const MapDisplayData* data) const {
    return NodeOf<MapNodeNpcVO>(data) && NameEffect(record, "Effects/Others/MapNodeSelectEffect", IsSelect);
}

namespace node_effects {

bool Fireflies(EffectRecord& record, const MapDisplayData*) {
    const WeatherDayAndNight* weather = DayAndNightInForce();
    return NameEffect(record, "Effects/Map/effect_map_yinghuochong",
                      weather && weather->currentState == weather->Night);
}

// Unlike the rule for camps, this one delivers a hidden record when the data holds no field.
bool FieldSelection(EffectRecord& record, const MapDisplayData* data) {
    const auto* field = NodeOf<MapNodeOccupyResVO>(data);
    return NameEffect(record, "Effects/Others/MapResSelectEffect", field && field->isSelect);
}

bool FieldProtection(EffectRecord& record, const MapDisplayData*) {
    return NameEffect(record, "Effects/Building/CityBaoHuZhao_02", false);
}

bool CastleShield(EffectRecord& record, const MapDisplayData* data) {
    const auto* castle = NodeOf<MapNodeAllianceCastleVO>(data);
    // A castle of level 5 gets scale 5.4, one of level 4 gets 4.5, each with its own offset. Data
    // without a castle takes the smaller pose, but is not shown.
    if (castle && castle->level >= 5) {
        PoseEffect(record, 5.4f, {0.1f, -0.43f, 0});
    } else {
        PoseEffect(record, 4.5f, {0.05f, -0.4f, 0});
    }
    return NameEffect(record, "Effects/Map/effect_map_baohuzhao", castle && (castle->IsClose() || castle->PvpAvoid()));
}

bool CastleFight(EffectRecord& record, const MapDisplayData* data) {
    const auto* castle = NodeOf<MapNodeAllianceCastleVO>(data);
    return NameEffect(record, "Effects/Map/efffect_map_city_fighting",
                      castle && (castle->PveBattle() || castle->PvpFighting()));
}

bool NoOwner(EffectRecord& record, const MapDisplayData* data) {
    return NameOwnerlessMark(record, data, 1);
}

bool NoOwnerFromAfar(EffectRecord& record, const MapDisplayData* data) {
    return NameOwnerlessMark(record, data, 3);
}

// A victory smokes and a defeat burns, though the paths' constants are named the other way round.
bool Victory(EffectRecord& record, const MapDisplayData* data) {
    return NameBattleResult(record, data, BattleWon, MapNodeAssetPath::ALLIACNE_BUILDING_DEFEAT_EFFECT_PATH);
}

bool VictoryFromAfar(EffectRecord& record, const MapDisplayData* data) {
    return NameBattleResult(record, data, BattleWon, MapNodeAssetPath::ALLIACNE_BUILDING_DEFEAT_EFFECT_PATH_LOD5);
}

bool Defeat(EffectRecord& record, const MapDisplayData* data) {
    return NameBattleResult(record, data, BattleLost, MapNodeAssetPath::ALLIACNE_BUILDING_VICTORY_EFFECT_PATH);
}

bool DefeatFromAfar(EffectRecord& record, const MapDisplayData* data) {
    return NameBattleResult(record, data, BattleLost, MapNodeAssetPath::ALLIACNE_BUILDING_VICTORY_EFFECT_PATH_LOD5);
}

bool Scaffold(EffectRecord& record, const MapDisplayData* data) {
    using enum AllianceBuildingState;
    const auto* building = NodeOf<MapNodeAllianceBuildingVO>(data);
    // In any other state there is no record at all, rather than a hidden one.
    if (!building || (building->state != Constructing && building->state != Repairing)) return false;
    const bool isFort = building->buildingType == building->FortType;
    // Only the flag is captured, so the callback does not depend on the node still existing when
    // the scaffold has loaded. A fort takes path 4 and sits at y -1, other buildings take path 2
    // and sit at -0.5.
    record.onEffectLoadComplete = [isFort](SceneObject* scaffold) {
        if (scaffold) ScaffoldOnLoadComplete(*scaffold, isFort ? -1 : -0.5f);
    };
    return NameEffect(record, MapNodeAssetPath::SCAFFOLD_PATH[isFort ? 4 : 2], true);
}

}  // namespace node_effects
}  // namespace game
