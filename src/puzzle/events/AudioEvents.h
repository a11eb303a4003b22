#pragma once

#include "foundation/events/ZGameEvent.h"

// Heard by the puzzle's audio logic.
namespace game::GameEvents {

struct PlayChallengeMusic : ZGameEventBase<PlayChallengeMusic> {};

// Ids of rows of the audio table.
enum class ButtonSound { None = -1, Open = 1, Close = 2, Button = 3, Invalid = 5, Switch = 2015, OpenGift = 2045 };
BOOST_DESCRIBE_ENUM(ButtonSound, None, Open, Close, Button, Invalid, Switch, OpenGift)

struct PlaySound : ZGameEventBase<PlaySound> {
    std::string audioName;
    float volum = 0;
    bool loop = false;
    std::function<void()> callback;

    struct Makers : Sets<&PlaySound::audioName, &PlaySound::volum, &PlaySound::callback, &PlaySound::loop> {
        using Sets::operator();

        // The name is that of the row's resource, or empty without such a row.
        Ref<PlaySound> operator()(ButtonSound sound, float volum = 1, std::function<void()> callback = {},
                                  bool loop = false) const;
    };
    static constexpr Makers Create{};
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
