#include "engine/animation/SpriteAnimator.h"

#include "engine/render/renderers/SpriteRenderer.h"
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

void SpriteAnimator::SetColorParamName(std::string_view name) {
    _colourId = Shader::PropertyId(name);
}

void SpriteAnimator::SetColorOnShot(Colour colour, std::string_view propertyName) {
    SetColorParamName(propertyName);
    ConsecutiveSetColor(colour);
}

void SpriteAnimator::ConsecutiveSetColor(Colour colour) {
    if (std::exchange(_colour, colour) != colour) WriteColour();
}

void SpriteAnimator::WriteColour() const {
    auto* renderer = sceneObject->Get<SpriteRenderer>();
    if (renderer) renderer->SetProperty(_colourId ? *_colourId : Shader::PropertyId(DEFAULT_COLOR_PROP), _colour);
}

Ref<Tween> SpriteAnimator::DOColor(Colour endValue, float duration) {
    const Weak self = this;
    return Tween::To([self] { return self->GetColor(); }, [self](Colour colour) { self->ConsecutiveSetColor(colour); },
                     endValue, duration)
        ->Target(this);
}

void SpriteAnimator::SetRenderQueue(int order) {
    const auto* renderer = sceneObject->Get<SpriteRenderer>();
    if (!renderer) return;
    SetEnabled(true);
    if (Material* material = renderer->SharedMaterial()) material->renderQueue = order;
    WriteColour();
}

}  // namespace engine
