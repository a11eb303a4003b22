#include "chat/views/window/ChatFrame.h"

#include "chat/logic/ChatViews.h"
#include "chat/logic/MsgDef.h"
#include "chat/views/window/ChatNewPanel.h"
#include "engine/tween/Tween.h"

namespace game {

void ChatFrame::OnCreated() {
    instance = this;
    ChatViews::Instance().isWindowOpen = [] { return instance && instance->isOpen; };
    ChatViews::Instance().openWindow = [](const std::vector<Value>& parameters) {
        if (instance) instance->OpenUI(parameters);
    };
    engine::Dispatcher::Add(MsgDef::MSG_OPENUI, this, &ChatFrame::OtherUIOpen);
    chatPanel->transform->SetLocalPosition({});
}

void ChatFrame::OpenUI(const std::vector<Value>& pars) {
    if (isOpening || isOpen) return;
    chatPanel->sceneObject->SetActive(true);  // its lists measure their rows
    chatPanel->Show(pars);
    isOpening = true;
    Fade(0, 1, &ChatFrame::OnOpenUI);
}

void ChatFrame::CloseUI() {
    if (isClosing || isClose) return;
    chatPanel->Hide();
    isClosing = true;
    Fade(1, 0, &ChatFrame::OnCloseUI);
}

void ChatFrame::Fade(float from, float to, void (ChatFrame::*end)()) {
    chatPanel->transform->SetLocalPosition({});
    if (fadeTime < 0) return;
    const auto setAlpha = [self = Weak(this)](float alpha) { self->chatPanel->panel->alpha = alpha; };
    setAlpha(from);
    engine::Tween::FromTo(from, to, fadeTime, setAlpha)->Unscaled()->Target(this)->OnComplete([self = Weak(this), end] {
        ((*self).*end)();
    });
}

void ChatFrame::OnOpenUI() {
    chatPanel->sceneObject->SetActive(true);
    isOpening = isClose = false;
    isOpen = true;
}

void ChatFrame::OnCloseUI() {
    isClosing = isOpen = false;
    isClose = true;
    chatPanel->sceneObject->SetActive(false);
}

void ChatFrame::OtherUIOpen(const engine::Message&) {
    if (isOpen) CloseUI();
}

}  // namespace game
