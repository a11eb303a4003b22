#include "map/units/tutorial/GuideComponents.h"

#include "collections/ResetAtEnd.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/io/FileStream.h"

namespace game {
namespace {

void FinishCurrentGuide() {
    ApplicationFacade::instance().SendNotification("FinishCurrentGuide");
}

std::unique_ptr<FileStream> battleLog;
const ResetAtEnd battleLogReset{std::function<void()>([] { battleLog.reset(); })};

}  // namespace

void GuideClickComponent::OnClick() {
    clickTime = engine::Clock::UnscaledNow();
    if (_destroyed || isSlider) return;
    const Ref<GuideClickComponent> self(this);
    const auto asksToRepeat = repeatClickHandler;
    bool repeats = false;
    engine::Guarded([&] { repeats = applyClick && asksToRepeat && asksToRepeat(); });
    engine::Guarded([this] { PassOn(); });
    if (!repeats) FinishCurrentGuide();
}

void GuideClickComponent::OnDragEnd() {
    if (_destroyed || !isSlider) return;
    const Ref<GuideClickComponent> self(this);
    if (isSliderFinish) FinishCurrentGuide();
    PassOn();
}

void GuideClickComponent::PassOn() {
    const Ref<IProxyListener> listener = proxyListener;
    if (!listener || !listener->hasClickHandler()) return;
    if (!applyClick) return listener->SkipClick();
    active = true;
    currentClickParam = clickParam;
    engine::Guarded([&] { listener->ExecuteClick(sceneObject); });
    currentClickParam = {};
    active = false;
}

void GuideClickComponent::Dispose() {
    _destroyed = true;
    if (const Ref<IProxyListener> listener = std::exchange(proxyListener, nullptr)) listener->SetInteractive(true);
}

engine::Routine GuideRangeEffectCreator::Scatter() {
    using engine::Random;
    constexpr float leastInterval = 0.033f;
    if (template_) birthMaxInterval = std::max(birthMaxInterval, leastInterval);
    for (int i = 0; i < count && template_; ++i) {
        SceneObject& copy = *engine::World::Copy(*template_, transform);
        _runtimeInsts.emplace_back(&copy);
        copy.transform->SetLocalPosition({Random::Float(-range.x, range.x), Random::Float(-range.y, range.y), 0});
        copy.transform->SetLocalScale(Vector3::One() * scale);
        copy.SetActive(true);
        co_await engine::Seconds(Random::Float(leastInterval, birthMaxInterval));
    }
}

void GuideRangeEffectCreator::OnDestroyed() {
    for (SceneObject* copy : std::exchange(_runtimeInsts, {})) engine::World::Destroy(copy);
}

void BattleLogReport::OnBattleStartReadyLogger(std::string_view path) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    battleLog.reset();
    battleLog = std::make_unique<FileStream>(std::filesystem::path(path) / "BattleLogic.Log", FileAccess::Write,
                                             FileMode::Create);
    battleLog->Write(engine::AsBytes(byteOrderMark));
}

void BattleLogReport::LoggerCallBack(std::string_view msg) {
    if (battleLog) battleLog->Write(engine::AsBytes(std::string(msg) + '\n'));
}

}  // namespace game
