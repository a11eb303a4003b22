#include "foundation/components/ZBehaviourBase.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/RectTransform.h"
#include "engine/core/Log.h"
#include "engine/core/types/TypeInfo.h"
#include "foundation/components/BehaviourExt.h"
#include "foundation/events/DebugEvents.h"
#include "foundation/events/ZGameEventComponent.h"
#include "foundation/text/Format.h"

namespace game {

namespace {

std::string Stamped(std::string_view message) {
    return Format("ZLog >> {0:HH:mm:ss.fff}, name: {1}", DateTime::Now(), message);
}

void Bind(engine::CanvasButton& button, Component& owner) {
    const engine::TypeInfo& type = engine::TypeOf(owner);
    const engine::MethodInfo* method = type.FindMethod(button.sceneObject->name, 0);
    if (!method || !method->isPublic) return;
    const auto call = [owner = Weak<Component>(&owner), &type, method] {
        if (owner) type.Call(type.AddressOf(*owner), *method, {});
    };
    button.onClick.Add(call).Keep();
}

}  // namespace

ZGameEventComponent& ZBehaviourBase::GetEventComp() {
    if (_eventComp) return *_eventComp;
    if (!sceneObject)
        throw std::logic_error(engine::NameOf(typeid(*this)) + " is on no object, and so on no event bus");
    _eventComp = &ZGameEventComponent::Create(*sceneObject);
    return *_eventComp;
}

engine::RectTransform* ZComponentBase::rectTransfrom() const {
    return dynamic_cast<engine::RectTransform*>(transform.Get());
}

float ZComponentBase::PlayAnimation(std::string_view clipName, std::function<void()> callback) {
    auto* player = sceneObject ? sceneObject->Get<engine::ClipPlayer>() : nullptr;
    const engine::AnimationClip* clip = player ? player->Find(clipName) : nullptr;
    if (!clip) {
        if (callback) callback();
        return 0;
    }
    player->PlayAlone(clipName);
    BehaviourExt::Delay(*this, clip->length, std::move(callback));
    return clip->length;
}

void ZComponentBase::StopAllAnimation() {
    if (auto* player = sceneObject ? sceneObject->Get<engine::ClipPlayer>() : nullptr) player->Stop();
}

void ZComponentBase::ZLog(std::string_view message) {
    engine::Log::Info(Stamped(message));
}

void ZComponentBase::ZError(std::string_view message) {
    engine::Log::Error(Stamped(message));
}

void ZComponentBase::DEBUG_INFO(std::string key, std::string value) {
    GetEventComp().Send(GameEvents::DebugSetValue::Create(std::move(key), std::move(value)));
}

void ZComponentBase::BindBtns(const Transform& root) {
    if (!root.sceneObject->ActiveSelf()) return;
    if (auto* button = root.sceneObject->Get<engine::CanvasButton>()) Bind(*button, *this);
    for (const Transform* child : root.Children()) BindBtns(*child);
}

}  // namespace game
