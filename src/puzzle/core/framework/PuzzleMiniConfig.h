#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/device/Prefs.h"
#include "foundation/Engine.h"
#include "foundation/text/Parse.h"

namespace game {

// Times, sizes and switches of the mini puzzle's screens, which are scripts.
class PuzzleMiniConfig {
public:
    static inline int template_Map_X = 3;
    static inline int template_Map_Y = 3;
    static inline float template_Bounce_Interval = 0.2f;
    static inline float puzzleBoardScaleEffect = 0.2f;
    static inline float puzzleBreathingTime = 0.5f;
    static inline Vector3 cellMoveScale{0.9f, 0.9f, 0.9f};
    static inline float moveInterval = 0.2f;
    static inline float scaleToInterval = moveInterval * 0.5f;
    static inline float scaleIntermidateTime = moveInterval - scaleToInterval;
    static inline float scaleBackInterval = moveInterval;
    static inline float scaleTotalInterval = scaleIntermidateTime + scaleBackInterval;
    static inline float hideInterval = 0.35f;
    static inline float hideActualIntervalFactor = 0.2f;
    static inline float bounceBackInterval = 0.1f;
    static inline int recommendShowTime = 8000;
    static inline float recommendPauseTime = 3;
    static inline float recommendEffectPlayTime = 0.4f;
    static inline float recommendPuzzleScale = 1.2f;

    static float bounceInterval() { return _bounceInterval; }
    static void set_bounceInterval(float seconds) {
        _bounceInterval = seconds;
        bounceBackInterval = seconds * 0.5f;
    }

    // From the preferences. A text that is neither empty, "true" nor "false" is a FormatError.
    static bool puzzleMiniLoop() { return Switch("PUZZLEMINILOOP"); }
    static bool puzzleMiniLoopDrawPath() { return Switch("PUZZLEMINI_DRAW_PATH"); }
    static bool puzzleCanSkip() { return Switch("PUZZLE_MINI_SKIP_BUTTON_SHOW"); }
    static bool ScienceLineDataShow() { return Switch("SCIENCE_LINE_DATA"); }

private:
    static bool Switch(std::string_view key) {
        const std::string text = engine::Prefs::GetText(key);
        return !text.empty() && Parse<bool>(text);
    }

    static inline float _bounceInterval = 0.2f;
    static inline const ResetAtEnd _reset{_bounceInterval};

    BOOST_DESCRIBE_CLASS(PuzzleMiniConfig, (),
                         (template_Map_X, template_Map_Y, template_Bounce_Interval, puzzleBoardScaleEffect,
                          puzzleBreathingTime, cellMoveScale, moveInterval, scaleToInterval, scaleIntermidateTime,
                          scaleBackInterval, scaleTotalInterval, hideInterval, hideActualIntervalFactor, bounceInterval,
                          set_bounceInterval, bounceBackInterval, recommendShowTime, recommendPauseTime,
                          recommendEffectPlayTime, recommendPuzzleScale, puzzleMiniLoop, puzzleMiniLoopDrawPath,
                          puzzleCanSkip, ScienceLineDataShow),
                         (), ())
};

}  // namespace game
