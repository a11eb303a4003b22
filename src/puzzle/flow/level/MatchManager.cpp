#include "puzzle/flow/level/MatchManager.h"

#include "engine/core/Log.h"
#include "engine/device/Application.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/scene/Live.h"
#include "map/framework/camera/MainCameraManager.h"
#include "puzzle/flow/level/ZEraseLogic.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/flow/screens/ScreenParts.h"
#include "puzzle/flow/story/SmallPuzzleStoryControl.h"
#include "puzzle/view/pools/ZEraseElementPool.h"
#include "resources/ResourceFacade.h"
#include "ui/root/UIManager.h"

namespace game {
namespace {

void EnableWorldCameras(bool enabled) {
    MainCameraManager* cameras = MainCameraManager::Instance();
    if (!cameras) return;
    if (cameras->LogicMainCamera) cameras->LogicMainCamera->SetEnabled(enabled);
    cameras->ActiveShadowCamera(enabled);
}

void ReportEnd(const PuzzleMiniBattleInitData& game, GameEvents::EraseGameFinish& finish) {
    const auto end = MakeRef<PuzzleMiniBattleEndData>();
    end->EraseGameFinish = &finish;
    end->LevelId = game.LevelIds.empty() ? 0 : game.LevelIds[0];
    if (finish.success ? finish.ExecuteVictoryAction : finish.ExecuteFailAction)
        CallIfSet(finish.success ? game.BattleVictoryCallBack : game.BattleFailCallBack, end.Get());
    if (finish.Settlement) CallIfSet(game.FinishCallBack, end.Get());
}

}  // namespace

void MatchManager::PlayGame(PuzzleMiniBattleInitData& battleInitData, SceneLoaded loadedAction, bool isPaTa) {
    set_CanCtrl(true);
    if (isFighting) return;
    _current = this;
    BattleInitData = &battleInitData;
    _loadedAction = std::move(loadedAction);
    // A game that has ended in this frame would hear the start of this one, and then take the bus along.
    for (const Weak<SceneObject>& object : std::exchange(_ending, {})) engine::World::DestroyNow(object);

    try {
        if (!pool) pool = &LoadMatchObj("Match/ElementPool", false);
        UIManager::HideMainUI();
        UIManager::HideSceneUI();
        ++_interfaceHides;
        if (isPaTa) EnableWorldCameras(false);
        Init();
        isFighting = true;
        ZEraseManager::Instance().StartGame();
    } catch (...) {
        if (!ZEraseManager::HasInstance() || !ZEraseManager::Instance().IsInM3()) ExitGame();
        throw;
    }
}

void MatchManager::Init() {
    if (!BattleInitData) throw std::logic_error("There is no puzzle game to set up");
    LoadMatchObj("Match/EraseManager", true);
    LoadMatchObj("Match/ZUIManager", true);
    CallIfSet(_loadedAction, engine::Scene(), engine::SceneLoadMode::Additive);
    ZEraseManager::Instance().SetMapBoardScale(0);
    engine::Application::targetFrameRate = 60;
    EraseLogic = engine::World::Create("ZEraseLogic")->Add<ZEraseLogic>();
    EraseLogic->ShowGameScreens();
    Live(LoadMatchObj("Match/EraseEvent", true).Get<EraseEvent>()).ListenOnFinish();
}

void MatchManager::ExitGame() {
    if (ZEraseManager::HasInstance()) {
        ZEraseManager& manager = ZEraseManager::Instance();
        if (const Ref<ZEraseMapController> level = manager.eraseController) level->ReleasePlay();
        manager.SetGuideElement({});
    }
    SmallPuzzleStoryControl::isMask = false;
    isFighting = false;
    if (ZEraseElementPool::HasInstance()) ZEraseElementPool::Instance().WeedOut();

    for (const auto& objects : {_listMatchObj, ZSingletonManager::Singletons})
        _ending.insert(_ending.end(), objects.begin(), objects.end());
    for (SceneObject* object : std::exchange(_listMatchObj, {})) ResourceFacade::Destroy(object);
    ZSingletonManager::Destroy();
    if (EraseLogic) EraseLogic->DestroyEraseGameDialoyUI();

    // A show without its hide would swallow the next hide.
    if (_interfaceHides > 0) {
        --_interfaceHides;
        UIManager::ShowMainUI();
        UIManager::ShowSceneUI();
    }
    EnableWorldCameras(true);
}

SceneObject& MatchManager::LoadMatchObj(std::string_view resPath, bool autoDestroy) {
    SceneObject* object = ResourceFacade::Instance().LoadTemplate(resPath);
    if (!object) throw std::runtime_error(fmt::format("The puzzle's template {} is missing", resPath));
    if (autoDestroy) _listMatchObj.emplace_back(object);
    InitObj(transform, *object->transform);
    return *object;
}

void MatchManager::InitObj(Transform* par, Transform& target) {
    target.SetParent(par, engine::Keep::LocalPose);
    target.SetLocalPosition({});
    target.SetLocalScale(Vector3::One());
    target.SetLocalRotation({});
}

void EraseEvent::ListenOnFinish() {
    using namespace GameEvents;
    using engine::Log;
    const Weak<MatchManager> mode = &Live(MatchManager::Current());
    const Ref<PuzzleMiniBattleInitData> game = mode->BattleInitData;
    if (!game) throw std::logic_error("There is no puzzle game to report of");

    Hear<UseBoosterItemDone>(*this, [this](auto& used) {
        Log::Warning("使用道具！");
        if (const auto& level = ZEraseManager::Instance().eraseController)
            level->eraseRuntime().OnUsedBooster(used.boosterId);
        GetEventComp().Send(BoosterChange::Create(used.boosterId, 0));
    });
    Hear<EraseGameFinish>(*this, [game](auto& finish) {
        Log::Warning("结束游戏！");
        ReportEnd(*game, finish);
    });
    Hear<EraseTryEndGame>(*this, [game](auto&) {
        Log::Warning("尝试结束游戏！");
        CallIfSet(game->TryEndGameBack);
    });
    Hear<EraseBuyBooster>(*this, [game](auto& request) {
        Log::Warning("购买道具！");
        CallIfSet(game->BoosterBuyCallBack, &request);
    });
    Hear<EraseExitGame>(*this, [game, mode](auto&) {
        if (!mode || !mode->isFighting) return;
        Log::Warning("退出！");
        mode->ExitGame();
        CallIfSet(game->ExitGameCallBack);
    });
}

}  // namespace game
