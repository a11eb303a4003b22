#include "ui/widgets/buttons/SmallControls.h"

#include "engine/input/Collider.h"
#include "engine/time/Clock.h"
#include "engine/widgets/WidgetListener.h"
#include "ui/util/Parts.h"

namespace game {

void ButtonScale::OnStarted() {
    if (_scale) return;
    if (!tweenTarget) tweenTarget = transform;
    _scale.emplace(*tweenTarget);

    const auto takeOver = [this](Event<SceneObject*>& event, void (ButtonScale::*handler)(SceneObject*)) {
        event.Clear();
        event.Add(this, handler);
    };
    engine::WidgetListener& listener = *engine::WidgetListener::Get(sceneObject);
    takeOver(listener.onDown, &ButtonScale::OnDown);
    takeOver(listener.onUp, &ButtonScale::OnUp);
    takeOver(listener.onEnter, &ButtonScale::onEnter);
    takeOver(listener.onExit, &ButtonScale::OnUp);
}

void ButtonScale::OnUp(SceneObject* object) {
    if (object) ScaleBy(Vector3::One());
}

void ButtonScale::ScaleBy(Vector3 factor) {
    if (!Enabled()) return;
    OnStarted();
    if (IsScale) _scale->TweenTo(factor, duration);
}

void ButtonScale::Relax() {
    if (_scale && IsScale) _scale->TweenTo(Vector3::One(), duration);
}

void UIButtonClick::OnCreated() {
    engine::MakeTouchable(*sceneObject);
    sceneObject->GetOrAdd<engine::BoxCollider>();
    if (auto* widget = sceneObject->Get<engine::Widget>()) widget->ResizeCollider();
}

void UIButtonClick::OnClick() {
    constexpr double guardSeconds = 0.26;
    if (engine::Clock::Now() < clickTime) return;
    clickTime = engine::Clock::Now() + guardSeconds;
    engine::NotifyAs(*this, onClick, calls);
}

void CheckBox::set_selected(bool value) {
    if (std::exchange(_selected, value) != value) ShowPart(fg.Get(), value);
}

}  // namespace game
