#include "GameFixture.h"

#include "engine/assets/Assets.h"
#include "engine/scene/templates/Template.h"
#include "scripting/HotFixBinding.h"
#include "support/Scripts.h"
#include "ui/UiTypes.h"

namespace game {

GameFixture::GameFixture(std::string_view moreScript) {
    using engine::World;
    World::DestroyNow(World::Find("ZEraseLogic"));
    World::DestroyNow(World::Find("UICamera"));
    AddUiTypes();
    support::LoadDefaultTables();
    World::Copy(*engine::Assets::Load<SceneObject>("UI/UIContainer"));
    World::DestroyNow(World::Find("Loading"));
    World::Create("MatchManager")->Add<MatchManager>();

    HotFixBinding::instance().Init();
    support::CompileScript(HotFixFacade::Instance().appdomain, std::string(moreScript) + R"(
        string calls;
        string Calls() { const string all = calls; calls = ""; return all; }
        namespace UpdateFacade {
            void RemoveFrameUpdatorsWhenBattle() { calls += "stop "; }
            void AddFrameUpdatorsWhenLeaveBattle() { calls += "resume "; }
        }
        namespace EventCoverManager { void ClearRemoveData() { calls += "uncover "; } }
        namespace MiniTowerProxy {
            void showMiniPuzzleResult() { ZEraseManager::Instance().eraseController.ResultAnmiEndCallBack(); }
        }
        namespace NoviceGuideUtils { void StartGuideById(int id) { calls += "guide" + id + " "; } }
        namespace AudioUtils {
            void PlayAudio(const List@ names, bool loops) { calls += names[0].ToText() + (loops ? "+ " : " "); }
        })");

    data->LevelIds = {1};
    data->BattleType = PuzzleMiniBattleType::MiniTower;
    data->BattleVictoryCallBack = [this](auto*) { Note("victory"); };
    data->BattleFailCallBack = [this](auto*) { Note("fail"); };
    data->FinishCallBack = [this](auto*) { Note("finish"); };
    data->TryEndGameBack = [this] { Note("try"); };
    data->ExitGameCallBack = [this] { Note("exit"); };
}

void GameFixture::Play(const std::vector<std::string>& sketches, Ref<ZEraseMapExtraData> extra) {
    Mode().PlayGame(*data);
    std::vector<Ref<ZEraseMapData>> pages;
    for (const std::string& sketch : sketches) pages.push_back(Page(sketch));
    Stack().ClearDialogs();
    Send(GameEvents::EraseStartGame::Create(7, pages, {}, data->BoosterInitDict, extra, true, true));
    ASSERT_TRUE(WaitFor([] { return Level().eraseFlow().isRunning() && Level().CanUserBooster(); }));
}

std::string GameFixture::Small(std::string_view head) {
    return fmt::format("{}\nboard\nb b d b\nd e f e\nf d a f\na a e d", head);
}

void GameFixture::Tap(const Component* part) {
    player.Tap(ZEraseInputBoard::BoardCamera().ToScreen(Weak(part)->transform->Position()).XY());
}

bool GameFixture::WaitFor(const std::function<bool()>& holds, float mostSeconds) {
    for (float waited = 0; waited < mostSeconds && !holds(); waited += 0.04f) Step(0.04f);
    return holds();
}

Value GameFixture::Script(std::string_view function, std::vector<Value> arguments) {
    return support::CallScript(HotFixFacade::Instance().appdomain, function, std::move(arguments));
}

}  // namespace game
