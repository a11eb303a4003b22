#include "foundation/events/ApplicationFacade.h"

#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "foundation/events/BehaviourEventListener.h"
#include "foundation/events/ZNotification.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <thread>

namespace game {
namespace {

using engine::Notification;
using testing::ElementsAre;

struct Notifications : support::EngineTest {
    Notifications() {
        for (const char* name : {"A", "B", "C"}) {
            On(name, [this](Notification& n) {
                heard.push_back(n.name + (n.body.IsNone() ? "" : n.body.ToText()) + n.type);
            });
        }
    }
    ~Notifications() override { Singletons::EndAll(); }

    void On(const char* name, std::function<void(Notification&)> observer) {
        facade.RegisterObserver(name, this, std::move(observer));
    }

    ApplicationFacade& facade = ApplicationFacade::instance();
    std::vector<std::string> heard;
};
using NotificationsThreads = Notifications;

TEST_F(Notifications, AMergedOneKeepsItsTypeAndTakesTheLastBodyAndPlace) {
    facade.SetCachedNotification(true);
    facade.SendNotification("A", 1, "first");
    facade.SendNotification("B");
    facade.SendNotification("C");
    engine::Facade::Global().SendNotification("A", 2, "second");
    facade.SendNotification("C", 3);
    EXPECT_THAT(heard, ElementsAre());

    facade.SetCachedNotification(false);
    facade.SetCachedNotification(false);
    EXPECT_THAT(heard, ElementsAre("B", "A2first", "C3"));
}

TEST_F(Notifications, WhatItHoldsMayStillSendAsItEnds) {
    struct Parting : Object {
        ~Parting() override { ApplicationFacade::instance().SendNotification("A"); }
    };
    On("D", [held = MakeRef<Parting>()](Notification&) {});
    facade.SetCachedNotification(true);
    facade.SendNotification("B", MakeRef<Parting>());
    Singletons::EndAll();
    EXPECT_THAT(heard, ElementsAre("A"));
}

TEST_F(Notifications, AFlushGoesOnAfterAFailureAndLosesNothingThatObserversSend) {
    const support::LogCapture log;
    On("A", [&](Notification&) {
        facade.SendNotification("C", 1);
        facade.SetCachedNotification(true);
        facade.SendNotification("C", 2);
        throw std::runtime_error("broken");
    });
    facade.SetCachedNotification(true);
    facade.SendNotification("A");
    facade.SendNotification("B");
    facade.SetCachedNotification(false);
    EXPECT_THAT(heard, ElementsAre("A", "C1", "B"));
    EXPECT_THAT(log.Lines(), ElementsAre(testing::HasSubstr("broken")));

    facade.SetCachedNotification(false);
    EXPECT_EQ(heard.back(), "C2");
}

TEST_F(Notifications, AResetDeliversNothing) {
    facade.SetCachedNotification(true);
    facade.SendNotification("A");
    facade.ResetCache();
    EXPECT_FALSE(facade.cachedNotification());
    facade.SetCachedNotification(false);
    EXPECT_THAT(heard, ElementsAre());
}

TEST_F(Notifications, AReusedOneKeepsNothingOfItsLastUse) {
    std::set<Notification*> objects;
    On("A", [&](Notification& notification) {
        objects.insert(&notification);
        notification.cancelled = true;
    });
    facade.SendNotification("A", 1, "type");
    facade.SendNotification("A");
    EXPECT_THAT(heard, ElementsAre("A1type", "A"));
    EXPECT_EQ(objects.size(), 1u);
}

TEST_F(NotificationsThreads, TheFreeListServesAnyThread) {
    std::vector<std::jthread> threads;
    for (int t = 0; t < 4; ++t) {
        threads.emplace_back([t] {
            for (int i = 0; i < 500; ++i) {
                const auto notification = ApplicationFacade::PooledNotification::Allocate("A", t, "");
                EXPECT_EQ(notification->body, Value(t));
                notification->Dispose();
            }
        });
    }
}

TEST_F(Notifications, ALocalOneKnowsItsDistanceAndItsOwnFields) {
    engine::Clock::SetWall(engine::SystemTime(std::chrono::seconds(1000)));
    engine::Clock::SetZone(std::chrono::hours(1));
    EXPECT_EQ(
        ZNotification::sNotification(1, 2, 5000, "T", "x").extra,
        R"({"id":1,"seqId":2,"endTime":5000,"seconds":4000,"title":"T","text":"x","intervalSeconds":0,"extra":""})");
}

TEST_F(Notifications, EachCallbackOfAnObjectHasItsOwnDelegate) {
    SceneObject* object = engine::World::Create("o");
    object->SetActive(false);
    using L = BehaviourEventListener;
    const std::pair<L::VoidDelegate L::*, const char*> delegates[] = {
        {&L::onAwake, "awake"},   {&L::onEnable, "enable"},   {&L::onStart, "start"},     {&L::onFixedUpdate, "fixed"},
        {&L::onUpdate, "update"}, {&L::onLateUpdate, "late"}, {&L::onDisable, "disable"}, {&L::onDestroy, "destroy"}};
    for (const auto& [delegate, name] : delegates) {
        L::Get(*object).*delegate = [=, this](SceneObject* given) { heard.push_back(given == object ? name : "?"); };
    }
    object->SetActive(true);
    engine::World::Destroy(object);
    Step(0.04f);
    EXPECT_THAT(heard,
                ElementsAre("awake", "enable", "start", "fixed", "fixed", "update", "late", "disable", "destroy"));
}

}  // namespace
}  // namespace game
