#include "city/buildings/AbstractBuildingEntity.h"

#include "city/buildings/EntityShowUtil.h"
#include "city/components/BaseInnerCityComponent.h"
#include "city/components/CommonEntityGuideComponent.h"
#include "city/grid/CityUtils.h"
#include "engine/core/Log.h"
#include "engine/tween/TransformTween.h"
#include "foundation/helpers/ExtraMethods.h"

namespace game::ZIV::Game::Map::City {

AbstractBuildingEntity::AbstractBuildingEntity() : _lodEntity(LodEntity::Make(0, 1)) {
    transform->SetLocalAngles({0, 0, 45});
    AddLod(*_lodEntity);
}

AbstractBuildingEntity::AbstractBuildingEntity(const std::string& assetPath, int width, int x, int y, int cityX,
                                               int cityY, Transform* parent)
    : _lodEntity(LodEntity::Make(0, 4)), _width(width), _cityX(cityX), _cityY(cityY) {
    const auto picture = BuildingSpriteComponent::Make(*MakeRef<SingleSpriteCtxFactory>());
    _lodEntity->AddComponent(*picture);
    AddLod(*_lodEntity);
    _lodEntity->sceneObject->SetActive(true);
    transform->SetParent(parent, engine::Keep::LocalPose);
    transform->SetLocalAngles({0, 0, 45});
    AbstractBuildingEntity::set_gridPos({x, y});
    picture->set_data(assetPath);
    picture->OnReinitialize(*_lodEntity);
    picture->set_size(width);
    picture->OnAppear();
}

void AbstractBuildingEntity::set_gridPos(Vector2Int tile) {
    _gridPos = tile;
    set_position(CityUtils::CityGridPosToWorldPos(tile.x, tile.y, cityX(), cityY()));
}

BuildingSpriteComponent* AbstractBuildingEntity::MainComponent() const {
    return dynamic_cast<BuildingSpriteComponent*>(
        _lodEntity->GetComponent(MapEntityComponentType::BUILDING_SPRITE_COMP));
}

// ---- Its land

void AbstractBuildingEntity::OnReinitialize(MapDisplayData& record) {
    _landChanges.End();
    const Ref<MapLandVO> land = content = record.context().If<MapLandVO>();
    if (!land) throw std::invalid_argument("Building data error !");

    _lodEntity->SetLevel(0, land->maximumLevel());
    ExtraMethods::Reset(*_lodEntity->sceneObject->transform);
    AddComponent(*_lodEntity, *land);
    if (BuildingSpriteComponent* picture = MainComponent()) {
        picture->isSelfCityHall = type == ByteOf(MapObjectDisplayType::CITY_HALL) && land->isSelf;
        picture->SortOrder = picture->isSelfCityHall && SelfCityState::isInCity ? 0 : SortOrder;
    }
    MapLodEntity::OnReinitialize(record);
    Bind(*land);
    RefreshLandAsset();
    EntityShowUtil::SetBuildingEntityShowByCacheHide(land.Get(), this);
}

void AbstractBuildingEntity::Bind(MapLandVO& land) {
    _landChanges = land.onFieldChanged.Add([this](const std::string& field) {
        engine::Guarded([&] { Ref(this)->OnLandFieldChanged(field); });  // else all behind it would miss their changes
    });
    OnLandVoUpdate(land);
    _width = land.gridSize();
    _cityX = land.cityGlobalX;
    _cityY = land.cityGlobalY;
    set_gridPos({land.x(), land.y()});
    _isSelf = land.isSelf;
    if (_isSelf) isOutsideRecyclable = false;
}

void AbstractBuildingEntity::AddComponent(LodEntity& lodEntity, MapLandVO& landVO) {
    lodEntity.AddComponent(*BuildingSpriteComponent::Make(*MakeRef<SingleSpriteCtxFactory>()));
    AddLandComponents(lodEntity, landVO);
}

void AbstractBuildingEntity::AddLandComponents(LodEntity& lodEntity, MapLandVO& landVO) const {
    if (landVO.isSelf)
        lodEntity.AddComponent(*CommonEntityGuideComponent::Make(MakeRef<CommonEntityGuideDataFactory>()));
    if (content) BaseInnerCityComponent::AddConfigured(lodEntity, *content);
}

void AbstractBuildingEntity::RefreshLandAsset() {
    if (!content) return;
    RefreshComponent(MapEntityComponentType::BUILDING_SPRITE_COMP, {});
    auto* picture = dynamic_cast<BuildingSpriteComponent*>(GetComponent(MapEntityComponentType::BUILDING_SPRITE_COMP));
    if (!picture) return;
    _firstRefreshedAsset = true;
    picture->set_size(_width);
}

void AbstractBuildingEntity::OnLandFieldChanged(const std::string& field) {
    if (!content) return;
    for (const uint8_t component : std::vector(content->filedUpdateComponents[field])) {
        if (component == MapEntityComponentType::BUILDING_SPRITE_COMP) {
            RefreshLandAsset();
        } else {
            RefreshComponent(component, {});
        }
    }
}

void AbstractBuildingEntity::OnUpdateCameraDistance(float distance, int lod) {
    MapLodEntity::OnUpdateCameraDistance(distance, lod);
    if (!_firstRefreshedAsset) RefreshLandAsset();
}

void AbstractBuildingEntity::UpdateOnLodChange(int /*lastLod*/, int newLod) {
    if (newLod == 0) RefreshComonentsOnEnterCity();
}

// Nothing of this land stays for the next: neither its move, nor that it was hidden or the player's.
void AbstractBuildingEntity::OnRecycle() {
    _gridPos = _tmpMovingPos = NoTile;
    _firstRefreshedAsset = _moveStart = isMoving = false;
    _landChanges.End();
    content = nullptr;
    ResetSelect();
    RecycleAllComponent(true);
    MapLodEntity::OnRecycle();
    set_ForceActive(true);
    if (std::exchange(_isSelf, false)) isOutsideRecyclable = true;
}

void AbstractBuildingEntity::Dispose() {
    if (!sceneObject) return;
    const Ref<AbstractBuildingEntity> self(this);
    Recycle();
    transform = nullptr;
    SceneObjectPool::instance().Recycle(std::exchange(_lodEntity->sceneObject, nullptr));
    SceneObjectPool::instance().Recycle(std::exchange(sceneObject, nullptr));
}

// ---- Selection

void AbstractBuildingEntity::Select() {
    if (selected) return;
    OnSelect();
    selected = true;
}

void AbstractBuildingEntity::DeSelect() {
    if (!selected) return;
    OnDeSelect();
    selected = false;
}

void AbstractBuildingEntity::OnSelect() {
    if (sceneObject) {
        const float raised = position().z + 0.001f;
        Restart(_selectSequence)
            .Insert(0, engine::TransformTween::MoveLocalAxis(*transform, engine::Axis::Z, raised, 0.5f))
            ->Loops(-1, true);
    }
    Pulse();
}

void AbstractBuildingEntity::OnDeSelect() {
    if (_selectSequence) _selectSequence->Rewind();
    Kill(_selectSequence);
    StopPulse();
}

void AbstractBuildingEntity::ResetSelect() {
    selected = false;
    Kill(_selectSequence);
    StopPulse();
}

void AbstractBuildingEntity::Pulse() const {
    if (BuildingSpriteComponent* picture = MainComponent()) picture->PlaySelectedEffect(1.2f, -1);
}

void AbstractBuildingEntity::StopPulse() const {
    if (BuildingSpriteComponent* picture = MainComponent()) picture->StopSelectEffect();
}

engine::Sequence& AbstractBuildingEntity::Restart(Ref<engine::Sequence>& sequence) {
    Kill(sequence);
    return *(sequence = engine::Sequence::Make());
}

// ---- Moves

void AbstractBuildingEntity::MoveTo(Vector2Int pos) {
    if (!std::exchange(_moveStart, true)) DoOnMoveStart();
    if (!_moveStart || std::exchange(_tmpMovingPos, pos) == pos) return;  // a script may have ended it at its start
    isMoving = true;
    set_gridPos(pos);
    DoOnMoving();
}

void AbstractBuildingEntity::EndMove(void (AbstractBuildingEntity::*finish)()) {
    _tmpMovingPos = NoTile;
    if (std::exchange(_moveStart, false)) engine::Guarded([&] { (this->*finish)(); });
    isMoving = false;
}

void AbstractBuildingEntity::DoOnMoveConfirm() {
    RefreshComponent(MapEntityComponentType::BUILDING_MOVE_EFFECT_COMPONENT, {});
}

void AbstractBuildingEntity::ValidatePosition() {
    if (!content) return;
    _cityX = content->cityGlobalX;
    _cityY = content->cityGlobalY;
}

}  // namespace game::ZIV::Game::Map::City
