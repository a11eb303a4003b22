#include "ui/root/LoadingComponent.h"

#include "config/Language.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/events/CallIfSet.h"
#include "ui/util/Parts.h"

#include <fmt/format.h>

namespace game {
namespace {

constexpr float percentPerSecond = 15;
constexpr int loadingTips = 10;
constexpr float secondsPerTip = 8;

}  // namespace

void LoadingComponent::OnCreated() {
    const auto listen = [this](const engine::Widget* button, void (LoadingComponent::*handler)(SceneObject*)) {
        if (button) engine::WidgetListener::Get(button->sceneObject)->onClick.Add(this, handler);
    };
    listen(tipOkButton, &LoadingComponent::OnOkClick);
    listen(tipGMButton, &LoadingComponent::OnSupportClick);
    listen(keFuIcon, &LoadingComponent::OnSupportClick);
    ShowPart(tipPanel, false);
    StartUpdateInfoLabel();
}

void LoadingComponent::OnFrame() {
    // The first texts are English: the SDK tells the language only later.
    if (_infoEdition != Language::Edition() && Language::HasContent(_infoKey)) ShowInfo();
    if (progressLabelKey.empty() || !Language::HasContent(progressLabelKey)) return;
    setProgressText(Language::GetContent(std::exchange(progressLabelKey, {})));
}

void LoadingComponent::SetActive(bool shown) {
    ShowPart(this, shown);
    ShowPart(restartLabel, shown);
    ShowPart(bgTex, shown);
}

void LoadingComponent::StartUpdateInfoLabel() {
    if (!ActiveAndEnabled()) return;
    _rotation.Stop();
    if (infoLabel) _rotation = StartRoutine(RotateTips());
}

engine::Routine LoadingComponent::RotateTips() {
    while (true) {
        const std::string key = fmt::format("LoadingTips_{}", infoIndex);
        if (Language::HasContent(key)) {
            _infoKey = key;
            ShowInfo();
            infoIndex = infoIndex >= loadingTips ? 1 : infoIndex + 1;
            co_await engine::Seconds(secondsPerTip);
        } else {
            co_await engine::NextFrame();
        }
    }
}

void LoadingComponent::ShowInfo() {
    SetPartText(infoLabel, Language::GetContent(_infoKey));
    _infoEdition = Language::Edition();
}

void LoadingComponent::SetCurrentProgress(float value) {
    const float before = std::exchange(_currentProgress, value);
    if (progressBar) progressBar->SetValue(value);
    if (percentLabel && engine::Truncate(value * 1000) != engine::Truncate(before * 1000)) {
        SetPercentText(fmt::format("{:04.1f}%", value * 100));
    }
}

void LoadingComponent::TweenProgressTo(float value) {
    const float seconds = (value - _currentProgress) * 100 / percentPerSecond;
    if (_progressTween && _progressTween->IsAlive()) {
        return _progressTween->ChangeValues(_currentProgress, value, seconds)->Play();
    }
    const auto set = [self = Weak(this)](float progress) { self->SetCurrentProgress(progress); };
    _progressTween = engine::Tween::FromTo<float>(_currentProgress, value, seconds, set)->Target(this)->Reusable();
}

void LoadingComponent::ClearProgress(float value) {
    Kill(_progressTween);
    SetCurrentProgress(value);
}

void LoadingComponent::ResetProgress() {
    ClearProgress(0);
    SetPercentText("00.0%");
}

void LoadingComponent::setProgressText(std::string text) {
    progressLabelKey.clear();  // it was said before
    _progressText = std::move(text);
    SetPartText(progressLabel, _progressText);
    ShowFullText();
}

void LoadingComponent::SetPercentText(std::string text) {
    _percentText = std::move(text);
    SetPartText(percentLabel, _percentText);
    ShowFullText();
}

void LoadingComponent::ShowFullText() const {
    if (fullLabel) fullLabel->SetText(_progressText + " " + _percentText);
}

void LoadingComponent::SetTip(std::string_view text, std::function<void()> action, bool hide) {
    if (!tipPanel) return;
    ShowPart(tipPanel, true);
    SetPartText(tipContentLabel, text);
    _tip = text;
    _tipAction = std::move(action);
    _okHidesTip = hide;
}

void LoadingComponent::CloseTip(std::string_view text) {
    if (_tip != text) return;
    ShowPart(tipPanel, false);
    _tipAction = nullptr;
}

void LoadingComponent::PressOk() {
    if (_okHidesTip) ShowPart(tipPanel, false);  // first, since the action may show the next
    CallIfSet(_tipAction);
}

void LoadingComponent::OnSupportClick(SceneObject*) {
    CallIfSet(keFuCallback);
}

}  // namespace game
