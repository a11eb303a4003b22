#include "boot/PreLoadView.h"

#include "collections/Singleton.h"
#include "config/Language.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "engine/timeline/Director.h"
#include "engine/tween/Tween.h"
#include "foundation/Engine.h"

namespace game {
namespace {

constexpr float progressPerSecond = 0.15f;
constexpr std::string_view prefaceTemplate = "Timeline/PrefaceAnimationPanel";

struct TipPanel {
    std::string text;
    std::function<void()> action;
    bool hide;
};

struct Loading : Singleton<Loading> {
    bool shown = false;
    float progress = 0;
    Ref<engine::Tween> tween;
    std::string text;
    std::string pendingKey;
    std::optional<TipPanel> tip;
    Weak<SceneObject> preface;
};

Loading& State() {
    return Loading::Instance();
}

void StopTween() {
    if (const auto tween = std::exchange(State().tween, nullptr)) tween->Kill();
}

void ResolveKey() {
    Loading& state = State();
    if (state.pendingKey.empty() || !Language::HasContent(state.pendingKey)) return;
    state.text = Language::GetContent(std::exchange(state.pendingKey, {}));
}

}  // namespace

void PreLoadView::Init() {
    StopTween();
    State().progress = 0;
    State().shown = true;
}

void PreLoadView::UnLoad() {
    State().shown = false;
}

void PreLoadView::SetProgressPercent(float value) {
    State().progress = value;
}

void PreLoadView::TweenProgressTo(float value) {
    StopTween();
    State().tween =
        engine::Tween::FromTo<float>(Progress(), value, (value - Progress()) / progressPerSecond, SetProgressPercent);
}

void PreLoadView::SetProgressText(std::string text) {
    ResolveKey();  // or an earlier key would replace this text later
    State().text = std::move(text);
}

void PreLoadView::SetProgressTip(std::string key) {
    State().pendingKey = std::move(key);
}

void PreLoadView::SetTip(std::string text, std::function<void()> action, bool hide) {
    State().tip = TipPanel{std::move(text), std::move(action), hide};
}

bool PreLoadView::IsShown() {
    return State().shown;
}

float PreLoadView::Progress() {
    return State().progress;
}

std::string PreLoadView::ProgressText() {
    ResolveKey();
    return State().text;
}

std::optional<std::string> PreLoadView::Tip() {
    return State().tip ? std::optional(State().tip->text) : std::nullopt;
}

void PreLoadView::PressOk() {
    if (!State().tip) return;
    const TipPanel tip = *State().tip;
    if (tip.hide) State().tip.reset();  // first, since the action may show the next
    if (tip.action) tip.action();
}

void LoadingAnimation::Load() {
    Weak<SceneObject>& preface = State().preface;
    if (!preface) {
        const auto* source = engine::Assets::Load<SceneObject>(prefaceTemplate);
        if (!source)
            return engine::Log::Error(fmt::format("the template \"{}\" is missing or damaged", prefaceTemplate));
        preface = engine::World::Copy(*source);
        engine::World::KeepAcrossScenes(*preface);
    }
    preface->SetActive(true);
}

void LoadingAnimation::UnLoad() {
    engine::World::Destroy(std::exchange(State().preface, nullptr));
}

void LoadingAnimation::Stop() {
    const SceneObject* preface = State().preface;
    if (auto* director = preface ? preface->FirstBelow<engine::Director>(true) : nullptr) director->Stop();
}

}  // namespace game
