#include "puzzle/flow/story/TimelineRevMsg.h"

#include "engine/core/Log.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "foundation/components/BehaviourExt.h"
#include "foundation/scene/Live.h"
#include "foundation/text/Split.h"
#include "puzzle/view/effects/ZEraseTweenExtension.h"
#include "resources/ResourceFacade.h"

namespace game {
namespace {

constexpr double storyEndSeconds = 26.3;

}  // namespace

void TimelineRevMsg::OnStarted() {
    director = sceneObject->Get<engine::Director>();
    startLooptime.clear();
    endLooptime.clear();
    for (const std::string& window : loopcliptime) {
        std::vector<std::string> bounds = Split(window, ',');
        bounds.resize(2);
        startLooptime.push_back(TryParse<float>(bounds[0]).value_or(0));
        endLooptime.push_back(TryParse<float>(bounds[1]).value_or(0));
    }
    _currentIndex = 0;
}

void TimelineRevMsg::OnFrame() {
    if (!director || WindowCount() == 0) return;
    const size_t window = _currentIndex;
    if (window < WindowCount() && director->Time() >= endLooptime[window]) JumpTo(startLooptime[window]);

    if (stopIndex < 0 || !director || WindowCount() == 0) return;
    stopIndex = std::min(stopIndex, int(WindowCount()) - 1);
    bgStop = director->Time() >= startLooptime[stopIndex] && director->Time() <= bgResumeTime;
}

void TimelineRevMsg::Play() {
    if (director) director->Play();
}

void TimelineRevMsg::Stop() {
    if (director) director->Stop();
}

bool TimelineRevMsg::IsInLoopClip() const {
    if (WindowCount() == 0) return true;
    const size_t window = _currentIndex;
    return window < WindowCount() && director->Time() >= startLooptime[window] &&
           director->Time() <= endLooptime[window];
}

bool TimelineRevMsg::IsEndTime() const {
    return director && director->Time() >= storyEndSeconds;
}

void TimelineRevMsg::JumpTo(double time) {
    director->SetTime(time);
    director->Evaluate();
}

SceneObject* TimelineRevMsg::PlayEffect(std::string_view effectname, SceneObject* effectobject) {
    for (int index = int(effectInfos.size()) - 1; index >= 0; --index) {
        if (effectInfos[index].effectName == effectname) return PlayEffect(index, *Live(effectobject).transform);
    }
    return effectobject;
}

SceneObject* TimelineRevMsg::PlayEffect(int index, Transform& parent) {
    if (size_t(index) >= effectInfos.size()) return nullptr;
    const EffectInfo info = effectInfos[index];
    Weak<Transform> effect = parent.Find(info.effectName);
    if (!effect) {
        SceneObject* made = ResourceFacade::Instance().LoadTemplate("Effects/Building/" + info.effectName);
        if (!made) return nullptr;
        made->name = info.effectName;
        effect = made->transform;
        effect->SetParent(&parent, engine::Keep::LocalPose);
    }
    effect->SetLocalPosition({});
    effect->sceneObject->SetActive(true);
    parent.SetLocalPosition(info.startPos);
    if (auto* particles = effect->sceneObject->Get<engine::ParticleSystem>()) particles->Play();
    ZEraseTweenExtension::DoBezier(parent, info.controlpos, info.endPos, info.durationTime, engine::Space::Self);

    if (Transform* follower = info.followEffect.empty() ? nullptr : transform->Find(info.followEffect)) {
        follower->sceneObject->SetActive(false);
        OnEffectEnd(*follower, info.skipTime, info.durationTime);
    }
    return parent.sceneObject;
}

engine::RoutineHandle TimelineRevMsg::OnEffectEnd(Transform& effect, float skiptime, float delaytime) {
    return BehaviourExt::Delay(*this, delaytime, [this, effect = Weak(&effect), skiptime] {
        JumpTo(skiptime);
        effect->sceneObject->SetActive(true);
    });
}

float TimelineRevMsg::NumberOf(int entry, std::string_view part) const {
    if (const std::optional<float> number = TryParse<float>(part)) return *number;
    throw FormatError(
        fmt::format("{}, effects[{}]: \"{}\" is not \"x,y|child|time\"", sceneObject->name, entry, effects[entry]));
}

Vector3 TimelineRevMsg::GetEffectEndPos(int index) const {
    if (size_t(index) >= effects.size()) return {};
    std::vector<std::string> place = Split(*Parts(effects[index], '|'), ',');
    place.resize(2);
    return {NumberOf(index, place[0]), NumberOf(index, place[1]), 0};
}

void TimelineRevMsg::OnPlayEffectEnd(int index) {
    engine::Log::Info(fmt::format("OnPlayEffectEnd index={}", index));
    if (size_t(index) >= effects.size())
        throw std::out_of_range(fmt::format("{} has no effects[{}]", sceneObject->name, index));
    const std::vector<std::string> parts = Split(effects[index], '|');
    if (parts.size() >= 3) JumpTo(NumberOf(index, parts[2]));
    if (parts.size() < 2) return;

    engine::Log::Info("OnPlayEffectEnd effectname=" + parts[1]);
    if (const Transform* child = transform->Find(parts[1])) {
        engine::Log::Info("OnPlayEffectEnd effectname=" + parts[1] + "  trf!=null");
        child->sceneObject->SetActive(true);
    }
}

}  // namespace game
