#include "puzzle/view/board/ZEraseMapGrid.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/scene/World.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/view/effects/LoadUtil.h"
#include "puzzle/view/pools/ZEraseElementPool.h"

namespace game {

void ZEraseMapGrid::OnCreated() {
    // The copy of a grid has them already.
    const auto rootNamed = [this](const std::string& name) {
        if (Transform* found = transform->Find(name)) return found;
        SceneObject* made = engine::World::Create(name);
        made->layer = ZEraseDefine::M3_Layer();
        made->transform->SetParent(transform, engine::Keep::LocalPose);
        return made->transform.Get();
    };
    _groundView = sceneObject->FirstBelow<ZEraseGroundView>();
    _elementRoot = rootNamed("elementRoot");
    _effectRoot = rootNamed("effectRoot");
    _groundLayerRoot = rootNamed("groundLayerRoot");
}

Transform& ZEraseMapGrid::Unscaled(Transform& root) {
    if (root.LocalScale() != Vector3::One()) root.SetLocalScale(Vector3::One());
    return root;
}

void ZEraseMapGrid::Init(const ZEraseMapData& page) {
    _groundView->Init(page);
    InitRoot(page.width, page.height);
}

void ZEraseMapGrid::InitRoot(int width, int height) {
    _width = width;
    _height = height;
    const Vector3 corner = Vector3{float(width), float(height), 0} * (-ZEraseDefine::CELL_SIZE / 2);
    for (const Weak<Transform>& root : {_elementRoot, _effectRoot, _groundLayerRoot}) root->SetLocalPosition(corner);
}

void ZEraseMapGrid::FullFillMap(const ZEraseMap& map) {
    CreateElements(map);
    for (const auto& [cell, index] : map.creator().genPositions()) {
        const auto* creator = dynamic_cast<CreatorNormal*>(map.creator().creators().at(index).Get());
        if (creator && creator->creatorType() == CreatorType::Special) _groundView->AddSpecialGenPos(cell, *creator);
    }
    for (const auto& [exit, entrance] : map.wormHoleConnect()) {
        _groundView->AddWormHole(entrance, true);
        _groundView->AddWormHole(exit, false);
    }
}

void ZEraseMapGrid::ReFillElements(const ZEraseMap& map) {
    ReleaseAllElement();
    CreateElements(map);
}

// All layers: the rules also put pieces on those that the level's file lacks.
void ZEraseMapGrid::CreateElements(const ZEraseMap& map) {
    _map = &map;
    for (auto layer = uint32_t(ZElementLayer::FLAP); layer < uint32_t(ZElementLayer::COUNT); ++layer) {
        for (const ZEraseCell* cell : map.Cells()) CreateElement(cell->Get(ZElementLayer(layer)));
    }
}

ZEraseElementView* ZEraseMapGrid::CreateElement(ZEraseElement* piece) {
    if (!piece) return nullptr;
    if (piece->view) return ZEraseElementView::Of(*piece);
    ZEraseElementView* view =
        ZEraseElementPool::Instance().GetElement(ZEraseManager::GetElementTemplate(*piece), &elementRoot());
    if (!view) return nullptr;

    piece->view = view;
    view->sceneObject->name = engine::EnumName(piece->name());
    view->SetPosition(piece->coordinate());
    view->InitElement(*piece);
    if (piece->name() >= ZElementName::SAFEBOX_0 && piece->name() <= ZElementName::SAFEBOX_3) {
        if (auto* player = view->sceneObject->Get<engine::ClipPlayer>()) player->Play("RainbowCake_Click");
    }
    view->SetGroundLayer(GroundLayerOf(*piece));
    piece->SetMask(ZEraseManager::Instance().IsGuidElement(piece->coordinate()));
    return view;
}

ZEraseSpliceElementLayer* ZEraseMapGrid::GroundLayerOf(const ZEraseElement& piece) {
    if (piece.groundLayer().empty()) return nullptr;
    Weak<ZEraseSpliceElementLayer>& layer = _groundLayers[piece.groundLayer()];
    if (layer) return layer;
    layer = ZEraseElementPool::Instance().GetElementGroundLayer(piece.groundLayer(), _groundLayerRoot);
    if (layer) layer->Init(_width, _height, piece.layer());
    return layer;
}

bool ZEraseMapGrid::Shows(const ZEraseElement& piece) const {
    const ZEraseCell* cell = piece.currentCell();
    return cell && _map && _map->GetCell(cell->coordinate()) == cell;
}

std::vector<ZEraseElementView*> ZEraseMapGrid::views() const {
    std::vector<ZEraseElementView*> found;
    for (const Transform* child : _elementRoot->Children()) {
        if (auto* view = child->sceneObject->Get<ZEraseElementView>()) found.push_back(view);
    }
    return found;
}

void ZEraseMapGrid::ReleaseAllElement() {
    for (ZEraseElementView* view : views()) view->Release(true);
}

void ZEraseMapGrid::SetGroundViewAlpha(float alpha) {
    for (ZEraseGroundMesh* mesh : sceneObject->AllBelow<ZEraseGroundMesh>()) mesh->SetAlpha(alpha);
    for (ZEraseBaseView* mark : _groundView->sceneObject->AllBelow<ZEraseBaseView>()) mark->SetAlpha(alpha);
}

void ZEraseMapGrid::ShakeBoard() {
    match3::tools::LoadUtil::PlayAnimation(*sceneObject, "MAP_MOVE");
}

}  // namespace game
