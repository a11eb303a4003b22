#pragma once

#include "engine/app/Engine.h"
#include "support/Folders.h"
#include "support/Player.h"

#include <gtest/gtest.h>

#include <functional>
#include <optional>

namespace support {

// A running engine whose frames, and with them all clocks, move only by hand. Application::dataFolder is a temporary
// folder. The members of a derived fixture go before the engine does: where components point to one, call EndEngine.
class EngineTest : public testing::Test {
protected:
    enum class Content { Default, Temporary };

    explicit EngineTest(Content content = Content::Default);

    void Step(float seconds = 1 / 60.0f) { _engine->Step(seconds); }
    void StepFrames(int frames, float secondsEach = 1 / 60.0f);
    void StepSeconds(float seconds, float secondsEach = 1 / 60.0f);  // the last frame may be shorter

    // For what another thread fulfils. These frames take no time on the engine's clocks, unless told to, so that no
    // time-out depends on the machine's speed. False when it hasn't come true in a minute.
    [[nodiscard]] bool StepUntil(const std::function<bool()>& condition, float secondsEach = 0);

    void EndEngine() { _engine.reset(); }
    void RestartEngine();  // on the same folders
    engine::Engine& TheEngine() { return *_engine; }

    Player player{[this] { Step(); }};
    TemporaryFolder dataFolder;
    TemporaryFolder temporaryContent;  // what the engine reads with Content::Temporary; write to it at any time

private:
    std::filesystem::path _content;
    std::optional<engine::Engine> _engine;
};

// The same on an empty content folder.
class OwnContentTest : public EngineTest {
protected:
    OwnContentTest() : EngineTest(Content::Temporary) {}
};

}  // namespace support
