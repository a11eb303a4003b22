/*
 * Passes touches from a row's skin to its list and then to the row's own hooks, and measures the
 * row for layout. The factory below makes such rows: it creates the renderer, copies the template,
 * binds the two, and later takes them apart in the opposite order.
 */
#include "ui/views/BaseScriptItemRendererView.h"

#include "engine/scene/World.h"
#include "engine/widgets/Widget.h"
#include "foundation/scene/Live.h"

namespace game {

void BaseScriptItemRendererView::Replace(SceneObject& viewObj) {
    BaseScriptView::Replace(viewObj);
    if (!_viewSkin) return;

    const auto bound = [this](auto handler) {
        // The skin keeps these callbacks, so they hold the view weakly; Lock then keeps it alive
        // until the handler returns, even if the list lets go of it meanwhile.
        return [self = Weak(this), handler](SceneObject* /*sender*/, auto... arguments) {
            if (const auto view = self.Lock()) (view.Get()->*handler)(arguments...);
        };
    };
    _viewSkin->onClick = bound(&BaseScriptItemRendererView::HandleClick);
    _viewSkin->onPress = bound(&BaseScriptItemRendererView::HandlePress);
    _viewSkin->onScroll = bound(&BaseScriptItemRendererView::HandleScroll);
    _viewSkin->onDragStart = bound(&BaseScriptItemRendererView::HandleDragStart);
    _viewSkin->onDrag = bound(&BaseScriptItemRendererView::HandleDrag);
    _viewSkin->onDragEnd = bound(&BaseScriptItemRendererView::HandleDragEnd);
}

Vector3 BaseScriptItemRendererView::center() {
    const SceneObject& object = Live(sceneObject());
    // An empty optional means not yet looked for, while a null inside it means none was found, so
    // an object without a widget is searched only once.
    if (!_widget) _widget = object.Get<engine::Widget>();
    if (!*_widget) return object.transform->Position();
    const auto corners = (*_widget)->WorldCorners();
    return (corners[0] + corners[2]) / 2;
}

Vector2 BaseScriptItemRendererView::size() {
    if (!_size) {
        const Transform& transform = *Live(sceneObject()).transform;
        // The bounds are taken relative to the object itself, so its own scale is applied here:
        // 100 wide at a scale of 0.5 gives 50. Scales of its parents don't count.
        _size = Scale(engine::WidgetBounds(transform, &transform).Size(), transform.LocalScale()).XY();
    }
    return *_size;
}

void BaseScriptItemRendererView::Report(std::string_view eventName, Value param) {
    // The strong reference keeps the host alive while it handles the event.
    const Ref<IItemRendererHost> list = host();
    if (list && sceneObject() && sceneObject()->ActiveInHierarchy()) list->OnItemEventRaised(this, eventName, param);
}

void BaseScriptItemRendererView::HandlePress(bool pressed) {
    Report(ItemRendererEventNames::PRESS, pressed);
    DoPress(pressed);
}

void BaseScriptItemRendererView::HandleDragStart() {
    Report(ItemRendererEventNames::DRAGSTART, sceneObject());
    // The object is asked for again because the host may have disposed of the view during the
    // report; the hook then gets null.
    DoDragStart(sceneObject());
}

void BaseScriptItemRendererView::HandleDrag(Vector2 delta) {
    Report(ItemRendererEventNames::DRAG, delta);
    DoDrag(delta);
}

void BaseScriptItemRendererView::HandleDragEnd() {
    Report(ItemRendererEventNames::DRAGEND, sceneObject());
    DoDragEnd(sceneObject());
}

void BaseScriptItemRendererView::HandleScroll(float delta) {
    Report(ItemRendererEventNames::SCROLL, delta);
    DoScroll(delta);
}

void BaseScriptItemRendererView::HandleClick() {
    // A disabled skin only silences the report; DoClick runs either way.
    if (_viewSkin && _viewSkin->Enabled()) Report(ItemRendererEventNames::CLICK, {});
    DoClick();
}

Ref<MainGenericItemRendererFactory> MainGenericItemRendererFactory::Make(std::string rendererClass) {
    return MakeRef<MainGenericItemRendererFactory>(
        [type = engine::TypeArgument(rendererClass)] { return type.Make(); });
}

Ref<IItemRenderer> MainGenericItemRendererFactory::CreateItem(SceneObject* itemTemplate) {
    const SceneObject& source = Live(itemTemplate);
    const Ref<Object> made = _makeRenderer();
    const auto view = RefCast<BaseScriptView>(made);
    const auto renderer = RefCast<IItemRenderer>(made);
    // Checked before the template is copied, so a wrong class leaves no stray copy in the scene.
    if (!view || !renderer) throw std::invalid_argument("a renderer must be a BaseScriptView and an IItemRenderer");

    // Held weakly because activation may destroy it. It is activated before Replace, so code that
    // runs on activation doesn't find this view bound yet.
    const Weak copy = engine::World::Copy(source);
    if (copy) copy->SetActive(true);
    if (!copy) return nullptr;  // one of its components has destroyed it
    view->Replace(*copy);
    return renderer;
}

void MainGenericItemRendererFactory::DestroyItem(IItemRenderer* renderer) {
    if (!renderer) return;
    // Taken before Dispose, which makes the view forget its object.
    const Weak object = renderer->viewObject();
    renderer->Dispose();
    engine::World::Destroy(object);
}

}  // namespace game
