#pragma once

#include "engine/time/Timer.h"
#include "engine/timeline/Director.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"

namespace game {
namespace Game::Preloader::Skin {

// The preface: a time line that pauses for a dialogue, which the player taps through, and then leads into the first
// puzzle levels. A second pass needs a new panel.
class LoadingPanelAnimation : public Component {
public:
    void OnLoginFinishAndPlayGuide();  // the scripts start it
    void StopAnim();

    // For the time line's marks.
    void OnStartDialogueEvent();
    void OnInitMap();
    void OnFinishedEvent() {}

    Weak<engine::Director> playableDirector;
    Weak<engine::Label> dialogueText;
    Weak<SceneObject> panelBtn;
    std::vector<Weak<engine::SpriteWidget>> bubble;  // one for each dialogue
    int index = 1;                                   // of the next dialogue
    int num = 2;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void OnPanelClick(SceneObject*);
    void ShowNextDialogue();
    void OnOpenNext();

    bool _isReady = false;  // for a click
    const Ref<engine::TimerHandle> _openNext = MakeRef<engine::TimerHandle>();

    BOOST_DESCRIBE_CLASS(LoadingPanelAnimation, (Component),
                         (OnLoginFinishAndPlayGuide, StopAnim, OnStartDialogueEvent, OnInitMap, OnFinishedEvent,
                          playableDirector, dialogueText, panelBtn, bubble, index, num),
                         (), ())
};

}  // namespace Game::Preloader::Skin

// Holds the preface panel, which stands behind the loading screen. Main thread only.
class LoadingAnimation {
public:
    // Makes it unless it is there, and activates it. Without its template that is a logged error.
    static void Load();
    static void UnLoad();
    static void Stop();  // its time line

    // Scripts call them; they have no effect.
    static void OverAllLoadingShow() {}
    static void SetState(int) {}

    static inline Weak<Game::Preloader::Skin::LoadingPanelAnimation> loadingPanelAnimation;

    BOOST_DESCRIBE_CLASS(LoadingAnimation, (),
                         (Load, UnLoad, Stop, OverAllLoadingShow, SetState, loadingPanelAnimation), (), ())
};

}  // namespace game
