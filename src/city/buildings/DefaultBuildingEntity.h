/*
 * Declares the building that roads, farms, covers and the hall derive from, together with its
 * pool. Derived classes steer it through the protected hooks and the hop's settings, while the
 * marker's handling stays private. The class lives in a nested namespace and is brought into game
 * by a using declaration, which the pool below relies on.
 */
#pragma once

#include "city/buildings/AbstractBuildingEntity.h"
#include "engine/time/Timer.h"
#include "map/framework/core/MapEntityPool.h"
#include "map/views/EntityComponentView.h"

namespace game::ZIV::Game::Map::City {

// A plain building. It hops when it is selected, and keeps its upgrade marker under its model's "[UpgradeFollow]".
class DefaultBuildingEntity : public AbstractBuildingEntity {
public:
    DefaultBuildingEntity() { set_name("DefaultBuildingEntity"); }
    DefaultBuildingEntity(const std::string& assetPath, int width, int x, int y, int cityX, int cityY,
                          Transform* parent);
    static Ref<DefaultBuildingEntity> Make(const std::string& assetPath, int width, int x, int y, int cityX, int cityY,
                                           Transform* parent);

    EntityComponentView* CurrentBuildUpgradeMarkerView();  // the last one that it had; may be null

protected:
    void OnReinitialize(MapDisplayData& record) override;
    // The footprint follows the land's grid size, whatever width was set before.
    void OnLandVoUpdate(MapLandVO& landVo) override { _width = landVo.gridSize(); }
    void OnLandFieldChanged(const std::string& field) override;
    void OnUpdateCameraDistance(float distance, int lod) override;
    void OnRecycle() override;
    void OnSelect() override;
    void OnDeSelect() override;
    void UpdateTextBubbleVisiblity(bool visible);

    // In seconds; with these values a hop lasts 0.13 s.
    float _upDuration = 0.1f, _downDuration = 0.03f;
    // Roads clear it in their constructors. Selection then still pulses and hides the bubble, but
    // nothing moves.
    bool _zMoveAnim = true;

private:
    // The argument waits counts the retries made so far, so outside callers leave it at 0.
    void DelayRefresh(bool first, int waits = 0);
    void HangUpgradeMarker();
    Transform* UpgradeFollow() const;

    // Owned here, so the view can still be asked for its object after its component has left the
    // level.
    Ref<EntityComponentView> _markerView;
    // Serves both the wait for the model and the wait for a reloaded marker.
    engine::TimerHandle _markerWait;

    BOOST_DESCRIBE_CLASS(DefaultBuildingEntity, (AbstractBuildingEntity), (Make, CurrentBuildUpgradeMarkerView),
                         (OnReinitialize, OnLandVoUpdate, OnLandFieldChanged, OnUpdateCameraDistance, OnRecycle,
                          OnSelect, OnDeSelect, UpdateTextBubbleVisiblity, _upDuration, _downDuration, _zMoveAnim),
                         ())
};

}  // namespace game::ZIV::Game::Map::City

namespace game {

using ZIV::Game::Map::City::DefaultBuildingEntity;

class DefaultBuildingEntityPool : public PoolOfEntity<DefaultBuildingEntity, 30> {
    BOOST_DESCRIBE_CLASS(DefaultBuildingEntityPool, (MapEntityPool), (), (), ())
};

}  // namespace game
