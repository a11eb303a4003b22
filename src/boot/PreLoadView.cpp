#include "boot/PreLoadView.h"

#include "config/Language.h"
#include "engine/assets/Assets.h"
#include "engine/device/Application.h"
#include "foundation/log/OutputLogger.h"
#include "ui/root/UIManager.h"
#include "ui/util/Parts.h"

namespace game {

void PreLoadView::Init() {
    _loadingComponent = UIManager::instance() ? UIManager::instance()->loadingComponent() : nullptr;
    if (!_loadingComponent) return;
    SetPartText(_loadingComponent->restartLabel, "");
    if (BgTexture() && !BgTexture()->texture && !_loadingComponent->bgPath.empty()) {
        BgTexture()->texture = engine::Assets::Load<engine::Texture>(_loadingComponent->bgPath);
    }
    _loadingComponent->ClearProgress(0);
    _loadingComponent->SetActive(true);
    _loadingComponent->StartUpdateInfoLabel();
    _loadingComponent->keFuCallback = [] { OutputLogger::Log("The player asks for customer support"); };
}

void PreLoadView::UnLoad() {
    engine::Application::eagerFrames = false;
    if (_loadingComponent) _loadingComponent->SetActive(false);
    if (BgTexture()) engine::Assets::Unload(std::exchange(BgTexture()->texture, nullptr));
}

void PreLoadView::SetProgressPercent(float value) {
    if (_loadingComponent) _loadingComponent->SetCurrentProgress(value);
}

void PreLoadView::TweenProgressTo(float value) {
    if (_loadingComponent) _loadingComponent->TweenProgressTo(value);
}

void PreLoadView::SetProgressText(std::string text) {
    if (_loadingComponent) _loadingComponent->setProgressText(std::move(text));
}

void PreLoadView::SetProgressTip(std::string key) {
    if (_loadingComponent) _loadingComponent->progressLabelKey = std::move(key);
}

void PreLoadView::SetProgressTipOr(std::string_view key, std::string_view text) {
    SetProgressText(Language::HasContent(key) ? Language::GetContent(key) : std::string(text));
}

void PreLoadView::SetTip(std::string text, std::function<void()> action, bool hide) {
    if (_loadingComponent) _loadingComponent->SetTip(text, std::move(action), hide);
}

void PreLoadView::CloseTip(std::string_view text) {
    if (_loadingComponent) _loadingComponent->CloseTip(text);
}

engine::Font* PreLoadView::GetAmbigiousFont() {
    return _loadingComponent && _loadingComponent->restartLabel ? _loadingComponent->restartLabel->font : nullptr;
}

engine::TextureWidget* PreLoadView::BgTexture() {
    return _loadingComponent ? _loadingComponent->bgTex : nullptr;
}

bool PreLoadView::IsShown() {
    return _loadingComponent && _loadingComponent->ActiveAndEnabled();
}

float PreLoadView::Progress() {
    return _loadingComponent ? _loadingComponent->CurrentProgress() : 0;
}

std::string PreLoadView::ProgressText() {
    return _loadingComponent ? _loadingComponent->ProgressText() : "";
}

std::optional<std::string> PreLoadView::Tip() {
    const engine::Label* label = _loadingComponent ? _loadingComponent->tipContentLabel : nullptr;
    return label && label->ActiveAndEnabled() ? std::optional(label->Text()) : std::nullopt;
}

void PreLoadView::PressOk() {
    if (Tip()) _loadingComponent->PressOk();
}

}  // namespace game
