#pragma once

#include "engine/animation/AnimationClip.h"
#include "foundation/components/ZBehaviourBase.h"
#include "puzzle/events/AudioEvents.h"

namespace game {

class ZUIManager;

BOOST_DEFINE_ENUM_CLASS(UIResolutionType, DEFAULT, SQUARE)

// Marks the canvas button that the back key presses.
class ZBackButton : public Component {
public:
    bool IsValid() const;

    bool onlyWhenVisible = false;

    BOOST_DESCRIBE_CLASS(ZBackButton, (Component), (IsValid, onlyWhenVisible), (), ())
};

// A dialog of the puzzle's stack, at the root of the template "Match/Dialogs/<name>". It opens and closes with a clip
// and a sound. What follows a clip waits on the manager, so it also comes for a dialog that is covered meanwhile.
//
// Any callback may be empty. A float result is the length of the clip, and without one the callback has run already.
class ZGameDialogBase : public ZComponentBase {
public:
    using Action = std::function<void()>;

    // Called by the stack.
    virtual float OnPush(Action callback);
    virtual float OnPop(Action callback);
    virtual void OnLoseTop() {}
    virtual void OnBecomeTop(bool /*fromPush*/) { TryShowBanner(); }
    virtual void OnBackKey();

    virtual void SetVisible(bool isVisible);
    virtual void OnVisible(bool) {}
    virtual float Appear(Action callback);  // no callback for a dialog that has gone by then
    virtual float Disappear(Action callback, bool needDestroy);
    virtual void OnClose() { CloseDialog(); }
    virtual void InitForFTE(int /*storyId*/) {}
    virtual void InitForDailyTask(int /*dailyTaskId*/) {}
    virtual void OnAppearFinished() { AppearEvent.Raise(); }
    virtual void OnDisappearFinished() { DisappearEvent.Raise(); }  // only after a clip

    void CloseDialog();
    void CallCloseEvent() { ClosedEvent.Raise(); }
    void PlaySound(std::string name);

    // Gives the clip to the object's ClipPlayer, and answers its name; empty for none.
    std::string InitAnimClip(engine::AnimationClip* clip);
    void InitAnimation();

    void TryShowBanner();
    void TryHideBanner();
    void AdjustBottomIfIsIPhoneX(float pixels);

    bool isClosing() const { return _isClosing; }
    bool isIgnoreMask() const { return _isIgnoreMask; }
    void set_isIgnoreMask(bool ignores);

    // Set by the manager.
    std::string dialogName;
    Weak<ZUIManager> dialogManager;
    UIResolutionType resolutionType{};

    bool isFullScreen = false;  // the dialogs below are deactivated
    bool isTopUI = false;       // it stands under the manager's topUITrans
    bool sendPushEvent = true;
    bool isPassBackButtonEvent = false;
    Ref<engine::AnimationClip> openAnim, closeAnim;
    std::string openAnimName, closeAnimName;
    GameEvents::ButtonSound openSound = GameEvents::ButtonSound::Open;
    GameEvents::ButtonSound closeSound = GameEvents::ButtonSound::Close;
    bool m_bannerShowing = false;

    Event<> ClosedBeginEvent, ClosedEvent, AppearEvent, DisappearEvent;

protected:
    using Component::OnVisible;

    // For what must follow though the dialog is hidden or gone by then.
    Component& Waiter();
    void After(float seconds, Action step);
    float PlayThen(const std::string& clip, Action step);

    bool _isIgnoreMask = false;

private:
    void Sound(GameEvents::ButtonSound sound);

    bool _isClosing = false;

    BOOST_DESCRIBE_CLASS(ZGameDialogBase, (ZComponentBase),
                         (OnPush, OnPop, OnLoseTop, OnBecomeTop, OnBackKey, SetVisible, (void(bool))OnVisible, Appear,
                          Disappear, OnClose, InitForFTE, InitForDailyTask, OnAppearFinished, OnDisappearFinished,
                          CloseDialog, CallCloseEvent, PlaySound, InitAnimClip, InitAnimation, TryShowBanner,
                          TryHideBanner, AdjustBottomIfIsIPhoneX, isClosing, isIgnoreMask, set_isIgnoreMask, dialogName,
                          dialogManager, resolutionType, isFullScreen, isTopUI, sendPushEvent, isPassBackButtonEvent,
                          openAnim, closeAnim, openAnimName, closeAnimName, openSound, closeSound, m_bannerShowing,
                          ClosedBeginEvent, ClosedEvent, AppearEvent, DisappearEvent),
                         (_isIgnoreMask), ())
};

}  // namespace game
