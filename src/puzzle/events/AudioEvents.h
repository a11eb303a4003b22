#pragma once

#include "foundation/events/ZGameEvent.h"

// Heard by the puzzle's audio logic.
namespace game::GameEvents {

struct PlayChallengeMusic : ZGameEventBase<PlayChallengeMusic> {};

struct PlaySound : ZGameEventBase<PlaySound> {
    std::string audioName;
    float volum = 0;
    bool loop = false;
    std::function<void()> callback;
    static constexpr Sets<&PlaySound::audioName, &PlaySound::volum, &PlaySound::callback, &PlaySound::loop> Create{};
};

struct StopSound : ZGameEventBase<StopSound> {
    std::string audioName;
    static constexpr Sets<&StopSound::audioName> Create{};
};

// Why the music is paused or goes on.
enum class WhereSwitchMusic { game, ad, room_finish };

struct PauseMusic : ZGameEventBase<PauseMusic> {
    bool pause = false;
    WhereSwitchMusic where{};
    static constexpr Sets<&PauseMusic::pause, &PauseMusic::where> Create{};
};

}  // namespace game::GameEvents
