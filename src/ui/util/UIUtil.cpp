#include "ui/util/UIUtil.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/device/Screen.h"
#include "engine/widgets/controls/Toggle.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "engine/widgets/scrolling/Springs.h"
#include "foundation/scene/Live.h"
#include "resources/ResourceFacade.h"
#include "ui/root/UIContainer.h"
#include "ui/util/pictures/ShownAssets.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::Bounds;
using engine::screen;

engine::WidgetRoot& KitRoot() {
    return Live(UIContainer::uiRoot.Get());
}

// In pixels. The root's middle lies there: below a notch.
Vector2 MiddleOfUi() {
    return Live(UIContainer::uiCamera.Get()).PixelRect().Centre();
}

// The root keeps its width on every screen.
float UnitsPerPixel() {
    return float(KitRoot().manualWidth) / float(screen.width);
}

Vector3 EdgeMiddle(const engine::Widget& widget, int corner, int otherCorner, engine::Space relativeTo) {
    const auto corners = relativeTo == engine::Space::Self ? widget.LocalCorners() : widget.WorldCorners();
    return (corners[corner] + corners[otherCorner]) / 2;
}

// Runs from 0 to 1, and leaves a widget alone once it is gone.
Ref<engine::Tween> BlendOn(engine::Widget& widget, float during, std::function<void(engine::Widget&, float)> show) {
    return engine::Tween::FromTo<float>(0, 1, during, [target = Weak(&widget), show = std::move(show)](float share) {
        if (target) show(*target, share);
    });
}

Bounds FlatBounds(const Transform& frame, Vector3 worldCentre, Vector3 worldCorner) {
    const engine::Matrix4 toLocal = frame.WorldToLocal();
    const Vector3 centre = toLocal.TransformVector(worldCentre), half = toLocal.TransformVector(worldCorner) - centre;
    return {centre, {2 * std::abs(half.x), 2 * std::abs(half.y), 0}};
}

// As much of the way as leaves no gap at the content's ends, along each axis on which it is larger than the view.
Vector3 KeptOnContent(const engine::ScrollView& scrollView, Vector3 way) {
    const Bounds content = scrollView.ContentBounds();
    const engine::Rect view = scrollView.GetPanel()->RestingArea();
    for (const int axis : {0, 1}) {
        const float toFirst = view.Min()[axis] - content.Min()[axis], toLast = view.Max()[axis] - content.Max()[axis];
        if (toFirst > toLast) way[axis] = engine::Clamp(way[axis], toLast, toFirst);
    }
    return way;
}

engine::SpringPanel* SpringTo(engine::ScrollView& scrollView, Vector3 position) {
    return engine::SpringPanel::Start(*scrollView.sceneObject, position, engine::ScrollView::springStrength);
}

bool CanLoadInto(const engine::TextureWidget* widget, std::string_view folder, std::string_view name) {
    if (IsMissing(widget)) engine::Log::Error(fmt::format("there is no widget for the texture {}/{}", folder, name));
    return !IsMissing(widget) && !name.empty();
}

// What another has put there may go at any time, so that doesn't count.
bool Shows(const engine::EngineObject* shown, const Ref<AssetUse>& own, std::string_view name) {
    return shown && own && own->asset == shown && shown->name == name;
}

template <class T>
void Show(Weak<T>& shown, Ref<AssetUse>& own, engine::EngineObject* loaded) {
    const auto use = MakeRef<AssetUse>(loaded);
    shown = dynamic_cast<T*>(loaded);
    own = shown ? use : nullptr;
}

}  // namespace

Vector3 UIUtil::GetScreenWorldPosition(Vector3 worldPos) {
    const Vector3 onViewport = Live(UIContainer::mainCamera()).ToViewport(worldPos);
    return Live(UIContainer::uiCamera.Get()).ViewportToWorld({onViewport.x, onViewport.y, 0});
}

Vector3 UIUtil::GetKitPosition(Vector3 worldPos) {
    return GetKitPositionWithUIWorldPos(GetScreenWorldPosition(worldPos));
}

Vector3 UIUtil::GetKitPositionOfSceneObject(const SceneObject& object) {
    return GetKitPosition(object.transform->Position());
}

Vector3 UIUtil::GetKitPosition(const Transform& transform) {
    return GetKitPositionWithUIWorldPos(transform.Position());
}

Vector3 UIUtil::GetKitPositionWithUIWorldPos(Vector3 worldPos) {
    return KitRoot().transform->ToLocal(worldPos);
}

Vector3 UIUtil::GetUIWorldPosWithKitPosition(Vector3 kitPos) {
    return KitRoot().transform->ToWorld(kitPos);
}

bool UIUtil::IsPositionAtScreenTop(Vector3 position) {
    return position.y > Live(UIContainer::uiCamera.Get()).transform->Position().y;
}

Vector3 UIUtil::ScreenPositionToLocalKit(Vector3 screenPos) {
    const Vector2 design = Vector2Int{KitRoot().manualWidth, KitRoot().manualHeight}.ToFloat();
    const Vector2 pixels = Vector2Int{screen.width, screen.height}.ToFloat();
    const float designAspect = design.x / design.y, aspect = pixels.x / pixels.y;
    const bool wider = aspect > designAspect || engine::Approximately(aspect, designAspect);
    const Vector2 fitted =
        wider ? Vector2{designAspect * pixels.y, pixels.y} : Vector2{pixels.x, pixels.x / designAspect};
    const Vector2 middle = MiddleOfUi();
    return {design.x / 2 + (screenPos.x - std::trunc(middle.x)) / fitted.x * design.x,
            design.y / 2 + (screenPos.y - std::trunc(middle.y)) / fitted.y * design.y, 0};
}

Vector3 UIUtil::ScreenPositionToLocalCenterPivotKit(Vector3 screenPos) {
    const Vector2 onScreen{engine::Clamp(screenPos.x, 0, float(screen.width)),
                           engine::Clamp(screenPos.y, 0, float(screen.height))};
    return ToVector3((onScreen - MiddleOfUi()) * UnitsPerPixel());
}

Vector3 UIUtil::LocalKitToScreenPosition(Vector3 kitScreenPos) {
    return ToVector3(kitScreenPos.XY() / UnitsPerPixel());
}

Vector3 UIUtil::GetRandomEndPos(Vector3 fixedEndPos, float range) {
    return fixedEndPos + Vector3{engine::Random::Float(-range / 2, range / 2), 0, 0};
}

Vector3 UIUtil::GetKitWidgetTopPosition(const Widget& widget, engine::Space relativeTo) {
    return EdgeMiddle(widget, 1, 2, relativeTo);
}

Vector3 UIUtil::GetKitWidgetBottomPosition(const Widget& widget, engine::Space relativeTo) {
    return EdgeMiddle(widget, 0, 3, relativeTo);
}

void UIUtil::SetPivot(Widget* widget, engine::Pivot pivot, bool keepChildPosition) {
    if (IsMissing(widget)) return;
    if (keepChildPosition && widget->transform->ChildCount() > 0) return widget->SetRawPivot(pivot);
    widget->SetPivot(pivot);
}

void UIUtil::IncreaseDepth(Widget& widget, int depth, bool recursively) {
    if (!recursively) return;
    for (Widget* each : widget.sceneObject->AllBelow<Widget>())
        each->depth = engine::Truncate(double(each->depth) + depth);
}

void UIUtil::MoveParentTo(Transform& parent, Vector3 position) {
    if (parent.ChildCount() == 0) return;
    std::vector<Vector3> places;
    for (const Transform* child : parent.Children()) places.push_back(child->Position());
    parent.SetPosition(position);
    for (int i = 0; i < parent.ChildCount(); ++i) parent.Child(i)->SetPosition(places[i]);
}

void UIUtil::SetUIParent(Component& component, Transform* parent) {
    component.transform->SetParent(parent, engine::Keep::WorldPose);
}

void UIUtil::ForceToggle(engine::Toggle& toggle, bool value) {
    if (toggle.GetValue() == value) return toggle.Notify();
    toggle.SetValue(value);
}

Ref<engine::Tween> UIUtil::DOColor(TextureWidget& widget, Colour to, float during) {
    return DOColor(widget, widget.colour, to, during);
}

Ref<engine::Tween> UIUtil::DOColor(SpriteWidget& widget, engine::Colour32 to, float during) {
    return DOColor(widget, widget.colour, ToColour(to), during);
}

Ref<engine::Tween> UIUtil::DOColor(Widget& widget, Colour from, Colour to, float during) {
    return BlendOn(widget, during, [=](Widget& it, float share) { it.colour = Lerp(from, to, share); });
}

Ref<engine::Tween> UIUtil::DOAlpha(Widget& widget, float to, float during) {
    return DOAlpha(widget, widget.alpha, to, during);
}

Ref<engine::Tween> UIUtil::DOAlpha(Widget& widget, float from, float to, float during) {
    return BlendOn(widget, during, [=](Widget& it, float share) { it.alpha = engine::Lerp(from, to, share); });
}

Ref<engine::Tween> UIUtil::DOWidth(Widget& widget, int to, float during) {
    return DOWidth(widget, widget.width, to, during);
}

Ref<engine::Tween> UIUtil::DOWidth(Widget& widget, int from, int to, float during) {
    return BlendOn(widget, during, [=](Widget& it, float share) {
        it.SetWidth(engine::Truncate(engine::Lerp(float(from), float(to), share)));
    });
}

void UIUtil::SpringInView(ScrollView& scrollView, Vector3 localPosition) {
    scrollView.Jump(localPosition);
    if (scrollView.restrictWithinPanel) scrollView.RestrictWithinBounds(/*instant=*/true);
}

void UIUtil::SpringInView(ScrollView& scrollView, const Transform& target) {
    const engine::Panel& panel = Live(scrollView.GetPanel());
    const Bounds bounds = engine::WidgetBounds(target, panel.transform);
    SpringTo(scrollView, panel.transform->LocalPosition() + panel.OffsetInto(bounds.Min().XY(), bounds.Max().XY()));
}

void UIUtil::SpringPosInView(ScrollView& scrollView, Vector3 pos) {
    SpringTo(scrollView, pos);
}

void UIUtil::SpringInView(ScrollView& scrollView, const Transform& target, engine::Pivot pivot, bool withinPanel,
                          std::function<void()> onFinished, bool animationMode) {
    const Bounds view = GetScrollViewBounds(scrollView);
    Bounds wanted = GetTargetBounds(*scrollView.transform, target);
    const Vector2 side = (engine::PivotFraction(pivot) - Vector2{0.5f, 0.5f}) * 2;
    if (scrollView.movement == engine::Movement::Horizontal) {
        wanted.centre.x += side.x * (view.extents.x - wanted.extents.x);
        wanted.extents.x = view.extents.x;
    } else if (scrollView.movement == engine::Movement::Vertical) {
        wanted.centre.y -= side.y * (view.extents.y - wanted.extents.y);
        wanted.extents.y = view.extents.y;
    }

    Vector3 way = ToVector3(ConstrainRect(wanted.Min().XY(), wanted.Max().XY(), view.Min().XY(), view.Max().XY()));
    if (withinPanel) way = KeptOnContent(scrollView, way);
    if (!animationMode) return scrollView.Jump(way);
    SpringTo(scrollView, scrollView.transform->LocalPosition() + way)->onFinished = std::move(onFinished);
}

Bounds UIUtil::GetTargetBounds(const Transform& relativeTo, const Transform& target) {
    const Bounds inWorld = engine::WidgetBounds(target, nullptr);
    return FlatBounds(relativeTo, inWorld.centre, inWorld.Min());
}

Bounds UIUtil::GetScrollViewBounds(const ScrollView& scrollView) {
    const auto corners = Live(scrollView.GetPanel()).WorldCorners();
    return FlatBounds(*scrollView.transform, (corners[0] + corners[2]) / 2, corners[0]);
}

void UIUtil::LoadTexture(TextureWidget* uiTexture, std::string_view folder, std::string_view texName) {
    if (!CanLoadInto(uiTexture, folder, texName)) return;
    Ref<AssetUse>& own = uiTexture->sceneObject->GetOrAdd<ShownAssets>()->texture;
    if (Shows(uiTexture->texture, own, texName)) return;
    const std::string path = fmt::format("UITexture/{}/{}", folder, texName);
    Show(uiTexture->texture, own, ResourceFacade::instance().LoadTexture2D(path));
}

void UIUtil::UnloadTexture(TextureWidget* uiTexture) {
    if (IsMissing(uiTexture)) return;
    uiTexture->texture = nullptr;
    if (auto* kept = uiTexture->sceneObject->Get<ShownAssets>()) kept->texture = nullptr;
}

void UIUtil::LoadETC1Info(TextureWidget* uiTexture, std::string_view folder, std::string_view textureName) {
    if (!CanLoadInto(uiTexture, folder, textureName)) return;
    if (!uiTexture->splitAlpha && uiTexture->MainTexture()) return;
    Ref<AssetUse>& own = uiTexture->sceneObject->GetOrAdd<ShownAssets>()->splitAlpha;
    if (Shows(uiTexture->splitAlpha, own, textureName)) return;
    const std::string path = fmt::format("Serialized/{}/{}", folder, textureName);
    Show(uiTexture->splitAlpha, own, ResourceFacade::instance().LoadObject(path, ResourceType::Other));
}

void UIUtil::UnloadETC1Info(TextureWidget& uiTexture) {
    uiTexture.splitAlpha = nullptr;
    if (auto* kept = uiTexture.sceneObject->Get<ShownAssets>()) kept->splitAlpha = nullptr;
}

std::string UIUtil::GetCoordinateString(int x, int y) {
    return fmt::format("X:{}   Y:{}", x, y);
}

std::string UIUtil::GetCommaCoordinateString(int x, int y) {
    return fmt::format("{},{}", x, y);
}

std::string UIUtil::GetSpaceCoordinateString(int x, int y) {
    return fmt::format("X {}  Y {}", x, y);
}

std::string UIUtil::GetSpaceCoordinateString(int blockIndex, int x, int y) {
    return fmt::format("# {} {}", blockIndex, GetSpaceCoordinateString(x, y));
}

std::string UIUtil::KitLabelWithColor(std::string_view str, std::string_view color) {
    return fmt::format("[{}]{}[-]", color, str);
}

}  // namespace game
