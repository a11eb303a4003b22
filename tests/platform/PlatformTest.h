#pragma once

#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "engine/device/AndroidTable.h"
#include "engine/device/Deployment.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "foundation/threading/timers/RealTimer.h"
#include "loopback/AccountServer.h"
#include "platform/IPlatformFacade.h"
#include "platform/PlatformTypes.h"
#include "platform/android/AndroidStandIn.h"
#include "platform/sdk/SDKManager.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

#include <deque>

namespace game {

// A launched platform on the stand-in, with the release's login centre and its backup on loopback.
class PlatformTest : public support::EngineTest {
protected:
    using Fault = loopback::AccountServer::Fault;
    using Level = PlatformFacade::ResponseErrorLevel;

    static constexpr size_t sendsPerTry = 4;  // the HTTP client's own retries

    explicit PlatformTest(Ref<PlatformFacadeFactory> factory = MakeRef<PlatformFacadeFactory>())
        : _factory(std::move(factory)) {
        AddPlatformTypes();
        Launch();
    }

    ~PlatformTest() override {
        Singletons::EndAll();
        EndEngine();
    }

    void Restart() {
        Singletons::EndAll();
        RestartEngine();
        Launch();
    }

    // The next so many requests of that name, at either server.
    void Plan(const std::string& name, Fault fault, size_t times = 1) {
        const std::lock_guard lock(_mutex);
        _plans[name].insert(_plans[name].end(), times, fault);
    }

    // Pauses between retries pass, but the stopwatch for stalls doesn't, however slow the machine is.
    [[nodiscard]] bool Await(const std::function<bool()>& condition) {
        const auto withoutStalls = [&] {
            RealTimer::Reset();
            return condition();
        };
        return StepUntil(withoutStalls, 1);
    }

    PlatformFacade::PlatformRequestDelegate Keep() {
        return [this](const PlatformFacade::ResponseMessage& message) { answers.push_back(message); };
    }

    static PlatformFacade& Facade() { return PlatformFacade::instance(); }
    static engine::AndroidTable& Android() { return engine::Android::Table(); }

    std::vector<PlatformFacade::ResponseMessage> answers;
    std::vector<std::string> events;  // of analytics, by name

private:
    void Launch() {
        engine::Deployment::Set("client.ExtranetGetIpsIP", centre.Host());
        engine::Deployment::Set("client.ProxyIp", backup.Host());
        ClientConfig::Init();
        ClientConfig::SetBaseGetIpsIP(centre.Host());
        InstallAndroidStandIn();
        engine::World::Create("Sdk")->Add<SDKManager>();
        Facade().Initialize(_factory);
    }

    Fault NextFault(const std::string& name) {
        const std::lock_guard lock(_mutex);
        std::deque<Fault>& plan = _plans[name];
        if (plan.empty()) return Fault::None;
        const Fault next = plan.front();
        plan.pop_front();
        return next;
    }

    Ref<PlatformFacadeFactory> _factory;
    Subscription _listening =
        DataCountUtils::onEvent.Add([this](std::string_view name, const engine::Map&) { events.emplace_back(name); });
    std::mutex _mutex;  // guards _plans
    std::map<std::string, std::deque<Fault>> _plans;

protected:
    loopback::AccountServer centre{"game|1", std::bind_front(&PlatformTest::NextFault, this)};
    loopback::AccountServer backup{"spare|2", std::bind_front(&PlatformTest::NextFault, this)};
};

}  // namespace game
