#pragma once

#include "city/heroes/looks/MainNpcConst.h"
#include "engine/animation/Animator.h"
#include "map/entities/components/DisplayComponent.h"
#include "map/nodes/MapComponentType.h"

namespace game {

// On the model of a hero or worker: it names the parts.
class CityNpcSkin : public Component {
public:
    Weak<engine::Animator> animator;
    Weak<Transform> body, RotationObj, ToolsContainer, EffectCantainer;

    BOOST_DESCRIBE_CLASS(CityNpcSkin, (Component), (animator, body, RotationObj, ToolsContainer, EffectCantainer), (),
                         ())
};

// A hero's model, with the tool and the effect that belong to its animation. The model goes back to its pool as it
// came.
class NPCComponent : public InstanceComponent {
public:
    class INameGetter : public virtual Object {
    public:
        virtual std::string Get(MapDisplayData& display) = 0;  // the model's template; empty for none

        BOOST_DESCRIBE_CLASS(INameGetter, (), (Get), (), ())
    };

    static constexpr float PIVOT_POSITION_OFF = 0;

    explicit NPCComponent(INameGetter& getter) : _getter(&getter) {}
    static Ref<NPCComponent> Make(INameGetter& getter) { return MakeRef<NPCComponent>(getter); }

    uint8_t type() const override { return MapEntityComponentType::NPC; }
    bool canShow() const override;
    void OnReinitialize(LodEntity& level) override;
    void OnDisappear() override;
    void OnRecycle(LodEntity& level) override;

    // Dropped while the model is hidden or still on its way. The clip starts with the next frame.
    void PlayAnimation(NpcAnimateType animation);
    NpcAnimateType GetCurAnimation() const { return _curAnim; }

    void SetRotation(Quaternion rotation);  // the body's, in the world

    // Each tool and effect is loaded at its first use.
    void ShowWeapon(NpcToolsType tool, bool hideOther);
    void CheckNpcTools(NpcAnimateType animation);
    void CheckNpcActionEffects(NpcAnimateType animation);
    void CheckNpcActionEffects(NpcActionEffectType effect);

private:
    struct Parts {
        Weak<engine::Animator> animator;
        Weak<Transform> body, effects, mainHand, offHand, vehicle;
    };

    void OnModelArrived(SceneObject& model);
    bool CanAnimate() const { return _parts.animator && _parts.animator->IsInitialised(); }
    void Update();
    void Discard(SceneObject* attached);

    const Ref<INameGetter> _getter;
    Parts _parts;
    std::optional<Quaternion> _rotation;
    NpcAnimateType _curAnim = NpcAnimateType::None, _playing = NpcAnimateType::None;
    ILDictionary<NpcToolsType, Weak<SceneObject>> _tools;
    ILDictionary<NpcActionEffectType, Weak<SceneObject>> _effects;
    Subscription _frames;

    // clang-format off
    BOOST_DESCRIBE_CLASS(NPCComponent, (InstanceComponent),
                         (PIVOT_POSITION_OFF, Make, PlayAnimation, GetCurAnimation, SetRotation, ShowWeapon,
                          CheckNpcTools, (void (NpcAnimateType)) CheckNpcActionEffects,
                          (void (NpcActionEffectType)) CheckNpcActionEffects),
                         (), ())
    // clang-format on
};

// The model that the hero table gives a hero; for an id such as "101_Fake" the fake one of 101.
class PNNPCGetter : public NPCComponent::INameGetter {
public:
    std::string Get(MapDisplayData& display) override;

    BOOST_DESCRIBE_CLASS(PNNPCGetter, (NPCComponent::INameGetter), (), (), ())
};

}  // namespace game
