#include "engine/scene/World.h"
#include "map/MapFixture.h"
#include "map/framework/core/changes/MapFieldUpdateVO.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ChangeBatchTest : public MapFixture {
protected:
    Ref<MapFieldUpdateVO> Heard(std::string name) {
        const auto object = MakeRef<MapFieldUpdateVO>();
        Listen(*object, [this, name](const std::string& field) { heard.push_back(name + "." + field); });
        return object;
    }
    static void Listen(MapFieldUpdateVO& object, std::function<void(const std::string&)> listener) {
        object.onFieldChanged.Add(std::move(listener)).Keep();
    }
    std::vector<std::string> HeardInAFrame() {
        Step();
        return std::exchange(heard, {});
    }

    std::vector<std::string> heard;
    const Ref<MapFieldUpdateVO> a = Heard("a"), b = Heard("b"), c = Heard("c");
};

TEST_F(ChangeBatchTest, ChangesArriveOnceInTheirOwnFrameInTheOrderOfTheFirst) {
    struct Changer : Component {
        void OnFrame() override {
            std::exchange(change, [] {})();
        }
        std::function<void()> change;
    };
    int level = 0;
    float ratio = NAN;
    engine::World::Create()->Add<Changer>()->change = [&] {
        EXPECT_TRUE(b->SetIntAndAddChange(1, level, "level"));
        a->AddChange("x");
        EXPECT_TRUE(b->SetFloatAndAddChange(NAN, ratio, "ratio"));
        EXPECT_TRUE(b->SetIntAndAddChange(2, level, "level"));
        EXPECT_FALSE(c->SetIntAndAddChange(2, level, "same"));
        EXPECT_THAT(heard, IsEmpty());
    };
    EXPECT_THAT(HeardInAFrame(), ElementsAre("b.level", "b.ratio", "a.x"));
    EXPECT_THAT(HeardInAFrame(), IsEmpty());
}

TEST_F(ChangeBatchTest, WhatAListenerChangesFormsTheNextBatch) {
    Listen(*a, [&](const std::string&) { c->AddChange("late"); });
    a->AddChange("x");
    EXPECT_THAT(HeardInAFrame(), ElementsAre("a.x"));
    b->AddChange("y");
    c->AddChange("later");
    EXPECT_THAT(HeardInAFrame(), ElementsAre("c.late", "c.later", "b.y"));
}

TEST_F(ChangeBatchTest, AThrowingListenerCostsTheRestOfItsBatchOnly) {
    Listen(*a, [](const std::string&) { throw std::runtime_error("deaf"); });
    a->AddChange("x");
    b->AddChange("x");
    EXPECT_THAT(HeardInAFrame(), ElementsAre("a.x"));
    EXPECT_THAT(log.Lines(), ElementsAre(testing::HasSubstr("deaf")));
    b->AddChange("y");
    EXPECT_THAT(HeardInAFrame(), ElementsAre("b.y"));
}

TEST_F(ChangeBatchTest, RecyclingDropsOwnChangesAndClearingThoseOfAll) {
    a->SetIntProperty("k", 7);
    a->SetStringProperty("k", "seven");
    a->RemoveStringProperty("k");
    EXPECT_EQ(a->GetIntProperty("k", 3), 7);
    EXPECT_EQ(a->GetLongProperty("k", 3), 3);
    a->AddChange("old");
    b->AddChange("x");
    a->Recycle();
    a->AddChange("unheard");
    Listen(*a, [&](const std::string& field) { heard.push_back("next user " + field); });
    EXPECT_EQ(a->GetIntProperty("k", 3), 3);
    EXPECT_THAT(HeardInAFrame(), ElementsAre("b.x"));

    b->AddChange("dropped");
    a->Clear();
    c->AddChange("x");
    b->AddChange("y");
    EXPECT_THAT(HeardInAFrame(), ElementsAre("c.x", "b.y"));
}

}  // namespace
}  // namespace game
