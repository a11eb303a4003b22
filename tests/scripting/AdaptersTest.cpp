#include "ScriptingTest.h"
#include "collections/Enumerators.h"
#include "config/tables/parts/SmallRecords.h"
#include "config/tables/shop/IPayItemMeta.h"
#include "engine/notify/Facade.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "foundation/IDisposable.h"
#include "foundation/threading/AsynchronousQueues.h"
#include "net/game/MessageHandlers.h"
#include "net/protocol/ThriftSerialize.h"
#include "platform/IPlatformFacade.h"
#include "resources/caches/ResourceReleaseFacade.h"

namespace game {
namespace {

using engine::Facade;
using testing::ElementsAre;

using AdaptersTest = ScriptingTest;

TEST_F(AdaptersTest, MediatorsProxiesAndCommandsServeTheFacade) {
    Compile(R"(
        string done;
        class Deaf : Base::Mediator {
            List@ ListNotificationInterests() override { return List = {"ring"}; }
        }
        class Door : Deaf {
            string MediatorName() const override { return "Door"; }
            void OnRegister() override { done += "registered "; }
            void HandleNotification(Notification@ notification) override {
                Base::Mediator::HandleNotification(notification);
                Check(notification.body != "kick");
                done += "door ";
            }
        }
        class BackDoor : Door {}
        class Count : Base::Command {
            void Execute(Notification@ notification) override { Facade::Global().RetrieveProxy("Proxy").SetData(notification.body); }
        }
        class Store : Base::Proxy { void OnRemove() override { done += "removed "; } }
        class Mail : Base::BaseProxy { Mail() { super("Mail"); } }
        void Main() {
            Facade::Global().RegisterProxy(Store());
            Facade::Global().RegisterProxy(Mail());
            Facade::Global().RegisterCommand("ring", function() { return Count(); });
            Facade::Global().RegisterMediator(Door());
            Facade::Global().RegisterMediator(Deaf());
        })");
    Call("Main");
    Facade& facade = Facade::Global();
    facade.SendNotification("ring", 7);
    EXPECT_THAT(log.Lines(), ElementsAre("HandleNotification notification:ring"));
    EXPECT_EQ(facade.RemoveProxy("Proxy")->Data(), Value(7));
    EXPECT_TRUE(facade.RemoveProxy("Mail"));
    facade.RemoveCommand("ring");
    facade.RemoveMediator("Mediator");

    // After one exception, which never reaches the sender, the override isn't called again.
    facade.SendNotification("ring", "kick");
    facade.SendNotification("ring");
    EXPECT_EQ(domain.FindClass("")->FindField("done").Get().ToText(), "registered door removed ");
    EXPECT_THAT(log.Lines(), ElementsAre(testing::_, "a check failed"));

    EXPECT_EQ(Make<engine::Mediator>("BackDoor")->MediatorName(), "Mediator");  // a reader isn't inherited
}

TEST_F(AdaptersTest, WhatHasNoMarkIsCalledAgainAfterAnException) {
    Compile(R"(
        int frames;
        class Clumsy : Base::Component { void OnFrame() { Check(++frames > 1); } }
        class Word : Base::IGameProtocol {
            string text = "hello";
            string signature() override { return text; }
            string ToString() { return "not asked"; }
            void Encode(ProtoWriter@ output) override { output.WriteString(text + "!"); }
            void Decode(ProtoReader@ input) override { text = input.ReadString(); }
        })");
    engine::World::Create("clumsy")->Add("Clumsy");
    StepFrames(3);
    EXPECT_EQ(domain.FindClass("")->FindField("frames").Get(), Value(3));

    const auto word = Make<IGameProtocol>("Word");
    const std::string_view before = word->signature();
    EXPECT_THROW(ThriftSerialize::DeSerialize(word.Get(), {}, false), engine::ScriptError);
    ThriftSerialize::DeSerialize(word.Get(), ThriftSerialize::Serialize(word.Get()), false);
    EXPECT_EQ(word->signature(), "hello!");
    EXPECT_EQ(before, "hello");
    EXPECT_EQ(word->messageCode(), 0);
    EXPECT_EQ(engine::Domain::TextOf(word), "Word");
}

TEST_F(AdaptersTest, AMonthCardAnswersForBothInterfaces) {
    Compile(R"(
        class Card : Base::IMonthCardMeta {
            string id() const override { return "gold"; }
            int days() const override { return 30; }
            List@ rawItems() const override { return List = {List = {"wood", 5}}; }
        })");
    const auto card = Make<IMonthCardMeta>("Card");
    EXPECT_EQ(card->id(), "gold");
    EXPECT_EQ(card->days(), 30);
    EXPECT_THAT(card->rawItems().value(), ElementsAre(std::pair("wood", 5)));
    EXPECT_EQ(card->buyType(), BuyType::CommonPay);
    EXPECT_EQ(card->priceMeta(), nullptr);
    EXPECT_EQ(card->desc(), "");
}

TEST_F(AdaptersTest, NativeContainersAndTimersTakeScriptObjects) {
    Compile(R"(
        class Row : Base::ICloneable {
            int rank;
            ICloneable@ Clone() override { return Row(); }
        }
        class Alarm : Base::TimerHandle {
            int rung;
            void Ring() { ++rung; }
        }
        class Cell : Base::QueueNode {
            string name;
            Cell(const string&in name) { this.name = name; }
        }
        Alarm alarm;
        void Main() {
            auto@ rows = CachableList_ICloneable_::Make(Row());
            for (int i = 0; i < 40; ++i) cast<Row>(rows.Add()).rank = 40 - i;
            rows.Sort(function(a, b) { return -1; });
            rows.Sort(function(a, b) { return cast<Row>(a).rank - cast<Row>(b).rank; });
            for (int i = 0; i < 40; ++i) Check(cast<Row>(rows.Get(i)).rank == i + 1);

            NodeQueue open;
            Cell last("last");
            open.Add(Cell("first"), 2);
            open.Add(last, 1);
            open.Update(last, 3);
            Check(cast<Cell>(open.Take()).name == "first");
            Check(cast<Cell>(open.Take()).name == "last" && open.Count() == 0);

            Timer::Schedule(alarm, 0, Action(alarm.Ring), 2, 0);
        }
        void Later() { Check(alarm.rung == 2 && !alarm.Active()); })");
    EXPECT_EQ(FailureOf("Main"), "");
    StepFrames(3);
    EXPECT_EQ(FailureOf("Later"), "");
}

TEST_F(AdaptersTest, TheSmallInterfacesReachTheirScripts) {
    Compile(R"(
        string done;
        class Trash : Base::IDisposable { void IDisposable_Dispose() { done += "disposed "; } }
        class Product : Base::IPlatformPayProduct {
            string id() const override { return "gems"; }
            bool isSubscription() const override { return true; }
        }
        class Unit : Base::IResourceUnit { string id() const override { return "unit"; } }
        class Item : Base::IPayItemMeta { string name() const override { return "chest"; } }
        class Ranks : Base::IRankRewards {
            int Start() const override { return 1; }
            int End() const override { return 3; }
            string RewardObjects() const override { return "gold"; }
        }
        class Request : Base::ZIV::Framework::Threading::IAsynchronousRequest {
            int ticket;
            void SetTicket(int given) override { ticket = given; }
            int Ticket() const override { return ticket; }
        }
        class Word : Base::IGameProtocol {}
        class Crier : Base::Communication::ICommunicationMessageBroadcaster {
            void Broadcast(const string&in signature, IGameProtocol@ body) override {
                if (cast<Word>(body) !is null) done += signature;
            }
        })");
    Make<IDisposable>("Trash")->Dispose();
    Make<Communication::ICommunicationMessageBroadcaster>("Crier")->Broadcast("news", *Make<IGameProtocol>("Word"));
    EXPECT_EQ(domain.FindClass("")->FindField("done").Get().ToText(), "disposed news");

    const auto product = Make<IPlatformPayProduct>("Product");
    EXPECT_TRUE(product->isSubscription());
    EXPECT_EQ(product->id(), "gems");
    EXPECT_EQ(Make<IResourceUnit>("Unit")->id(), "unit");
    EXPECT_EQ(Make<IPayItemMeta>("Item")->name(), "chest");
    const auto ranks = Make<IRankRewards>("Ranks");
    EXPECT_EQ(std::tuple(ranks->Start(), ranks->End(), ranks->RewardObjects()), std::tuple(1, 3, "gold"));
    const auto request = Make<ZIV::Framework::Threading::IAsynchronousRequest>("Request");
    request->SetTicket(4);
    EXPECT_EQ(request->Ticket(), 4);
}

TEST_F(AdaptersTest, EnumeratorsGiveTheirItemsOrTheDefaults) {
    Compile(R"(
        class Count : Base::IEnumeratorInt64 {
            int64 n;
            bool MoveNext() override { return ++n < 3; }
            int64 IEnumerator_Current() { return n; }
            void Reset() override { n = 0; }
        }
        class Pairs : Base::IEnumeratorKeyValuePairInt { List@ Current() override { return List = {1, "a"}; } }
        class NoTexts : Base::IEnumeratorString {}
        class NoPairs : Base::IEnumeratorKeyValuePair {}
        class Once : Base::Steps { bool Advance() override { return true; } }
        class Some : Base::IEnumerable { Steps@ GetEnumerator() override { return Once(); } }
        class Nothing : Base::IEnumerable {})");
    const auto count = Make<IEnumeratorInt64>("Count");
    std::vector<int64_t> numbers;
    while (count->MoveNext()) numbers.push_back(count->Current());
    EXPECT_THAT(numbers, ElementsAre(1, 2));
    count->Reset();
    EXPECT_EQ(count->CurrentObject(), Value(int64_t{0}));
    EXPECT_EQ(Make<IEnumeratorKeyValuePairInt>("Pairs")->Current(), IntKeyValuePair(1, "a"));

    const auto texts = Make<IEnumeratorString>("NoTexts");
    EXPECT_FALSE(texts->MoveNext());
    EXPECT_EQ(texts->Current(), "");
    EXPECT_EQ(texts->CurrentObject(), Value(0));
    EXPECT_TRUE(Make<IEnumeratorKeyValuePair>("NoPairs")->CurrentObject().IsNone());
    EXPECT_TRUE(Make<IEnumerable>("Some")->GetEnumerator()->Advance());
    EXPECT_FALSE(Make<IEnumerable>("Nothing")->GetEnumerator()->Advance());
}

}  // namespace
}  // namespace game
