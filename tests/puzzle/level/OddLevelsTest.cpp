#include "LevelFixture.h"
#include "puzzle/core/tables/ZTableManager.h"

namespace game {
namespace {

using OddLevelsTest = LevelFixture;

int Pick(size_t below) {
    return engine::Random::Int(0, int(below));
}

std::string ParameterFor(ZElementName kind) {
    switch (ZTableManager::Instance().GetM3ElementByID(kind)->Group) {
        case ZElementGroup::CURTAIN: return fmt::format("{}:{}:{}:{}", 1 + Pick(2), 1 + Pick(2), Pick(8), Pick(6));
        case ZElementGroup::LOGGERS: return fmt::format("0:0:{}:{}", Pick(4), Pick(3));
        case ZElementGroup::RAINBOW_CAKE: return fmt::format("{}:{}", Pick(9) - 1, Pick(3));
        case ZElementGroup::UNIVERSALGEN:
            return fmt::format("{}:{}:2:2:m", engine::EnumName(ZElementName(Pick(100))), Pick(5) - 1);
        case ZElementGroup::FLAP: return Pick(2) ? "true" : "false";
        default: return std::to_string(Pick(10) - 2);
    }
}

// Any pieces anywhere, under any gravity.
std::string OddSketch() {
    constexpr int side = 6;
    std::string sketch =
        fmt::format("limit = 6\ngoal NORMAL_A {}\ngoal JAM {}\ncreator a b d e\ngifts * TIRE WOOD_1 SAFEBOX_0\n",
                    Pick(40), Pick(2));
    sketch +=
        fmt::format("levelProperty.isAutoShuffle = true\nlevelProperty.dropDirection = {}\n", Pick(2) ? 4 : Pick(6));
    sketch += fmt::format("mouseRefreshCount = {}\nworm {},{} {},{}\n", Pick(3), Pick(side), Pick(side), Pick(side),
                          Pick(side));
    for (const char symbol : std::string_view("ABCDE")) {
        const auto kind = ZElementName(Pick(8) ? 10 + Pick(91) : 145 + Pick(12));
        sketch += fmt::format("{} = {} {}\n", symbol, engine::EnumName(kind), ParameterFor(kind));
    }
    sketch += "board\n";
    for (int cell = 1; cell <= side * side; ++cell) {
        for (int layers = 0; layers < 2; ++layers)
            sketch += Pick(5) == 0 ? "ABCDEABCDE#~.*+@-"[Pick(17)] : layers ? ' ' : '?';
        sketch += cell % side ? ' ' : '\n';
    }
    return sketch;
}

TEST_F(OddLevelsTest, WhateverIsNotRefusedCanBePlayedWithoutACrashOrAHang) {
    constexpr int count = 40;
    int played = 0;
    for (int seed = 0; seed < count; ++seed) {
        Seed(seed);
        const std::string sketch = OddSketch();
        SCOPED_TRACE(sketch);
        Start({sketch});
        if (!ZEraseManager::Instance().IsInM3()) continue;
        ++played;

        ZBotAI bot;
        bot.Init(Level().eraseFlow());
        for (int tick = 0; tick < 1500 && Level().state() != ZEraseMapController::State::ENDED; ++tick) {
            Level().FixedUpdate();
            const Ref<ZBotAI::AIMove> move = Level().CanUserBooster() ? bot.GetMove() : nullptr;
            if (move)
                move->type == ZBotAI::AIMoveType::TAP ? Level().DoubleTap(move->coFrom)
                                                      : Level().Swap(move->coFrom, move->coTo);
        }
    }
    EXPECT_GT(played, count / 4);
}

}  // namespace
}  // namespace game
