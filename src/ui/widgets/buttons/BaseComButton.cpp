#include "ui/widgets/buttons/BaseComButton.h"

#include "engine/widgets/Widget.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/events/CallIfSet.h"

namespace game {

BaseComButton::BaseComButton(SceneObject& viewObj) : _sceneObject(&viewObj) {
    _viewSkin = viewObj.Get<ScriptViewSkin>();
    engine::MakeTouchable(viewObj);
    auto& click = engine::WidgetListener::Get(&viewObj)->onClick;
    click.Clear();
    click.Add([self = Ref<BaseComButton>(this)](SceneObject* clicked) { CallIfSet(self->onClick, clicked); }).Keep();
}

void BaseComButton::Dispose() {
    const Ref<BaseComButton> self(this);
    if (_sceneObject) engine::WidgetListener::Get(_sceneObject)->onClick.Clear();
    _sceneObject = nullptr;
    _viewSkin = nullptr;
    onClick = nullptr;  // the script that gave it may hold this in turn
}

}  // namespace game
