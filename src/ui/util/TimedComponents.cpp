#include "ui/util/TimedComponents.h"

#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "resources/ResourceFacade.h"
#include "ui/util/Parts.h"

namespace game {

using engine::Clock;

void AutoHide::Show() {
    _shownAt = Clock::RealNow();
    sceneObject->SetActive(true);
}

void AutoHide::OnEnabled() {
    _shownAt = Clock::RealNow();
}

void AutoHide::OnFrame() {
    if (!_shownAt || Clock::RealNow() - *_shownAt < delay) return;
    _shownAt.reset();
    sceneObject->SetActive(false);
}

void AutoDestroy::OnCreated() {
    ResourceFacade::AddAutoUnloadObject(sceneObject);
}

void AutoDestroy::OnStarted() {
    _startedAt = Clock::RealNow();
}

void AutoDestroy::OnFrame() {
    if (Clock::RealNow() - _startedAt < lifeTime) return;
    ResourceFacade::RemoveAutoUnloadObject(sceneObject);
    ResourceFacade::Destroy(sceneObject);
}

void Delete::OnStarted() {
    engine::World::Destroy(sceneObject, lifeTime);
}

void DelayShow::OnStarted() {
    engine::Timer::Schedule(_showing, delayTime, [this] { Show(); });
    sceneObject->SetActive(false);
}

void DelayShowTargetSceneObject::Show() {
    ShowPart(go, true);
}

void DelayShowTargetSceneObject::OnEnabled() {
    engine::Timer::Schedule(_showing, delayTime, [this] { Show(); });
    ShowPart(go, false);
}

}  // namespace game
