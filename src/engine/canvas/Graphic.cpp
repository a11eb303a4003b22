#include "engine/canvas/Graphic.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Pointer.h"
#include "engine/render/Draw.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace engine {

RectTransform& Graphic::GetRect() const {
    auto* rect = dynamic_cast<RectTransform*>(&*transform);
    return rect ? *rect : *sceneObject->Add<RectTransform>();
}

Canvas* Graphic::GetCanvas() const {
    return sceneObject->Above<Canvas>();
}

Ref<Tween> Graphic::TweenColour(Colour end, float seconds) {
    const Weak<Graphic> self = this;
    return Tween::To<Colour>([self] { return self->colour; }, [self](Colour now) { self->colour = now; }, end, seconds)
        ->Target(this);
}

Ref<Tween> Graphic::TweenAlpha(float end, float seconds) {
    const Weak<Graphic> self = this;
    return Tween::To<float>([self] { return self->colour.a; }, [self](float now) { self->colour.a = now; }, end,
                            seconds)
        ->Target(this);
}

void Graphic::Submit(const Canvas& canvas) {
    const auto* rect = dynamic_cast<const RectTransform*>(transform.Get());
    const Mask* ownMask = sceneObject->Get<Mask>();
    if (!rect || colour.a <= 0 || (ownMask && ownMask->Enabled() && !ownMask->showsGraphic)) return;

    const Rect place = rect->LocalRect();
    const bool changed = _look.Changed(place, colour, IdOf(MainTexture()));
    if (LookChanged() || changed || !_batch) {
        if (!_batch) _batch = MakeRef<Batch>();
        _batch->Clear();
        if (place.width >= 0 && place.height >= 0) Fill(*_batch, place);
        _batch->texture = MainTexture();
    }
    if (_batch->vertices.empty() && _batch->runs.empty()) return;

    _batch->material = material;
    _batch->toWorld = rect->LocalToWorld();
    _batch->clip = ClipRect();
    _batch->layer = canvas.sceneObject->layer;
    _batch->sortingLayer = canvas.sortingLayer;
    _batch->sortingOrder = canvas.sortingOrder;
    Draw::Submit(_batch);
}

// Of a mask that is turned against the graphic, the box around it.
std::optional<Rect> Graphic::ClipRect() const {
    std::optional<Rect> clip;
    for (const Transform* above = transform->Parent(); above; above = above->Parent()) {
        const Mask* mask = above->sceneObject->Get<Mask>();
        const auto* rect = mask && mask->Enabled() ? dynamic_cast<const RectTransform*>(above) : nullptr;
        if (!rect) continue;

        Vector2 min{Infinity, Infinity};
        Vector2 max = -min;
        for (const Vector3 corner : rect->WorldCorners()) {
            const Vector2 local = transform->ToLocal(corner).XY();
            min = Min(min, local);
            max = Max(max, local);
        }
        if (clip) min = Max(min, clip->Min());
        if (clip) max = Min(max, clip->Max());
        clip = Rect::FromMinMax(min, Max(min, max));
    }
    return clip;
}

bool Mask::Catches(Vector2 screenPoint, Camera* camera) {
    const auto* rect = dynamic_cast<const RectTransform*>(transform.Get());
    return !rect || Pointer::Contains(*rect, screenPoint, camera);
}

}  // namespace engine
