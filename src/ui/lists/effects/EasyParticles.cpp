/*
 * Sorts and clips listed renderers as a group, and spreads one base depth over several particle
 * widgets. EasyParticleGroup prepares its clip list once, then sorts and clips after each frame
 * while it has a draw call. EasyParticleLayer does no sorting itself: it sets depths on its member
 * widgets and marks their order as dirty, and they sort again in their own frame step.
 */
#include "ui/lists/effects/EasyParticles.h"

#include "engine/scene/SceneObject.h"

namespace game {

void EasyParticleGroup::Reset() {
    allItems.clear();
    for (engine::Renderer* renderer : sceneObject->AllBelow<engine::Renderer>(true)) allItems.push_back({renderer});
}

void EasyParticleGroup::SetManualRefreshPanel(engine::Panel* panel) {
    // This may be called before the start, and the clip list must be filled before a panel is
    // fixed to it.
    Init();
    _clip.Fix(*this, panel);
}

void EasyParticleGroup::RefreshDepth() {
    if (const std::optional<int> queue = _queue.NewQueue(*this)) {
        for (const Item& item : allItems) QueueFollower::Sort(item.renderer, *queue, item.order);
    }
}

void EasyParticleGroup::OnStarted() {
    UIPlaceHolderWidget::OnStarted();
    Init();
}

void EasyParticleGroup::OnAfterFrame() {
    if (!GetDrawCall()) return;
    RefreshDepth();
    _clip.Follow(*this);
}

void EasyParticleGroup::Init() {
    if (std::exchange(_inited, true)) return;
    for (const Item& item : allItems) {
        const engine::Material* material = item.renderer ? item.renderer->SharedMaterial() : nullptr;
        if (item.clip && material && !PanelClip::Knows(*material)) _clip.Add(*item.renderer);
    }
}

void EasyParticleLayer::set_Depth(int depth) {
    for (const auto& [widget, order] : Members()) {
        if (!widget) continue;
        // Marks the widget's order as dirty, which makes it ask for its queue anew.
        widget->set_ResetSortingOrder(true);
        // Added as double, so that a large depth and order cannot overflow int before the
        // truncation.
        widget->depth = engine::Truncate(double(depth) + order);
    }
}

void EasyParticleLayer::SetManualRefreshPanel(engine::Panel* panel) {
    for (const Member& member : Members()) {
        if (member.widget) member.widget->SetManualRefreshPanel(panel);
    }
}

void EasyParticleLayer::OnCreated() {
    if (autoWidget) set_Depth(autoWidget->depth);
}

// The list is never empty after the first call, since the own widget goes in first, so later
// changes to `layers` have no effect.
const std::vector<EasyParticleLayer::Member>& EasyParticleLayer::Members() {
    if (!_members.empty()) return _members;
    const auto add = [this](KitParticleWidget* widget) {
        const SceneObject* object = widget->sceneObject;
        const auto isIts = [object](const Member& member) { return member.widget->sceneObject == object; };
        if (std::ranges::any_of(_members, isIts)) return;
        Member& member = _members.emplace_back(Member{widget, 0});
        for (const Layer& layer : layers) {
            // Without a matching layer the order stays 0; if several name the same object, the
            // last one counts.
            if (layer.obj == object) member.order = layer.order;
        }
    };
    add(sceneObject->GetOrAdd<KitParticleWidget>());
    for (KitParticleWidget* widget : sceneObject->AllBelow<KitParticleWidget>()) add(widget);
    for (const Layer& layer : layers) {
        if (layer.obj) add(layer.obj->GetOrAdd<KitParticleWidget>());
    }
    return _members;
}

}  // namespace game
