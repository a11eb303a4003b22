#pragma once

#include "boot/LaunchRun.h"

namespace game {

// Reads the packaged and the cached version file, deletes downloads that the package has overtaken, and sets the
// package, cache and local versions of ClientConfig.
class LocalVersionLoadStep : public LaunchStep {
public:
    using LaunchStep::LaunchStep;

    enum State { State_LoadPackageVersion = 1, State_LoadLocalVersion = 2, State_Finish = 3 };

    void Enter();
    void updateState(int state);

private:
    void OnPackageVersion(WWWResponse& response);
};

}  // namespace game
