#include "ui/lists/effects/KitParticleWidget.h"

#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "foundation/scene/Live.h"
#include "ui/root/UIContainer.h"

namespace game {
namespace {

using engine::Rect;

int ClipRangeId() {
    static const int id = engine::Shader::PropertyId("_ClipRange0");
    return id;
}

Rect AreaWithin(const std::array<Vector3, 4>& corners) {
    return Rect::FromMinMax(corners[0].XY(), corners[2].XY());
}

bool IsNearlySameArea(Rect a, Rect b) {
    const auto differences = {a.x - b.x, a.y - b.y, a.width - b.width, a.height - b.height};
    return std::ranges::all_of(differences, [](float difference) { return std::abs(difference) < 0.00001f; });
}

}  // namespace

void KitParticleWidget::OnStarted() {
    Widget::OnStarted();
    FindRenderers();
}

void KitParticleWidget::FindRenderers() {
    if (std::exchange(_searched, true)) return;
    std::vector<const Transform*> queue{transform};
    for (size_t i = 0; i < queue.size(); ++i) {
        const SceneObject& object = *queue[i]->sceneObject;
        if (i > 0 && object.Get<UIPlaceHolderWidget>()) continue;
        for (engine::Renderer* renderer : object.All<engine::Renderer>()) {
            const engine::Material* material = renderer->SharedMaterial();
            if (material) _members.push_back({renderer, renderer->sortingOrder, material->Has(ClipRangeId())});
        }
        std::ranges::copy(object.transform->Children(), std::back_inserter(queue));
    }
    _anyClipped = std::ranges::any_of(_members, &Member::clipped);
}

void KitParticleWidget::OnAfterFrame() {
    const engine::Batch* call = GetDrawCall();
    if (call && (orderIsDirty || _appliedQueue != call->renderQueue)) {
        orderIsDirty = false;
        _appliedQueue = call->renderQueue;
        for (const Member& member : _members) {
            if (member.renderer)
                member.renderer->sortingOrder = engine::Truncate(double(member.offset) + *_appliedQueue);
        }
    }
    if (!_anyClipped) return;
    if (_manualClip) return WriteClip(*_manualClip);
    FollowPanelClip();
}

void KitParticleWidget::FollowPanelClip() {
    const engine::Panel* panel = GetPanel();
    if (!panel || panel->clipping != engine::Clipping::SoftClip) return;
    const Rect area = AreaWithin(panel->WorldCorners());
    if (!IsNearlySameArea(area, _writtenClip)) WriteClip(_writtenClip = area);
}

// The parameter turns a point of the world into one that runs from 0 to 1 across the area.
void KitParticleWidget::WriteClip(Rect area) const {
    static engine::Properties shared;
    const Vector4 range{-area.x / area.width, -area.y / area.height, 1 / area.width, 1 / area.height};
    for (const Member& member : _members) {
        if (!member.clipped || !member.renderer) continue;
        member.renderer->GetProperties(shared);
        shared.Set(ClipRangeId(), range);
        member.renderer->SetProperties(shared);
    }
}

void KitParticleWidget::OnDisabled() {
    Widget::OnDisabled();
    const int queue = std::exchange(_appliedQueue, std::nullopt).value_or(0);
    for (const Member& member : _members) {
        if (member.renderer)
            member.renderer->sortingOrder = engine::Truncate(double(member.renderer->sortingOrder) - queue);
    }
}

void KitParticleWidget::SetManualRefreshPanel(engine::Panel* panel) {
    FindRenderers();
    if (!_anyClipped) return;
    _manualClip =
        AreaWithin(panel ? panel->WorldCorners() : Live(UIContainer::uiCamera.Get()).CornersAt(CameraDistance()));
}

void KitParticleWidget::DisableManualClipRegion() {
    _manualClip.reset();
    _writtenClip = {};  // or the manual one would stay until the panel moves
}

void KitParticleWidget::set_ResetSortingOrder(bool value) {
    _resetSortingOrder = value;
    orderIsDirty = true;
}

void KitParticleWidget::PlayPointAddEffect() {
    for (auto* system : sceneObject->AllBelow<engine::ParticleSystem>()) system->Play();
}

}  // namespace game
