#pragma once

#include "boot/steps/VersionJson.h"

namespace game {

class WWWResponse;

// Reads the packaged and the cached version file, deletes downloads that the package has overtaken, and sets the
// package, cache and local versions of ClientConfig. Ends with AppLaunch::OnLoadVerisonFinish.
class LocalVersionLoadStep : public Object {
public:
    enum State { State_LoadPackageVersion = 1, State_LoadLocalVersion = 2, State_Finish = 3 };

    void Enter();
    void updateState(int state);

private:
    void OnPackageVersion(WWWResponse& response);
};

}  // namespace game
