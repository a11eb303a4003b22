#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/canvas/PointerHandler.h"
#include "engine/tween/Tween.h"
#include "foundation/Engine.h"

namespace game {

// A canvas button that still reports clicks when it is switched off, and that a guide step can listen to once. A click
// counts only on its target graphic, as that lies at rest.
class GameButton : public engine::PointerHandler {
public:
    using Listener = std::function<void(Value)>;
    static constexpr float UpTo = 1;  // the scale after a release

    void SetButtonEnable(bool enable);
    engine::Graphic* TargetGraphic() const { return targetGraphic; }

    // They get the button after onEnableClick. One that is there already isn't added again.
    void AddListener(Listener listener);
    void ClearAllListener() { _listeners.clear(); }
    void DoEventListener();

    void ExecuteClickEvent();  // a click without a finger
    void downUpGameButton();   // one where the mouse is
    void clickThis();
    bool GetButtonIsClick() const { return isBeginClick; }
    bool isClickCD() const { return false; }
    void SetMusicIndex(int index);  // stored only

    void initCocheScale();  // takes the scale at rest, the first time
    void playTween_down() { ScaleTo(0.95f); }
    void playTween_up() { ScaleTo(UpTo); }
    void ResetButton();

    void OnPointerDown(const engine::PointerData&) override;
    void OnPointerUp(const engine::PointerData&) override;
    void OnPointerClick(const engine::PointerData&) override { downUpGameButton(); }

    static inline Weak<engine::Material> disMaterial;  // for the image of one that is switched off; scripts set it

    Event<> OnButtonPointerDown, onEnableClick, onUnEnableClick;
    Event<> onGuideClick;        // after the next click while it is on; that empties it, and resets these two
    bool IsBanFunction = false;  // the click reaches only the guide
    int TriggerGuideID = 0;

    bool IsButtonEnable = true;
    bool IsPlayAnim = true;
    Weak<engine::Graphic> targetGraphic;  // its own, else the first below

    bool isBeginClick = false, isPressClick = false;
    double clickTime = 0;  // unscaled
    std::vector<int> ClickSoundNames;
    int PlaySoundNameIndex = 0;
    bool isSetMusci = false;

protected:
    void OnCreated() override;
    void OnStarted() override { SetButtonEnable(IsButtonEnable); }
    void OnDisabled() override { ResetButton(); }
    void OnDestroyed() override { ClearAllListener(); }

private:
    void ScaleTo(float factor);

    std::vector<Listener> _listeners;
    std::optional<Vector3> _restScale;
    Ref<engine::Tween> _scaling;

    BOOST_DESCRIBE_CLASS(GameButton, (engine::PointerHandler),
                         (UpTo, SetButtonEnable, TargetGraphic, AddListener, ClearAllListener, DoEventListener,
                          ExecuteClickEvent, downUpGameButton, clickThis, GetButtonIsClick, isClickCD, SetMusicIndex,
                          initCocheScale, playTween_down, playTween_up, ResetButton, disMaterial, OnButtonPointerDown,
                          onEnableClick, onUnEnableClick, onGuideClick, IsBanFunction, TriggerGuideID, IsButtonEnable,
                          IsPlayAnim, targetGraphic, isBeginClick, isPressClick, clickTime, ClickSoundNames,
                          PlaySoundNameIndex, isSetMusci),
                         (), ())
};

}  // namespace game
