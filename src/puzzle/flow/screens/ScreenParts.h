#pragma once

// What the puzzle's screens are written in. Like those of Parts.h, each does nothing when the template lacks the part.

#include "engine/animation/ClipPlayer.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "foundation/events/ZGameEventComponent.h"
#include "ui/util/Parts.h"

namespace game {

inline void SetPartNumber(engine::Label* label, int64_t number) {
    SetPartText(label, std::to_string(number));
}

inline Transform* TransformOf(const Component* part) {
    return part ? part->transform.Get() : nullptr;
}

// From the start, also while it plays.
inline void Replay(engine::ClipPlayer* player, std::string_view clip) {
    if (!player) return;
    player->Stop();
    player->Play(clip);
}

inline void Burst(engine::ParticleSystem* effect) {
    if (!effect) return;
    effect->sceneObject->SetActive(true);
    effect->Stop();
    effect->Play();
}

// Calls handler(TheEvent&) for as long as the listener lives, so the handler may hold it by `this`.
template <class TheEvent>
void Hear(ZBehaviourBase& listener, auto handler) {
    listener.GetEventComp().Listen<TheEvent>([owner = Weak(&listener), handler](TheEvent* event) {
        if (const Ref<ZBehaviourBase> alive = owner.Lock(); alive && event) handler(*event);
    });
}

}  // namespace game
