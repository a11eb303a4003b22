#pragma once

#include "city/fog/CityFogOfWarManager.h"
#include "collections/ResetAtEnd.h"
#include "engine/scene/Layers.h"
#include "engine/time/Timer.h"
#include "engine/tween/Tween.h"

namespace game {

constexpr int FogLayer(bool shown) {
    return shown ? engine::Layers::Fog : engine::Layers::Hidden;
}

// One piece of fog in the scene, from Load to UnLoad. It begins hidden. What it plays goes on to its end, also when
// nobody holds it any more.
class IFogObject : public Object {
public:
    FogObjectType type() const { return _type; }  // invalid once it is unloaded

    virtual void Load() = 0;
    virtual void ApplayObjectParams() = 0;  // takes parent and pose from the configuration
    virtual void UnLoad() = 0;

    virtual void Appear() {}
    virtual void Disappear() = 0;
    virtual void FadeIn() {}
    virtual void FadeOut() = 0;
    virtual void PlayAnim(int /*animId*/) {}

    // Tells all shaders which areas are lifted, if that has changed.
    virtual void RefreshUnlockMark() {}

    SceneObject* sceneObject() const { return _sceneObject; }

    Ref<FogConfigVO> config;

protected:
    explicit IFogObject(FogObjectType kind) : _type(kind) {}

    void TakePose() const;

    FogObjectType _type;
    Weak<SceneObject> _sceneObject;
    Weak<engine::Renderer> _renderer;

    BOOST_DESCRIBE_CLASS(IFogObject, (),
                         (type, Load, ApplayObjectParams, UnLoad, Appear, Disappear, FadeIn, FadeOut, PlayAnim,
                          RefreshUnlockMark, sceneObject, config),
                         (), ())
};

// A pooled scene object with a mesh and a material of the pack: an area's cover, or a strip along one of its edges.
class AbstractFogObject : public IFogObject {
public:
    struct Look {
        FogObjectType type;
        std::string_view name;
        std::optional<FogMatType> material;  // without one it is an empty holder, hidden by deactivating it
    };

    explicit AbstractFogObject(const Look& look) : IFogObject(look.type), _look(look) {}

    void Load() override;
    void ApplayObjectParams() override;
    void UnLoad() override;
    void Appear() override;
    void Disappear() override;
    void FadeIn() override;  // to full, in the next step of the tweens
    void FadeOut() override;
    void RefreshUnlockMark() override;

    void AlphaSetter(float alpha);
    float AlphaGetter() const { return _currAlpha; }

private:
    void ShowMesh(FogMeshType mesh) const;
    void StopFading();

    static inline uint64_t _lastFlag = 0;
    static inline const ResetAtEnd _reset{_lastFlag};

    const Look _look;
    Weak<engine::MeshHolder> _meshHolder;
    float _currAlpha = 0;
    Weak<engine::Tween> _appearing;

    BOOST_DESCRIBE_CLASS(AbstractFogObject, (IFogObject), (AlphaSetter, AlphaGetter), (), ())
};

// The clearing round an event, which opens once: animation -1 plays that, and 0 skips it.
class RevealDisplayFog final : public AbstractFogObject {
public:
    RevealDisplayFog()
        : AbstractFogObject({FogObjectType::RevealDisplay, "DisplayFog", FogMatType::TransparentDisplayFog}) {}

    void ApplayObjectParams() override;
    void PlayAnim(int animId) override;
    void UnLoad() override;

private:
    void SetProgress(float progress);
    void StopRevealing();

    float _animDuration = 1, _progress = 0;
    Weak<engine::Tween> _revealTween;

    BOOST_DESCRIBE_CLASS(RevealDisplayFog, (AbstractFogObject), (), (), ())
};

// The effect with which an area's fog lifts. FadeOut shows it, and unloads it a quarter of a second later.
class AreaRevealingFogObject final : public IFogObject {
public:
    AreaRevealingFogObject() : IFogObject(FogObjectType::RevealingFog) {}

    void Load() override;
    void ApplayObjectParams() override;
    void FadeOut() override;
    void Disappear() override;
    void UnLoad() override;

private:
    engine::TimerHandle _disposal;

    BOOST_DESCRIBE_CLASS(AreaRevealingFogObject, (IFogObject), (), (), ())
};

}  // namespace game
