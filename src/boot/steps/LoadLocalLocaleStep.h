#pragma once

#include "boot/ContentFile.h"

namespace game {

class WWWResponse;

// Gives Language the texts that the device has: the cached ones, else the packaged ones, else the packaged English.
// Nothing waits for it.
class LoadLocalLocaleStep : public Object {
public:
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
