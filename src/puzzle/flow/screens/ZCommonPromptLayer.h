#pragma once

#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "foundation/components/ZBehaviourBase.h"

namespace game {

// The template of a reward that flies to its counter.
class ZFlyResIcon : public ZComponentBase {
public:
    Weak<engine::CanvasImage> icon;
    Weak<engine::CanvasText> countLabel;
    float moveDelay = 0.5f;

    BOOST_DESCRIBE_CLASS(ZFlyResIcon, (ZComponentBase), (icon, countLabel, moveDelay), (), ())
};

// Short messages over the puzzle: a text that pops up in the middle, and the banner of PromptShowTip, where each tip
// takes the place of the one before. Its fades and flying rewards are only held, for scripts.
class ZCommonPromptLayer : public ZComponentBase {
public:
    struct PromptUnit {
        std::string text;                                  // a code
        std::function<void(const std::string&)> callback;  // with that, when it has gone

        BOOST_DESCRIBE_CLASS(PromptUnit, (), (text, callback), (), ())
    };

    enum class ScreenFadeType { WHITE_FADE, CURTAIN_FADE, M3_BG, FESTIVAL_CHANGE, COUNT };
    BOOST_DESCRIBE_NESTED_ENUM(ScreenFadeType, WHITE_FADE, CURTAIN_FADE, M3_BG, FESTIVAL_CHANGE, COUNT)

    struct ScreenFadeConfig {
        ScreenFadeType type{};
        Weak<SceneObject> dialog;
        std::string fadeInAnim, fadeOutAnim, sound;

        BOOST_DESCRIBE_CLASS(ScreenFadeConfig, (), (type, dialog, fadeInAnim, fadeOutAnim, sound), (), ())
    };

    void ShowText(PromptUnit promptUnit);
    void ShowTip(std::string text);

    Weak<engine::CanvasText> promptLabel, promptTipLabel;
    Weak<Transform> tip;

    std::vector<ScreenFadeConfig> screenFadeCfgs;
    Weak<SceneObject> fade;
    Weak<engine::CanvasImage> fadeImage;
    Weak<engine::ClipPlayer> fadeAnimation;
    Weak<Component> animationEvent;
    bool loadingFadeDisplaying = false, screenFadeDisplaying = false;
    Weak<ZFlyResIcon> flyCoin, flyGem, flyItem, flyBeauty, flyTicket, flyHolidayCurrency;

private:
    void OnCreated() override;

    float _tipHeight = 0;
    bool _hasScreenFade = false;

    BOOST_DESCRIBE_CLASS(ZCommonPromptLayer, (ZComponentBase),
                         (ShowText, ShowTip, promptLabel, promptTipLabel, tip, screenFadeCfgs, fade, fadeImage,
                          fadeAnimation, animationEvent, loadingFadeDisplaying, screenFadeDisplaying, flyCoin, flyGem,
                          flyItem, flyBeauty, flyTicket, flyHolidayCurrency),
                         (), (_hasScreenFade))
};

}  // namespace game
