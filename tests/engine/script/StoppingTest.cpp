#include "engine/script/Domain.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

#include <latch>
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
    const Callback fail = [](std::span<const Value>) -> Value {
        Domain::StopScripts();
        throw std::runtime_error("too late");
    };
    Domain domain;
    support::CompileScript(domain, R"(
        class Guest { ~Guest() {} }
        void Catch(Value makeLast) {
            for (int i = 0; i < 9; ++i) { try { List@ last = makeLast.Call(); throw("again"); } catch {} }
        }
        class Link { Link@ next; Link(Link@ before) { @next = before; } }
        void MakeObjects(Value makeLast) {
            Link@ first;
            for (int i = 0; i < 9; ++i) { List@ last = makeLast.Call(); @last = null; @first = Link(first); }
        }
        void EndObjects(Value makeLast) { for (int i = 0; i < 9; ++i) { Guest guest; List@ last = makeLast.Call(); } }
        void Ask(Value fail) { try { Value answer = fail.Call(); } catch {} })");
    for (const auto& [name, callback] :
         {std::pair("Catch", makeLast), {"MakeObjects", makeLast}, {"EndObjects", makeLast}, {"Ask", fail}}) {
        EXPECT_THAT(support::FailureOf([&] { support::CallScript(domain, name, {callback}); }),
                    testing::HasSubstr("was stopped"));
    }
}

TEST(StoppingTest, DestructorsCanLogWhenADomainEndsButNotKeepItFromThat) {
    for (const char* rest : {
             "while (true) {} } } Popup popup;",
             "@last = this; } } Popup@ last; Popup popup;",
             "@last = Popup(); } Popup@ self; Popup() { @self = this; } } Popup@ last = Popup();",
             "array<Popup@> all = {this, this}; all.sortAsc(); all.sortAsc(); }"
             "int opCmp(const Popup@ other) const { while (true) {} return 0; } } Popup popup;",
         }) {
        const support::LogCapture log;
        {
            Domain domain;
            support::CompileScript(domain, std::string("class Popup { ~Popup() { Log::Error('open'); ") + rest);
        }
        EXPECT_THAT(log.Lines(), testing::Contains("open")) << rest;
    }
}

TEST(StoppingThreads, WhatAFailedStartHasSetGoingIsStopped) {
    Domain domain;
    std::latch running(1);
    std::string failure;
    std::jthread other;
    domain.RedirectLog([&](const Value& word) {
        if (word == Value("runs")) return running.count_down();
        other = std::jthread([&] { failure = support::FailureOf([&] { support::CallScript(domain, "Spin"); }); });
        running.wait();
    });
    EXPECT_THROW(support::CompileScript(domain, R"(
        void Spin() { Log::Info("runs"); while (true) {} }
        bool Begin() { Log::Info("begin"); return true; }
        bool begun = Begin();
        int none, all = 1 / none;)"),
                 ScriptError);
    other.join();
    EXPECT_THAT(failure, testing::HasSubstr("was stopped"));
}

}  // namespace
}  // namespace engine
