/*
 * Converts between the ways a fog square can be addressed, and builds the meshes that draw it. The
 * conversions are bare integer arithmetic without range checks, so callers must pass coordinates
 * that lie on the map. All tiles share one geometry and differ only in vertex colours. Tiles and
 * the quad are built on first request and then kept in static storage, so callers get pointers
 * they don't own.
 */
#include "map/framework/terrain/FogUtil.h"

#include "map/framework/terrain/QuadMesh.h"

namespace game {
namespace {

// A tile's vertices lie where four lines cross four others.
constexpr float fogLines[] = {-FogUtil::outerWidth, -FogUtil::innerWidth, FogUtil::innerWidth, FogUtil::outerWidth};
// In proportion to the position: the line at -0.5 lies (2.5 - 0.5) / 5 = 0.4 of the way across.
constexpr float fogLineUvs[] = {0, FogUtil::uvInnerLeft, FogUtil::uvInnerRight, 1};
constexpr int solid = -1;

// clang-format off
constexpr struct { int column, row, bit; } fogVertices[] = {
    {0, 0, 0},     {3, 0, 1},     {0, 3, 2},     {3, 3, 3},
    {1, 1, solid}, {2, 1, solid}, {1, 2, solid}, {2, 2, solid},
    {1, 0, 5},     {2, 0, 5},     {0, 1, 4},     {3, 1, 6},
    {0, 2, 4},     {3, 2, 6},     {1, 3, 7},     {2, 3, 7},
};
// Indices into fogVertices, so the two tables must change together. Every triangle runs clockwise
// with x to the right and y up.
constexpr int fogTriangles[] = {
    0, 4, 8,  0, 10, 4,  1, 5, 11,   1, 9, 5,   3, 7, 15,   3, 13, 7,  2, 6, 12,   2, 14, 6,  // corners
    4, 9, 8,  4, 5, 9,   5, 13, 11,  5, 7, 13,  7, 14, 15,  7, 6, 14,  6, 10, 12,  6, 4, 10,  // edges
    4, 7, 5,  4, 6, 7,
};
// clang-format on

}  // namespace

// Cell (37, 5) lies in block (9, 1), which gives group 1, block 4 + 1 * 5 = 9 in it, and cell 1 +
// 1 * 4 = 5 in that.
void FogUtil::ConvertCellCoord(int cellX, int cellY, int& group, int& blockInGroup, int& cellInBlock) {
    const int blockX = cellX / CellRowCountInBlock, blockY = cellY / CellRowCountInBlock;
    group = blockX / BlockRowCountInGroup + blockY / BlockRowCountInGroup * GroupRowCount;
    blockInGroup = blockX % BlockRowCountInGroup + blockY % BlockRowCountInGroup * BlockRowCountInGroup;
    cellInBlock = cellX % CellRowCountInBlock + cellY % CellRowCountInBlock * CellRowCountInBlock;
}

// Goes by way of the block's first cell: block 69 starts at cell (36, 4), so it is block 9 of
// group 1.
void FogUtil::UnpackIndex(int blockIndex, int& group, int& blockInGroup) {
    int cellInBlock = 0;
    ConvertCellCoord(GetFirstCellXOfBlock(blockIndex), GetFirstCellYOfBlock(blockIndex), group, blockInGroup,
                     cellInBlock);
}

// Group 13 starts at block (5, 5), which is index 5 + 5 * 60 = 305.
int FogUtil::GetFirstBlockIndexByGroup(int group) {
    return GetBlockIndex(GetFirstBlockXOfGroup(group), GetFirstBlockYOfGroup(group));
}

// Undoes GetBlockKey, which puts x in the thousands: block (9, 1) has key 9001. It holds while y
// is below 1000.
void FogUtil::TryGetBlockXY(int key, int& x, int& y) {
    x = key / keyRow;
    y = key % keyRow;
}

void FogUtil::GridToBlock(int gridX, int gridY, int& blockX, int& blockY) {
    blockX = gridX / BlockWidth;
    blockY = gridY / BlockWidth;
}

// Gives the block's first grid position, so 47 becomes block 2 and comes back as 40.
void FogUtil::BlockToGrid(int blockX, int blockY, int& gridX, int& gridY) {
    gridX = Wrapped(0, blockX, BlockWidth);
    gridY = Wrapped(0, blockY, BlockWidth);
}

engine::Mesh* FogUtil::GetMesh(int flags) {
    // Only the low eight bits count, both for the slot and for the colours.
    Ref<engine::Mesh>& tile = _tiles[static_cast<uint8_t>(flags)];
    if (tile) return tile.Get();
    tile = CreateMesh();
    for (const auto& vertex : fogVertices)
        tile->colours.push_back(GetColor(vertex.bit == solid || (flags >> vertex.bit & 1)));
    return tile.Get();
}

Ref<engine::Mesh> FogUtil::CreateMesh() {
    const auto tile = MakeRef<engine::Mesh>();
    for (const auto& [column, row, bit] : fogVertices) {
        tile->vertices.push_back({fogLines[column], fogLines[row], 0});
        tile->uvs.push_back({fogLineUvs[column], fogLineUvs[row]});
    }
    tile->SetTriangles({std::begin(fogTriangles), std::end(fogTriangles)});
    tile->RecalculateBounds();
    return tile;
}

std::vector<Vector2> FogUtil::CreateUV() {
    std::vector<Vector2> uvs;
    // Squeezes u into the right half, so 0.4 becomes 0.7, in the vertex order of CreateMesh.
    for (const auto& [column, row, bit] : fogVertices) uvs.push_back({0.5f + fogLineUvs[column] / 2, fogLineUvs[row]});
    return uvs;
}

engine::Mesh* FogUtil::GetQuad() {
    if (!_quad) _quad = CreateQuad(3.8f);
    return _quad.Get();
}

Ref<engine::Mesh> FogUtil::CreateQuad(float halfWidth) {
    QuadMesh mesh("", {QuadMesh::ground.corners, {0, 3, 1, 0, 2, 3}, false});
    mesh.Add(Vector2::One() * -halfWidth, Vector2::One() * (2 * halfWidth));
    return mesh.Finish();
}

}  // namespace game
