#pragma once

#include "support/EngineTest.h"

#include <map>

namespace support {

// An engine with the resource layer, whose frames do what the game's main loop does for it.
class ResourceTest : public EngineTest {
protected:
    // The default content comes with its bundles known; a temporary one has none until Pack.
    explicit ResourceTest(Content content = Content::Temporary);
    ~ResourceTest() override;

    // Packs assets, given by their paths below "Bundle_A/" or "Bundle_C/<group>/", and makes the bundles known.
    void Pack(const std::map<std::string, std::string>& sources);

    // Enough frames for every load from a bundle to end.
    void FinishLoads() { StepFrames(6); }
};

}  // namespace support
