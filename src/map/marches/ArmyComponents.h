#pragma once

#include "engine/time/Timer.h"
#include "map/bubbles/BubbleComponent.h"
#include "map/entities/bars/LevelBadge.h"
#include "map/marches/MapArmyVO.h"

namespace engine {
class Animator;
}

namespace game {

class AudioSourceData;
class SoldierComponent;

// Turns and animates the figures of a model that has no soldiers.
class UnitWrapper : public Object {
public:
    explicit UnitWrapper(const SceneObject& model);
    static Ref<UnitWrapper> Make(const SceneObject& model) { return MakeRef<UnitWrapper>(model); }

    void SetRotation(float angle);
    void PlayAnimation(int row) const;  // of AnimationConfig, in the direction of that angle

private:
    std::vector<Weak<engine::Animator>> _animators;
    int _dirPhase = 0;

    BOOST_DESCRIBE_CLASS(UnitWrapper, (), (Make, SetRotation, PlayAnimation), (), ())
};

namespace ZIV::Game::Map::Component {

// The model of a march, whose figures follow its state. While it is shown, the player's own is heard too.
class ArmyComponent : public InstanceComponent {
public:
    static constexpr std::string_view BATTLE_SOUND = "audio_sound_battle", MOVING_SOUND = "audio_sound_march_loop";

    class INameGetter : public virtual Object {
    public:
        virtual std::string Get(const MapDisplayData* display) const = 0;  // empty for no model

        BOOST_DESCRIBE_CLASS(INameGetter, (), (Get), (), ())
    };

    explicit ArmyComponent(INameGetter& getter);
    static Ref<ArmyComponent> Make(INameGetter& getter) { return MakeRef<ArmyComponent>(getter); }
    ~ArmyComponent() override;

    uint8_t type() const override { return MapEntityComponentType::ARMY; }

    void OnReinitialize(LodEntity& level) override;
    void OnAppear() override;
    void OnDisappear() override;
    void OnRecycle(LodEntity& level) override;

    void OnStateChange(ArmyState state);

    void PlaySound(std::string_view name);  // in a loop; the same again goes on
    void StopSound();

private:
    void OnResourceCompleted(SceneObject& model);
    bool IsShown() const { return _vo && instance() && instance()->ActiveSelf(); }
    void CatchUp();
    void Animate(ArmyState state) const;

    const Ref<INameGetter> _getter;
    Weak<MapArmyVO> _vo;
    Subscription _states;
    std::vector<Weak<SoldierComponent>> _soldiers;
    Ref<UnitWrapper> _unitWrapper;
    bool _lined = false;  // the figures have been turned to this march's way

    std::string _soundName;
    Ref<AudioSourceData> _sound;
    int32_t _soundId = 0;  // a sound that fails to load goes back to its pool, and gets another

    BOOST_DESCRIBE_CLASS(ArmyComponent, (InstanceComponent),
                         (BATTLE_SOUND, MOVING_SOUND, Make, OnStateChange, PlaySound, StopSound), (), ())
};

// Shows what the march is told to say.
class ArmyBubbleComponent : public BubbleComponent {
public:
    ArmyBubbleComponent() : BubbleComponent(true) {}

    uint8_t type() const override { return MapEntityComponentType::ARMY_BUBBLE; }
    bool canShow() const override { return true; }
    void OnReinitialize(LodEntity& level) override;
    void OnRecycle(LodEntity& level) override;

    MapArmyVO* ArmyVo() const { return NodeOf<MapArmyVO>(display()); }

    // A text, which is shown for a second, or a list of a text and its seconds as a float; anything else hides the
    // bubble.
    void OnValueChanged(const Value& data);

private:
    engine::TimerHandle _ending;

    BOOST_DESCRIBE_CLASS(ArmyBubbleComponent, (BubbleComponent), (ArmyVo, OnValueChanged), (), ())
};

// The level of an attack wave that heads for the player's city.
class ArmyLevelComponent : public NodeBar<MapArmyVO, MapLevelInfoSkin> {
public:
    explicit ArmyLevelComponent(Ref<IUIContextFactory> factory)
        : NodeBar(std::move(factory), MapComponentType::MAP_ARMY_LEVEL) {}
    static Ref<ArmyLevelComponent> Make(Ref<IUIContextFactory> factory) {
        return MakeRef<ArmyLevelComponent>(std::move(factory));
    }

    bool canShow() const override;
    void OnDisappear() override;

    int lod() const { return CameraLevel(); }
    bool IsAttachSelf() const;
    void SetScale(int level);

private:
    Transform* GetViewParent() override { return MapNodeUIBarContainer::armyInfoContainer; }
    void Fill(MapArmyVO& march, MapLevelInfoSkin& skin) override;
    void OnViewShown() override;

    BOOST_DESCRIBE_CLASS(ArmyLevelComponent, (BaseMapEntityUIComponent), (Make, lod, IsAttachSelf, SetScale), (), ())
};

}  // namespace ZIV::Game::Map::Component

using ZIV::Game::Map::Component::ArmyBubbleComponent;
using ZIV::Game::Map::Component::ArmyComponent;
using ZIV::Game::Map::Component::ArmyLevelComponent;

}  // namespace game
