#include "LevelFixture.h"
#include "foundation/scripting/HotFixFacade.h"
#include "scripting/HotFixBinding.h"
#include "support/Scripts.h"

namespace game {
namespace {

using ScriptedBotTest = LevelFixture;

TEST_F(ScriptedBotTest, AScriptStartsALevelAndPlaysItWithTheBot) {
    support::LoadDefaultTables();
    HotFixBinding::instance().Init();
    engine::Domain& domain = HotFixFacade::Instance().appdomain;
    support::CompileScript(domain, R"(
        ZBotAI@ bot;
        int changes = 0;

        void Start() {
            PuzzleMiniBattleInitData game;
            game.LevelIds.Add(1);
            ZEraseManager::Instance().SendStartGameEvent(game);
            ZEraseMapController@ level = ZEraseManager::Instance().eraseController;
            level.eraseRuntime().MoveChangeEvent.Add(function() { changes++; });
            @bot = ZBotAI(true);
            bot.Init(level.eraseFlow());
            Check(ZTableManager::Instance().GetM3GoalByID(ZLvTarget::WOOD).Resource == "WOOD_1");
            Check(level.eraseRuntime().mapData().levelProperty.levelType == ZMapLevelType::NORMAL);
            Check(level.eraseMap().GetTopCoordinate(ZCoordinate(0, 0)).at.y == 1);
            Check(ZCoordinate(1, 2) + ZDirection::LEFT == ZCoordinate(0, 2));
        }

        // Until the first target has gained something.
        bool Play() {
            ZEraseMapController@ level = ZEraseManager::Instance().eraseController;
            if (!level.isWaitingForInput()) return false;
            Check(changes == level.eraseRuntime().moveUsed);
            if (level.eraseRuntime().goal.FindTarget(ZLvTarget::NORMAL_A).current > 0) return true;
            ZBotAI::AIMove@ move = bot.GetMove();
            Check(move.type == ZBotAI::AIMoveType::TAP ? level.DoubleTap(move.coFrom) : level.Swap(move.coFrom, move.coTo));
            return false;
        })");
    support::CallScript(domain, "Start");
    for (int second = 0; second < 60 && !support::CallScript(domain, "Play").As<bool>(); ++second) Wait(1);
    EXPECT_GT(Level().eraseRuntime().goal->targets()[0]->current, 0);
}

}  // namespace
}  // namespace game
