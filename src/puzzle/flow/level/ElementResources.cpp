// What the manager knows of the screen: the board's object, and the sprites and templates of pieces and targets.

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "foundation/log/OutputLogger.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/level/PuzzleMiniBattleInitData.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/view/board/ZEraseMapBoard.h"
#include "resources/ResourceFacade.h"
#include "ui/lists/popups/PopupFacade.h"

namespace game {
namespace {

// The panel above which a board with an order layer stays.
engine::Panel* TopPopupPanel() {
    const IPopupView* view = PopupFacade::instance() ? PopupFacade::instance()->GetTopView() : nullptr;
    if (!view) {
        OutputLogger::Log("GetTopUIPanel - topView 为 null");
        return nullptr;
    }
    OutputLogger::Log("小三消层级topView.popupName:" + view->popupName());
    engine::Panel* top = view->mainPanel();
    for (engine::Panel* panel : view->panels()) {
        if (!top || (panel->depth > top->depth && panel->sceneObject->ActiveInHierarchy())) top = panel;
    }
    OutputLogger::Log(top ? "GetTopUIPanel top.gameObject.name:" + top->sceneObject->name
                          : "GetTopUIPanel top  为 null");
    return top;
}

}  // namespace

ZEraseMapBoard* ZEraseManager::LoadMapBoard() {
    _mapBoardObject = ResourceFacade::Instance().LoadTemplate("Match/Dialogs/Game_Map_Board");
    if (!_mapBoardObject) return nullptr;
    SetMapBoardScale(0);
    auto* board = _mapBoardObject->Add<ZEraseMapBoard>();
    if (const int order = startData() ? startData()->orderLayer : 0; order > 0)
        board->SetOrderLayer(order, TopPopupPanel());
    return board;
}

float ZEraseManager::_mapBoardScale() {
    return startData() ? startData()->mapBoardScale : 1;
}

void ZEraseManager::SetMapBoardScale(float) {
    if (_mapBoardObject) _mapBoardObject->transform->SetLocalScale(Vector3::One() * _mapBoardScale());
}

void ZEraseManager::SetMapBoardPos(float x, float y) {
    _currentMapBoardPos = {x, y, 0};
    if (_mapBoardObject) _mapBoardObject->transform->SetPosition(_currentMapBoardPos);
}

ZEraseMap* ZEraseManager::currentMap() const {
    return eraseController ? eraseController->eraseMap() : nullptr;
}

ZPredefinedAnim* ZEraseManager::animations() const {
    return eraseController ? &eraseController->screen().animations() : nullptr;
}

const ZEraseMapExtraData* ZEraseManager::ExtraData() const {
    return eraseController ? eraseController->eraseRuntime().extraMapData.Get() : nullptr;
}

engine::Atlas* ZEraseManager::elementAtlas() {
    if (!std::exchange(_hasAskedForAtlas, true)) {
        _elementAtlas = AssetLease(dynamic_cast<engine::Atlas*>(
            ResourceFacade::Instance().LoadObject("Match3/Texture/Elements", ResourceType::SpriteAtlas)));
    }
    return _elementAtlas;
}

engine::Sprite* ZEraseManager::GetElementSprite(std::string_view name) {
    if (name.empty()) return nullptr;
    engine::Sprite* sprite = elementAtlas() ? elementAtlas()->GetSprite(name) : nullptr;
    if (!sprite) engine::Log::Error(fmt::format("can't find element res: {}", name));
    return sprite;
}

std::string ZEraseManager::GetFestivalResourceName(ZElementName kind) const {
    return ExtraData() ? ExtraData()->GetM3ElementResource(kind) : std::string();
}

std::string ZEraseManager::GetResName(ZElementName kind) const {
    const M3ElementRow* row = ZTableManager::Instance().GetM3ElementByID(kind);
    const std::string festive = GetFestivalResourceName(kind);
    return festive.empty() && row ? row->Resource : festive;
}

std::string ZEraseManager::GetResName(ZLvTarget target) const {
    const M3GoalRow* row = ZTableManager::Instance().GetM3GoalByID(target);
    const std::string festive = GetFestivalResourceName(ZTargetHelper::GetTargetName(target));
    return festive.empty() && row ? row->Resource : festive;
}

std::string ZEraseManager::GetElementTemplate(const ZEraseElement& piece) {
    return piece.IsFestivalCurrency() ? piece.param : piece.prefab();
}

std::string ZEraseManager::GetFestivalCurrencyElementIcon() const {
    return ExtraData() ? ExtraData()->currencyIcon : std::string();
}

std::string ZEraseManager::GetCurrencyTargetElementResource(const ZEraseElement& piece) const {
    return piece.IsFestivalCurrency() ? GetFestivalCurrencyElementIcon() : std::string();
}

engine::Sprite* ZEraseManager::GetFestivalCurrencySprite() const {
    return engine::Assets::Load<engine::Sprite>(GetFestivalCurrencyElementIcon());
}

const ZEraseElement* ZEraseManager::ObjectAt(ZCoordinate cell) const {
    return currentMap() ? currentMap()->GetElement(cell, ZElementLayer::OBJECT) : nullptr;
}

engine::Sprite* ZEraseManager::GetElementResourceByCoord(ZCoordinate cell) {
    return ObjectAt(cell) ? GetElementResource(ObjectAt(cell)->name()) : nullptr;
}

SceneObject* ZEraseManager::GetElementView(ZCoordinate cell) const {
    const ZEraseElementView* view = ObjectAt(cell) ? ZEraseElementView::Of(*ObjectAt(cell)) : nullptr;
    return view ? view->sceneObject.Get() : nullptr;
}

Vector3 ZEraseManager::GetElementPosByCoord(ZCoordinate cell) const {
    const SceneObject* view = GetElementView(cell);
    if (!view) {
        engine::Log::Error(fmt::format("未找到小三消棋子 co.x:{}, co.y:{}", cell.x, cell.y));
        return {};
    }
    const Vector3 at = ZEraseInputBoard::BoardCamera().ToScreen(view->transform->Position());
    const int width = engine::screen.width, height = engine::screen.height;
    return {(at.x - width / 2) / (width / 1080.0f), (at.y - height / 2) / (height / 1920.0f), at.z};
}

}  // namespace game
