#pragma once

#include "city/buildings/BuildingSpriteComponent.h"
#include "engine/tween/Sequence.h"
#include "map/framework/core/LodEntity.h"

namespace game::ZIV::Game::Map::City {

// Shows one land of a city on its tile, turned so that its children have the city's local axes. A pool binds it to one
// land after another, and builds its components anew for each; one that stands alone has no land, and ends with
// Dispose. Scripts derive from it, select it and move it. Main thread only.
class AbstractBuildingEntity : public MapLodEntity {
public:
    static constexpr Vector2Int NoTile{0, -1};

    virtual Vector2Int gridPos() const { return _gridPos; }
    virtual void set_gridPos(Vector2Int tile);  // moves it there
    virtual uint8_t assetStyle() const { return _assetStyle; }
    virtual void set_assetStyle(uint8_t style) { _assetStyle = style; }
    int width() const { return _width; }  // in tiles

    BuildingSpriteComponent* MainComponent() const;  // may be null
    virtual void RefreshLandAsset();

    // Nothing when it is so already.
    void Select();
    void DeSelect();

    // The first step begins a move, and either of the others ends it; so does recycling. Whether a tile is free is the
    // caller's to say. A confirmed move leaves the land to the caller too, who then calls ValidatePosition.
    void MoveTo(Vector2Int pos);
    void ConfirmMove() { EndMove(&AbstractBuildingEntity::DoOnMoveConfirm); }
    void CancelMove() { EndMove(&AbstractBuildingEntity::DoOnMoveCancel); }
    virtual void ValidatePosition();

    virtual void Dispose();  // gives up its scene objects

    Ref<MapLandVO> content;
    bool selected = false;
    bool isMoving = false;

protected:
    AbstractBuildingEntity();

    // One that stands alone, and shows that sprite.
    AbstractBuildingEntity(const std::string& assetPath, int width, int x, int y, int cityX, int cityY,
                           Transform* parent);

    virtual int cityX() const { return content ? content->cityGlobalX : _cityX; }
    virtual int cityY() const { return content ? content->cityGlobalY : _cityY; }

    // Throws for a record without a land.
    void OnReinitialize(MapDisplayData& record) override;
    virtual void AddComponent(LodEntity& lodEntity, MapLandVO& landVO);
    virtual void OnLandVoUpdate(MapLandVO& landVo) = 0;
    virtual void OnLandFieldChanged(const std::string& field);
    void OnUpdateCameraDistance(float distance, int lod) override;
    void UpdateOnLodChange(int lastLod, int newLod) override;
    virtual void RefreshComonentsOnEnterCity() {}
    void OnRecycle() override;

    virtual void OnSelect();
    virtual void OnDeSelect();
    virtual void ResetSelect();

    virtual void DoOnMoveStart() { _posBeforeMove = gridPos(); }
    virtual void DoOnMoving() {}
    virtual void DoOnMoveConfirm();
    virtual void DoOnMoveCancel() { set_gridPos(_posBeforeMove); }

    // For the kinds.
    void AddLandComponents(LodEntity& lodEntity, MapLandVO& landVO) const;  // all but the sprite
    void Pulse() const;
    void StopPulse() const;
    static engine::Sequence& Restart(Ref<engine::Sequence>& sequence);

    const Ref<LodEntity> _lodEntity;
    Vector2Int _gridPos = NoTile, _posBeforeMove;
    int _width = 0;
    bool _isSelf = false;
    Ref<engine::Sequence> _selectSequence;

private:
    void Bind(MapLandVO& land);
    void EndMove(void (AbstractBuildingEntity::*finish)());

    Subscription _landChanges;
    int _cityX = 0, _cityY = 0;
    uint8_t _assetStyle = 0;
    bool _firstRefreshedAsset = false;
    bool _moveStart = false;
    Vector2Int _tmpMovingPos = NoTile;

    BOOST_DESCRIBE_CLASS(AbstractBuildingEntity, (MapLodEntity),
                         (gridPos, set_gridPos, assetStyle, set_assetStyle, width, MainComponent, RefreshLandAsset,
                          Select, DeSelect, MoveTo, ConfirmMove, CancelMove, ValidatePosition, Dispose, content,
                          selected, isMoving),
                         (cityX, cityY, OnReinitialize, AddComponent, OnLandVoUpdate, OnLandFieldChanged,
                          OnUpdateCameraDistance, UpdateOnLodChange, RefreshComonentsOnEnterCity, OnRecycle, OnSelect,
                          OnDeSelect, ResetSelect, DoOnMoveStart, DoOnMoving, DoOnMoveConfirm, DoOnMoveCancel,
                          _lodEntity, _gridPos, _posBeforeMove, _width, _isSelf),
                         ())
};

}  // namespace game::ZIV::Game::Map::City

namespace game {

using ZIV::Game::Map::City::AbstractBuildingEntity;

// What scripts pass to PlayAnim.
struct EntityAnimConst {
    static constexpr int TREE_SHAKE = 1001, WALL_DOWN = 1002, FOG_REVEAL = 1003, FOG_REVEAL_RVERt = 1004,
                         SKIP_STORY_BUBBLE = 1005, SHOW_UNLOCK_EFFECT = 1006, HIDE_UNLOCK_EFFECT = 1007,
                         TREE_STOP_SHAKING = 1008;
};
BOOST_DESCRIBE_STRUCT(EntityAnimConst, (),
                      (TREE_SHAKE, WALL_DOWN, FOG_REVEAL, FOG_REVEAL_RVERt, SKIP_STORY_BUBBLE, SHOW_UNLOCK_EFFECT,
                       HIDE_UNLOCK_EFFECT, TREE_STOP_SHAKING))

}  // namespace game
