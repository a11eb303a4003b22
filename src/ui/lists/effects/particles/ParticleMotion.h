#pragma once

#include "engine/tween/Tween.h"
#include "engine/widgets/tweens/WidgetTweens.h"
#include "ui/lists/effects/SceneObjectPool2.h"
#include "ui/lists/effects/particles/ParticleEffectManager.h"

namespace game::ParticleEffect {

// The dictionary of an emission. Numbers are converted; an object of another kind counts as absent.
class StyleParameters {
public:
    explicit StyleParameters(const engine::Map& values) : _values(values) {}

    float Number(std::string_view key, float otherwise) const;
    int Whole(std::string_view key, int otherwise) const;
    bool Flag(std::string_view key, bool otherwise) const;
    Vector3 Point(std::string_view key, Vector3 otherwise) const;  // throws for another kind
    Weak<Transform> Place(std::string_view key) const;
    std::vector<Value> Items(std::string_view key) const;
    ParticleEffectManager::RequestEndPosDelegate MovingEnd() const;

    // Between two particles. At a speed of 0 they all set out together.
    float SpawnDelay(float usualSpeed) const {
        const float speed = Number("spawnSpeed", usualSpeed);
        return speed > 0 ? 1 / speed : 0;
    }

private:
    Value At(std::string_view key) const;

    const engine::Map& _values;
};

// The course of one particle, made of the steps that the styles share. When it finishes or is stopped, its tweens end,
// the particle goes under a root of the pool, and its follow marker or holder goes back.
class ParticleMotion : public BaseAnimationProcessor {
public:
    using Tween = engine::Tween;
    enum class Root { Ui, Scene, Same };

    ParticleMotion(BaseAnimationProcessorContext& context, SceneObject& particle, int index);

    Transform& transform() const;
    Vector3 startPos() const { return baseContext().startPos; }
    Vector3 endPos() const { return baseContext().endPos; }
    void Activate(bool active = true) const { transform().sceneObject->SetActive(active); }

    // Has it ride on a marker that stays over the target, if there is one, and returns that. The first form stays shown
    // off the screen, and puts the marker under `root` if that is given.
    Transform* FollowAlways(Transform* target, Transform* root);
    Transform* Follow(Transform* target);

    // An empty object in its place, which is moved while it moves inside.
    Transform& Holder(Transform* root = nullptr);

    // Each makes a tween a part of this course.
    Ref<Tween> Play(Ref<Tween> tween, float delay, std::optional<engine::EaseKind> ease = {});
    Ref<Tween> Scale(Transform& scaled, float scale, float seconds, float delay,
                     std::optional<engine::EaseKind> ease = {});
    engine::AlphaTween& Fade(float toAlpha, float seconds, float delay);  // from 1
    void SetAlpha(float alpha) const;

    void StartWith(Tween& tween);
    void FinishWith(Tween& tween);

    // The last flight, to the emission's end or to a moving one. For that its seconds count from `clockDelay` on.
    struct Flight {
        bool local;
        float seconds, delay, clockDelay;
        ParticleEffectManager::RequestEndPosDelegate movingEnd;
        float closeInSeconds = 0, closeInUnits = 0;  // so near is as good as there
    };
    void FlyToEnd(Transform& moved, Flight flight);

    const int index, count;
    Root returnsTo = Root::Ui;
    std::function<void(ParticleMotion&)> whenStarted, whenOver;

private:
    Transform* RideMarker(Transform* target, Transform* root, bool always);
    Tween::Action Bound(std::function<void(ParticleMotion&)> step);
    void DoStartProcessor() override;
    void DoStopProcessor() override;

    std::vector<Weak<Tween>> _tweens;
    Weak<engine::AlphaTween> _fade;
    Weak<SceneObject> _wrapper;  // the marker or the holder
    bool _over = false;
};

// A style that reads its parameters once, into a function that launches one particle.
class ParticleStyle : public BaseParticleAnimation {
protected:
    using Launcher = std::function<void(ParticleMotion&)>;

    virtual Launcher Plan(const StyleParameters& given, float duration) const = 0;

private:
    struct Context : BaseAnimationProcessorContext {
        Launcher launch;
    };

    Ref<BaseAnimationProcessorContext> CreateProcessorContext(float duration, const engine::Map& paramDic) final;
    Ref<IParticleProcessor> CreateProcessor(int index, SceneObject& particle,
                                            BaseAnimationProcessorContext& context) final;
};

}  // namespace game::ParticleEffect
