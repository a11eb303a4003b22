#include "engine/scene/World.h"
#include "engine/timeline/Director.h"
#include "foundation/events/EventConvertorUtil.h"
#include "foundation/events/ZGameEventComponent.h"
#include "platform/sdk/SdkEvents.h"
#include "puzzle/events/AccountEvents.h"
#include "puzzle/events/AudioEvents.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/events/BoosterEvents.h"
#include "puzzle/events/DailyEvents.h"
#include "puzzle/events/DialogEvents.h"
#include "puzzle/events/HomeEvents.h"
#include "puzzle/events/LevelEvents.h"
#include "puzzle/events/PromptEvents.h"
#include "puzzle/events/SettingEvents.h"
#include "puzzle/events/ShopEvents.h"
#include "puzzle/events/StoryEvents.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace GameEvents;
using engine::World;
using testing::ElementsAre;
using Tip = PromptShowTip;

struct EventBus : support::EngineTest {
    ~EventBus() override { Singletons::EndAll(); }

    static ZEventManager& Bus() { return ZEventManager::Instance(); }

    std::function<void(Tip*)> Hear(std::string who, std::function<void()> then = {}) {
        return [=, this](Tip* tip) {
            heard += who + (tip ? tip->text : "-");
            if (then) then();
        };
    }

    std::string HeardOf(const std::string& text) {
        heard.clear();
        Bus().Send(Tip::Create(text));
        return heard;
    }

    std::string heard;
};

TEST_F(EventBus, TheNewestHearsFirstAndAFailureStopsNobody) {
    const support::LogCapture log;
    Bus().Listen(Hear("A"));
    Bus().Listen(Hear("B", [] { throw std::runtime_error("broken"); }));
    Bus().Listen(Hear("C"));
    EXPECT_EQ(Bus().Listen<Tip>(nullptr), nullptr);
    EXPECT_EQ(HeardOf("1"), "C1B1A1");
    EXPECT_THAT(log.Lines(),
                ElementsAre("Exception in listener: GameEvents.PromptShowTip", testing::HasSubstr("broken")));

    struct LoudTip : Tip {};
    heard.clear();
    Bus().Send(MakeRef<LoudTip>());
    Bus().Send<Tip>();
    EXPECT_EQ(heard, "C-B-A-");
}

TEST_F(EventBus, ListenersMayChangeTheListWhileItIsWalked) {
    Bus().Listen(Hear("A"));
    const Weak<ZEventListener> b = Bus().Listen(Hear("B"));
    Weak<ZEventListener> c;
    c = Bus().Listen(Hear("C", [&] {
        Bus().RemoveListener(b);
        Bus().RemoveListener(c);
        Bus().Send(Tip::Create("2"));
        for (int i = 0; i < 3; ++i) Bus().Listen(Hear("N"));
    }));
    EXPECT_EQ(HeardOf("1"), "C1A2A1");
    EXPECT_FALSE(b || c);
    EXPECT_EQ(HeardOf("3"), "N3N3N3A3");

    Bus().Listen(Hear("X", [] { Bus().RemoveAllListenersForEvent(Tip::Create().Get()); }));
    EXPECT_EQ(HeardOf("4"), "X4");
    EXPECT_EQ(HeardOf("5"), "");
}

TEST_F(EventBus, APropertyReachesNewListenersAloneAndAllOnAChange) {
    ZGameEventComponent& owner = ZGameEventComponent::Create(*World::Create());
    std::string value = "1";
    Bus().Listen(Hear("A"));
    owner.DefineProperty<Tip>([&] { return Tip::Create(value); });
    owner.DefineProperty<Tip>([] { return nullptr; });
    EXPECT_EQ(std::exchange(heard, {}), "A1");

    Bus().Listen(Hear("B"));
    EXPECT_EQ(std::exchange(heard, {}), "B-B1");

    value = "2";
    owner.NotifyProperty<Tip>();
    EXPECT_EQ(heard, "B2A2");
}

TEST_F(EventBus, ListenersEndWithTheirObjectOrOwner) {
    struct Owner : ZBehaviourBase {
        void OnTip(Tip* tip) { tip->text = "changed"; }
    };
    for (const bool active : {true, false}) {
        SceneObject* object = World::Create();
        object->SetActive(active);
        auto* owner = object->Add<Owner>();
        owner->GetEventComp().Listen(Hear("A"));
        owner->GetEventComp().Listen(owner, &Owner::OnTip);
        EXPECT_EQ(&ZGameEventComponent::Create(*object), &owner->GetEventComp());
        EXPECT_EQ(HeardOf("1"), "Achanged");

        World::DestroyNow(owner);
        EXPECT_EQ(HeardOf("2"), "A2");
        World::Destroy(object);
        Step();
        EXPECT_EQ(HeardOf("3"), "");
    }
}

TEST_F(EventBus, AComponentOfAnEndedBusIsSilentUntilItIsBoundAgain) {
    SceneObject* object = World::Create();
    ZGameEventComponent& events = ZGameEventComponent::Create(*object);
    events.Listen(Hear("old"));
    ZSingletonManager::Destroy();
    Step();

    Bus().Listen(Hear("A"));
    events.Send(Tip::Create("1"));
    ZGameEventComponent::Create(*object).Send(Tip::Create("2"));
    EXPECT_EQ(heard, "A2");
}

TEST_F(EventBus, TheFirstEventSentIsReusedWithWhatCreateLeavesAlone) {
    const auto first = UserAddItemWithAnim::Create(7, 1, "slot", {}, "");
    const auto second = UserAddItemWithAnim::Create();
    first->offsetIndex = 3;
    Bus().Send(first);
    Bus().Send(second);

    EXPECT_EQ(UserAddItemWithAnim::Create(2, "slot", {}, ""), first);
    EXPECT_EQ(std::tuple(first->itemId, first->count, first->offsetIndex), std::tuple(0, 2, 3));
    EXPECT_NE(UserAddItemWithAnim::Create(), second);
}

TEST_F(EventBus, WhatAPooledEventCarriesMaySendAsThePoolEnds) {
    struct Parting : Object {
        ~Parting() override { Bus().Send(Tip::Create("2")); }
    };
    Bus().Listen(Hear("A"));
    Bus().Send(ServerConfigUpdated::Create(MakeRef<Parting>()));
    Bus().Send(Tip::Create("1"));
    Singletons::EndAll();
    EXPECT_EQ(heard, "A1A2");
}

TEST_F(EventBus, ArgumentsGoToTheirFields) {
    const auto login = StartLogin::CreateWithCustomIds("client", "social");
    EXPECT_EQ(login->clientId + login->facebookId, "clientsocial");

    Bus().Send(EraseSetActionAllowed::Create({ZEraseActionType{8}}));
    EXPECT_EQ(EraseSetActionAllowed::Create({ZEraseActionType{1}, ZEraseActionType{2}})->mask, 3u);
}

TEST_F(EventBus, ATimeLinesEndIsNeverHeardTwice) {
    struct Counter : Object {
        void Count(engine::Director&) { ++stops; }
        int stops = 0;
    } counter;
    auto* player = World::Create()->Add<engine::Director>();
    for (int i = 0; i < 2; ++i) EventConvertorUtil::AddTimelinePlayerStopped(player, &counter, &Counter::Count);
    player->onStopped.Raise(*player);
    EXPECT_EQ(counter.stops, 1);
}

}  // namespace
}  // namespace game
