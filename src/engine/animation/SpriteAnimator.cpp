#include "engine/animation/SpriteAnimator.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void SpriteAnimator::OnEnabled() {
    Animated::OnEnabled();
    _frame = 0;
}

void SpriteAnimator::Advance(float seconds) {
    auto* renderer = sceneObject->Get<SpriteRenderer>();
    if (!renderer || frames.empty()) return;
    _frame += seconds * frameRate;
    const size_t reached = std::max(0, Truncate(_frame));
    renderer->SetSprite(frames[loop ? reached % frames.size() : std::min(reached, frames.size() - 1)]);
}

}  // namespace engine
