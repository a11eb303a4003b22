#pragma once

#include "boot/LaunchRun.h"

namespace game {

// Sees whether the expansion file can be read, and asks for the permission that some devices want for it.
class ExpansionFileStep : public LaunchStep {
public:
    using LaunchStep::LaunchStep;

    void Enter();

private:
    void OnRead(const WWWResponse& response);
    void AskForPermission();
    void OnAnswer(bool granted);

    Subscription _answers;  // from the request to the grant
};

}  // namespace game
