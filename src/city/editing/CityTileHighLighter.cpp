/*
 * Lends out tinted squares from a shared list, and loads the city grid and the pulsing selector on
 * demand. Both ways to add a square go through Show, which gets a hidden square or a new one, sets
 * it up and only then makes it visible. Reset hides squares and so frees them for reuse, while
 * Dispose unloads them and empties the list. The selector stands apart from that list and does
 * little until its sceneObject() has loaded it.
 */
#include "city/editing/CityTileHighLighter.h"

#include "city/grid/CityConst.h"
#include "city/grid/CitySpriteSetter.h"
#include "city/grid/LocalProjectAssetPath.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "foundation/scene/Live.h"
#include "foundation/scene/ShaderValue.h"
#include "resources/ResourceFacade.h"

namespace game {

// ---- A square

CityTileHighLighter::TileHighLightObject::TileHighLightObject(Transform* parent)
    : _instance(ResourceFacade::instance().LoadTemplate(LocalProjectAssetPath::Effects::BLD_SELECT_EFFECT)) {
    // Without an instance the square still exists, but its setters change nothing on screen and
    // GetTileEffect drops it from the list at the next request.
    if (_instance) std::ranges::copy(_instance->AllBelow<engine::Renderer>(), std::back_inserter(_renderers));
    Reset(parent);
}

// The angles are set after the parent, because a change of parent that keeps the world pose alters
// the local one. A null parent is passed on only if the square has had a parent before. The width
// of -1 makes the next SetWidth write the scale again.
void CityTileHighLighter::TileHighLightObject::Reset(Transform* parent) {
    set_visable(false);
    _oldWidth = -1;
    _hadParent |= parent != nullptr;
    if (_instance && _hadParent) _instance->transform->SetParent(parent, engine::Keep::WorldPose);
    if (_instance) _instance->transform->SetLocalAngles({0, 0, 45});
}

// At 0.2 a tile, a width of 5 gives scale 1 and a width of 3 gives 0.6. A repeated width is
// skipped.
void CityTileHighLighter::TileHighLightObject::SetWidth(int width) {
    if (std::exchange(_oldWidth, width) == width || !_instance) return;
    _instance->transform->SetLocalScale(Vector3::One() * (width * 0.2f));
}

void CityTileHighLighter::TileHighLightObject::SetArrow(bool addArrow) {
    const Transform* arrows = _instance ? _instance->transform->Find("[Arrows]") : nullptr;
    if (arrows) arrows->sceneObject->SetActive(addArrow);
}

// The position is kept without the offset, so localPosition() returns just what was set.
void CityTileHighLighter::TileHighLightObject::set_localPosition(Vector3 position) {
    _localPosition = position;
    if (_instance) _instance->transform->SetLocalPosition(position + CityConst::buildingSelectOffest * 3);
}

void CityTileHighLighter::TileHighLightObject::set_available(bool value) {
    _available = value;
    for (const Weak<engine::Renderer>& renderer : _renderers) {
        SetShaderValue(renderer, "_TintColor", value ? availableCol : inavailableCol);
    }
}

void CityTileHighLighter::TileHighLightObject::set_visable(bool shown) {
    if (_instance) _instance->SetActive(shown);
}

void CityTileHighLighter::TileHighLightObject::Dispose() {
    // Whoever still holds the square may go on calling it: every method tests the instance or
    // loops over the emptied renderers.
    _renderers.clear();
    if (const auto instance = std::exchange(_instance, nullptr)) ResourceFacade::instance().Unload(instance);
}

// ---- The grid

void CityTileHighLighter::CityGridObject::Initialze() {
    // The instance is held weakly, so a grid that was destroyed elsewhere is loaded again by the
    // next ShowGrid.
    if (!_instance) _instance = ResourceFacade::instance().LoadTemplate(LocalProjectAssetPath::Templates::CITY_GRID);
}

void CityTileHighLighter::CityGridObject::ShowGrid(Vector3 postion) {
    Initialze();
    if (!_instance) return;
    _instance->transform->SetLocalPosition(postion + Vector3{0, 0, 0.0001f});
    _instance->SetActive(true);
}

void CityTileHighLighter::CityGridObject::HideGrid() {
    if (_instance) _instance->SetActive(false);
}

// ---- The selector

SceneObject* CityTileHighLighter::BuildingSelecter::sceneObject() {
    // This is the one place that fills _renderer. Until it has been called, PlayAnim does nothing
    // and set_Available only stores its value.
    if (_instance) return _instance;
    _instance = ResourceFacade::instance().LoadTemplate(SELECTER_PATH);
    if (_instance) _renderer = _instance->Get<engine::SpriteRenderer>();
    return _instance;
}

void CityTileHighLighter::BuildingSelecter::set_Available(bool value) {
    _available = value;
    if (!_renderer || !CitySpriteSetter::instance) return;
    const SingleSpriteInfo* look = CitySpriteSetter::instance->GetSprite(value ? "ui_dikuailv_1" : "ui_dikuaihong_1");
    if (!look) return;
    _renderer->SetSprite(look->sprite);
    _renderer->SetSharedMaterial(look->mat);
    _renderer->transform->SetLocalRotation(look->rotation);
}

void CityTileHighLighter::BuildingSelecter::PlayAnim(float startWidth, float endWidth) {
    if (!_renderer) return;
    // The old pulse has to end first, or two tweens would set the size of the same renderer. The
    // start width is then applied at once, before the tween's first step.
    StopAnim();
    const auto resize = [renderer = _renderer](float width) { renderer->SetSize({width, width}); };
    resize(startWidth);
    _tweener = engine::Tween::FromTo(startWidth, endWidth, 0.5f, resize)->Loops(-1, true)->Target(_renderer);
}

void CityTileHighLighter::BuildingSelecter::Hide(Transform* newParent) {
    StopAnim();
    if (!_instance) return;
    // Hiding changes the layer and leaves the object active and loaded, so whoever shows it again
    // has to set the layer.
    _instance->layer = engine::Layers::Hidden;
    _instance->transform->SetParent(newParent, engine::Keep::WorldPose);
}

void CityTileHighLighter::BuildingSelecter::Dispose() {
    StopAnim();
    _renderer = nullptr;
    if (const auto instance = std::exchange(_instance, nullptr)) ResourceFacade::instance().Unload(instance);
}

void CityTileHighLighter::BuildingSelecter::StopAnim() {
    Kill(_tweener);
}

// ---- All of them

CityTileHighLighter::Square CityTileHighLighter::AddHighLight(SceneObject* parent, int width) {
    // Half the width in both directions is the middle of a footprint that starts at the parent's
    // origin: for 3 tiles, 1.5 tiles along x and y.
    const float half = CityConst::CityTileRealWidth() * width * 0.5f;
    return Show(parent, width, {half, half, 0}, true);
}

CityTileHighLighter::Square CityTileHighLighter::AddHightLighter(SceneObject* parent, int width, Vector3 localPos,
                                                                 bool available) {
    // A reused square still has the tint of its last use, so the tint is set here each time.
    // AddHighLight leaves it as it is.
    const Square square = Show(parent, width, localPos, false);
    if (square) square->set_available(available);
    return square;
}

CityTileHighLighter::Square CityTileHighLighter::Show(const SceneObject* parent, int width, Vector3 localPos,
                                                      bool withArrows) {
    if (IsMissing(parent)) return nullptr;
    // The square comes back hidden and is shown last, so it is never seen at its former place or
    // width. It is not null even if its template failed to load.
    const Square square = GetTileEffect(parent->transform);
    square->SetWidth(width);
    square->SetArrow(withArrows);
    square->set_localPosition(localPos);
    square->set_visable(true);
    return square;
}

void CityTileHighLighter::ChangeHighLightColor(bool available) {
    for (const Square& square : _tileEffects) {
        // Hidden squares are passed over and keep their old tint.
        if (square->visable()) square->set_available(available);
    }
}

void CityTileHighLighter::Reset(Transform* newParent) {
    // The copy keeps the loop valid even if the list changes while squares are being hidden and
    // moved.
    Reset(std::vector(_tileEffects), newParent);
}

void CityTileHighLighter::Reset(TileHighLightObject* highLighter, Transform* newParent) {
    if (highLighter) highLighter->Reset(newParent);
}

void CityTileHighLighter::Reset(const std::vector<Square>& highLighters, Transform* newParent) {
    for (const Square& square : highLighters) Reset(square.Get(), newParent);
}

void CityTileHighLighter::Dispose() {
    // The list is emptied before the first square is unloaded, so a request made meanwhile can't
    // get one that is going away.
    for (const Square& square : std::exchange(_tileEffects, {})) square->Dispose();
}

void CityTileHighLighter::ShowCityGrid(Vector3 postion) {
    if (!_gridObject) _gridObject = MakeRef<CityGridObject>();
    _gridObject->ShowGrid(postion);
}

void CityTileHighLighter::HideGrid() {
    if (_gridObject) _gridObject->HideGrid();
}

// Squares whose scene object is gone are dropped first, since they would count as hidden and be
// handed out with nothing to show. If the second of three squares is hidden, that one is moved to
// the parent and returned. It stays hidden, so a second call before it is shown returns the same
// square.
CityTileHighLighter::Square CityTileHighLighter::GetTileEffect(Transform* parent) {
    std::erase_if(_tileEffects, [](const Square& square) { return !square->isSceneObjectAvailable(); });
    const auto hidden = std::ranges::find_if(_tileEffects, [](const Square& square) { return !square->visable(); });
    if (hidden == _tileEffects.end()) return AllocateHighlighter(parent);
    const Square square = *hidden;
    square->Reset(parent);
    return square;
}

// The constructor hides the new square, so it comes out in the same state as a reused one.
CityTileHighLighter::Square CityTileHighLighter::AllocateHighlighter(Transform* parent) {
    return _tileEffects.emplace_back(MakeRef<TileHighLightObject>(parent));
}

Transform* CityGridCoordDisplay::coordsParent() {
    // The parent is held weakly, so it is made anew if it has been destroyed.
    if (!_coordsParent) {
        _coordsParent = engine::World::Create("coordsParent")->transform;
        _coordsParent->SetParent(transform, engine::Keep::LocalPose);
    }
    return _coordsParent;
}

engine::MeshHolder* CityGridCoordDisplay::mesh() const {
    return sceneObject->Get<engine::MeshHolder>();
}

}  // namespace game
