#include "ui/views/BehaviourSkin.h"

#include "engine/core/Log.h"
#include "engine/core/types/Shape.h"
#include "foundation/scene/Live.h"
#include "foundation/threading/RoutineHosts.h"

namespace game {

void BehaviourSkin::Data::SetComponentValue() {
    constexpr std::string_view kinds[] = {"CanvasText",    "UTweenAlpha", "HorizontalLayout", "ClipPlayer",
                                          "Mask",          "CanvasImage", "GameButton",       "BehaviourSkin",
                                          "RectTransform", "Animator"};
    if (type == "SceneObject") {
        ComponentValue = nullptr;
    } else if (std::ranges::count(kinds, type) > 0) {
        ComponentValue = Live(Value.Get()).Get(type);
    } else {
        engine::Log::Error(type + "  should be included!");
    }
}

const BehaviourSkin::Data* BehaviourSkin::Find(std::string_view key) const {
    const auto found = std::ranges::find(needChgList, key, &Data::Key);
    return found == needChgList.end() ? nullptr : &*found;
}

Component* BehaviourSkin::GetComponentInBehaviourSkin(const engine::TypeArgument& type, std::string_view key) const {
    const Data* record = Find(key);
    if (record && record->ComponentValue && type.IsInstance(*record->ComponentValue)) return record->ComponentValue;
    return record && record->Value ? record->Value->Get(type.name) : nullptr;
}

SceneObject* BehaviourSkin::GetSceneObject(std::string_view key) const {
    const Data* record = Find(key);
    return record ? record->Value : nullptr;
}

void BehaviourSkin::ClearData() {
    needChgList.clear();
    isInit = false;
}

void BehaviourSkin::add_OnUpdateEvent(std::function<void()> listener) {
    Listen(_frames, listener);
}

void BehaviourSkin::remove_OnUpdateEvent(std::function<void()> listener) {
    Leave(_frames, listener);
}

void BehaviourSkin::add_OnFixedUpdateEvent(std::function<void()> listener) {
    Listen(_fixedSteps, listener);
}

void BehaviourSkin::remove_OnFixedUpdateEvent(std::function<void()> listener) {
    Leave(_fixedSteps, listener);
}

void BehaviourSkin::Listen(Ticks& ticks, const std::function<void()>& listener) {
    Count(ticks, 1);
    ticks.listeners.emplace_back(listener, ticks.event.Add(listener));
}

void BehaviourSkin::Leave(Ticks& ticks, const std::function<void()>& listener) {
    Count(ticks, -1);
    const auto last = std::find_if(ticks.listeners.rbegin(), ticks.listeners.rend(),
                                   [&](const auto& entry) { return engine::SameCallback(entry.first, listener); });
    if (last != ticks.listeners.rend()) ticks.listeners.erase(std::prev(last.base()));
}

void BehaviourSkin::Count(Ticks& ticks, int change) {
    if (ticks.count + change > 0 && !ticks.proxy) {
        RunTimer& timer = Live(RunTimer::Instance());
        ticks.proxy = (&ticks == &_frames ? timer.OnUpdate : timer.OnFixedUpdate).Add([this, &ticks] {
            if (ActiveAndEnabled()) ticks.event.Raise();
        });
    }
    ticks.count += change;
    if (ticks.count == 0) ticks.proxy.reset();
}

// A script that listens or is bound may hold the skin in turn.
void BehaviourSkin::OnDestroyed() {
    _frames = {};
    _fixedSteps = {};
    OnDestoryEvent.Raise();
    bindData = {};
}

}  // namespace game
