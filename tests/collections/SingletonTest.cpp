#include "collections/Singleton.h"

#include "collections/ResetAtEnd.h"
#include "engine/core/Event.h"

#include <gmock/gmock.h>

#include <thread>

namespace game {
namespace {

using testing::ElementsAre;

std::vector<std::string> story;

struct Hooked : SingletonNew<Hooked> {
    void Init() override { story.push_back(&Instance() == this ? "init" : "init of another"); }
    void UnInit() override { story.push_back(&GetInstance() == this ? "uninit" : "uninit of another"); }
};

class User : public Singleton<User>, public engine::Object {
    friend Singleton;
    User() { Hooked::CreateInstance(); }
    ~User() override { story.push_back("user ends"); }
};

TEST(Singleton, AllEndNewestFirstAndAreMadeAnew) {
    for (int run = 0; run < 2; ++run) {
        story.clear();
        Hooked::DestroyInstance();
        const engine::Weak<User> user = &User::Instance();
        EXPECT_EQ(&User::Instance(), user.Get());
        Hooked::CreateInstance();

        Singletons::EndAll();
        EXPECT_THAT(story, ElementsAre("init", "user ends", "uninit"));
        EXPECT_FALSE(user || User::HasInstance() || Hooked::HasInstance());
    }
}

struct Known {
    static inline std::string text = "first";
    static inline std::atomic<int> number = 3;
    static inline engine::Event<> event;
    static inline const ResetAtEnd reset{text, number, event};
};
struct LastWriter : Singleton<LastWriter> {
    ~LastWriter() { Known::text = "last"; }
};

TEST(Singleton, StaticsArePutBackAtEveryEndOnceTheSingletonsHaveGone) {
    for (int run = 0; run < 2; ++run) {
        LastWriter::Instance();
        Known::number = 4;
        Known::event.Add([] {}).Keep();
        Singletons::EndAll();
        EXPECT_EQ(Known::text, "first");
        EXPECT_EQ(Known::number, 3);
        EXPECT_TRUE(Known::event.Empty());
    }
}

struct Fragile : Singleton<Fragile> {
    Fragile() {
        if (++attempts == 1) throw std::runtime_error("not yet");
    }
    static inline int attempts = 0;
};

TEST(SingletonThreads, IsMadeOnceAlsoAfterAFailedAttempt) {
    EXPECT_THROW(Fragile::Instance(), std::runtime_error);
    std::array<Fragile*, 4> seen{};
    {
        std::vector<std::jthread> threads;
        for (Fragile*& slot : seen) threads.emplace_back([&slot] { slot = &Fragile::Instance(); });
    }
    EXPECT_THAT(seen, testing::Each(&Fragile::Instance()));
    EXPECT_EQ(Fragile::attempts, 2);
}

}  // namespace
}  // namespace game
