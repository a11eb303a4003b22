#pragma once

#include "engine/core/Describe.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

// The front of the loading screen: a bar with a text under it, and a panel for errors and prompts. The launch and the
// scripts write to it; a view reads it each frame and passes the player's OK on. Main thread only.
class PreLoadView {
public:
    // Shows it, with the bar at 0.
    static void Init();
    static void UnLoad();

    static void SetProgressPercent(float value);  // 0 to 1
    static void TweenProgressTo(float value);     // by 0.15 a second
    static void SetProgressText(std::string text);
    static void SetProgressTip(std::string key);  // becomes the text as soon as the locale has it

    // OK runs the action, which may be empty. With `hide` it closes the panel too.
    static void SetTip(std::string text, std::function<void()> action, bool hide);

    // ---- For the view

    static bool IsShown();
    static float Progress();
    static std::string ProgressText();
    static std::optional<std::string> Tip();  // nothing while the panel is closed
    static void PressOk();

private:
    BOOST_DESCRIBE_CLASS(PreLoadView, (),
                         (Init, UnLoad, SetProgressPercent, TweenProgressTo, SetProgressText, SetProgressTip, SetTip),
                         (), ())
};

// The preface panel that stands behind the loading screen. Main thread only.
class LoadingAnimation {
public:
    // Makes it unless it is there, and activates it. Without its template that is a logged error.
    static void Load();
    static void UnLoad();
    static void Stop();  // its time line

    // Scripts call them; they have no effect.
    static void OverAllLoadingShow() {}
    static void SetState(int) {}

    BOOST_DESCRIBE_CLASS(LoadingAnimation, (), (Load, UnLoad, Stop, OverAllLoadingShow, SetState), (), ())
};

}  // namespace game
