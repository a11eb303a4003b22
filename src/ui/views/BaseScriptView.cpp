/*
 * Ties a view to an object and its skin, which points back through bindData. Binding again
 * replaces both; the skin may be absent.
 */
#include "ui/views/BaseScriptView.h"

#include "foundation/scene/Live.h"

namespace game {

void BaseScriptView::SetObjectAndViewSkin(SceneObject& viewObj) {
    _sceneObject = &viewObj;
    _viewSkin = viewObj.Get<ScriptViewSkin>();
    if (_viewSkin) _viewSkin->bindData = this;
}

void BaseScriptView::Dispose() {
    _sceneObject = nullptr;
    _viewSkin = nullptr;
}

std::string BaseScriptView::id() const {
    return Live(sceneObject()).name;
}

}  // namespace game
