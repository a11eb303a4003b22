#pragma once

#include "engine/render/renderers/LineRenderer.h"
#include "map/entities/components/DisplayComponent.h"
#include "map/framework/core/MapEntityPool.h"
#include "map/marches/MapLineVO.h"
#include "map/nodes/MapComponentType.h"

namespace game {

namespace ZIV::Game::Map::Component {

// A line between two points, which gets wider with the camera's distance.
class LineComponent : public DisplayComponent {
public:
    class INameGetter : public virtual Object {
    public:
        virtual engine::Material* GetMaterial(const MapDisplayData* display) const = 0;
        virtual Vector3 GetStartPosition(const MapDisplayData* display) const = 0;
        virtual Vector3 GetEndPosition(const MapDisplayData* display) const = 0;
        virtual float GetWidth() const = 0;

        BOOST_DESCRIBE_CLASS(INameGetter, (), (GetMaterial, GetStartPosition, GetEndPosition, GetWidth), (), ())
    };

    explicit LineComponent(INameGetter& getter);
    static Ref<LineComponent> Make(INameGetter& getter) { return MakeRef<LineComponent>(getter); }

    uint8_t type() const override { return MapEntityComponentType::LINE; }

    void OnAdd(LodEntity& level) override;
    void OnReinitialize(LodEntity& level) override;
    void OnUpdateCameraDistance(LodEntity& level, float distance, int lod) override;
    void OnAppear() override { Show(true); }
    void OnDisappear() override { Show(false); }
    void OnRecycle(LodEntity&) override { Show(false); }

    void SetPosition(Vector3 start, Vector3 end) const;
    void SetWidth(float width) const { _renderer->startWidth = _renderer->endWidth = width; }

private:
    void Show(bool shown) const;

    const Ref<INameGetter> _getter;
    const Weak<engine::LineRenderer> _renderer;
    float _width = 0;

    BOOST_DESCRIBE_CLASS(LineComponent, (DisplayComponent), (Make, SetPosition, SetWidth), (), ())
};

}  // namespace ZIV::Game::Map::Component

using ZIV::Game::Map::Component::LineComponent;

// Reads the MapLineVO of a display record.
class ArmyLineGetter : public LineComponent::INameGetter {
public:
    engine::Material* GetMaterial(const MapDisplayData* display) const override;
    Vector3 GetStartPosition(const MapDisplayData* display) const override;
    Vector3 GetEndPosition(const MapDisplayData* display) const override;
    float GetWidth() const override { return 0.1f; }

    BOOST_DESCRIBE_CLASS(ArmyLineGetter, (LineComponent::INameGetter), (), (), ())
};

class MapLineEntity : public MapLodEntity {
public:
    MapLineEntity();

private:
    void OnReinitialize(MapDisplayData& record) override;
    void OnRecycle() override;
    void TakeMaterial();

    const Ref<LineComponent> _component;
    const Subscription _materials;
    Weak<MapLineVO> _vo;

    BOOST_DESCRIBE_CLASS(MapLineEntity, (MapLodEntity), (), (), ())
};

// For the display type ARYM_LINE.
class MapLineEntityPoll : public MapEntityPool {
    Ref<MapEntity> Create() override { return MakeRef<MapLineEntity>(); }

    BOOST_DESCRIBE_CLASS(MapLineEntityPoll, (MapEntityPool), (), (), ())
};

}  // namespace game
