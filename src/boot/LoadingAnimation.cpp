#include "boot/LoadingAnimation.h"

#include "config/Language.h"
#include "config/tables/settings/Settings.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "platform/sdk/SDKManager.h"
#include "puzzle/flow/story/SmallPuzzleStoryControl.h"
#include "ui/util/Parts.h"

#include <fmt/format.h>

namespace game {
namespace {

constexpr std::string_view prefaceTemplate = "Timeline/PrefaceAnimationPanel";
constexpr float secondsAfterDialogue = 2.5f;

}  // namespace

using Game::Preloader::Skin::LoadingPanelAnimation;

void LoadingPanelAnimation::OnCreated() {
    ShowPart(dialogueText, false);
}

void LoadingPanelAnimation::OnEnabled() {
    if (panelBtn) engine::WidgetListener::Get(panelBtn)->onClick.Add(this, &LoadingPanelAnimation::OnPanelClick);
}

void LoadingPanelAnimation::OnDisabled() {
    auto* listener = panelBtn ? panelBtn->Get<engine::WidgetListener>() : nullptr;
    if (listener) listener->onClick.Remove(this, &LoadingPanelAnimation::OnPanelClick);
    _isReady = false;
}

void LoadingPanelAnimation::OnLoginFinishAndPlayGuide() {
    playableDirector->Play();
    _isReady = true;
}

void LoadingPanelAnimation::StopAnim() {
    if (playableDirector) playableDirector->Stop();
}

void LoadingPanelAnimation::OnStartDialogueEvent() {
    ShowPart(dialogueText, true);
    playableDirector->Pause();
    ShowNextDialogue();
}

// A click before the time line has paused would use up a dialogue that nobody sees.
void LoadingPanelAnimation::OnPanelClick(SceneObject*) {
    if (!_isReady || playableDirector->IsPlaying()) return;
    if (index <= num) return ShowNextDialogue();

    ShowPart(dialogueText, false);
    _isReady = false;
    playableDirector->Resume();
    engine::Timer::Schedule(*_openNext, secondsAfterDialogue, [self = Weak(this)] {
        if (self) self->OnOpenNext();
    });
}

void LoadingPanelAnimation::ShowNextDialogue() {
    SetPartText(dialogueText, Language::GetContent(fmt::format("loading_dec_{}", index)));
    for (int i = 0; i < std::ssize(bubble); ++i) ShowPart(bubble[i], i + 1 == index);
    if (index == 1) SDKManager::ReportFunnel("1010101", "guide");
    if (index == num) SDKManager::ReportFunnel("1010201", "guide");
    if (index < std::numeric_limits<int>::max()) ++index;
}

void LoadingPanelAnimation::OnInitMap() {
    HotFixUtilHelper::Tell("LoginState::OnGuideAnimFinish");
}

void LoadingPanelAnimation::OnOpenNext() {
    OnInitMap();
    SmallPuzzleStoryControl::Instance().OpenPuzzleMiniView(
        Settings::Current().match3GuileLevelList.value_or(std::vector<int>()),
        [self = Weak(this)] { ShowPart(self, false); },
        [] { HotFixUtilHelper::Tell("TutorialUtil::CheckNewPlayerAndStartTutorial"); });
}

void LoadingAnimation::Load() {
    if (!loadingPanelAnimation) {
        const auto* source = engine::Assets::Load<SceneObject>(prefaceTemplate);
        if (!source || !source->Get<LoadingPanelAnimation>()) {
            return engine::Log::Error(fmt::format("the template \"{}\" is missing or damaged", prefaceTemplate));
        }
        SceneObject* panel = engine::World::Copy(*source);
        engine::World::KeepAcrossScenes(*panel);
        loadingPanelAnimation = panel->Get<LoadingPanelAnimation>();
    }
    ShowPart(loadingPanelAnimation, true);
}

void LoadingAnimation::UnLoad() {
    if (const auto panel = std::exchange(loadingPanelAnimation, nullptr)) engine::World::Destroy(panel->sceneObject);
}

void LoadingAnimation::Stop() {
    if (loadingPanelAnimation) loadingPanelAnimation->StopAnim();
}

}  // namespace game
