#pragma once

// What a board is to show at a match, a victory and a defeat. Templates fill it, and scripts play it.

#include "engine/animation/AnimationClip.h"
#include "engine/device/Screen.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/Engine.h"

namespace game {

BOOST_DEFINE_ENUM_CLASS(MiniPuzzleBoardEffectType, None, Animation, Particle)
BOOST_DEFINE_ENUM_CLASS(MiniPuzzleBoardEffectQueueType, Append, Join)

struct MiniPuzzleBoardEffect {
    MiniPuzzleBoardEffectType type{};
    MiniPuzzleBoardEffectQueueType insertPlayType{};
    std::string particleName;
    Ref<engine::AnimationClip> animationClip;
    std::vector<Weak<SceneObject>> parameters;
    float duration = 0;
};
BOOST_DESCRIBE_STRUCT(MiniPuzzleBoardEffect, (),
                      (type, insertPlayType, particleName, animationClip, parameters, duration))

struct MiniPuzzleBoardEffectSequence {
    std::vector<MiniPuzzleBoardEffect> effectList;
    int playIndex = 0;
    bool hidePuzzlePiecesBeforePlay = false, showPuzzlePiecesAfterPlay = false;
    bool hideMainPanelBeforePlay = false, showMainPanelAfterPlay = false;
    bool lockPuzzleBoardWhenPlay = true;
};
BOOST_DESCRIBE_STRUCT(MiniPuzzleBoardEffectSequence, (),
                      (effectList, playIndex, hidePuzzlePiecesBeforePlay, showPuzzlePiecesAfterPlay,
                       hideMainPanelBeforePlay, showMainPanelAfterPlay, lockPuzzleBoardWhenPlay))

class MiniPuzzleBoardEffectSkin : public Component {
public:
    // Each side times the whole number of screens of 1080 by 1920 that fit into this one. Its start calls it.
    void ResetBackGroundSize() {
        if (!backGround) return;
        backGround->width *= std::max(engine::screen.width / 1080, 1);
        backGround->height *= std::max(engine::screen.height / 1920, 1);
    }

    std::vector<MiniPuzzleBoardEffectSequence> puzzleMatchEffects, victoryConditionCompeleteEffects;
    MiniPuzzleBoardEffectSequence victoryEffects, failEffects;
    Weak<engine::TextureWidget> backGround;

private:
    void OnStarted() override { ResetBackGroundSize(); }

    BOOST_DESCRIBE_CLASS(MiniPuzzleBoardEffectSkin, (Component),
                         (ResetBackGroundSize, puzzleMatchEffects, victoryConditionCompeleteEffects, victoryEffects,
                          failEffects, backGround),
                         (), ())
};

}  // namespace game
