/*
 * Builds canvas skeletons that play a list of animations, and keeps mesh skeletons sorted among
 * widgets. UISkeletonList creates its skeleton in Init, and from then on each completed animation
 * calls PlayNext. SkeletonKitRenderer learns its mesh renderer in Initialise, and the grey effect,
 * the layer order and the sorting before each draw work through it.
 */
#include "ui/lists/animation/Skeletons.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "ui/util/CompentTool.h"
#include "ui/util/UITools.h"

namespace game {

void UISkeletonList::OnStarted() {
    if (playOnAwake) Init();
}

engine::SkeletonGraphic* UISkeletonList::Init() {
    SceneObject& object = *SkeletonUtils::CreateSkeleton(*texture2D, atlas, *skeleton, mat, mat);
    object.name = "Skeleton";
    engine::RectTransform& rect = *object.GetOrAdd<engine::RectTransform>();
    UITools::PutUnder(*sceneObject, object);
    rect.SetSizeDelta({});
    rect.SetAnchoredPosition({});
    if (isNeedCanvas) sceneObject->GetOrAdd<engine::Canvas>();

    skeletonGraphic = object.Get<engine::SkeletonGraphic>();
    // Must be in place before playback begins, as this event alone moves the list forward.
    skeletonGraphic->Skeleton().complete.Add(this, &UISkeletonList::OnComplete);
    PlayNext();
    return skeletonGraphic;
}

void UISkeletonList::PlayNext() {
    if (_next < animations.size()) {
        // Only the last entry may loop: of three animations, 0 and 1 play once and 2 repeats.
        // Later completions then find _next at 3 and change nothing.
        const bool loops = _next + 1 == animations.size() && endBeh == EndBehave::Loop;
        skeletonGraphic->Skeleton().SetAnimation(1, animations[_next++], loops);
    } else if (endBeh == EndBehave::Hide) {
        UITools::SetActiveVirtual(*sceneObject, false);
    }
}

void UISkeletonList::OnDestroyed() {
    if (auto* playing = skeletonGraphic ? skeletonGraphic->sceneObject->Get<engine::SkeletonAnimation>() : nullptr) {
        playing->ClearTracks();
    }
}

void SkeletonKitRenderer::Initialise(bool overwrite) {
    // Repeated calls are cheap: a valid skeleton is rebuilt only when overwriting is asked for.
    if (valid && !overwrite) return;
    SkeletonAnimation::Initialise(overwrite);
    if (valid) _meshRenderer = sceneObject->Get<engine::MeshRenderer>();
}

void SkeletonKitRenderer::set_useGrayEffect(bool value) {
    _useGrayEffect = value;
    SetSkeletonMaterialGrayEffect();
}

// Without a renderer or material only the flag is kept, and this has to be called again once they
// exist.
void SkeletonKitRenderer::SetSkeletonMaterialGrayEffect() {
    engine::Material* material = _meshRenderer ? _meshRenderer->SharedMaterial() : nullptr;
    if (material) material->values.Set(engine::Shader::PropertyId("_GrayEffect"), int(_useGrayEffect));
}

// Call it only after Initialise has left the skeleton valid, since _meshRenderer is not set
// before.
void SkeletonKitRenderer::SetLayerAndOrder(int layer, int order) {
    sceneObject->layer = layer;
    _meshRenderer->sortingOrder = order;
}

void SkeletonKitRenderer::OnBeforeDraw(engine::Camera&) {
    const std::optional<int> queue = placeWidget && _meshRenderer ? _queue.NewQueue(*placeWidget) : std::nullopt;
    if (queue) QueueFollower::Sort(_meshRenderer, *queue, sortingOrderOffset);
}

}  // namespace game
