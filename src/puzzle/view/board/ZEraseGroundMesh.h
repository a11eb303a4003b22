#pragma once

#include "engine/render/renderers/Renderer.h"
#include "puzzle/core/board/ZCoordinate.h"
#include "puzzle/core/elements/ZEraseKinds.h"
#include "puzzle/view/board/UVAdapters.h"

namespace game {

// Cells that join into one surface, drawn by the MeshHolder and MeshRenderer beside it. Its tiles lie on the corners of
// the cells, each chosen by a mask of the four around it: 1 below left, 2 below right, 4 above left, 8 above right.
class ZEraseGroundMesh : public Component {
public:
    void InitMap(int width, int height, int cellSize, IUVAdapter& adapter);

    // These show with the next UpdateMesh. What lies outside is ignored.
    void SetPiece(int x, int y, bool filled);
    void AddPiece(int i, int j, int bit) { UpdateUV(i, j, MaskAt(i, j) | bit); }
    void RemovePiece(int i, int j, int bit) { UpdateUV(i, j, MaskAt(i, j) & ~bit); }
    void UpdateUV(int i, int j, int mask);
    void CleanMesh();
    void UpdateMesh();
    int MaskAt(int i, int j) const;

    void SetSorting(std::string_view layer, int order);
    void SetAlpha(float alpha);

private:
    engine::MeshRenderer& Drawer() const;

    Ref<engine::Mesh> _mesh;
    Ref<IUVAdapter> _uvAdapter;
    int _width = 0, _height = 0;  // in tiles
    std::vector<Vector2> _uvBuffer;
    std::vector<int> _masks;

    BOOST_DESCRIBE_CLASS(ZEraseGroundMesh, (Component),
                         (InitMap, SetPiece, AddPiece, RemovePiece, UpdateUV, CleanMesh, UpdateMesh, SetSorting,
                          SetAlpha),
                         (), ())
};

// The surface of the pieces whose row names this template as their ground layer. A ZEraseGroundMesh lies beside it.
class ZEraseSpliceElementLayer : public Component {
public:
    void Init(int width, int height, ZElementLayer layer);
    void AddElement(ZCoordinate cell) { UpdateCoordinate(cell, true); }
    void UpdateCoordinate(ZCoordinate cell, bool filled);
    void ClearMap();

    bool hasDecoration = false;

private:
    void OnCreated() override;

    Weak<ZEraseGroundMesh> _groundMesh;

    BOOST_DESCRIBE_CLASS(ZEraseSpliceElementLayer, (Component),
                         (Init, AddElement, UpdateCoordinate, ClearMap, hasDecoration), (), ())
};

}  // namespace game
