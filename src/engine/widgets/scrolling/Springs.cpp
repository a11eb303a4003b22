#include "engine/widgets/scrolling/Springs.h"

#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"
#include "engine/widgets/scrolling/ScrollView.h"

namespace engine {

void Spring::Aim(Vector3 newTarget, float newStrength) {
    target = newTarget;
    strength = newStrength;
    onFinished = nullptr;
    SetEnabled(true);
}

void Spring::OnFrame() {
    // Far from the origin a float has no smaller steps to come nearer with.
    const Vector3 way = target - transform->LocalPosition();
    if (way.Length() > 0.5f + target.Length() * 1e-6f) {
        return MoveBy(way * SpringShare(strength, Clock::UnscaledDelta()), false);
    }
    Arrive();
}

void Spring::Arrive() {
    const Vector3 way = target - transform->LocalPosition();
    const auto finished = std::exchange(onFinished, nullptr);
    SetEnabled(false);
    MoveBy(way, true);
    if (finished) finished();
}

void Spring::MoveBy(Vector3 step, bool arrives) {
    transform->SetLocalPosition(arrives ? target : transform->LocalPosition() + step);
}

SpringPosition* SpringPosition::Start(SceneObject& object, Vector3 target, float strength) {
    SpringPosition* spring = object.GetOrAdd<SpringPosition>();
    spring->Aim(target, strength);
    return spring;
}

SpringPanel* SpringPanel::Start(SceneObject& object, Vector3 target, float strength) {
    SpringPanel* spring = object.GetOrAdd<SpringPanel>();
    if (auto* view = object.Get<ScrollView>()) view->ChoosePlace(target - object.transform->LocalPosition());
    spring->Aim(target, strength);
    return spring;
}

void SpringPanel::MoveBy(Vector3 step, bool arrives) {
    if (auto* view = sceneObject->Get<ScrollView>()) {
        if (arrives) view->StopMomentum();
        return view->Glide(step);
    }
    Spring::MoveBy(step, arrives);
    if (auto* panel = sceneObject->Get<Panel>()) panel->SetClipOffset(panel->clipOffset - step.XY());
}

}  // namespace engine
