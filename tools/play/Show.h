#pragma once

#include "play/Options.h"

namespace play {

class ConsoleView;

// Opens a view of the sample once the scripts are ready for it, and quits when the options say that it is over.
// content/scripts/Show.as is the scripts' side of it.
class Show {
public:
    // Where somebody looks and no view is asked for, the scripts choose one.
    Show(const Options& options, bool seen, ConsoleView& console)
        : _options(options), _seen(seen), _console(console), _view(options.view) {}

    // After each frame. Throws UsageError for a view or an option that the scripts lack, and what opening throws.
    void Frame(bool scriptsEntered);

    bool Begun() const { return _begun; }

    // After the last frame: throws when what was asked for hasn't been shown.
    void CheckEnd() const;

private:
    void Prepare();
    void SetOption(const ViewOption& option) const;
    bool IsOver() const;
    bool AwaitsSettling() const {
        return !_options.picture.empty() && !_options.tours && !_options.frames && !_options.seconds;
    }

    const Options& _options;
    const bool _seen;
    ConsoleView& _console;
    std::string _view;
    bool _prepared = false;
    bool _begun = false;
    bool _complete = false;
    int _frames = 0;
    double _begunAt = 0;  // by the engine's unscaled clock
};

}  // namespace play
