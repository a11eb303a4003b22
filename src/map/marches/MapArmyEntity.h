#pragma once

#include "map/entities/LodTransformers.h"
#include "map/entities/components/MapSpriteComponent.h"
#include "map/framework/core/MapEntityPool.h"
#include "map/marches/ArmyComponents.h"

namespace game {

// The model of a march, by its army type.
class ArmyNameGetter : public ArmyComponent::INameGetter {
public:
    std::string Get(const MapDisplayData* display) const override;

    BOOST_DESCRIBE_CLASS(ArmyNameGetter, (ArmyComponent::INameGetter), (), (), ())
};

// Its icon, by its relation to the player.
class ArmyIconNameGetter : public MapSpriteComponent::INameGetter {
public:
    std::string GetPackName() const override { return std::string(MapSpriteComponent::NodePack); }
    std::string GetSpriteName(const MapDisplayData* display, int lod) const override;

    BOOST_DESCRIBE_CLASS(ArmyIconNameGetter, (MapSpriteComponent::INameGetter), (), (), ())
};

// Follows a march: with its model, bubble and level up to level 5, and with an icon from there on.
class MapArmyEntity : public MapLodEntity {
public:
    static constexpr float BASE_SCALE = 0.2f;

    // Keeps the model's size on the screen.
    class LodTransformer : public BaseMapLodTransformer {
    public:
        void OnUpdate(Transform& transform, float distance, int lod) override;

        BOOST_DESCRIBE_CLASS(LodTransformer, (BaseMapLodTransformer), (), (), ())
    };

    // Lets the icon grow with the distance.
    class MapArmySpriteContext : public MapSpriteComponent::SpriteContext {
    public:
        void OnUpdate(Transform& sprite, float distance, int lod) override;

        BOOST_DESCRIBE_CLASS(MapArmySpriteContext, (MapSpriteComponent::SpriteContext), (), (), ())
    };

    MapArmyEntity();

    // By an effect where the battle was, a sound and a notice.
    void ShowFightResult(bool fightResult) const;

    void RefreshMarks();  // its level and its icon, which may change with each leg

private:
    void OnReinitialize(MapDisplayData& record) override;
    void OnUpdate() override;
    void UpdateOnLodChange(int, int) override { RefreshAllComponent(); }
    void OnRecycle() override;

    Weak<MapArmyVO> _vo;

    BOOST_DESCRIBE_CLASS(MapArmyEntity, (MapLodEntity), (BASE_SCALE, ShowFightResult), (), ())
};

// For the display type ARYM.
class MapArmyEntityPool : public MapEntityPool {
    Ref<MapEntity> Create() override { return MakeRef<MapArmyEntity>(); }

    BOOST_DESCRIBE_CLASS(MapArmyEntityPool, (MapEntityPool), (), (), ())
};

}  // namespace game
