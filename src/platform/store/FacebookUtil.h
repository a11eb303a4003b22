#pragma once

#include "foundation/Engine.h"

#include <optional>

namespace game {

// The social service's events and sharing. It is not attached in this build: nothing happens, and nobody is called
// back.
class FacebookUtil {
public:
    using Text = std::string_view;

    static void LogAppEvent(Text /*logEvent*/, std::optional<float> /*valueToSum*/, Ref<engine::Map> /*parameters*/) {}
    static void ShareLink(Text /*contentURL*/, Text /*contentTitle*/, Text /*contentDescription*/, Text /*photoURL*/,
                          std::function<void(bool)> /*callback*/) {}
    static void LogAchievedLevelEvent(Text /*level*/) {}
    static void LogCompletedTutorialEvent(Text /*contentId*/, bool /*success*/) {}
    static void LogSearchedEvent(Text /*contentType*/, Text /*searchString*/, bool /*success*/) {}
    static void LogUnlockedAchievementEvent(Text /*description*/) {}

    BOOST_DESCRIBE_CLASS(FacebookUtil, (),
                         (LogAppEvent, ShareLink, LogAchievedLevelEvent, LogCompletedTutorialEvent, LogSearchedEvent,
                          LogUnlockedAchievementEvent),
                         (), ())
};

}  // namespace game
