#pragma once

#include "engine/animation/Animator.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

// What art puts on the city's decorative figures.

namespace game {

// From its start on, walks to a place near where it began, pauses, and so on. Speed and pauses count in frames.
class ZombieNPCContriller : public Component {
public:
    enum class AnimState { Walk, Attack };  // the second is the pause
    BOOST_DESCRIBE_NESTED_ENUM(AnimState, Walk, Attack)

    void ChangeState(AnimState next);
    void ComputeRandomPosAndDirection();

    Weak<engine::Animator> animator;  // unless told, that of its first child or else of its parent
    float speed = 0;
    int frameRangeMin = 0, frameRangeMax = 0;
    Vector3 MaxLocalPos, MinLocalPos;  // from StartPos
    Vector3 StartPos, destinationPos, walkDirection;

protected:
    void OnEnabled() override;
    void OnStarted() override;

private:
    engine::Routine Roam(AnimState first);
    void BeginWalk();

    bool _hasStarted = false;

    BOOST_DESCRIBE_CLASS(ZombieNPCContriller, (Component),
                         (ChangeState, ComputeRandomPosAndDirection, animator, speed, frameRangeMin, frameRangeMax,
                          MaxLocalPos, MinLocalPos, StartPos, destinationPos, walkDirection),
                         (), ())
};

// Puts one of its templates on each of its children. They walk on the spot, out of step.
class ZombieGroupComponent : public Component {
public:
    std::vector<Weak<SceneObject>> zombiePreafbs;
    float speed = 0.003f;  // authored, but not used

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    std::vector<Weak<engine::Animator>> _animators;

    BOOST_DESCRIBE_CLASS(ZombieGroupComponent, (Component), (zombiePreafbs, speed), (), ())
};

// Gives the renderer beside it one of its sprites: each time it is enabled, or with randOnStart only when it is told.
class RandomSprite : public Component {
public:
    void OnStart() const;

    std::vector<Weak<engine::Sprite>> sprites;
    bool randOnStart = false;

protected:
    void OnEnabled() override;

private:
    void Pick() const;

    BOOST_DESCRIBE_CLASS(RandomSprite, (Component), (OnStart, sprites, randOnStart), (), ())
};

}  // namespace game
