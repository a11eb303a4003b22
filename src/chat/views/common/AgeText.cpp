/*
 * Writes a label's age at once, then has a repeating timer renew it.
 */
#include "chat/views/common/AgeText.h"

#include "engine/scene/SceneObject.h"

namespace game {

void AgeText::Show(engine::Label* label, Age age) {
    if (!label) return;
    label->SetText(age());
    // An existing component is reused, so showing another age replaces the old one.
    label->sceneObject->GetOrAdd<AgeText>()->_age = std::move(age);
}

void AgeText::OnEnabled() {
    const auto write = [this] {
        if (_age) sceneObject->Get<engine::Label>()->SetText(_age());  // a copy has none
    };
    engine::Timer::Schedule(_writing, 0, write, /*times=*/0, /*interval=*/1);
}

}  // namespace game
