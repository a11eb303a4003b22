#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Event.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// clang-format off
BOOST_DEFINE_ENUM_CLASS(Platform, WindowsEditor, MacEditor, Android, IPhone, Other)
BOOST_DEFINE_ENUM_CLASS(Reachability, NotReachable, Carrier, LocalNetwork)
BOOST_DEFINE_ENUM_CLASS(Language,
    Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch, English, Estonian,
    Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic, Indonesian, Italian, Japanese, Korean,
    Latvian, Lithuanian, Norwegian, Polish, Portuguese, Romanian, Russian, SerboCroatian, Slovak, Slovenian, Spanish,
    Swedish, Thai, Turkish, Ukrainian, Vietnamese, ChineseSimplified, ChineseTraditional, Unknown)
// clang-format on

// The running program as the system sees it. The facts are plain values, set at the start or by a test.
class Application {
public:
    static inline std::string version = "1.0.0";
    static inline std::string engineVersion = "1.0";
    static inline std::string identifier = "org.example.game";
    static inline std::string product = "Game";
    static inline std::string company = "Example";
    static inline std::string dataFolder;  // the program's own, which outlasts a run
    static inline std::vector<std::string> arguments;

    static inline Platform platform = Platform::Android;
    static inline Language language = Language::English;
    static inline Reachability reachability = Reachability::LocalNetwork;

    static inline int targetFrameRate = 60;
    static inline bool developmentBuild = false;
    static inline bool runInBackground = false;

    // Whatever is posted to the main thread, a finished request for one, begins a frame at once instead of waiting for
    // the frame rate. For a loading screen, where each step waits for the one before.
    static inline bool eagerFrames = false;

    // Raises onOpenUrl, for whoever can show a page.
    static void OpenUrl(std::string_view url);

    // What the system reports; only a change is passed on. A pause saves the preferences after everyone has heard.
    static void Pause(bool paused);
    static void Focus(bool focused);
    static bool IsPaused();

    // Ends the frame loop after this frame.
    static void Quit();
    static bool IsQuitting();

    // Ends the process at once, without shutdown.
    [[noreturn]] static void Kill();

    // As in a form: a blank becomes "+", all else but letters, digits and "-_.~" becomes %xx.
    static std::string EscapeUrl(std::string_view text);
    static std::string UnescapeUrl(std::string_view text);

    static inline Event<std::string_view> onOpenUrl;
    static inline Event<bool> onPause;
    static inline Event<bool> onFocus;

    // For the engine's start: running, focused, not quitting.
    static void Reset();

private:
    BOOST_DESCRIBE_CLASS(Application, (),
                         (version, identifier, product, company, dataFolder, platform, language, reachability,
                          targetFrameRate, developmentBuild, runInBackground, OpenUrl, Quit, EscapeUrl, UnescapeUrl),
                         (), ())
};

}  // namespace engine
