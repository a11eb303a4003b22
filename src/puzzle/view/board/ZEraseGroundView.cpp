#include "puzzle/view/board/ZEraseGroundView.h"

#include "engine/render/renderers/ParticleSystem.h"
#include "engine/scene/World.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/view/pools/ZEraseElementPool.h"
#include "ui/util/Parts.h"

namespace game {
namespace {

constexpr float toCellEdge = ZEraseDefine::CELL_SIZE / 2;

}  // namespace

void ZEraseWormHoleView::PlayEffect() {
    if (!effectOnce) return;
    effectOnce->SetActive(true);
    for (engine::ParticleSystem* system : effectOnce->AllBelow<engine::ParticleSystem>()) {
        system->Stop(false);
        system->Play(false);
    }
}

void ZEraseCollectorPointView::OnStarted() {
    for (engine::Renderer* renderer : sceneObject->AllBelow<engine::Renderer>()) {
        renderer->sortingLayer = ZEraseDefine::ORDER_LAYER_ELEMENT;
        renderer->sortingOrder = ZEraseDefine::ElementLayerToOrder(ZElementLayer::SAND, false, ZElementGroup::NONE) + 1;
    }
}

void ZEraseSpecialCreatorView::Init(const std::vector<ZElementName>& kinds) {
    std::vector<ZElementName> shown = kinds;
    std::erase_if(shown, [](ZElementName kind) {
        const M3ElementRow* row = ZTableManager::Instance().GetM3ElementByID(kind);
        return !row || row->Group == ZElementGroup::NORMAL;
    });
    const Items places = SetupDisplay(int(shown.size()));
    for (size_t i = 0; i < std::min(shown.size(), places.size()); ++i) {
        places[i]->SetSprite(ZEraseManager::Instance().GetElementResource(shown[i]));
        places[i]->transform->Rotate({0, 0, GetResRotate(shown[i])});
    }
}

ZEraseSpecialCreatorView::Items ZEraseSpecialCreatorView::SetupDisplay(int count) {
    for (engine::SpriteRenderer* item : itemRoot->AllBelow<engine::SpriteRenderer>(true)) ShowPart(item, false);
    const Items places = count <= 0 ? Items() : count == 1 ? items1 : count == 2 ? items2 : items3;
    for (engine::SpriteRenderer* item : places) ShowPart(item, true);
    return places;
}

float ZEraseSpecialCreatorView::GetResRotate(ZElementName kind) {
    using enum ZElementName;
    return kind == BOMB || kind == COLOR_ERASE || kind == SQUARE_ERASE ? 35 : 0;
}

void ZEraseGroundView::OnCreated() {
    _groundMesh = sceneObject->Get<ZEraseGroundMesh>();
    if (_groundMesh) _groundMesh->SetSorting(ZEraseDefine::ORDER_LAYER_GROUND, 0);
}

void ZEraseGroundView::Init(const ZEraseMapData& page) {
    _groundMesh->InitMap(page.width, page.height, ZEraseDefine::CELL_SIZE, *MakeRef<ZUVGroundAdapter>());
    for (int x = 0; x < page.width; ++x) {
        for (int y = 0; y < page.height; ++y) {
            const ZElementName kind = page.GetElement({x, y});
            kind == ZElementName::AIR ? CreateAir(page, {x, y})
                                      : _groundMesh->SetPiece(x, y, ZEraseDefine::HasCell(kind));
        }
    }
    _groundMesh->UpdateMesh();
    transform->SetLocalPosition({-page.width * toCellEdge, -page.height * toCellEdge, 0});
    for (const ZCoordinate exit : page.collectionTarget.collectPos) AddMark("Collector", exit, -51.2f);
}

void ZEraseGroundView::CreateAir(const ZEraseMapData& page, ZCoordinate cell) {
    bool hasBelow = false, hasAbove = false;
    for (int y = 0; y < std::min(page.height, ZEraseDefine::MAX_MAP_H); ++y) {
        (y < cell.y ? hasBelow : hasAbove) |= ZEraseDefine::HasCell(page.GetElement({cell.x, y}));
    }
    if (hasBelow && hasAbove) AddMark("AIR", cell, 0);
}

void ZEraseGroundView::PutItem(Transform& item, ZCoordinate cell, float yOffset, float xOffset) {
    item.SetLocalScale(Vector3::One());
    item.SetLocalPosition(engine::ToVector3(cell.ToMapPosition() + Vector2{xOffset, yOffset}));
}

SceneObject* ZEraseGroundView::AddMark(std::string_view name, ZCoordinate cell, float yOffset) {
    SceneObject* mark = ZEraseElementPool::Instance().CreateMarker(name, transform);
    if (mark) PutItem(*mark->transform, cell, yOffset);
    return mark;
}

SceneObject* ZEraseGroundView::MarkAt(const Marks& marks, ZCoordinate cell) {
    const auto found = marks.find(cell);
    return found == marks.end() ? nullptr : found->second.Get();
}

void ZEraseGroundView::Remove(Marks& marks, ZCoordinate cell) {
    engine::World::Destroy(MarkAt(marks, cell));
    marks.erase(cell);
}

void ZEraseGroundView::AddSpecialGenPos(ZCoordinate cell, const CreatorNormal& creator) {
    RemoveSpecialGenPos(cell);
    SceneObject* mark = _specialCreators[cell] = AddMark("SpecialCreator", cell, toCellEdge);
    if (auto* view = mark ? mark->Get<ZEraseSpecialCreatorView>() : nullptr) view->Init(creator.elements());
}

void ZEraseGroundView::AddWormHole(ZCoordinate cell, bool isHead) {
    RemoveWormHole(cell);
    _wormHoles[cell] =
        isHead ? AddMark("WORM_HOLE_HEAD", cell, -toCellEdge) : AddMark("WORM_HOLE_TAIL", cell, toCellEdge);
}

ZEraseWormHoleView* ZEraseGroundView::GetWormHoleView(ZCoordinate cell) const {
    const SceneObject* mark = MarkAt(_wormHoles, cell);
    return mark ? mark->Get<ZEraseWormHoleView>() : nullptr;
}

void ZEraseGroundView::SetWormHoleColor(ZCoordinate cell, int index) {
    const SceneObject* mark = MarkAt(_wormHoles, cell);
    if (!mark) return;
    auto* label = mark->FirstBelow<engine::TextMesh>(true);
    (label ? label : CreateLabel({}, mark->transform, {}, 0))->SetText(std::to_string(index + int64_t(1)));
}

void ZEraseGroundView::ClearWormWole() {
    for (const auto& [cell, mark] : std::exchange(_wormHoles, {})) engine::World::Destroy(mark);
}

engine::TextMesh* ZEraseGroundView::CreateLabel(std::string text, Transform* parent, Vector2 position, float offset) {
    SceneObject* object = engine::World::Create(text);
    object->layer = ZEraseDefine::M3_Layer();
    object->transform->SetParent(parent, engine::Keep::LocalPose);
    object->transform->SetLocalPosition({position.x, position.y + offset, 20});

    auto* label = object->Add<engine::TextMesh>();
    label->alignment = engine::TextMeshAlignment::Center;
    label->characterSize = 30;
    label->anchor = {0.5f, 0.5f};
    label->colour = {0, 0, 0, 1};
    label->sortingLayer = ZEraseDefine::ORDER_LAYER_UI;
    label->sortingOrder = 1'000'000;
    label->SetText(text);
    return label;
}

}  // namespace game
