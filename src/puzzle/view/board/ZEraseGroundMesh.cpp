#include "puzzle/view/board/ZEraseGroundMesh.h"

#include "engine/scene/SceneObject.h"
#include "puzzle/core/elements/ZEraseDefine.h"

#include <fmt/format.h>

namespace game {

void ZEraseGroundMesh::InitMap(int width, int height, int cellSize, IUVAdapter& adapter) {
    if (!ZCoordinate{width, height}.IsInBox(ZEraseDefine::MAX_MAP_W + 1, ZEraseDefine::MAX_MAP_H + 1)) {
        throw std::out_of_range(fmt::format("A ground can't be {} by {} cells", width, height));
    }
    _width = width + 1;
    _height = height + 1;
    _uvAdapter = &adapter;

    _mesh = MakeRef<engine::Mesh>();
    _mesh->name = "ground";
    std::vector<int> triangles;
    for (int tile = 0; tile < _width * _height; ++tile) {
        for (int corner = 0; corner < 4; ++corner) {
            const Vector3 cells{tile % _width + corner % 2 - 0.5f, tile / _width + corner / 2 - 0.5f, 0};
            _mesh->vertices.push_back(cells * float(cellSize));
        }
        for (const int corner : {0, 2, 3, 0, 3, 1}) triangles.push_back(4 * tile + corner);
    }
    _mesh->SetTriangles(std::move(triangles));
    _mesh->RecalculateBounds();
    sceneObject->GetOrAdd<engine::MeshHolder>()->mesh = _mesh;

    _masks.resize(_width * _height);
    _uvBuffer.resize(_mesh->vertices.size());
    CleanMesh();
}

void ZEraseGroundMesh::SetPiece(int x, int y, bool filled) {
    if (!ZCoordinate{x, y}.IsInBox(_width - 1, _height - 1)) return;
    for (int corner = 0; corner < 4; ++corner) {
        const int i = x + corner % 2, j = y + corner / 2, bit = 8 >> corner;
        filled ? AddPiece(i, j, bit) : RemovePiece(i, j, bit);
    }
}

int ZEraseGroundMesh::MaskAt(int i, int j) const {
    return ZCoordinate{i, j}.IsInBox(_width, _height) ? _masks[i + j * _width] : 0;
}

void ZEraseGroundMesh::UpdateUV(int i, int j, int mask) {
    if (!ZCoordinate{i, j}.IsInBox(_width, _height)) return;
    const int tile = i + j * _width;
    _masks[tile] = mask;
    for (int corner = 0; corner < 4; ++corner) _uvBuffer[4 * tile + corner] = _uvAdapter->GetUV(i, j, corner, mask);
}

void ZEraseGroundMesh::CleanMesh() {
    for (int tile = 0; tile < _width * _height; ++tile) UpdateUV(tile % _width, tile / _width, 0);
}

void ZEraseGroundMesh::UpdateMesh() {
    if (_mesh) _mesh->uvs = _uvBuffer;
}

engine::MeshRenderer& ZEraseGroundMesh::Drawer() const {
    return *sceneObject->GetOrAdd<engine::MeshRenderer>();
}

void ZEraseGroundMesh::SetSorting(std::string_view layer, int order) {
    Drawer().sortingLayer = layer;
    Drawer().sortingOrder = order;
}

void ZEraseGroundMesh::SetAlpha(float alpha) {
    static const int id = engine::Shader::PropertyId("_Color");
    engine::Material* material = Drawer().OwnMaterial();
    if (!material) return;
    Colour colour = material->values.Contains(id) ? material->values.Get<Colour>(id) : Colour::White();
    colour.a = alpha;
    material->values.Set(id, colour);
}

void ZEraseSpliceElementLayer::OnCreated() {
    _groundMesh = sceneObject->Get<ZEraseGroundMesh>();
}

void ZEraseSpliceElementLayer::Init(int width, int height, ZElementLayer layer) {
    const bool isIce = layer == ZElementLayer::ICE;
    _groundMesh->InitMap(width, height, ZEraseDefine::CELL_SIZE, *MakeRef<ZUVElementAdapter>(hasDecoration));
    _groundMesh->SetSorting(
        ZEraseDefine::ORDER_LAYER_ELEMENT,
        ZEraseDefine::ElementLayerToOrder(isIce ? ZElementLayer::FLAP : layer, !isIce, ZElementGroup::NONE));
}

void ZEraseSpliceElementLayer::UpdateCoordinate(ZCoordinate cell, bool filled) {
    _groundMesh->SetPiece(cell.x, cell.y, filled);
    _groundMesh->UpdateMesh();
}

void ZEraseSpliceElementLayer::ClearMap() {
    _groundMesh->CleanMesh();
    _groundMesh->UpdateMesh();
}

}  // namespace game
