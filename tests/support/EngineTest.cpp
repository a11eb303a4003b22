#include "support/EngineTest.h"

#include "engine/app/EngineTypes.h"
#include "engine/device/Application.h"
#include "engine/time/Clock.h"
#include "support/Preparation.h"

#include <thread>

namespace support {

using namespace std::chrono_literals;

static const Preparation preparation(engine::AddEngineTypes);

EngineTest::EngineTest(Content content)
    : _content(content == Content::Default ? ContentFolder() : temporaryContent.Path()) {
    RestartEngine();
}

void EngineTest::RestartEngine() {
    _engine.reset();
    engine::Clock::Reset(engine::Clock::Pace::ByHand);
    engine::Application::dataFolder = dataFolder.Path();
    _engine.emplace(_content);
}

void EngineTest::StepFrames(int frames, float secondsEach) {
    for (int i = 0; i < frames; ++i) Step(secondsEach);
}

void EngineTest::StepSeconds(float seconds, float secondsEach) {
    const double end = engine::Clock::UnscaledNow() + seconds;
    while (!engine::Clock::Reached(engine::Clock::UnscaledNow(), end)) {
        Step(std::min(secondsEach, static_cast<float>(end - engine::Clock::UnscaledNow())));
    }
}

bool EngineTest::StepUntil(const std::function<bool()>& condition, float secondsEach) {
    const auto giveUp = std::chrono::steady_clock::now() + 1min;
    while (!condition()) {
        if (std::chrono::steady_clock::now() > giveUp) return false;
        Step(secondsEach);
        std::this_thread::sleep_for(200us);  // leaves the processor to whoever is waited for
    }
    return true;
}

}  // namespace support
