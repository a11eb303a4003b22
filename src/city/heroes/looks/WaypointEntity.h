#pragma once

#include "city/heroes/looks/WaypointContent.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "map/entities/components/DisplayComponent.h"
#include "map/framework/core/MapEntityPool.h"
#include "map/nodes/MapComponentType.h"
#include "ui/views/BaseScriptView.h"

namespace game {

class NpcPathDotSkin : public BaseScriptView {
public:
    using Sprite = engine::SpriteRenderer;

    using BaseScriptView::BaseScriptView;
    static Ref<NpcPathDotSkin> Make(SceneObject& viewObj) { return MakeRef<NpcPathDotSkin>(viewObj); }

    const Weak<Transform> obliqueLine = Part<Transform>("obliqueLine", 0), Line = Part<Transform>("Line", 1);
    const Weak<Sprite> lineDot = Part<Sprite>("lineDot", 2), obliqueDot = Part<Sprite>("obliqueDot", 3);

    // As they were when it was made.
    const Vector2 lineDotSize = lineDot ? lineDot->Size() : Vector2();
    const Vector2 obliqueDotSize = obliqueDot ? obliqueDot->Size() : Vector2();

    BOOST_DESCRIBE_CLASS(NpcPathDotSkin, (BaseScriptView),
                         (Make, obliqueLine, Line, lineDot, obliqueDot, lineDotSize, obliqueDotSize), (), ())
};

// A dotted line from a point of its level. What is set before the instance arrives is applied then.
class WaypointComponent : public InstanceComponent {
public:
    class INameGetter : public virtual Object {
    public:
        virtual std::string Get(MapDisplayData& display) = 0;  // the template; empty for none

        BOOST_DESCRIBE_CLASS(INameGetter, (), (Get), (), ())
    };

    static constexpr float AFFECT_DISTANCE = NPCPath::AFFECT_DISTANCE;

    explicit WaypointComponent(INameGetter& getter) : _getter(&getter) {}
    static Ref<WaypointComponent> Make(INameGetter& getter) { return MakeRef<WaypointComponent>(getter); }

    uint8_t type() const override { return MapEntityComponentType::TEMPLATE_COMP; }
    void OnReinitialize(LodEntity& level) override;
    void OnRecycle(LodEntity& level) override;

    void SetPosition(Vector3 pos);
    void SetRotation(float angle);  // degrees from the x axis
    void SetLength(float length);

private:
    const Ref<INameGetter> _getter;
    Ref<NpcPathDotSkin> _skin;
    Vector3 _position;
    float _angle = 0, _length = 0;

    BOOST_DESCRIBE_CLASS(WaypointComponent, (InstanceComponent),
                         (AFFECT_DISTANCE, Make, SetPosition, SetRotation, SetLength), (), ())
};

// One name for every record.
class WPNameGetter : public WaypointComponent::INameGetter {
public:
    explicit WPNameGetter(std::string name) : _name(std::move(name)) {}
    static Ref<WPNameGetter> Make(std::string name) { return MakeRef<WPNameGetter>(std::move(name)); }

    std::string Get(MapDisplayData&) override { return _name; }

private:
    const std::string _name;

    BOOST_DESCRIBE_CLASS(WPNameGetter, (WaypointComponent::INameGetter), (Make), (), ())
};

// Shows a step of a dotted path. Its object stands at the city's pivot, whatever its position says.
class WaypointEntity : public MapLodEntity {
public:
    static constexpr float AFFECT_DISTANCE = NPCPath::AFFECT_DISTANCE;

    WaypointEntity();

    Vector3 position() const override { return _position; }
    void set_position(Vector3 value) override { _position = value; }
    void LengthChanged(float value) { _component->SetLength(value); }

    Weak<WaypointElement> content;

protected:
    void OnReinitialize(MapDisplayData& record) override;
    void OnRecycle() override;

private:
    const Ref<WaypointComponent> _component;
    Vector3 _position;
    Subscription _lengths;

    BOOST_DESCRIBE_CLASS(WaypointEntity, (MapLodEntity), (AFFECT_DISTANCE, LengthChanged, content), (), ())
};

class WaypointEntityPool : public MapEntityPool {
protected:
    Ref<MapEntity> Create() override { return MakeRef<WaypointEntity>(); }

    BOOST_DESCRIBE_CLASS(WaypointEntityPool, (MapEntityPool), (), (), ())
};

}  // namespace game
