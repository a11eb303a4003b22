#pragma once

#include "play/Options.h"

#include <map>

namespace engine {
class Display;
}

namespace play {

class ConsoleView;

// The walk through the game's views that content/scripts/tour takes by touches, as often as the options say. After the
// last it quits; what went wrong on the way is thrown by CheckEnd. With a seed the walk has neither plan nor end, and
// stops at the first error.
class Tour {
public:
    // Without a display no pictures are saved.
    Tour(const Options& options, engine::Display* display, ConsoleView& view);

    void Frame();  // after each frame, once the first view is open
    void CheckEnd() const;

private:
    // What one round leaves behind.
    struct Remains {
        int objects = 0;  // in the scene
        size_t bytes = 0;
        std::map<std::string, int32_t> references;  // to each resource
    };
    static Remains Measure();
    std::string WhatGrew(const Remains& left) const;  // since caches and pools are full; empty for nothing

    void Begin();
    void Finish();
    void PutPhoneAway();
    void SavePicture(const std::string& name);

    const Options& _options;
    engine::Display* const _display;
    ConsoleView& _view;
    int _round = 0;
    Remains _filled;  // with full caches and pools: after half of the rounds, and at least two
    std::string _fault;
};

}  // namespace play
