#pragma once

#include "boot/ContentFile.h"
#include "boot/LaunchRun.h"

namespace game {

// Gives Language the texts that the device has: the cached ones, else the packaged ones, else the packaged English.
// Only the tables wait for it, since they are translated as they are read.
class LoadLocalLocaleStep : public LaunchStep {
public:
    explicit LoadLocalLocaleStep(LaunchRun& run) : LaunchStep(run) { ++_run->textReadings; }
    ~LoadLocalLocaleStep() override { --_run->textReadings; }

    void Enter();

private:
    bool ApplyCached();
    void LoadPackaged(std::string_view language);
    void OnPackaged(WWWResponse& response);
    bool Apply(ByteSpan file, std::string_view name) const;

    const std::string _language = ContentFile::ChosenLanguage();
    bool _mayFallBack = true;
};

}  // namespace game
