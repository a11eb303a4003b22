#include "ui/lists/popups/AbstractPopupView.h"

#include "foundation/scene/Live.h"
#include "resources/ResourceFacade.h"
#include "ui/widgets/buttons/LabelSpriteComponent.h"

namespace game {

AbstractPopupView::AbstractPopupView(SceneObject& viewObj)
    : _sceneObject(&viewObj), _popupId(++_popupIdCounter), _popupName(viewObj.name) {
    _viewSkin = viewObj.Get<ScriptViewSkin>();
}

engine::Panel* AbstractPopupView::mainPanel() const {
    return _sceneObject ? _sceneObject->Get<engine::Panel>() : nullptr;
}

std::vector<engine::Panel*> AbstractPopupView::panels() const {
    if (_panels.empty() && _sceneObject) {
        for (engine::Panel* panel : _sceneObject->AllBelow<engine::Panel>(true)) _panels.emplace_back(panel);
    }
    std::vector<engine::Panel*> living;
    for (engine::Panel* panel : _panels) {
        if (panel) living.push_back(panel);
    }
    return living;
}

void AbstractPopupView::Dispose() {
    const Ref<IPopupView> self = this;
    ResourceFacade::Destroy(std::exchange(_sceneObject, nullptr));
    _viewSkin = nullptr;
    _onMaskClick = nullptr;  // a script's holds this in turn
}

void AbstractPopupView::Announce(const Event<>& event, void (AbstractPopupView::*hook)()) {
    const Ref<IPopupView> self = this;
    event.Raise();
    (this->*hook)();
}

BaseGamePopupView::BaseGamePopupView(SceneObject& viewObj, std::string_view returnBtnClickAudioId)
    : AbstractPopupView(viewObj), returnBtn(Part<SceneObject>("returnBtn", -1)) {
    if (auto* button = returnBtn ? returnBtn->Get<ScaledLabelSpriteComponent>() : nullptr) {
        button->clickAudioId = returnBtnClickAudioId.empty() ? std::string_view(returnAudio) : returnBtnClickAudioId;
    }
}

BasePopupAnimation* BaseGamePopupView::popupAnimation() {
    if (!_popupAnimation) {
        _popupAnimation =
            ShrinkPopupAnimation::Make(ShrinkPopupAnimation::DEFAULT_DURATION, PopupAnimationType::OpenOnly);
    }
    return _popupAnimation.Get();
}

std::string BaseGamePopupView::id() const {
    return Live(sceneObject()).name;
}

}  // namespace game
