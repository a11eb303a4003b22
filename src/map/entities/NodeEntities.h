#pragma once

// The entities of the nodes that go with their viewport window: a model with its bars up to camera level 4, a sprite at
// 5 and 6, and nothing beyond. Scripts register the pools under the display types that they give their nodes.

#include "map/entities/EffectContexts.h"
#include "map/entities/NameGetters.h"
#include "map/entities/NodeEntity.h"

namespace game {

class MapNodeOccupyResEntity : public EntityOfNode<MapNodeOccupyResVO> {
public:
    MapNodeOccupyResEntity();

    // The bound ones by their cell's index. Of two with one index the later counts, and either takes the entry along.
    static inline ILDictionary<int, Weak<MapNodeOccupyResEntity>> showEntityMap;
    static void AddEntity(int index, MapNodeOccupyResEntity& entity) { showEntityMap.Set(index, &entity); }
    static void RemoveEntity(int index) { showEntityMap.Remove(index); }

    static void RefreshAllianceAreaChange();  // of all
    void OnAllianceAreaChange() { Refresh(MapComponentType::MAP_RES_PROTECTION); }

    // It is among the updated entities while a hero is stationed, though it does nothing there.
    void AddTimeLimitedUpdator(float /*interval*/) { RequestUpdate(); }
    void RemoveTimeLimitedUpdator() { UnrequestUpdate(); }

private:
    void Bind() override;
    void Unbind() override { RemoveEntity(_index); }
    void OnOwnerChanage();

    BOOST_DESCRIBE_CLASS(MapNodeOccupyResEntity, (NodeEntity),
                         (content, showEntityMap, AddEntity, RemoveEntity, RefreshAllianceAreaChange,
                          OnAllianceAreaChange, AddTimeLimitedUpdator, RemoveTimeLimitedUpdator),
                         (), ())
};

struct MapNodeResEntity : EntityOfNode<MapNodeResVO> {
    MapNodeResEntity();

private:
    void Bind() override { RefreshOnChange(MapNodeVOField::ARMY_INFO); }
};
BOOST_DESCRIBE_STRUCT(MapNodeResEntity, (NodeEntity), (content))

struct MapNodeCommonEntity : EntityOfNode<MapNodeCommonVO> {
    MapNodeCommonEntity();
};
BOOST_DESCRIBE_STRUCT(MapNodeCommonEntity, (NodeEntity), (content))

// A camp as a group of monsters, only at levels 2 to 4.
class MapNodeNpcEntity : public EntityOfNode<MapNodeNpcVO> {
public:
    class NpcTransformer;

    MapNodeNpcEntity();

    // As those of the occupiable fields.
    static inline ILDictionary<int, Weak<MapNodeNpcEntity>> showEntityMap;
    static void AddEntity(int index, MapNodeNpcEntity& entity) { showEntityMap.Set(index, &entity); }
    static void RemoveEntity(int index) { showEntityMap.Remove(index); }

    // A selection ends with HideSelect, or with its entity. Without an entity there is none.
    static inline std::vector<int> showEntityIndexList;
    static void ShowSelect(int index);
    static void HideSelect();
    void RefreshSelectComponent(bool selected);

private:
    void Bind() override { AddEntity(_index, *this); }
    void Unbind() override;

    const Ref<MapNpcSelectEffectContext> _selection = MakeRef<MapNpcSelectEffectContext>();

    BOOST_DESCRIBE_CLASS(MapNodeNpcEntity, (NodeEntity),
                         (content, showEntityMap, AddEntity, RemoveEntity, showEntityIndexList, ShowSelect, HideSelect,
                          RefreshSelectComponent),
                         (), ())
};

struct MapNodeNpcSingleEntity : EntityOfNode<MapNodeNpcVO> {
    MapNodeNpcSingleEntity();
};
BOOST_DESCRIBE_STRUCT(MapNodeNpcSingleEntity, (NodeEntity), (content))

struct MapNodeNpcCenterEntity : EntityOfNode<MapNodeNpcCenterVO> {
    MapNodeNpcCenterEntity();
};
BOOST_DESCRIBE_STRUCT(MapNodeNpcCenterEntity, (NodeEntity), (content))

// A picture with a group of monsters.
struct MapNodeWorldBossEntity : EntityOfNode<MapNodeWorldBossVO> {
    class MapWorldBossTransformer;

    MapNodeWorldBossEntity();
};
BOOST_DESCRIBE_STRUCT(MapNodeWorldBossEntity, (NodeEntity), (content))

struct MapNodeWorldBossSingleEntity : EntityOfNode<MapNodeWorldBossVO> {
    MapNodeWorldBossSingleEntity();
};
BOOST_DESCRIBE_STRUCT(MapNodeWorldBossSingleEntity, (NodeEntity), (content))

struct MapWorldEventEntity : EntityOfNode<MapWorldEventVO> {
    // Unlike other getters these name something for any record.
    struct TemplateGetter : MapTemplateComponent::INameGetter {
        std::string Get(const MapDisplayData* display) const override;
        std::string GetDefaultAsset(const MapDisplayData*) const override;

        BOOST_DESCRIBE_CLASS(TemplateGetter, (MapTemplateComponent::INameGetter), (), (), ())
    };
    struct SpriteGetter : SpriteOfNode<MapWorldEventVO> {
        std::string GetSpriteName(const MapDisplayData* display, int lod) const override;

        BOOST_DESCRIBE_CLASS(SpriteGetter, (MapSpriteComponent::INameGetter), (), (), ())
    };
    struct MapWorldEventEntityPool;

    MapWorldEventEntity();

private:
    void Bind() override { RefreshOnChange(MapNodeVOField::STATUS); }
};
BOOST_DESCRIBE_STRUCT(MapWorldEventEntity, (NodeEntity), (content))

struct MapWorldEventEntity::MapWorldEventEntityPool : PoolOfEntity<MapWorldEventEntity> {
    BOOST_DESCRIBE_CLASS(MapWorldEventEntityPool, (MapEntityPool), (), (), ())
};

struct MapNodeOccupyResEntityPool : PoolOfEntity<MapNodeOccupyResEntity> {};
BOOST_DESCRIBE_STRUCT(MapNodeOccupyResEntityPool, (MapEntityPool), ())
struct MapNodeResEntityPool : PoolOfEntity<MapNodeResEntity> {};
BOOST_DESCRIBE_STRUCT(MapNodeResEntityPool, (MapEntityPool), ())
struct MapNodeCommonEntityPool : PoolOfEntity<MapNodeCommonEntity> {};
BOOST_DESCRIBE_STRUCT(MapNodeCommonEntityPool, (MapEntityPool), ())
struct MapNodeNpcEntityPool : PoolOfEntity<MapNodeNpcEntity> {};
BOOST_DESCRIBE_STRUCT(MapNodeNpcEntityPool, (MapEntityPool), ())
struct MapNodeNpcSingleEntityPool : PoolOfEntity<MapNodeNpcSingleEntity> {};
BOOST_DESCRIBE_STRUCT(MapNodeNpcSingleEntityPool, (MapEntityPool), ())
struct MapNodeNpcCenterEntityPool : PoolOfEntity<MapNodeNpcCenterEntity> {};
BOOST_DESCRIBE_STRUCT(MapNodeNpcCenterEntityPool, (MapEntityPool), ())
struct MapNodeWorldBossEntityPool : PoolOfEntity<MapNodeWorldBossEntity> {};
BOOST_DESCRIBE_STRUCT(MapNodeWorldBossEntityPool, (MapEntityPool), ())
struct MapNodeWorldBossSingleEntityPool : PoolOfEntity<MapNodeWorldBossSingleEntity> {};
BOOST_DESCRIBE_STRUCT(MapNodeWorldBossSingleEntityPool, (MapEntityPool), ())

}  // namespace game
