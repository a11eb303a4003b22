#pragma once

#include "engine/core/Describe.h"
#include "foundation/Engine.h"

#include <string>

namespace game {

// In the order of a first launch. A reload begins again at LocalVersions.
BOOST_DEFINE_ENUM_CLASS(LaunchStage, Services, Sdk, Login, LocalVersions, ExpansionFile, OnlineVersions, AppVersion,
                        Scripts, Compilation, Tables, Locale, ScriptEntry)

struct LaunchNote {
    enum class Kind {
        Done,
        Trouble,  // the stage goes on, or waits for the player's OK
        Stopped,  // only a restart of the application helps
    };

    Kind kind;
    LaunchStage stage;
    std::string detail;
};

// Tells whoever watches the launch how far it is, in words for developers. Main thread only.
class LaunchReport {
public:
    static inline Event<const LaunchNote&> onNote;

    static void Done(LaunchStage stage, std::string detail = {});
    static void Trouble(LaunchStage stage, std::string detail);
    static void Stopped(LaunchStage stage, std::string detail);
};

// An analytics event with the device's base information, and these parameters behind it.
void SendLaunchEvent(std::string_view name, std::initializer_list<std::pair<const char*, Value>> parameters = {});

// A line of the log's "[Loading Step]" trail.
void LogLoadingStep(std::string_view text);

}  // namespace game
