/*
 * Carries the sound, music, notification, quality and language settings, and the social login
 * flag, as events with one value each. That value is the single argument of Create.
 */
#pragma once

#include "foundation/events/ZGameEvent.h"

// The player's settings and the state of the social login.
namespace game::ZSettingEvents {

struct SoundEnabled : ZGameEventBase<SoundEnabled> {
    // This false is only what the event holds before Create fills it; it says nothing about the
    // player's own setting.
    bool enabled = false;
    static constexpr Sets<&SoundEnabled::enabled> Create{};
};

struct MusicEnabled : ZGameEventBase<MusicEnabled> {
    bool enabled = false;
    static constexpr Sets<&MusicEnabled::enabled> Create{};
};

struct NotificationEnabled : ZGameEventBase<NotificationEnabled> {
    bool enabled = false;
    static constexpr Sets<&NotificationEnabled::enabled> Create{};
};

struct HighQualityEnabled : ZGameEventBase<HighQualityEnabled> {
    bool enabled = false;
    static constexpr Sets<&HighQualityEnabled::enabled> Create{};
};

struct CurrentLanguage : ZGameEventBase<CurrentLanguage> {
    std::string lang;
    static constexpr Sets<&CurrentLanguage::lang> Create{};
};

}  // namespace game::ZSettingEvents

namespace game::SocialProps {

struct IsLoggedIn : ZGameEventBase<IsLoggedIn> {
    bool isLoggedIn = false;
    static constexpr Sets<&IsLoggedIn::isLoggedIn> Create{};
};

}  // namespace game::SocialProps
