#pragma once

#include "map/entities/NodeEntities.h"
#include "map/units/figures/MapWorldNPC.h"

namespace game {

// Hands the members of a node's group to a MapWorldNPC, which marches find by the node's index while it is bound.
class MonsterGroupTransformer : public MapGroupComponent::ITransformer {
public:
    bool CanShow(const MapDisplayData*) override { return true; }
    void OnReinitialize(const MapDisplayData* display, Transform& group) override;  // throws when it is bound
    void OnAddChild(Transform& child) override { npc->OnAddChild(child); }
    void OnUpdateCameraDistance(Transform&, float, int) override {}
    void OnAppear() override { npc->OnAppear(); }
    void OnDisappear() override { npc->OnDisappear(); }
    void OnRecycle(Transform& group) override;

    const Ref<MapWorldNPC> npc = MakeRef<MapWorldNPC>();
    int index = 0;
    bool init = false;

protected:
    // False for a record without a node of its kind.
    virtual bool SetUp(const MapDisplayData& display, Transform& group, Vector3 place) = 0;

    BOOST_DESCRIBE_CLASS(MonsterGroupTransformer, (MapGroupComponent::ITransformer), (npc, index, init), (), ())
};

class MapNodeNpcEntity::NpcTransformer : public MonsterGroupTransformer {
    bool SetUp(const MapDisplayData& display, Transform& group, Vector3 place) override;

    BOOST_DESCRIBE_CLASS(NpcTransformer, (MonsterGroupTransformer), (), (), ())
};

class MapNodeWorldBossEntity::MapWorldBossTransformer : public MonsterGroupTransformer {
public:
    MapWorldNPC& monsterController() const { return *npc; }

    // For scripts: nothing here reads them.
    bool is3DModel = false;
    float minimumScale = 0.3f, maximumScale = 0.9f, minimumDistance = 10, maximumDistance = 23;

private:
    bool SetUp(const MapDisplayData& display, Transform& group, Vector3 place) override;

    BOOST_DESCRIBE_CLASS(MapWorldBossTransformer, (MonsterGroupTransformer),
                         (monsterController, is3DModel, minimumScale, maximumScale, minimumDistance, maximumDistance),
                         (), ())
};

}  // namespace game
