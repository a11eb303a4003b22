/*
 * Sorts and clips the particle renderers below a widget along with its panel. FindRenderers
 * collects them once, at the start or at the first manual panel; OnAfterFrame then applies each
 * new queue and follows the clip area. OnDisabled takes the queue out of the sorting orders again.
 */
#include "ui/lists/effects/KitParticleWidget.h"

#include "engine/render/renderers/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

namespace game {

void KitParticleWidget::OnStarted() {
    Widget::OnStarted();
    FindRenderers();
}

void KitParticleWidget::FindRenderers() {
    if (std::exchange(_searched, true)) return;
    std::vector<const Transform*> queue{&*transform};
    // Goes by index because the vector grows inside the loop, which would invalidate iterators.
    for (size_t i = 0; i < queue.size(); ++i) {
        const SceneObject& object = *queue[i]->sceneObject;
        // Skips the children too, leaving a nested place-holder's whole branch out.
        if (i > 0 && object.Get<UIPlaceHolderWidget>()) continue;
        for (engine::Renderer* renderer : object.All<engine::Renderer>()) {
            const engine::Material* material = renderer->SharedMaterial();
            if (!material) continue;
            _members.push_back({renderer, renderer->sortingOrder});
            if (PanelClip::Knows(*material)) _clip.Add(*renderer);
        }
        std::ranges::copy(object.transform->Children(), std::back_inserter(queue));
    }
}

void KitParticleWidget::OnAfterFrame() {
    if (const std::optional<int> queue = _queue.NewQueue(*this, orderIsDirty)) {
        // Cleared only once a queue was returned, so a request made earlier is not lost.
        orderIsDirty = false;
        for (const Member& member : _members) QueueFollower::Sort(member.renderer, *queue, member.offset);
    }
    _clip.Follow(*this);
}

void KitParticleWidget::OnDisabled() {
    Widget::OnDisabled();
    // An order of 3002 under queue 3000 goes back to 2. If there was no queue, 0 is subtracted and
    // the orders stay.
    const int queue = _queue.Forget().value_or(0);
    for (const Member& member : _members) {
        if (member.renderer)
            member.renderer->sortingOrder = engine::Truncate(double(member.renderer->sortingOrder) - queue);
    }
}

void KitParticleWidget::SetManualRefreshPanel(engine::Panel* panel) {
    FindRenderers();
    _clip.Fix(*this, panel);
}

void KitParticleWidget::set_ResetSortingOrder(bool value) {
    _resetSortingOrder = value;
    orderIsDirty = true;
}

void KitParticleWidget::PlayPointAddEffect() {
    for (auto* system : sceneObject->AllBelow<engine::ParticleSystem>()) system->Play();
}

}  // namespace game
