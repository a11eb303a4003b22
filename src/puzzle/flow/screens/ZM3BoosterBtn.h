#pragma once

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/components/ZBehaviourBase.h"
#include "puzzle/core/tables/ScreenTables.h"

namespace game {

class ZEraseGameDialog;

// A booster in the display's bar. A click arms it for the next tap on the board, or asks to buy one; meanwhile the
// level is paused and the other buttons are masked.
class ZM3BoosterBtn : public ZComponentBase {
public:
    void Init(ZEraseGameDialog& dialog, BoosterRow* row, bool isEditor);  // nothing without a row
    // Shows how many are left. Without the editor's flag it shows a lock instead, or with `true` its opening.
    void UpdateBooster(bool targetDisplayDialogClosed);

    void OnButtonClick();
    void OnExpandButtonClick(int index);
    void StartBooster(int itemIndex);  // a shuffle is used at once
    void FinishBooster();
    void BuyBooster();

    void SetMask(bool enable);
    void SetUsing(bool isUsing);
    void Pause(bool disableInput);
    void Resume();
    void DoAnimation(float duration);  // no clicks for so long
    void DisableExpandButtons() {}

    Weak<engine::Button> button;
    Weak<engine::SpriteWidget> icon;
    Weak<engine::Label> num;
    Weak<SceneObject> NumPanel, buy, choose, mask;
    Weak<engine::ClipPlayer> ani;

    std::string boosterId;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;

    void Animate(std::string_view state);
    void SetAnimationPlaying(bool isPlaying);

    Weak<ZEraseGameDialog> _dialog;
    bool _isEditor = false;
    bool _boosterButtonPressed = false;
    bool _isAnimationPlaying = false;
    int _boosterNum = 0;

    BOOST_DESCRIBE_CLASS(ZM3BoosterBtn, (ZComponentBase),
                         (Init, UpdateBooster, OnButtonClick, OnExpandButtonClick, StartBooster, FinishBooster,
                          BuyBooster, SetMask, SetUsing, Pause, Resume, DoAnimation, DisableExpandButtons, button, icon,
                          num, NumPanel, buy, choose, mask, ani, boosterId),
                         (), ())
};

class ZM3BoosterGuidPage : public Component {
    BOOST_DESCRIBE_CLASS(ZM3BoosterGuidPage, (Component), (), (), ())
};

}  // namespace game
