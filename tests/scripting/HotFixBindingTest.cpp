#include "ScriptingTest.h"
#include "engine/core/types/TypeOf.h"
#include "foundation/events/ZEventManager.h"
#include "foundation/threading/ThreadPool.h"

namespace engine {
struct URLList {};  // the game has one too
}  // namespace engine

namespace game {

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

class HotFixBindingTest : public ScriptingTest {
protected:
    std::vector<std::string> lines;
    engine::Subscription listening = OutputLogger::NewEntry.Add([this](const auto& entry) {
        if (entry.Message.starts_with("HotFixBinding ")) lines.push_back(entry.Message.substr(14));
    });
};

TEST_F(HotFixBindingTest, RegistersInOrderAndOnlyOnce) {
    HotFixBinding::instance().Init();
    HotFixBinding::instance().Init();
    EXPECT_THAT(lines, ElementsAre("RegisterDelegate", "CrossBindingAdapter", "RegisterJson", "RegisterValueTypeBinder",
                                   "ListedTypes", "Finish"));
    EXPECT_THAT(support::FailureOf([&] { HotFixBinding::CrossBindingAdapter(domain); }), HasSubstr("IDisposable"));
}

TEST_F(HotFixBindingTest, GoesOnWhenTheTypesCannotBeListed) {
    engine::Types::Add<engine::URLList>();
    HotFixBinding::instance().Init();
    EXPECT_EQ(lines.back(), "Finish");
    EXPECT_THAT(log.Lines(), ElementsAre(StartsWith("HotFixBinding ListedTypes Failed:two types are called URLList")));
}

TEST_F(HotFixBindingTest, AScriptMayHoldTheOwnerOfItsDomain) {
    Compile("HotFixFacade@ owner = HotFixFacade::Instance();");
    const Weak<HotFixFacade> owner = &HotFixFacade::Instance();
    HotFixFacade::DestroyInstance();
    EXPECT_FALSE(owner);
}

TEST_F(HotFixBindingTest, TheLogTellsWhereItWasCalled) {
    Compile(R"(void Main() {
        Log::Info(Json::Write(Json::Parse('{"a": [1, true]}')));
        Object@ nobody;
        Log::Info(nobody);
    })");
    Call("Main");
    EXPECT_THAT(log.Lines(), ElementsAre(AllOf(StartsWith("{\"a\":[1,true]}\nat void Main()"), HasSubstr("Test.as:2")),
                                         StartsWith("\nat void Main()")));
}

TEST_F(HotFixBindingTest, ScriptsListenAndStopListening) {
    Compile(R"(
        funcdef void TipHandler(GameEvents::PromptShowTip@);
        string heard;
        class Ear {
            string name;
            ZEventListener@ onBus;
            Ear(string called) {
                name = called;
                Dispatcher::Channel("ring").onMessage.Add(MessageHandler(this.OnMessage));
                ApplicationFacade::instance().RegisterObserver("ring", this, NotificationHandler(this.OnNotification));
                @onBus = GameEvents::PromptShowTip::Listen(TipHandler(this.OnTip));
            }
            void Close() {
                Dispatcher::Channel("ring").onMessage.Remove(MessageHandler(this.OnMessage));
                ApplicationFacade::instance().RemoveObserver("ring", this);
                ZEventManager::Instance().RemoveListener(onBus);
            }
            void OnMessage(const Message@ message) { heard += name + message.data; }
            void OnNotification(Notification@ notification) { heard += name + notification.body; }
            void OnTip(GameEvents::PromptShowTip@ tip) { heard += name + tip.text; }
        }
        Ear@ a, b;
        void Open() { @a = Ear("a"); @b = Ear("b"); }
        void CloseA() { a.Close(); }
        void CloseB() { b.Close(); }
        string Ring() {
            heard = "";
            Dispatcher::SendNow("ring", 1);
            ApplicationFacade::instance().SendNotification("ring", 2);
            auto@ tip = GameEvents::PromptShowTip::Create();
            tip.text = "3";
            ZEventManager::Instance().Send(tip);
            return heard;
        }
        bool Same() {
            Value first = MessageHandler(a.OnMessage), again = MessageHandler(a.OnMessage), other = MessageHandler(b.OnMessage);
            Map seen = {{first, 1}};
            return first == again && first != other && seen.Has(again);
        })");
    Call("Open");
    EXPECT_EQ(Call("Same"), Value(true));
    EXPECT_EQ(Call("Ring").ToText(), "a1b1a2b2b3a3");
    Call("CloseA");
    EXPECT_EQ(Call("Ring").ToText(), "b1b2b3");
    Call("CloseB");
    EXPECT_EQ(Call("Ring").ToText(), "");
}

TEST_F(HotFixBindingTest, WhatCallsAgainAndAgainEndsWithItsComponentAlone) {
    Compile(R"(
        funcdef void TipHandler(GameEvents::PromptShowTip@);
        class Shared {}
        Shared@ shared = Shared();
        string heard;
        class Row : Base::Component {
            string number;
            void Listen(const string&in called) {
                number = called;
                ApplicationFacade::instance().RegisterObserver("ring", shared, NotificationHandler(this.OnNotification));
                GameEvents::PromptShowTip::Listen(TipHandler(this.OnTip));
                auto@ timers = Pylon::CM::TimerManager::Instance();
                timers.OnStartTimer(timers.GetUpdateTimer(1, FloatAction(this.OnTimer), false, true, true));
            }
            void OnNotification(Notification@) { heard += "ring" + number + " "; }
            void OnTip(GameEvents::PromptShowTip@) { heard += "tip" + number + " "; }
            void OnTimer(float) { heard += "time" + number + " "; }
        }
        array<SceneObject@> rows;
        void Start() {
            World::Create().Add<Pylon::CM::TimerManager>();
            GameEvents::PromptShowTip::Listen(function(tip) { throw("no tip"); });
            for (int i = 1; i <= 3; ++i) {
                rows.insertLast(World::Create());
                rows[i - 1].Add<Row>().Listen("" + i);
            }
        }
        void EndTheSecond() { World::Destroy(rows[1]); }
        void Ring() {
            heard = "";
            ApplicationFacade::instance().SendNotification("ring");
            ZEventManager::Instance().Send(GameEvents::PromptShowTip::Create());
        }
        string Heard() { return heard; })");
    Call("Start");
    Call("EndTheSecond");
    Step();
    for (int i = 0; i < 2; ++i) {
        Call("Ring");
        Step();
        EXPECT_EQ(Call("Heard").ToText(), "ring1 ring3 tip3 tip1 time1 time3 ");
    }
    EXPECT_THAT(log.Lines(), testing::Contains("Exception in listener: GameEvents.PromptShowTip"));
}

TEST_F(HotFixBindingTest, ATweenMovesWhatScriptsGetAndSet) {
    Compile(R"(
        class Gauge {
            float level = 1;
            int64 coins = 4000000000;
            Colour paint = Colour(0, 0, 0, 1);
            float get() { return level; }
            void set(float value) { level = value; }
            int64 getCoins() { return coins; }
            void setCoins(int64 value) { coins = value; }
            Colour getPaint() { return paint; }
            void setPaint(Colour value) { paint = value; }
        }
        Gauge gauge;
        void Start() {
            Tween::To(FloatGetter(gauge.get), FloatAction(gauge.set), 3, 1).Ease(EaseKind::Linear);
            Tween::To(LongGetter(gauge.getCoins), LongAction(gauge.setCoins), 4000000010, 1).Ease(EaseKind::Linear);
            Tween::To(ColourGetter(gauge.getPaint), ColourAction(gauge.setPaint), Colour(1, 0, 0, 1), 1)
                .Ease(EaseKind::Linear);
            Tween::To(function() { return share; }, function(float now) { share = now; }, 1, 1).Ease(EaseKind::Linear);
        }
        float share;
        string Read() { return "" + gauge.level + " " + gauge.coins + " " + gauge.paint.r + " " + share; }
    )");
    Call("Start");
    StepSeconds(0.5f);
    EXPECT_EQ(Call("Read").ToText(), "2 4000000005 0.5 0.5");
}

TEST_F(HotFixBindingTest, ACallbackObjectGoesInAsAValue) {
    Compile(R"(
        funcdef void Ringer();
        string heard;
        void Hear(Notification@ notification) { notification.body.Call(); }
        class Chime : Base::BaseMapEntityUIComponent {
            void Ring() { heard += "ring"; }
            void Send() { SendNotification("chime", Action(this.Ring)); }
        }
        void Main() {
            Chime chime;
            ApplicationFacade::instance().RegisterObserver("chime", chime, NotificationHandler(Hear));
            ApplicationFacade::instance().SendNotification("chime", Ringer(chime.Ring));
            ApplicationFacade::instance().SendNotification("chime", function() { heard += "!"; });
            chime.Send();
            Label@ nobody;
            List kept = {1};
            kept.Add(Action(chime.Ring));
            kept.Add(nobody);
            kept[1].Call();
            Check(heard == "ring!ringring" && kept.IndexOf(Action(chime.Ring)) == 1 && kept[2].IsNone());
        })");
    Call("Main");
}

TEST_F(HotFixBindingTest, ADelayedCallTakesAnArgument) {
    Compile(R"(
        string heard;
        TimerHandle ticking;
        class Mail { string title; Mail(const string&in given) { title = given; } }
        void Open(const Value&in mail) { heard += cast<Mail>(mail).title; }
        void Start() {
            Timer::Schedule(1, ValueAction(Open), Mail("a"));
            Timer::Schedule(1, function(mail) { Open(mail); }, Mail("b"));
            Timer::Schedule(ticking, 2, ValueAction(Open), Mail("c"), 2, 1);
        }
        string Heard() { return heard; }
    )");
    Call("Start");
    StepSeconds(4);
    EXPECT_EQ(Call("Heard").ToText(), "abcc");
}

using ScriptWorkThreads = ScriptingTest;

TEST_F(ScriptWorkThreads, AScriptHandsWorkToTheThreadPool) {
    Compile(R"(
        int sum;
        void Add() { for (int i = 1; i <= 100; i++) sum += i; }
        void AddTo(const Value&in list) { List@ own = list; own.Add(7); }
        List numbers;
        void Start() { ThreadPool::Queue(Action(Add)); ThreadPool::Queue(ValueAction(AddTo), @numbers); }
        int Sum() { return sum + int(numbers[0]); }
    )");
    Call("Start");
    ThreadPool::Close();
    EXPECT_EQ(Call("Sum"), Value(5057));
}

}  // namespace
}  // namespace game
