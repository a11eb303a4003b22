#include "puzzle/flow/screens/LimitDisplay.h"

#include "engine/scene/SceneObject.h"

namespace game {
namespace {

constexpr float countStepSeconds = 0.15f;
constexpr float secondsPerAddedSecond = 0.03f;

engine::Routine CountUp(LimitDisplay::Step step, LimitDisplay::Show show,
                        std::function<void(LimitDisplay::Step)> showStep) {
    for (; step.index < step.count; ++step.index) {
        showStep(step);
        co_await engine::Seconds(countStepSeconds);
    }
    show(step.to);
}

}  // namespace

int LimitDisplay::Left(const ZEraseRuntimeData& runtime) {
    if (runtime.mode() == ZMapMode::TIME) return engine::Truncate(std::ceil(runtime.timeLeft));
    return runtime.mode() == ZMapMode::MOVE ? runtime.moveLeft : 0;
}

void LimitDisplay::Update(Component& host, const ZEraseRuntimeData& runtime, int& from, Show show,
                          std::function<void(Step)> showStep) {
    _count.Stop();
    const int to = Left(runtime);
    if (from < 0 || !host.sceneObject->ActiveInHierarchy()) return show(to);

    const int added = to > from ? to - from : 0;
    const int steps = runtime.mode() == ZMapMode::TIME
                          ? engine::Truncate(float(added) * secondsPerAddedSecond / countStepSeconds)
                          : added;
    _count = host.StartRoutine(CountUp({std::exchange(from, -1), to, 0, steps}, std::move(show), std::move(showStep)));
}

}  // namespace game
