#pragma once

#include "map/entities/NodeEntity.h"
#include "map/nodes/AllianceNodes.h"

namespace game {

// What the entities of alliance buildings and castles share: a model at camera levels 2 to 4, a sprite at 5 and 6, an
// icon at 7, and with each the border of their territory. They follow their node and the record of its alliance.
class AllianceNodeEntity : public NodeEntity {
public:
    using NodeEntity::RefreshComponent;
    void RefreshComponent(bool active);    // draws the border
    void SetComponentActive(bool active);  // shows or hides it

    void OnInfoChange();
    void OnAllinaceBoundChange();
    void OnSimpleInfoChange();

protected:
    explicit AllianceNodeEntity(std::string className);

    void Bind() override;

    const Ref<IMapEntityComponent> _border;  // for all levels

private:
    class AllianceBoundEntity;

    MapNodeAllianceVO* Node() const { return static_cast<MapNodeAllianceVO*>(_node.Get()); }
    void FollowAlliance();
    void Unbind() override;
    void OnCameraLevel(int lod) override { SetComponentActive(lod > 1); }

    Subscription _alliance, _newAlliances;

    BOOST_DESCRIBE_CLASS(AllianceNodeEntity, (NodeEntity),
                         ((void(bool))RefreshComponent, SetComponentActive, OnInfoChange, OnAllinaceBoundChange,
                          OnSimpleInfoChange),
                         (), ())
};

// From the first status that its node has, it looks in each frame whether that has ended.
class MapNodeAllianceBuildingEntity : public AllianceNodeEntity {
public:
    MapNodeAllianceBuildingEntity();

    MapNodeAllianceBuildingVO* content() const { return static_cast<MapNodeAllianceBuildingVO*>(_node.Get()); }

    void OnBuildingStateChange();
    void OnBuildingInfoChange();
    void AddTimeLimitedUpdator(float /*interval*/) { RequestUpdate(); }
    void RemoveTimeLimitedUpdator() { UnrequestUpdate(); }

    int8_t lastStatus = 0;

private:
    MapNodeVO* NodeIn(const MapDisplayData& record) const override {
        return NodeOf<MapNodeAllianceBuildingVO>(&record);
    }
    void Bind() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(MapNodeAllianceBuildingEntity, (AllianceNodeEntity),
                         (content, OnBuildingStateChange, OnBuildingInfoChange, AddTimeLimitedUpdator,
                          RemoveTimeLimitedUpdator, lastStatus),
                         (), ())
};

class MapNodeAllianceCastleEntity : public AllianceNodeEntity {
public:
    MapNodeAllianceCastleEntity();

    MapNodeAllianceCastleVO* content() const { return static_cast<MapNodeAllianceCastleVO*>(_node.Get()); }

private:
    MapNodeVO* NodeIn(const MapDisplayData& record) const override { return NodeOf<MapNodeAllianceCastleVO>(&record); }

    BOOST_DESCRIBE_CLASS(MapNodeAllianceCastleEntity, (AllianceNodeEntity), (content), (), ())
};

struct MapNodeAllianceBuildingEntityPool : PoolOfEntity<MapNodeAllianceBuildingEntity> {};
BOOST_DESCRIBE_STRUCT(MapNodeAllianceBuildingEntityPool, (MapEntityPool), ())
struct MapNodeAllianceCastleEntityPool : PoolOfEntity<MapNodeAllianceCastleEntity> {};
BOOST_DESCRIBE_STRUCT(MapNodeAllianceCastleEntityPool, (MapEntityPool), ())

}  // namespace game
