#pragma once

// Which template, sprite or group stands for a display record. One for a kind of node names nothing for other kinds.

#include "map/entities/components/MapGroupComponent.h"
#include "map/entities/components/MapSpriteComponent.h"
#include "map/entities/components/MapTemplateComponent.h"
#include "map/nodes/AllianceNodes.h"
#include "map/nodes/NodeKinds.h"

namespace game {

// Of all nodes, only castles name their assets without the folder.
template <class Node, auto field>
std::string AssetOfNode(const MapDisplayData* display) {
    constexpr const char* BasePath = std::same_as<Node, MapNodeAllianceCastleVO> ? "WorldMap/Buildings/" : "";
    const Node* node = NodeOf<Node>(display);
    return node ? BasePath + node->*field : std::string();
}

// The record's context, if that is a text.
inline std::string TextOfRecord(const MapDisplayData* display) {
    const Value context = display ? display->context() : Value();
    return context.If<std::string>() ? context.As<std::string>() : std::string();
}

// ---- Templates

template <class Node, auto field = &MapNodeVO::asset>
struct TemplateOfNode : MapTemplateComponent::INameGetter {
    std::string Get(const MapDisplayData* display) const override { return AssetOfNode<Node, field>(display); }
    std::string GetDefaultAsset(const MapDisplayData*) const override { return "WorldMap/Buildings/LueDuoZhe_Map"; }
};

struct MapNodeOccupyResTemplateGetter : TemplateOfNode<MapNodeOccupyResVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeOccupyResTemplateGetter, (MapTemplateComponent::INameGetter), ())
struct ResTemplateGetter : TemplateOfNode<MapNodeResVO> {};
BOOST_DESCRIBE_STRUCT(ResTemplateGetter, (MapTemplateComponent::INameGetter), ())
struct MapCommonTemplateGetter : TemplateOfNode<MapNodeCommonVO> {};
BOOST_DESCRIBE_STRUCT(MapCommonTemplateGetter, (MapTemplateComponent::INameGetter), ())
struct MapNpc2TemplateGetter : TemplateOfNode<MapNodeNpcVO> {};
BOOST_DESCRIBE_STRUCT(MapNpc2TemplateGetter, (MapTemplateComponent::INameGetter), ())
struct MapNpcCenterTemplateGetter : TemplateOfNode<MapNodeNpcCenterVO> {};
BOOST_DESCRIBE_STRUCT(MapNpcCenterTemplateGetter, (MapTemplateComponent::INameGetter), ())
struct MapWorldBossTemplateGetter : TemplateOfNode<MapNodeWorldBossVO, &MapNodeWorldBossVO::centerPicture> {};
BOOST_DESCRIBE_STRUCT(MapWorldBossTemplateGetter, (MapTemplateComponent::INameGetter), ())
struct MapWorldBoss2Getter : TemplateOfNode<MapNodeWorldBossVO> {};
BOOST_DESCRIBE_STRUCT(MapWorldBoss2Getter, (MapTemplateComponent::INameGetter), ())
struct AllianceBuildingGetter : TemplateOfNode<MapNodeAllianceBuildingVO> {};
BOOST_DESCRIBE_STRUCT(AllianceBuildingGetter, (MapTemplateComponent::INameGetter), ())
struct MapNodeAllianceCastleTemplateGetter : TemplateOfNode<MapNodeAllianceCastleVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeAllianceCastleTemplateGetter, (MapTemplateComponent::INameGetter), ())

struct MapTemplateStringGetter : MapTemplateComponent::INameGetter {
    explicit MapTemplateStringGetter(std::string name) : _name(std::move(name)) {}
    static Ref<MapTemplateStringGetter> Make(std::string name) {
        return MakeRef<MapTemplateStringGetter>(std::move(name));
    }

    std::string Get(const MapDisplayData*) const override { return _name; }
    std::string GetDefaultAsset(const MapDisplayData*) const override { return {}; }

private:
    const std::string _name;
};
BOOST_DESCRIBE_STRUCT(MapTemplateStringGetter, (MapTemplateComponent::INameGetter), (Make))

struct MapDisplayDataGetter : MapTemplateComponent::INameGetter {
    std::string Get(const MapDisplayData* display) const override { return TextOfRecord(display); }
    std::string GetDefaultAsset(const MapDisplayData*) const override { return {}; }
};
BOOST_DESCRIBE_STRUCT(MapDisplayDataGetter, (MapTemplateComponent::INameGetter), ())

// ---- Sprites

template <class Node, auto field = &MapNodeVO::smallAsset>
struct SpriteOfNode : MapSpriteComponent::INameGetter {
    std::string GetPackName() const override { return std::string(MapSpriteComponent::NodePack); }
    std::string GetSpriteName(const MapDisplayData* display, int) const override {
        return AssetOfNode<Node, field>(display);
    }
};

struct MapNodeOccupyResSpriteGetter : SpriteOfNode<MapNodeOccupyResVO, &MapNodeOccupyResVO::icon> {};
BOOST_DESCRIBE_STRUCT(MapNodeOccupyResSpriteGetter, (MapSpriteComponent::INameGetter), ())
struct ResSpriteGetter : SpriteOfNode<MapNodeResVO> {};
BOOST_DESCRIBE_STRUCT(ResSpriteGetter, (MapSpriteComponent::INameGetter), ())
struct MapCommonSpriteGetter : SpriteOfNode<MapNodeCommonVO> {};
BOOST_DESCRIBE_STRUCT(MapCommonSpriteGetter, (MapSpriteComponent::INameGetter), ())
struct MapNpc2SpriteGetter : SpriteOfNode<MapNodeNpcVO> {};
BOOST_DESCRIBE_STRUCT(MapNpc2SpriteGetter, (MapSpriteComponent::INameGetter), ())
struct MapNpcAssetGetter : SpriteOfNode<MapNodeNpcVO> {};
BOOST_DESCRIBE_STRUCT(MapNpcAssetGetter, (MapSpriteComponent::INameGetter), ())
struct MapNpcCenterSpriteGetter : SpriteOfNode<MapNodeNpcCenterVO> {};
BOOST_DESCRIBE_STRUCT(MapNpcCenterSpriteGetter, (MapSpriteComponent::INameGetter), ())
struct MapWorldBossSpriteGetter : SpriteOfNode<MapNodeWorldBossVO> {};
BOOST_DESCRIBE_STRUCT(MapWorldBossSpriteGetter, (MapSpriteComponent::INameGetter), ())
struct MapWorldBoss2AssetGetter : SpriteOfNode<MapNodeWorldBossVO> {};
BOOST_DESCRIBE_STRUCT(MapWorldBoss2AssetGetter, (MapSpriteComponent::INameGetter), ())
struct AllianceBuildingAssetGetter : SpriteOfNode<MapNodeAllianceBuildingVO> {};
BOOST_DESCRIBE_STRUCT(AllianceBuildingAssetGetter, (MapSpriteComponent::INameGetter), ())
struct AllianceBuildingAssetGetter2 : SpriteOfNode<MapNodeAllianceBuildingVO, &MapNodeAllianceVO::Lod7Icon> {};
BOOST_DESCRIBE_STRUCT(AllianceBuildingAssetGetter2, (MapSpriteComponent::INameGetter), ())
struct MapNodeAllianceCastleSpriteGetter : SpriteOfNode<MapNodeAllianceCastleVO> {};
BOOST_DESCRIBE_STRUCT(MapNodeAllianceCastleSpriteGetter, (MapSpriteComponent::INameGetter), ())
struct MapNodeAllianceCastle2SpriteGetter : SpriteOfNode<MapNodeAllianceCastleVO, &MapNodeAllianceVO::Lod7Icon> {};
BOOST_DESCRIBE_STRUCT(MapNodeAllianceCastle2SpriteGetter, (MapSpriteComponent::INameGetter), ())

struct SpriteDisplayDataGetter : MapSpriteComponent::INameGetter {
    explicit SpriteDisplayDataGetter(std::string packName) : _packName(std::move(packName)) {}
    static Ref<SpriteDisplayDataGetter> Make(std::string packName) {
        return MakeRef<SpriteDisplayDataGetter>(std::move(packName));
    }

    std::string GetPackName() const override { return _packName; }
    std::string GetSpriteName(const MapDisplayData* display, int) const override { return TextOfRecord(display); }

private:
    const std::string _packName;
};
BOOST_DESCRIBE_STRUCT(SpriteDisplayDataGetter, (MapSpriteComponent::INameGetter), (Make))

struct SpriteStringGetter : MapSpriteComponent::INameGetter {
    SpriteStringGetter(std::string packName, std::string spriteName)
        : _packName(std::move(packName)), _spriteName(std::move(spriteName)) {}
    static Ref<SpriteStringGetter> Make(std::string packName, std::string spriteName) {
        return MakeRef<SpriteStringGetter>(std::move(packName), std::move(spriteName));
    }

    std::string GetPackName() const override { return _packName; }
    std::string GetSpriteName(const MapDisplayData*, int) const override { return _spriteName; }

private:
    const std::string _packName, _spriteName;
};
BOOST_DESCRIBE_STRUCT(SpriteStringGetter, (MapSpriteComponent::INameGetter), (Make))

// ---- Groups

template <class Node>
struct MonstersOfNode : MapGroupComponent::INamesGetter {
    std::vector<std::string> Get(const MapDisplayData* display) const override {
        const Node* node = NodeOf<Node>(display);
        return node ? node->monsterPaths : std::vector<std::string>();
    }
    std::string GetDefaultAsset(const MapDisplayData*) const override { return "WorldMap/Npc/jiangshi3_Battle"; }
};

struct MapNpcGroupGetter : MonstersOfNode<MapNodeNpcVO> {};
BOOST_DESCRIBE_STRUCT(MapNpcGroupGetter, (MapGroupComponent::INamesGetter), ())
struct MapWorldBossGroupGetter : MonstersOfNode<MapNodeWorldBossVO> {};
BOOST_DESCRIBE_STRUCT(MapWorldBossGroupGetter, (MapGroupComponent::INamesGetter), ())
struct MapOccupyResGroupGetter : MonstersOfNode<MapNodeOccupyResVO> {};
BOOST_DESCRIBE_STRUCT(MapOccupyResGroupGetter, (MapGroupComponent::INamesGetter), ())

}  // namespace game
