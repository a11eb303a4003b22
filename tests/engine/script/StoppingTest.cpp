#include "engine/script/Domain.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

TEST(StoppingTest, AScriptThatLoopsForEverIsStoppedAndTheNextCallRuns) {
    const support::LogCapture log;
    Domain domain;
    support::CompileScript(domain, R"(
        void Spin() { while (true) { try { for (;;) {} } catch {} } }
        int Next() { return 1; return 2; })");
    EXPECT_THAT(log.Lines(), testing::ElementsAre("Test.as:3: Unreachable code"));
    {
        const std::jthread stopper([](std::stop_token stop) {
            while (!stop.stop_requested()) Domain::StopScripts();
        });
        EXPECT_THAT(support::FailureOf([&] { support::CallScript(domain, "Spin"); }),
                    testing::HasSubstr("was stopped"));
    }
    EXPECT_EQ(support::CallScript(domain, "Next"), Value(1));
    Domain::StopScripts();
    EXPECT_EQ(support::CallScript(domain, "Next"), Value(1));
}

TEST(StoppingTest, ItIsStoppedWhateverItIsDoing) {
    struct Stopper : Object {
        ~Stopper() override { Domain::StopScripts(); }
    };
    const Callback makeLast = [](std::span<const Value>) {
        return MakeRef<List>(std::vector<Value>{MakeRef<Stopper>()});
    };
    Domain domain;
    support::CompileScript(domain, R"(
        class Guest { ~Guest() {} }
        void Catch(Value makeLast) {
            for (int i = 0; i < 9; ++i) { try { List@ last = makeLast.Call(); throw("again"); } catch {} }
        }
        void EndObjects(Value makeLast) { for (int i = 0; i < 9; ++i) { Guest guest; List@ last = makeLast.Call(); } })");
    for (const char* name : {"Catch", "EndObjects"}) {
        EXPECT_THAT(support::FailureOf([&] { support::CallScript(domain, name, {makeLast}); }),
                    testing::HasSubstr("was stopped"));
    }
}

}  // namespace
}  // namespace engine
