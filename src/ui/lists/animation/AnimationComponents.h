#pragma once

// Small components that drive or watch the engine's animation from a template's settings.

#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/math/Curve.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "foundation/Engine.h"

namespace game {

// Each time it is enabled it waits, and then has its object's clip player play these clips in turn.
class AnimationHelper : public Component {
public:
    std::vector<std::string> states;
    float delayTime = 1;

protected:
    void OnEnabled() override { StartRoutine(PlayStates()); }

private:
    engine::Routine PlayStates();

    BOOST_DESCRIBE_CLASS(AnimationHelper, (Component), (states, delayTime), (), ())
};

struct AnimationSpeedGroup {
    std::string state;
    float fps = 30;
};
BOOST_DESCRIBE_STRUCT(AnimationSpeedGroup, (), (state, fps))

// At its start gives clips the speed at which they show so many frames a second.
class AnimationSpeedSetter : public Component {
public:
    std::vector<AnimationSpeedGroup> groups;
    Weak<engine::ClipPlayer> ani;

protected:
    void OnStarted() override;

private:
    BOOST_DESCRIBE_CLASS(AnimationSpeedSetter, (Component), (groups, ani), (), ())
};

// Each time it is enabled, each animator plays one of the states from a random time, so that copies aren't in step.
class AnimatorRandomPlayer : public Component {
public:
    std::vector<Weak<engine::Animator>> anis;
    std::vector<std::string> stateNames;  // an empty one: the state that it is in

protected:
    void OnEnabled() override;

private:
    BOOST_DESCRIBE_CLASS(AnimatorRandomPlayer, (Component), (anis, stateNames), (), ())
};

// Keeps several animators in one state.
class BatchAnimatorSingleStatePlayer : public Component {
public:
    void SwitchState(std::string_view name);  // empty: the first animator's
    void Play() { EnableAll(true); }
    void Stop() { EnableAll(false); }

    std::vector<Weak<engine::Animator>> anis;
    std::string initStateName;
    bool needRandom = false;  // each begins at a time of its own

protected:
    void OnCreated() override { SwitchState(initStateName); }

private:
    void EnableAll(bool enabled);

    BOOST_DESCRIBE_CLASS(BatchAnimatorSingleStatePlayer, (Component),
                         (SwitchState, Play, Stop, anis, initStateName, needRandom), (), ())
};

// Turns the marks of clips, which call its methods by name, into events.
class AnimationEventListener : public Component {
public:
    // The one on the object or below. With `addNew` the object of the first animator gets one if need be.
    static AnimationEventListener* Get(SceneObject& object, bool addNew = true);

    void VoidFrameEvent() { onVoidFrame.Raise(); }
    void FloatFrameEvent(float value) { onFloatFrame.Raise(value); }
    void IntFrameEvent(int value) { onIntFrame.Raise(value); }
    void StringFrameEvent(const std::string& value) { onStringFrame.Raise(value); }
    void ObjectFrameEvent(const std::string& value) { onObjectFrame.Raise(value); }

    Event<> onVoidFrame;
    Event<float> onFloatFrame;
    Event<int> onIntFrame;
    Event<const std::string&> onStringFrame, onObjectFrame;

    BOOST_DESCRIBE_CLASS(AnimationEventListener, (Component),
                         (Get, VoidFrameEvent, FloatFrameEvent, IntFrameEvent, StringFrameEvent, ObjectFrameEvent,
                          onVoidFrame, onFloatFrame, onIntFrame, onStringFrame, onObjectFrame),
                         (), ())
};

// For the components beside an animator. A script's component only has to declare the two methods.
class IAnimationStateChangeTarget : public virtual Object {
public:
    virtual void OnAnimationEnter(int stateHash, float normalizedTime, const std::string& param) = 0;
    virtual void OnAnimationExit(int stateHash, const std::string& param) = 0;

    BOOST_DESCRIBE_CLASS(IAnimationStateChangeTarget, (), (OnAnimationEnter, OnAnimationExit), (), ())
};

// Tells the enabled ones of them when its state is entered and left.
class AnimationStateChangeDispatcher : public engine::StateBehaviour {
public:
    void OnEnter(engine::Animator& animator, const engine::StateInfo& state) override;
    void OnExit(engine::Animator& animator, const engine::StateInfo& state) override;

    std::string param;

    BOOST_DESCRIBE_CLASS(AnimationStateChangeDispatcher, (engine::StateBehaviour), (param), (), ())
};

// These two are called by the marks of clips.
class AnimationAction : public Component {
public:
    static constexpr std::string_view ShowFinishedFunctionName = "handleOnShowFinished";

    void handleOnShowFinished() { OnShowFinished.Raise(); }

    Event<> OnShowFinished;

    BOOST_DESCRIBE_CLASS(AnimationAction, (Component), (ShowFinishedFunctionName, handleOnShowFinished, OnShowFinished),
                         (), ())
};

class RangeSoldierTrainAnim : public Component {
public:
    void OnFire();

    Weak<engine::ParticleSystem> bullet;

    BOOST_DESCRIBE_CLASS(RangeSoldierTrainAnim, (Component), (OnFire, bullet), (), ())
};

// These two hold settings for scripts.
class AnimationCurveGetter : public Component {
public:
    engine::Curve curve;

    BOOST_DESCRIBE_CLASS(AnimationCurveGetter, (Component), (curve), (), ())
};

class Animation2DHelper : public Component {
public:
    int state = 0;
    int defaultDir = 0;

    BOOST_DESCRIBE_CLASS(Animation2DHelper, (Component), (state, defaultDir), (), ())
};

// At its start has its object's renderer show another part of a texture than the others with that material.
class TextureTilingOffsetAdjustor : public Component {
public:
    Vector4 tilingOffset{1, 1, 0, 0};
    std::string TilingOffsetName;  // the shader's property

protected:
    void OnStarted() override;

private:
    BOOST_DESCRIBE_CLASS(TextureTilingOffsetAdjustor, (Component), (tilingOffset, TilingOffsetName), (), ())
};

// Lets the main texture of its object's renderer drift.
class UVAnimation : public Component {
public:
    float x1speed = 0, y1speed = 0;  // textures a second
    float tilingX = 1, tilingY = 1;

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    Weak<engine::Renderer> _renderer;
    Vector4 _tilingAndOffset;

    BOOST_DESCRIBE_CLASS(UVAnimation, (Component), (x1speed, y1speed, tilingX, tilingY), (), ())
};

// What scripts ask entities to play.
struct EntityAnimConst {
    static constexpr int TREE_SHAKE = 1001;
    static constexpr int WALL_DOWN = 1002;
    static constexpr int FOG_REVEAL = 1003;
    static constexpr int FOG_REVEAL_RVERt = 1004;
    static constexpr int SKIP_STORY_BUBBLE = 1005;
    static constexpr int SHOW_UNLOCK_EFFECT = 1006;
    static constexpr int HIDE_UNLOCK_EFFECT = 1007;
    static constexpr int TREE_STOP_SHAKING = 1008;
};
BOOST_DESCRIBE_STRUCT(EntityAnimConst, (),
                      (TREE_SHAKE, WALL_DOWN, FOG_REVEAL, FOG_REVEAL_RVERt, SKIP_STORY_BUBBLE, SHOW_UNLOCK_EFFECT,
                       HIDE_UNLOCK_EFFECT, TREE_STOP_SHAKING))

}  // namespace game
