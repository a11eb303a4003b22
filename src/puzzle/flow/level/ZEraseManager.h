#pragma once

#include "engine/assets/Sprite.h"
#include "foundation/components/ZSingleton.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/flow/level/ZEraseMapController.h"
#include "resources/AssetLease.h"

namespace game {

struct PuzzleMiniBattleInitData;

// The hub of a puzzle game: it reads the levels, starts them, and knows the running one.
class ZEraseManager : public ZSingleton::Singleton<ZEraseManager> {
public:
    // The file that the row of PuzzleMiniLevel_QRV names; a LevelError when it is missing or damaged. An id without a
    // row is logged, and gives an empty page.
    static Ref<ZEraseMapData> GetLevelDataById(int id);
    static std::vector<ZEraseMapData::Target> getTargetsByLevel(int id) { return GetLevelDataById(id)->targets; }
    static int GetCurrentPlayCount() { return 0; }

    // That of the MatchManager; null without one.
    static PuzzleMiniBattleInitData* startData();

    // Each has ZEraseLogic build and start a play, in place of the running one. A LevelError when that fails; the log
    // has the reason.
    void StartGame();  // clears the dialogs first
    void EraseRestart(PuzzleMiniBattleInitData& game);
    void SendStartGameEvent();
    void SendStartGameEvent(PuzzleMiniBattleInitData& game);

    void EraseIncreaseMove(int moves);  // or seconds; the play goes on
    // Gives the running play up.
    void EraseExitGame(bool settlement, bool executeFailAction, bool executeVictoryAction);
    void ExitGameScene();

    bool IsInM3() const { return static_cast<bool>(eraseController); }
    static const auto& universalGenDict() { return LevelContext::Instance().page().universalGenDict; }

    // The cells to which a tutorial confines the player: one to tap, or two to swap. None lifts the limit.
    // While the story masks the board, all three answers are no.
    void SetGuideElement(std::optional<std::vector<ZCoordinate>> cells);
    bool IsGuidElement(ZCoordinate cell) const;
    bool GuideCanTap(ZCoordinate cell) const;
    bool GuideCanSwap(ZCoordinate a, ZCoordinate b) const;

    // Of the running play; null without one.
    ZEraseMap* currentMap() const;
    ZPredefinedAnim* animations() const;

    // The board's object: ElementResources.cpp, as all down to the fields.
    ZEraseMapBoard* LoadMapBoard();  // a new one; null when its template is missing
    static float _mapBoardScale();
    void SetMapBoardScale(float);  // to that of the start data, whatever it is given
    void SetMapBoardPos(float x, float y);
    Vector3 GetMapBoarPos() const { return _currentMapBoardPos; }

    // A festival's sprite goes before that of the table. One that the atlas lacks is logged, and null.
    engine::Atlas* elementAtlas();
    engine::Sprite* GetElementSprite(std::string_view name);
    engine::Sprite* GetElementResource(ZElementName kind) { return GetElementSprite(GetResName(kind)); }
    engine::Sprite* GetTargetResource(ZLvTarget target) { return GetElementSprite(GetResName(target)); }
    std::string GetResName(ZElementName kind) const;
    std::string GetResName(ZLvTarget target) const;
    std::string GetFestivalResourceName(ZElementName kind) const;
    static std::string GetElementTemplate(const ZEraseElement& piece);

    // The path of the festival's coin, or empty.
    std::string GetFestivalCurrencyElementIcon() const;
    std::string GetCurrencyTargetElementResource(const ZEraseElement& piece) const;
    engine::Sprite* GetFestivalCurrencySprite() const;

    // Of the object in a cell of the current page. Its position counts from the middle of a screen of 1080 by 1920.
    engine::Sprite* GetElementResourceByCoord(ZCoordinate cell);
    SceneObject* GetElementView(ZCoordinate cell) const;
    Vector3 GetElementPosByCoord(ZCoordinate cell) const;

    Ref<ZEraseMapController> eraseController;
    std::function<void()> OnMoveChangedAction;  // for the next play
    bool isInChallengeM3 = false;
    ZDirection dropDirection = ZDirection::TOP;

private:
    const ZEraseMapExtraData* ExtraData() const;
    const ZEraseElement* ObjectAt(ZCoordinate cell) const;
    bool HasGuideCells() const { return _currentGuideElements && !_currentGuideElements->empty(); }

    std::optional<std::vector<ZCoordinate>> _currentGuideElements;

    Weak<SceneObject> _mapBoardObject;
    Vector3 _currentMapBoardPos;
    AssetLease<engine::Atlas> _elementAtlas;
    bool _hasAskedForAtlas = false;

    BOOST_DESCRIBE_CLASS(ZEraseManager, (ZSingleton::Singleton<ZEraseManager>),
                         (GetLevelDataById, getTargetsByLevel, GetCurrentPlayCount, StartGame, EraseRestart,
                          (void())SendStartGameEvent, (void(PuzzleMiniBattleInitData&))SendStartGameEvent,
                          EraseIncreaseMove, EraseExitGame, ExitGameScene, IsInM3, universalGenDict, SetGuideElement,
                          IsGuidElement, GuideCanTap, GuideCanSwap, eraseController, OnMoveChangedAction,
                          isInChallengeM3, dropDirection, LoadMapBoard, _mapBoardScale, SetMapBoardScale,
                          SetMapBoardPos, GetMapBoarPos, GetElementSprite, GetElementResource, GetTargetResource,
                          (std::string(ZElementName) const)GetResName, (std::string(ZLvTarget) const)GetResName,
                          GetFestivalResourceName, GetElementTemplate, GetFestivalCurrencyElementIcon,
                          GetCurrencyTargetElementResource, GetElementResourceByCoord, GetElementView,
                          GetElementPosByCoord),
                         (), ())
};

}  // namespace game
