/*
 * Does the work that bars share: one reused context per factory, fading for skins, and the parent
 * and camera level for components. A skin lists its widgets with Fade in its constructor, after
 * which Appear and Disappear run a single tween that writes through AlphaSetter to those that
 * still exist. Dispose stops the tween and forgets the list.
 */
#include "map/entities/bars/NodeBar.h"

#include "map/framework/camera/CameraManager.h"
#include "ui/root/HUDRoot.h"

namespace game {
namespace {

constexpr float BarFadeInSeconds = 0.5f, BarFadeOutSeconds = 0.3f;

Transform* TransformOfContainer(const SceneObject* container) {
    return container ? container->transform.Get() : nullptr;
}

}  // namespace

// The same object comes back each time until Clear, so a later call overwrites what an earlier
// caller may still hold.
Ref<UIComponentContext> BarFactory::GetContext(const Value& data) {
    if (!_context) _context = UIComponentContext::Allcocate();
    MapDisplayData* display = data.If<MapDisplayData>();
    _context->viewPath = _viewPath;
    _context->targetName = _targetName;
    _context->offset = _offset;
    _context->inCity = false;
    _context->viewData = display ? display->context() : Value();
    Adjust(*_context, display);
    return _context;
}

void BarFactory::Clear() {
    UIComponentContext::Recycle(std::exchange(_context, nullptr).Get());
}

void BarSkin::Fade(std::initializer_list<engine::Widget*> widgets) {
    _fading.assign(widgets.begin(), widgets.end());
    AlphaSetter(1);
}

void BarSkin::Appear(float alpha) {
    const bool before = std::exchange(_appeared, true);
    if (before && alpha == _goal) return;
    // A new appearance starts from 0, even halfway through a fade-out; a change of goal while
    // shown goes on from the present alpha.
    if (!before) AlphaSetter(0);
    FadeTo(alpha, BarFadeInSeconds);
}

void BarSkin::Disappear() {
    if (std::exchange(_appeared, false)) FadeTo(0, BarFadeOutSeconds);
}

void BarSkin::FadeTo(float alpha, float seconds) {
    StopFading();
    _goal = alpha;
    // Held weakly, so that a running tween doesn't keep the skin alive.
    _tween = engine::Tween::FromTo<float>(_alpha, alpha, seconds, [self = Weak(this)](float now) {
        if (self) self->AlphaSetter(now);
    });
}

void BarSkin::StopFading() {
    Kill(_tween);
}

void BarSkin::AlphaSetter(float alpha) {
    _alpha = alpha;
    for (engine::Widget* widget : _fading) {
        if (widget) widget->alpha = alpha;
    }
}

void BarSkin::Dispose() {
    StopFading();
    _fading.clear();  // they are the next user's
    BaseScriptView::Dispose();
}

void MapBar::SetScale(int) {
    if (viewObject) viewObject->transform->SetLocalScale(Vector3::One());
}

Transform* MapBar::GetViewParent() {
    return _context && _context->inCity ? TransformOfContainer(HUDRoot::mainCityUIScaleRoot) : MapContainer();
}

Transform* MapBar::MapContainer() {
    return TransformOfContainer(HUDRoot::mapUIScaleRoot);
}

int MapBar::CameraLevel() {
    return CameraManager::instance().GetCurrentLod();
}

}  // namespace game
