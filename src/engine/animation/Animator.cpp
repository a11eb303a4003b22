#include "engine/animation/Animator.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"

#include <zlib.h>

namespace engine {

int Animator::Hash(std::string_view name) {
    return static_cast<int>(crc32_z(0, reinterpret_cast<const Bytef*>(name.data()), name.size()));
}

bool Animator::Play(int state, int layer, std::optional<float> time) {
    if (layer > 0 || !HasVisit()) return false;
    if (!time && _visit->info.hash == state) return true;
    const std::optional<size_t> index = IndexOf(state);
    if (index) Enter(*index, time.value_or(0));
    return index.has_value();
}

StateInfo Animator::Current() {
    return HasVisit() ? _visit->Info() : StateInfo();
}

bool Animator::IsInitialised() const {
    return controller && sceneObject && sceneObject->ActiveInHierarchy();
}

float Animator::GetFloat(int id) const {
    const auto found = _parameters.find(id);
    return found == _parameters.end() ? 0 : found->second;
}

void Animator::OnDisabled() {
    Animated::OnDisabled();
    if (keepStateWhenDisabled || sceneObject->ActiveInHierarchy()) return;
    if (_visit) _visit->run->Stop();
    if (_shown) _shown->behaviours.clear();
    _visit = nullptr;
    _parameters.clear();
}

void Animator::Advance(float seconds) {
    if (!HasVisit()) return;
    if (_visit == _shown) TakeTransition();

    const Ref<Visit> visit = _visit;
    const bool enters = _shown != visit;
    if (enters) {
        const Ref<Visit> left = std::exchange(_shown, visit);
        if (left) left->run->Restore();
        if (left) Tell(*left, &StateBehaviour::OnExit);
        Tell(*visit, &StateBehaviour::OnEnter);
    }
    if (visit == _visit) visit->run->Advance(seconds * speed * visit->info.speed);
    if (visit == _visit && !enters) Tell(*visit, &StateBehaviour::OnUpdate);
}

StateInfo Animator::Visit::Info() const {
    StateInfo now = info;
    now.time = static_cast<float>(run->Time() / info.length);
    return now;
}

std::optional<size_t> Animator::IndexOf(int state) const {
    for (size_t index = 0; controller && index < controller->states.size(); ++index) {
        if (Hash(controller->states[index].name) == state) return index;
    }
    return std::nullopt;
}

// Goes to the first state where it is in none of this controller.
bool Animator::HasVisit() {
    if (!controller || controller->states.empty()) return false;
    if (!_visit || _visit->controller != controller || _visit->state >= controller->states.size()) {
        _behaviours.clear();
        Enter(0, 0);
    }
    return true;
}

void Animator::Enter(size_t index, float time) {
    if (!controller->states[index].behaviours.empty() && !_behaviours.contains(index)) {
        CopyBehaviours(index);
        if (!controller || index >= controller->states.size()) throw std::logic_error("a Copy took its state away");
    }

    const AnimatorState& state = controller->states[index];
    const Ref<AnimationClip> clip = state.clip ? state.clip : MakeRef<AnimationClip>();
    if (_visit) _visit->run->Stop();
    _visit = MakeRef<Visit>();
    _visit->controller = controller;
    _visit->state = index;
    _visit->info = {.hash = Hash(state.name), .length = clip->length > 0 ? clip->length : 1, .speed = state.speed};
    _visit->run = MakeRef<ClipRun>(clip, sceneObject, state.loop || clip->loop, time * _visit->info.length);
    if (!state.behaviours.empty()) _visit->behaviours = _behaviours[index];
}

void Animator::CopyBehaviours(size_t state) {
    Behaviours copies = controller->states[state].behaviours;
    _behaviours[state] = {};  // a script's Copy may play this state
    for (Ref<StateBehaviour>& behaviour : copies) {
        if (behaviour && !Guarded([&] { behaviour = behaviour->Copy(); })) behaviour = nullptr;
    }
    std::erase(copies, nullptr);
    _behaviours[state] = std::move(copies);
}

void Animator::TakeTransition() {
    const StateInfo info = _visit->Info();
    for (const auto* transitions : {&controller->transitions, &controller->states[_visit->state].transitions}) {
        for (const Transition& transition : *transitions) {
            if (!Holds(transition, info)) continue;
            // From every state, only a trigger leads back into the running one.
            const bool general = transitions == &controller->transitions;
            if (general && transition.trigger.empty() && info.Is(transition.to)) continue;
            if (!transition.trigger.empty()) ResetTrigger(transition.trigger);
            if (const auto index = IndexOf(Hash(transition.to))) return Enter(*index, 0);
        }
    }
}

bool Animator::Holds(const Transition& transition, const StateInfo& info) const {
    const auto& [to, trigger, whenTrue, whenFalse, number, above, below, after] = transition;
    const auto is = [this](const std::string& name, bool value) {
        return name.empty() || GetBool(Hash(name)) == value;
    };
    const bool unconditional = trigger.empty() && whenTrue.empty() && whenFalse.empty() && number.empty();
    if ((after || unconditional) && !Clock::Reached(info.time, after.value_or(1))) return false;
    if (above && !(GetFloat(Hash(number)) > *above)) return false;
    if (below && !(GetFloat(Hash(number)) < *below)) return false;
    return is(trigger, true) && is(whenTrue, true) && is(whenFalse, false);
}

void Animator::Tell(const Visit& visit, Hook hook) {
    for (size_t at = 0; at < visit.behaviours.size() && !Destroyed(); ++at) {
        const Ref<StateBehaviour> behaviour = visit.behaviours[at];
        Guarded([&] { (behaviour.Get()->*hook)(*this, visit.Info()); });
    }
}

}  // namespace engine
