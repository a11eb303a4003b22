#include "Houses.h"
#include "engine/time/Clock.h"
#include "foundation/threading/timers/RealTimer.h"
#include "resources/caches/RefCacheFacade.h"
#include "resources/caches/ResourceReleaseFacade.h"

namespace game {
namespace {

using namespace testing;

class RefCache : public Houses {
protected:
    engine::Mesh* Save(std::string_view name, float life, engine::Mesh* mesh = nullptr) {
        if (!mesh) mesh = engine::Assets::Make<engine::Mesh>();
        cache.SaveCache(mesh, name, life, [this](engine::EngineObject* object) { destroyed.push_back(object); });
        return mesh;
    }
    engine::EngineObject* Retrieve(std::string_view name) { return cache.RetrieveCache(EngineObjectType::Mesh, name); }

    // Gives 0 when nothing goes in a hundred.
    int TicksUntilOneGoes() {
        destroyed.clear();
        for (int ticks = 1; ticks <= 100; ++ticks) {
            cache.Tick();
            if (!destroyed.empty()) return ticks;
        }
        return 0;
    }

    RefCacheFacade& cache = RefCacheFacade::instance();
    std::vector<engine::EngineObject*> destroyed;
};

TEST_F(RefCache, AnObjectAgesOnlyWithoutUsers) {
    for (const auto& [life, ticks] : {std::pair(60.0f, 12), std::pair(7.5f, 2), std::pair(-1.0f, 0)}) {
        engine::Mesh* mesh = Save("a", life);
        Save("a", 1);  // only one more user of the first
        cache.ReleaseCache(mesh);
        EXPECT_EQ(TicksUntilOneGoes(), 0);
        cache.ReleaseCache(mesh);
        cache.Tick();
        cache.ReleaseCache(mesh);        // once too often
        EXPECT_EQ(Retrieve("a"), mesh);  // which gives it its whole life back
        EXPECT_EQ(TicksUntilOneGoes(), 0);
        cache.ReleaseCache(mesh);
        EXPECT_EQ(TicksUntilOneGoes(), ticks);
    }
    cache.Dispose();
    cache.Dispose();
    EXPECT_THAT(destroyed, SizeIs(1));
}

TEST_F(RefCache, SavingOverAReleasedEntryNeitherLosesAnObjectNorDestroysOneInUse) {
    engine::Mesh* old = Save("a", 5);
    cache.ReleaseCache(old);
    engine::Mesh* fresh = Save("a", 5);
    EXPECT_THAT(destroyed, ElementsAre(old));

    cache.ReleaseCache(fresh);
    Save("b", 5, fresh);
    EXPECT_EQ(TicksUntilOneGoes(), 0);

    engine::Assets::Unload(fresh);
    EXPECT_EQ(Retrieve("b"), nullptr);
    engine::Mesh* third = Save("b", 5);
    EXPECT_EQ(Retrieve("b"), third);
}

TEST_F(RefCache, WithoutACallbackAnObjectGoesBackToTheFacade) {
    engine::Texture2D* grain = facade.LoadTexture2D("Art/Grain");
    cache.ReleaseCache(grain);
    cache.SaveCache(grain, "grain", 5);
    cache.ReleaseCache(grain);
    cache.ReleaseCache(nullptr);
    cache.Tick();
    EXPECT_FALSE(AnythingLoaded());
    EXPECT_THAT(log.Lines(), ElementsAre("Cache pool doesn't exist: Texture", "Object you want to release is null!"));
}

TEST_F(RefCache, ADisposableGoesAfterItsRealSecondsUnlessItIsTakenBack) {
    struct Counted : IDisposable {
        void Dispose() override { ++disposed; }
        int disposed = 0;
    };
    const auto left = MakeRef<Counted>(), taken = MakeRef<Counted>();
    cache.AddObjectToAutoDisposePool(left.Get(), "left", 2);
    cache.AddObjectToAutoDisposePool(taken.Get(), "taken", 2);
    cache.AddObjectToAutoDisposePool(taken.Get(), "bad", -0.5f);
    engine::Clock::Advance(1.9);
    cache.Tick();
    EXPECT_EQ(left->disposed, 0);
    EXPECT_EQ(cache.RetrieveObjectFromDiposePool("taken"), taken);
    engine::Clock::Advance(0.2);
    cache.Tick();
    cache.Dispose();
    EXPECT_EQ(left->disposed, 1);
    EXPECT_EQ(taken->disposed, 0);
    EXPECT_THAT(log.Lines(), ElementsAre("Argument is error: bad -0.5"));
}

class DelayedRelease : public support::EngineTest {
protected:
    struct Unit : IResourceUnit {
        explicit Unit(std::string text) : name(std::move(text)) {}
        std::string id() const override { return name; }
        std::string name;
    };

    DelayedRelease() { RealTimer::Reset(); }

    Ref<ResourceToken> Park(std::string name) {
        return facade.Recycle(*MakeRef<Unit>(std::move(name)), [this](IResourceUnit* unit, ResourceToken*) {
            if (unit->id() == "bad") throw std::runtime_error("can't");
            disposed += unit->id();
        });
    }
    std::string DisposedAfter(double seconds, bool force = false) {
        engine::Clock::Advance(seconds);
        facade.Tick(force);
        return disposed;
    }

    ResourceReleaseFacade facade;
    std::string disposed;
    support::LogCapture log;
};

TEST_F(DelayedRelease, AUnitGoesInTheFirstPassAfterMoreThanFiveSeconds) {
    Park("a");
    EXPECT_EQ(DisposedAfter(5), "");
    Park("b");
    EXPECT_EQ(DisposedAfter(1), "");  // no pass yet
    EXPECT_EQ(DisposedAfter(0.125), "a");
    EXPECT_EQ(DisposedAfter(0, true), "ab");
}

TEST_F(DelayedRelease, OnlyItsOwnTokenFindsAUnitAndOnlyOnce) {
    const auto token = Park("a");
    EXPECT_FALSE(facade.Acquire(ResourceToken(*token)));
    EXPECT_EQ(facade.Acquire(*token)->id(), "a");
    EXPECT_FALSE(facade.Acquire(*token));
    EXPECT_EQ(DisposedAfter(9), "");
    EXPECT_THAT(log.Lines(), ElementsAre("Cant't find ResourceUnit: a", "Cant't find ResourceUnit: a"));
}

TEST_F(DelayedRelease, ResetStopsAtACallbackThatThrowsAndForgetsTheRest) {
    Park("a"), Park("bad"), Park("c");
    facade.Reset();
    EXPECT_EQ(DisposedAfter(0, true), "a");
    EXPECT_THAT(log.Lines(), SizeIs(1));
}

}  // namespace
}  // namespace game
