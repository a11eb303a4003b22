#pragma once

// Roads, farms, and the covers that lie on a land until it is cleared.

#include "city/buildings/DefaultBuildingEntity.h"
#include "city/editing/CityGridObjectAsyncTemplate.h"

namespace game {

class CityRoadEntity : public DefaultBuildingEntity {
public:
    static constexpr std::string_view ROAD_BUILD_MARKER_PATH = "roadMarkerGreen";
    static constexpr std::string_view ROAD_DESTRUCT_MARKER_PATH = "roadMarkerRed";

    CityRoadEntity();
    CityRoadEntity(const std::string& assetPath, int width, int x, int y, int cityX, int cityY, Transform* parent);
    static Ref<CityRoadEntity> Make(const std::string& assetPath, int width, int x, int y, int cityX, int cityY,
                                    Transform* parent);

    void set_assetStyle(uint8_t style) override;  // one of CityConst::ROAD_ASSETS; any other is ignored

    void ShowRoadBuildMarker(bool useGreen);
    void HideRoadBuildMarker();

protected:
    void OnRecycle() override;

private:
    Ref<CityGridObjectAsyncTemplate> _marker;

    BOOST_DESCRIBE_CLASS(CityRoadEntity, (DefaultBuildingEntity),
                         (ROAD_BUILD_MARKER_PATH, ROAD_DESTRUCT_MARKER_PATH, Make, ShowRoadBuildMarker,
                          HideRoadBuildMarker),
                         (), ())
};

class CityFarmEntity : public DefaultBuildingEntity {
public:
    CityFarmEntity() { set_name("FarmEntity"); }
    CityFarmEntity(const std::string& assetPath, int width, int x, int y, int cityX, int cityY, Transform* parent);
    static Ref<CityFarmEntity> Make(const std::string& assetPath, int width, int x, int y, int cityX, int cityY,
                                    Transform* parent);

protected:
    void DoOnMoveConfirm() override;

    BOOST_DESCRIBE_CLASS(CityFarmEntity, (DefaultBuildingEntity), (Make), (), ())
};

// It pops when it is selected, and again when it no longer is.
class DefaultCoverEntity : public AbstractBuildingEntity {
public:
    DefaultCoverEntity() { set_name("CityCover"); }

    void PlayAnim(int animID) override;
    void DoShake() const;  // only a tree that is being cleared
    void StopShake() const;

protected:
    void OnLandVoUpdate(MapLandVO&) override {}
    void OnSelect() override;
    void OnDeSelect() override;
    void ResetSelect() override;

private:
    void Pop(Ref<engine::Sequence>& sequence) const;

    Ref<engine::Sequence> _deselectSeq;

    BOOST_DESCRIBE_CLASS(DefaultCoverEntity, (AbstractBuildingEntity), (DoShake, StopShake), (), ())
};

// Has no sprite: its land's components draw it.
class DetailedCoverEntity : public DefaultCoverEntity {
public:
    DetailedCoverEntity() { set_name("DetailedCover"); }

protected:
    void AddComponent(LodEntity& lodEntity, MapLandVO& landVO) override { AddLandComponents(lodEntity, landVO); }

    BOOST_DESCRIBE_CLASS(DetailedCoverEntity, (DefaultCoverEntity), (), (), ())
};

class CityRoadEntityPool : public PoolOfEntity<CityRoadEntity, 4> {
    BOOST_DESCRIBE_CLASS(CityRoadEntityPool, (MapEntityPool), (), (), ())
};

class CityFarmEntityPool : public PoolOfEntity<CityFarmEntity> {
    BOOST_DESCRIBE_CLASS(CityFarmEntityPool, (MapEntityPool), (), (), ())
};

class DefaultCoverEntityPool : public PoolOfEntity<DefaultCoverEntity, 50> {
    BOOST_DESCRIBE_CLASS(DefaultCoverEntityPool, (MapEntityPool), (), (), ())
};

class DetailedCoverEntityPool : public PoolOfEntity<DetailedCoverEntity, 1> {
    BOOST_DESCRIBE_CLASS(DetailedCoverEntityPool, (MapEntityPool), (), (), ())
};

}  // namespace game
