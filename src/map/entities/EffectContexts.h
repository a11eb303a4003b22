/*
 * Declares the contexts that tell an effect component what to show for a node. EffectContext owns
 * the record and the order of steps, and leaves the decision to Fill. Most contexts only bind a
 * free function to Fill through the Context template, and a named struct on top gives each its own
 * type for entities to use. A new effect of this kind needs a rule, a struct, its description and
 * an entry in AddMapEntityTypes.
 */
#pragma once

#include "map/entities/components/MapEffectComponent.h"

namespace game {

// Declared only, so a caller that uses its members must include the weather header itself.
class WeatherDayAndNight;

WeatherDayAndNight* DayAndNightInForce();  // null when scripts have added none

// Keeps one record, which it fills anew for each data.
class EffectContext : public MapEffectComponent::IAssetContext {
public:
    // Final, so that each context goes through the same disposal and filling; subclasses vary only
    // Fill. Read the result before the next call, which refills the same record.
    Ref<MapEffectComponentVO> AssetGetter(const MapDisplayData* data) final;

protected:
    // Returning true with canShow off is different from false: the effect is then named but
    // hidden.
    virtual bool Fill(MapEffectComponentVO& record, const MapDisplayData* data) const = 0;  // false: no record at all

private:
    // The const fixes which record is held, not its contents, so it can be refilled.
    const Ref<MapEffectComponentVO> _effectVO = MapEffectComponentVO::Allcocate();
};

// Of a camp, whose entity says whether it is selected.
class MapNpcSelectEffectContext : public EffectContext {
public:
    // Read when the record is filled, so a change has no effect until the component asks again.
    bool IsSelect = false;

private:
    bool Fill(MapEffectComponentVO& record, const MapDisplayData* data) const override;

    // Names IAssetContext as the base and passes over EffectContext, which has no description of
    // its own.
    BOOST_DESCRIBE_CLASS(MapNpcSelectEffectContext, (MapEffectComponent::IAssetContext), (IsSelect), (), ())
};

// All others go by the node and the weather alone.
namespace node_effects {

using Rule = bool(MapEffectComponentVO& record, const MapDisplayData* data);

// Rule is a function type, so these are function declarations. Their definitions must match it
// exactly, or they become overloads and these stay undefined at link time.
Rule Fireflies, FieldSelection, FieldProtection, CastleShield, CastleFight, NoOwner, NoOwnerFromAfar, Victory,
    VictoryFromAfar, Defeat, DefeatFromAfar, Scaffold;

// The rule is part of the type, so a context stores no pointer to it and each rule yields a class
// of its own.
template <Rule& rule>
class Context : public EffectContext {
    bool Fill(MapEffectComponentVO& record, const MapDisplayData* data) const override { return rule(record, data); }
};

}  // namespace node_effects

struct MapNodeOccupyResEffectContext : node_effects::Context<node_effects::Fireflies> {};
// The struct has no body to hold a description, so it follows at namespace scope, where it must be
// in the struct's own namespace.
BOOST_DESCRIBE_STRUCT(MapNodeOccupyResEffectContext, (MapEffectComponent::IAssetContext), ())
struct MapNodeResEffectContext : node_effects::Context<node_effects::Fireflies> {};
// Shares its rule with the context above but remains a separate type, so each can be registered
// and used under its own name.
BOOST_DESCRIBE_STRUCT(MapNodeResEffectContext, (MapEffectComponent::IAssetContext), ())
struct MapNodeOccupyResSelectContext : node_effects::Context<node_effects::FieldSelection> {};
BOOST_DESCRIBE_STRUCT(MapNodeOccupyResSelectContext, (MapEffectComponent::IAssetContext), ())
struct MapNodeOccupyResProtectionContext : node_effects::Context<node_effects::FieldProtection> {};
BOOST_DESCRIBE_STRUCT(MapNodeOccupyResProtectionContext, (MapEffectComponent::IAssetContext), ())
struct MapNodeCastleProtectContext : node_effects::Context<node_effects::CastleShield> {};
BOOST_DESCRIBE_STRUCT(MapNodeCastleProtectContext, (MapEffectComponent::IAssetContext), ())
struct MapNodeCastleFightingContext : node_effects::Context<node_effects::CastleFight> {};
BOOST_DESCRIBE_STRUCT(MapNodeCastleFightingContext, (MapEffectComponent::IAssetContext), ())
struct MapNodeCastleNoAllianceContext : node_effects::Context<node_effects::NoOwner> {};
BOOST_DESCRIBE_STRUCT(MapNodeCastleNoAllianceContext, (MapEffectComponent::IAssetContext), ())
struct MapNodeCastleNoAllianceContextLod7 : node_effects::Context<node_effects::NoOwnerFromAfar> {};
BOOST_DESCRIBE_STRUCT(MapNodeCastleNoAllianceContextLod7, (MapEffectComponent::IAssetContext), ())
struct MapAllianceBuildingVictoryEffectContext : node_effects::Context<node_effects::Victory> {};
BOOST_DESCRIBE_STRUCT(MapAllianceBuildingVictoryEffectContext, (MapEffectComponent::IAssetContext), ())
struct MapAllianceBuildingVictoryEffectContextLod5 : node_effects::Context<node_effects::VictoryFromAfar> {};
BOOST_DESCRIBE_STRUCT(MapAllianceBuildingVictoryEffectContextLod5, (MapEffectComponent::IAssetContext), ())
struct MapAllianceBuildingDefeatEffectContext : node_effects::Context<node_effects::Defeat> {};
BOOST_DESCRIBE_STRUCT(MapAllianceBuildingDefeatEffectContext, (MapEffectComponent::IAssetContext), ())
struct MapAllianceBuildingDefeatEffectContextLod5 : node_effects::Context<node_effects::DefeatFromAfar> {};
BOOST_DESCRIBE_STRUCT(MapAllianceBuildingDefeatEffectContextLod5, (MapEffectComponent::IAssetContext), ())
struct MapScaffoldEffectContext : node_effects::Context<node_effects::Scaffold> {};
// Its rule gives no record unless the building is under construction or repair, whereas those for
// victory and defeat give a hidden one for a building in another status.
BOOST_DESCRIBE_STRUCT(MapScaffoldEffectContext, (MapEffectComponent::IAssetContext), ())

}  // namespace game
