/*
 * Finds the targets of value tweens and writes to them. FindTarget runs at creation and fills in
 * only what is still unset; later values arrive through Show, and a missing target is skipped.
 */
#include "ui/util/tweens/ValueTweens.h"

#include "engine/scene/SceneObject.h"

namespace game {

void UTransformTween::FindTarget() {
    if (!m_transform) m_transform = transform;
}

void UTweenPosition::SetPosition(Vector3 position) const {
    if (m_transform) m_local ? m_transform->SetLocalPosition(position) : m_transform->SetPosition(position);
}

void UTweenRotation::SetRotation(Vector3 angles) const {
    if (m_transform) m_local ? m_transform->SetLocalAngles(angles) : m_transform->SetAngles(angles);
}

void UTweenRotation::OnPlayEnd() {
    // This raises onFinished, whose handlers include the snap to the end. Setting the angles once
    // more lets `to` win over what other handlers did to them.
    UTransformTween::OnPlayEnd();
    SetRotation(to);
}

void UTweenScale::SetScale(Vector3 scale) const {
    if (m_transform) m_transform->SetLocalScale(scale);
}

void UTweenAlpha::FindTarget() {
    const auto fillIn = [this]<class Target>(std::vector<Weak<Target>>& targets) {
        // Each list is judged alone: naming only graphics still collects every sprite renderer
        // below.
        if (targets.empty()) std::ranges::copy(sceneObject->AllBelow<Target>(), std::back_inserter(targets));
    };
    fillIn(m_graphics);
    fillIn(m_sprites);
}

void UTweenAlpha::SetAlpha(float alpha) {
    _alpha = alpha;
    for (engine::Graphic* graphic : m_graphics) {
        // Names are compared with the graphic's own object, and sprites aren't filtered.
        if (graphic && !std::ranges::count(filterNames, graphic->sceneObject->name)) graphic->colour.a = alpha;
    }
    for (engine::SpriteRenderer* sprite : m_sprites) {
        if (sprite) sprite->colour.a = alpha;
    }
}

void UTweenImage::FindTarget() {
    if (!image) image = sceneObject->Get<engine::CanvasImage>();
}

void UTweenImage::SetValue(float fillAmount) const {
    if (image) image->fillAmount = fillAmount;
}

void USideTween::FindTarget() {
    if (!m_transform) m_transform = sceneObject->Get<engine::RectTransform>();
}

void USideTween::Show(float value) {
    if (!m_transform) return;
    // Reading the whole size first keeps the other side as it is.
    Vector2 size = m_transform->SizeDelta();
    size[_axis] = value;
    m_transform->SetSizeDelta(size);
}

}  // namespace game
