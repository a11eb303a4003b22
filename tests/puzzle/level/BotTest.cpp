#include "LevelFixture.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/bot/ZAiDecision.h"

namespace game {
namespace {

using Decision = ZAiDecision::AiDecisionType;

class BotTest : public LevelFixture {
protected:
    static std::string Text(const Ref<ZBotAI::AIMove>& move) {
        if (!move) return "none";
        return move->coFrom.ToString() + (move->type == ZBotAI::AIMoveType::SWAP ? move->coTo.ToString() : "");
    }

    ZBotAI& Begin(std::string_view head, std::string_view board) {
        Start({fmt::format("goal BALL 1\n{}\nboard\n{}", head, board)});
        _bot->Init(Level().eraseFlow());
        return *_bot;
    }

private:
    Ref<ZBotAI> _bot = ZBotAI::Make(false);
};

TEST_F(BotTest, ListsTapsAndSwapsAndBothWaysOfAPairThatDependsOnThem) {
    std::vector<std::string> moves;
    for (const auto& move : Begin("", "- *").AllPossibleMoves()) moves.push_back(Text(move));
    EXPECT_THAT(moves, testing::ElementsAre("<0,0>", "<1,0><0,0>", "<0,0><1,0>", "<1,0>"));
    EXPECT_EQ(Text(Begin("", "a b a").GetMove()), "none");
}

TEST_F(BotTest, EachDecisionPicksWhatItIsFor) {
    // Each board has a plain three in its lowest row, which only the last resort takes.
    const struct {
        Decision decision;
        const char *head, *board, *move;
    } cases[] = {
        {Decision::FALL_BACK, "", "b b d b\n# # # #\na a e a", "<2,0><3,0>"},
        {Decision::SPECIAL_SWAP, "", "* * # #\n# # # #\na a e a", "<0,2><1,2>"},
        {Decision::MERGE_COLOR_ERASE, "", "# # b # #\nb b d b b\n# # # # #\na a e a #", "<2,2><2,3>"},
        {Decision::MERGE_SPECIAL, "", "# # b #\nb b d b\n# # # #\na a e a", "<2,2><2,3>"},
        {Decision::TARGET, "goal NORMAL_B 9", "b b d b\n# # # #\na a e a", "<2,2><3,2>"},
        {Decision::TARGET, "goal TIRE 1\nT = TIRE", "T # # #\nb b d b\n# # # #\na a e a", "<2,2><3,2>"},
        {Decision::OBSTACLE, "W = WOOD_1", ".W # # #\nb b d b\n# # # #\na a e a", "<2,2><3,2>"},
        {Decision::OBSTACLE, "W = COLOR_BOX1 5", ".W # # #\nb b d b\n# # # #\na a e a", "none"},
        {Decision::LINK_SPECIAL, "v = CIRRUS_L1", "-v # # #\nb b d b\n*v # # #\n# # # #\na a e a", "<2,3><3,3>"},
        {Decision::NEAR_COLOR_ERASE, "", "f # # #\nf # # #\nb b d b\nf # # #\nf # # #\n# # # #\na a e a", "<2,4><3,4>"},
    };
    for (const auto& [decision, head, board, expected] : cases) {
        ZAiDecisionFlow choice;
        choice.moves = Begin(head, board).AllPossibleMoves();
        ZAiDecision::GetDecision(decision)->MakeDecision(choice, Level().eraseFlow());
        EXPECT_EQ(Text(choice.finalMove), expected) << engine::EnumName(decision) << " " << head;
    }
}

// What a new kind needs beside its row in m3_element; docs/puzzle.md has all steps.
TEST_F(BotTest, EveryKindIsKnownToTheTablesAndToTheBot) {
    using enum ZElementGroup;
    constexpr std::array unhittable = {NONE, JAM, CONVEYER, MOUSE};
    constexpr std::array notSoughtByTheBot = {
        BALL,           COIN,         DISH,        GARDEN,          GIFT_BOX,
        JAM_BAG,        LOGGERS,      MedicalKit,  SPREAD_SAND_JAR, BUBBLE_MACHINE,
        COLLECTION_GEN, UNIVERSALGEN, RAINBOW_CAKE};
    const ZTableManager& tables = ZTableManager::Instance();
    std::set<std::string> missing;
    for (const Ref<M3ElementRow>& kind : tables.GetM3Element().entries()) {
        const std::string group(ZEraseDefine::GetGroupString(kind->Group));
        const ZLvTarget target = ZTargetHelper::GetTarget(kind->Id);
        if (!tables.GetM3MsgByID(group) && std::ranges::count(unhittable, kind->Group) == 0)
            missing.insert("m3_msg: the row " + group);
        if (kind->CanSwap == 1 && kind->Layer == ZElementLayer::OBJECT &&
            tables.SwapAction("bomb", group) == ZEraseDefine::Default)
            missing.insert("m3_swap: the column " + group);
        if (target != ZLvTarget::NONE && !tables.GetM3GoalByID(target))
            missing.insert(fmt::format("m3_goal: the row {}", engine::EnumName(target)));
        if (tables.MsgAction(group, ZEraseDefine::MSG_NEIGHBOR_NOTIFY) == "default" &&
            !ZAiObstacle::IsObstacle(kind->Group) && !ZAiTarget::IsHitFromBeside(target) &&
            std::ranges::count(notSoughtByTheBot, kind->Group) == 0)
            missing.insert("IsObstacle or IsHitFromBeside: " + group);
    }
    EXPECT_THAT(missing, testing::IsEmpty());
}

TEST_F(BotTest, TheGoalComesBeforeSpecialsOnlyNearTheEnd) {
    ZBotAI& bot = Begin("limit = 100\ngoal NORMAL_A 9", "# # b #\nb b d b\n# # # #\na a e a");
    Level().eraseRuntime().moveLeft = 31;
    EXPECT_EQ(Text(bot.GetMove()), "<2,2><2,3>");
    Level().eraseRuntime().moveLeft = 30;
    EXPECT_EQ(Text(bot.GetMove()), "<2,0><3,0>");
}

TEST_F(BotTest, TryingPlanesLeavesNoTrace) {
    ZBotAI& bot = Begin("O = BALL", "+ + b d O");
    ZEraseFlow& flow = Level().eraseFlow();
    flow.prefinedAnim().isEmptyAnim = false;
    EXPECT_EQ(Text(bot.GetMove()), "<0,0><1,0>");
    EXPECT_EQ(flow.eraseMap().GetTopElement({4, 0})->GetCommonValue(ZEraseElement::CommonIntKey::SQUARE), 1);
    EXPECT_THAT(flow.spadeTarget, testing::IsEmpty());
    EXPECT_EQ(flow.timeline().AllSegmentCount(), 1);
    EXPECT_FALSE(flow.prefinedAnim().isEmptyAnim);
}

TEST_F(BotTest, APieceThatLiesInAnothersSlotPushesItOutButBothAreHeld) {
    ZBotAI& bot = Begin("", "a b a a");
    ZEraseMap& map = *Level().eraseMap();
    for (const ZCoordinate at : {ZCoordinate{0, 0}, {2, 0}}) {
        const Ref<ZEraseElement> stray = ZEraseElementFactory::Create(ZElementName::NORMAL_D);
        stray->SetCoordinate(at);
        map.GetCell(at)->Set(ZElementLayer::JELLY, *stray);
        at.x == 0 ? void(map.GetHintMove()) : void(bot.GetMove());
    }
}

}  // namespace
}  // namespace game
