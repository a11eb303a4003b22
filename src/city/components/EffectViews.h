#pragma once

// Ready-made views for the components of lands and areas. Scripts make them, and name them in a configuration.

#include "city/areas/UnlockAreaEvents.h"
#include "engine/animation/Animator.h"
#include "engine/time/Timer.h"
#include "map/units/render/MaterialComponents.h"
#include "map/views/EntityComponentView.h"

namespace game {

// Hangs under the entity itself, so it isn't hidden with its level.
class EntityRootView : public EntityComponentView {
protected:
    Transform* GetViewRoot() override;

    BOOST_DESCRIBE_CLASS(EntityRootView, (EntityComponentView), (), (), ())
};

// Shows its template as it is.
class CommonEntityEffectView : public EntityRootView {
public:
    void Refresh() override;

    BOOST_DESCRIBE_CLASS(CommonEntityEffectView, (EntityRootView), (), (), ())
};

// Has no object of its own. Each appearing starts an effect anew, which goes after a while.
class EntityPlayOnceEffectView : public EntityRootView {
public:
    void Set(std::string effctPath, float scale, float autoDisposeDelay, Vector3 localPos);

    void Replace(SceneObject&) override {}
    void OnAppear() override;
    void OnDisappear() override { RemoveEffect(); }
    virtual void RemoveEffect();

protected:
    void BeforeViewDispose() override { RemoveEffect(); }

private:
    std::string _assetPath;
    float _scale = 0, _disposeDelay = 0;
    Vector3 _localPos;
    Ref<LocalAsyncTemplate> _effectTemplate;
    engine::TimerHandle _disposal;

    BOOST_DESCRIBE_CLASS(EntityPlayOnceEffectView, (EntityRootView), (Set, RemoveEffect), (), ())
};

// The same for five seconds, with the effect that fits its land.
class BuildingUpgradeEffectView : public EntityPlayOnceEffectView {
public:
    BuildingUpgradeEffectView() { Choose({}, 1); }

protected:
    void OnDataChange() override;

private:
    void Choose(std::string_view path, float scale) { Set(std::string(path), scale, 5, {}); }

    BOOST_DESCRIBE_CLASS(BuildingUpgradeEffectView, (EntityPlayOnceEffectView), (), (), ())
};

// A model for each event of an unlock area.
class UnlockInitialEventsView : public EntityRootView {
public:
    void Refresh() override;  // throws unless its data is an area

    std::vector<Ref<UnlockAreaEventProcesser>> eventProceccers;  // those that are left over stay, without a model

protected:
    void BeforeViewDispose() override;

    BOOST_DESCRIBE_CLASS(UnlockInitialEventsView, (EntityRootView), (eventProceccers), (), ())
};

// Rises when it appears and descends when it disappears, each once until the other has begun: by its animator, and
// then the descent destroys its object; or else by fading. It plays the parts that its skin has.
class BuildingScaffoldView : public EntityRootView {
public:
    void StartRising();
    void StartDescent();

    void Replace(SceneObject& viewObj) override;
    void OnLoadComplete() override;
    void OnAppear() override;
    void OnUpdateCameraDistance(LodEntity& entity, float distance, int lod) override;
    void OnDisappear() override { StartDescent(); }

    Weak<NormalRendererColorAdjustor> colorAdjustor;
    Weak<engine::Animator> animator;
    Weak<SceneObject> lodRoot;  // shows inside the city only
    Weak<SceneObject> smokeEffect, ScaffObject;

protected:
    void BeforeViewDispose() override { _removal.Cancel(); }

private:
    void Play(bool rising);
    void SetShown(bool shown) const;

    int _lastLod = -1;
    bool _risingStarted = false, _descentStarted = false;
    engine::TimerHandle _removal;

    BOOST_DESCRIBE_CLASS(BuildingScaffoldView, (EntityRootView),
                         (StartRising, StartDescent, colorAdjustor, animator, lodRoot, smokeEffect, ScaffObject), (),
                         ())
};

}  // namespace game
