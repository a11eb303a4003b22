#include "engine/core/io/Files.h"
#include "engine/notify/Facade.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/text/Text.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace engine {
namespace {

using support::FailureOf;
using testing::ElementsAre;
using testing::HasSubstr;

class ScriptComponentTest : public support::EngineTest {
protected:
    ScriptComponentTest() { domain.AddListedTypes(); }

    void Run(std::string text) {
        support::CompileScript(domain, std::move(text));
        support::CallScript(domain, "Main");
    }

    support::LogCapture log;
    Domain domain;
};

TEST_F(ScriptComponentTest, LivesLikeANativeOneAndEndsWithItsFrame) {
    Run(R"(
        class Spinner : Base::Component {
            Spinner@ twin;
            ~Spinner() { Log::Info("gone"); }
            void OnCreated() { Log::Info("created on " + sceneObject.name); }
            void OnStarted() { Log::Info("started"); }
            void OnFrame() { transform.SetLocalPosition(transform.LocalPosition() + Vector3::Up()); throw("dizzy"); }
            void Nudge(float by) { Log::Info(by); World::Destroy(this, 0); }
            void OnDestroyed() { Log::Info("destroyed"); }
        }
        void Main() {
            SceneObject@ top = World::Create("top");
            Spinner@ spinner = cast<Spinner>(top.Add("Spinner"));
            Check(cast<Spinner>(top.Get("Spinner")) is spinner);
        })");
    Step();
    SceneObject* top = World::Find("top");
    EXPECT_EQ(top->transform->LocalPosition().y, 1);
    World::Call("top", "Nudge", "1.5");
    Step();
    EXPECT_THAT(log.Lines(), ElementsAre("created on top", "started", HasSubstr("dizzy"), "1.5", "destroyed", "gone"));
}

TEST_F(ScriptComponentTest, WhatCallsItAgainAndAgainEndsWithIt) {
    Run(R"(
        funcdef void Action();
        funcdef void Teller(const Value&in);
        funcdef void Observer(Notification@);
        class Alarm : Base::Component {
            TimerHandle ticking, telling;
            ~Alarm() { Log::Info("gone"); }
            void Set() {
                Timer::Schedule(ticking, 0, Action(this.Tick), 0, 0);
                Timer::Schedule(telling, 0, Teller(this.Tell), "told", 0, 0);
                Timer::Schedule(0, Action(this.Answer));
                Facade::Global().RegisterObserver("ring", this, Observer(this.Ring));
            }
            void Tick() { Log::Info("tick"); }
            void Tell(const Value&in what) { Log::Info(what); }
            void Answer() { Log::Info("answer"); }
            void Ring(Notification@) { Log::Info("ring"); }
        }
        void Main() { World::Create("top").Add<Alarm>().Set(); })");
    Facade::Global().SendNotification("ring");
    Step();
    World::Call("top", "Set");
    World::Destroy(World::Find("top"));
    World::DestroyNow(World::Find("top"));
    Facade::Global().SendNotification("ring");
    Step();
    Step();
    EXPECT_THAT(log.Lines(), ElementsAre("ring", "tick", "told", "answer", "answer", "gone"));
    Facade::ClearGlobal();
}

TEST_F(ScriptComponentTest, TemplatesFillItsFieldsAndCopiesKeepThem) {
    Run(R"(
        enum Pace { Slow, Fast }
        class Gear : Base::Component {
            float speed;
            Pace pace;
            array<string> names;
            Transform@ axle;
            Gear@ next;
            void OnStarted() {
                if (next !is null) Log::Info("" + speed + pace + names[1] + axle.Parent().sceneObject.name + (next.transform is axle));
            }
        }
        void Main() {})");
    const auto made = MakeTemplate(R"({"name": "mill", "components": [
            {"type": "Gear", "speed": 2.5, "pace": "Fast", "names": ["a", "b"], "axle": "small", "next": "small"}],
        "children": [{"name": "small", "components": [{"type": "Gear"}]}]})");
    World::Copy(*made);
    Step();
    EXPECT_THAT(log.Lines(), ElementsAre("2.51bmill(Clone)True"));
}

TEST_F(ScriptComponentTest, StepsRunAsARoutine) {
    Run(R"(
        class Frames : Base::WaitCondition { int left = 2; bool KeepWaiting() override { return --left > 0; } }
        class Walk : Base::Steps {
            int step;
            bool Advance() override { Log::Info(++step); return step < 3; }
            Value Current() override { return step == 1 ? Value(Wait::ForSeconds(1)) : Value(Frames()); }
            void Dispose() override { Log::Info("over"); }
        }
        void Main() { World::Create("walker").transform.StartRoutine(Walk()); })");
    Step(0.6f);
    EXPECT_THAT(log.Lines(), ElementsAre("1"));
    StepFrames(2, 0.6f);
    EXPECT_THAT(log.Lines(), ElementsAre("1", "2"));
    Step();
    EXPECT_THAT(log.Lines(), ElementsAre("1", "2", "3", "over"));
}

TEST_F(ScriptComponentTest, OneThatIsOnNoObjectCannotBeHandedToNativeCode) {
    EXPECT_THAT(FailureOf([&] { Run("class Loose : Base::Component {} void Main() { World::DestroyNow(Loose()); }"); }),
                HasSubstr("on no scene object"));
}

TEST_F(ScriptComponentTest, ReadsTheScreenAndSendsRequests) {
    Run(R"(
        WebRequest@ request;
        void Main() {
            Log::Info(Screen::Current().width);
            @request = WebRequest::Get("missing");
            request.Send(function(done) { Log::Info(done.ResponseCode()); });
        })");
    ASSERT_TRUE(StepUntil([&] { return log.Lines().size() > 1; }));
    EXPECT_THAT(log.Lines(), ElementsAre("1080", "404"));
}

// Whatever the engine describes can be registered, under the names that scripts are told.
TEST_F(ScriptComponentTest, EveryListedMemberCanBeNamed) {
    std::string words;
    for (const TypeInfo* type : Types::All()) {
        const std::string name = ReplaceAll(type->Name(), ".", "::");
        words += fmt::format("Base::{} ", name);
        for (const FieldInfo& field : type->Fields()) words += fmt::format("{0}::{1}.{1} ", name, field.name);
        for (const MethodInfo& method : type->Methods()) words += fmt::format("{0}::{1}.{1} ", name, method.name);
    }
    // The body of a mixin that no class uses is read but never compiled.
    EXPECT_EQ(FailureOf([&] { Run("mixin class Unused { void F() { " + words + "} } void Main() {}"); }), "");
}

}  // namespace
}  // namespace engine
