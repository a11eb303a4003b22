#include "engine/canvas/Canvas.h"

#include "engine/canvas/Graphic.h"
#include "engine/core/Log.h"
#include "engine/device/Screen.h"
#include "engine/scene/SceneObject.h"

#include <map>

namespace engine {
namespace {

std::map<int32_t, Canvas*> liveCanvases;  // by id

void VisitGraphics(const SceneObject& object, const std::function<void(Graphic&)>& visit) {
    for (const Ref<Component>& component : object.Components()) {
        auto* graphic = dynamic_cast<Graphic*>(component.Get());
        if (graphic && graphic->Enabled()) visit(*graphic);
    }
    for (const Transform* child : object.transform->Children()) {
        const SceneObject& below = *child->sceneObject;
        if (below.ActiveSelf() && !below.Get<Canvas>()) VisitGraphics(below, visit);
    }
}

}  // namespace

Camera* Canvas::EventCamera() const {
    if (camera) return camera;
    const Canvas* outer = transform->Parent() ? transform->Parent()->sceneObject->Above<Canvas>() : nullptr;
    return outer ? outer->EventCamera() : Camera::ForLayer(sceneObject->layer);
}

void Canvas::ForEachGraphic(const std::function<void(Graphic&)>& visit) const {
    if (ActiveAndEnabled()) VisitGraphics(*sceneObject, visit);
}

void Canvas::DrawAll() {
    for (const auto& [id, canvas] : liveCanvases) canvas->Fit();
    for (const auto& entry : liveCanvases) {
        const Canvas& canvas = *entry.second;
        canvas.ForEachGraphic([&canvas](Graphic& graphic) { Guarded([&] { graphic.Submit(canvas); }); });
    }
}

void Canvas::OnEnabled() {
    liveCanvases[Id()] = this;
    Fit();
}

void Canvas::OnDisabled() {
    liveCanvases.erase(Id());
}

void Canvas::Fit() {
    auto* rect = dynamic_cast<RectTransform*>(transform.Get());
    if (!rect || !(fitWidth > 0)) return;

    const Camera* eye = EventCamera();
    const Vector2 pixels = eye ? eye->PixelRect().Size() : Vector2Int{screen.width, screen.height}.ToFloat();
    const auto inView = [&](Vector2 share) {
        return eye ? eye->ViewportToWorld(ToVector3(share, distance)) : ToVector3(Scale(pixels, share));
    };
    const float above = rect->Parent() ? rect->Parent()->WorldScale().x : 1;
    if (!(pixels.x > 0) || above == 0) return;
    rect->SetSize({fitWidth, fitWidth * pixels.y / pixels.x});

    // Only what differs, since setting moves all that is below.
    const Vector3 scale = Vector3::One() * (Distance(inView({}), inView({1, 0})) / fitWidth / above);
    if (scale.x != rect->LocalScale().x) rect->SetLocalScale(scale);
    if (eye && eye->transform->Rotation() != rect->Rotation()) rect->SetRotation(eye->transform->Rotation());
    if (const Vector3 place = inView(rect->Pivot()); place != rect->Position()) rect->SetPosition(place);
}

}  // namespace engine
