/*
 * Defines the objects that carry tips, images, fades, flying effects and camera requests from a
 * sender to a handler. Each struct passes its own name to ZGameEventBase, and one with data has a
 * Create object whose Sets list names the fields it fills. Arguments to Create follow that list,
 * not the order of the fields. Events without fields are bare signals and inherit Create from the
 * base.
 */
#pragma once

#include "engine/core/EngineObject.h"
#include "foundation/events/ZGameEvent.h"

// Prompts, effects and the camera.
namespace game::GameEvents {

struct CloseTip : ZGameEventBase<CloseTip> {};
struct RefreshShadow : ZGameEventBase<RefreshShadow> {};

struct PromptShowTip : ZGameEventBase<PromptShowTip> {
    std::string text;
    static constexpr Sets<&PromptShowTip::text> Create{};
};

struct PromptShowImage : ZGameEventBase<PromptShowImage> {
    std::string text;
    std::function<void(const std::string&)> callback;
    static constexpr Sets<&PromptShowImage::text, &PromptShowImage::callback> Create{};
};

// A property, defined by the prompt layer.
struct ScreenFadeState : ZGameEventBase<ScreenFadeState> {
    bool hasScreenFade = false;
    static constexpr Sets<&ScreenFadeState::hasScreenFade> Create{};
};

struct FlyEffectAnim : ZGameEventBase<FlyEffectAnim> {
    // Held weakly, so the event does not keep the object alive and it may be gone when the effect
    // runs.
    Weak<SceneObject> flyObj;
    Vector3 fromPos;
    Vector3 targetPos;
    // Empty unless given, and calling an empty std::function throws std::bad_function_call, so
    // test it first.
    std::function<void()> onFinish;
    bool isReverse = false;
    float TENSION = 0;
    static constexpr Sets<&FlyEffectAnim::flyObj, &FlyEffectAnim::fromPos, &FlyEffectAnim::targetPos,
                          &FlyEffectAnim::onFinish, &FlyEffectAnim::isReverse, &FlyEffectAnim::TENSION>
        Create{};
};

struct AniEvent : ZGameEventBase<AniEvent> {
    int valueInt = 0;
    float valueFloat = 0;
    std::string valueString;
    Weak<engine::EngineObject> valueObj;
    static constexpr Sets<&AniEvent::valueInt, &AniEvent::valueFloat, &AniEvent::valueString, &AniEvent::valueObj>
        Create{};
};

struct CameraControlEnable : ZGameEventBase<CameraControlEnable> {
    bool enable = false;
    static constexpr Sets<&CameraControlEnable::enable> Create{};
};

struct CameraSetState : ZGameEventBase<CameraSetState> {
    enum class OPType { Reset, LookAt };

    OPType opType{};
    Vector3 pos;
    Vector3 forward;
    std::function<void()> callback;
    float distance = 0;
    float duration = 0;
    // callback is declared before distance and duration but comes last here: Create(opType, pos,
    // forward, distance, duration, callback).
    static constexpr Sets<&CameraSetState::opType, &CameraSetState::pos, &CameraSetState::forward,
                          &CameraSetState::distance, &CameraSetState::duration, &CameraSetState::callback>
        Create{};
};

struct SceneTargetMove : ZGameEventBase<SceneTargetMove> {
    enum class MoveAction { START, MOVED, END };

    // The empty braces give the first enumerator, so an unset action reads as START.
    MoveAction action{};
    static constexpr Sets<&SceneTargetMove::action> Create{};
};

}  // namespace game::GameEvents
