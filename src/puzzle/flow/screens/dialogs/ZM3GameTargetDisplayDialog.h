#pragma once

#include "engine/animation/SkeletonAnimation.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "puzzle/flow/screens/dialogs/ZGameDialogBase.h"

namespace game {

class ZEraseRuntimeData;

// Shows a page's targets before the play, and closes by itself. On a later coin level it waits instead for the player
// to choose what the coins are multiplied by; the price is shown, but not charged.
class ZM3GameTargetDisplayDialog : public ZGameDialogBase {
public:
    struct Target {
        Weak<Transform> root;
        Weak<engine::CanvasImage> icon;
        Weak<engine::CanvasText> num;

        BOOST_DESCRIBE_CLASS(Target, (), (root, icon, num), (), ())
    };

    void Init(ZEraseRuntimeData& runtime, bool isEditor);

    // With the editor's flag, each is the first.
    void OnClickX1() { Choose(1); }
    void OnClickX2() { Buy(0); }
    void OnClickX3() { Buy(1); }

    void OnLoseTop() override;
    void OnBecomeTop(bool fromPush) override;
    void OnAppearFinished() override;
    void OnClose() override;

    std::vector<Target> targets;
    Weak<SceneObject> normalLevelRoot, coinLevelRoot, gemIcon;
    std::vector<Weak<SceneObject>> btnX;
    std::vector<Weak<engine::CanvasText>> gemText;  // from the second button on
    Weak<engine::CanvasText> coinDescText;
    Weak<engine::SkeletonAnimation> targetAnimation, coinAnimation;

private:
    void InitNormalLevel(const ZEraseRuntimeData& runtime);
    void InitCoinLevel(int levelId);
    void PlayOpenAnimation();
    void Buy(int index);
    void Choose(int multiply);

    Weak<engine::SkeletonAnimation> _portraitAnimation;
    Subscription _portraitOpened;
    bool _isEditor = false;
    bool _autoContinue = false;
    bool _hasAppeared = false;  // before Init, without an opening clip
    bool _isLeaving = false;

    BOOST_DESCRIBE_CLASS(ZM3GameTargetDisplayDialog, (ZGameDialogBase),
                         (Init, OnClickX1, OnClickX2, OnClickX3, targets, normalLevelRoot, coinLevelRoot, gemIcon, btnX,
                          gemText, coinDescText, targetAnimation, coinAnimation),
                         (), ())
};

}  // namespace game
