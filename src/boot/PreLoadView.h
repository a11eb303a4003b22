#pragma once

#include "ui/root/LoadingComponent.h"

#include <optional>

namespace game {

// The front of the loading screen, for the launch and the scripts. Until Init has found the UI root's LoadingComponent
// it does nothing. Main thread only.
class PreLoadView {
public:
    // Shows it, with the bar at 0.
    static void Init();

    // Hides it, and unloads its background. From then on frames come at the usual rate.
    static void UnLoad();

    static void SetProgressPercent(float value);  // 0 to 1
    static void TweenProgressTo(float value);     // by 0.15 a second
    static void SetProgressText(std::string text);
    static void SetProgressTip(std::string key);  // becomes the text as soon as the locale has it
    static void SetProgressTipOr(std::string_view key, std::string_view text);  // the text, if the locale lacks the key

    // OK runs the action, which may be empty. With `hide` it closes the panel too.
    static void SetTip(std::string text, std::function<void()> action, bool hide);
    static void CloseTip(std::string_view text);  // unless another has taken its place

    static engine::Font* GetAmbigiousFont();  // the restart label's
    static engine::TextureWidget* BgTexture();

    // ---- For a console that stands in for the screen

    static bool IsShown();
    static float Progress();
    static std::string ProgressText();
    static std::optional<std::string> Tip();  // nothing while the panel is closed
    static void PressOk();

private:
    static inline Weak<LoadingComponent> _loadingComponent;

    BOOST_DESCRIBE_CLASS(PreLoadView, (),
                         (Init, UnLoad, SetProgressPercent, TweenProgressTo, SetProgressText, SetProgressTip, SetTip,
                          GetAmbigiousFont, BgTexture),
                         (), ())
};

}  // namespace game
