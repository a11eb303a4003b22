#pragma once

namespace game {

class LaunchRun;

// Stops the launch of a release package that is older than the online version file allows, with a prompt that leads to
// the store.
class ClientUpdateStep {
public:
    static void Enter(LaunchRun& run);
    static void OnVersionUpgradeConfirm();
};

}  // namespace game
