#pragma once

// The fog's squares and meshes. Which squares are fogged is the scripts' business.

#include "collections/ResetAtEnd.h"
#include "engine/assets/Mesh.h"
#include "foundation/Engine.h"

namespace game {

// A block of the map is cut into groups, these into blocks, these into cells. Widths count the map's cells.
struct FogConst {
    static constexpr int CellWidth = 5, BlockWidth = 20, GroupWidth = 100;
    static constexpr int CellRowCount = 240, CellRowCountInBlock = 4, CellRowCountInGroup = 20, CellCountInBlock = 16;
    static constexpr int BlockRowCountInGroup = 5, BlockCountInGroup = 25, BlockTotalRowCount = 60,
                         BlockTotalCount = 3600;
    static constexpr int GroupRowCount = 12, GroupCount = 144;

    static inline const std::vector<int> min{3, 3, 4, 5, -1}, max{8, 8, 7, 6, -1};
};
BOOST_DESCRIBE_STRUCT(FogConst, (),
                      (CellWidth, BlockWidth, GroupWidth, CellRowCount, CellRowCountInBlock, CellRowCountInGroup,
                       CellCountInBlock, BlockRowCountInGroup, BlockCountInGroup, BlockTotalRowCount, BlockTotalCount,
                       GroupRowCount, GroupCount, min, max))

// All indices count row by row. Main thread only.
class FogUtil : FogConst {
public:
    static int GetBlockIndex(int x, int y) { return Wrapped(x, y, BlockTotalRowCount); }
    static void ConvertCellCoord(int cellX, int cellY, int& group, int& blockInGroup, int& cellInBlock);
    static void UnpackIndex(int blockIndex, int& group, int& blockInGroup);
    static int GetFirstBlockIndexByGroup(int group);
    static int GetFirstBlockXOfGroup(int group) { return group % GroupRowCount * BlockRowCountInGroup; }
    static int GetFirstBlockYOfGroup(int group) { return group / GroupRowCount * BlockRowCountInGroup; }
    static int GetFirstCellXOfBlock(int blockIndex) { return blockIndex % BlockTotalRowCount * CellRowCountInBlock; }
    static int GetFirstCellYOfBlock(int blockIndex) { return blockIndex / BlockTotalRowCount * CellRowCountInBlock; }
    static bool CheckBlockIndexValid(int blockIndex) { return blockIndex >= 0 && blockIndex < BlockTotalCount; }
    static bool IsBlockAvailable(int x, int y) { return std::min(x, y) >= 0 && std::max(x, y) < BlockTotalRowCount; }

    // Another name for a block.
    static int GetBlockKey(int x, int y) { return Wrapped(y, x, keyRow); }
    static void TryGetBlockXY(int key, int& x, int& y);

    static void GridToBlock(int gridX, int gridY, int& blockX, int& blockY);
    static void BlockToGrid(int blockX, int blockY, int& gridX, int& gridY);

    // ---- Meshes

    // Half the sides of a tile and of its solid middle, and where that lies in the texture.
    static constexpr float outerWidth = 2.5f, innerWidth = 0.5f, uvInnerLeft = 0.4f, uvInnerRight = 0.6f;
    static constexpr Colour white{1, 1, 1, 1}, transparent{1, 1, 1, 0};
    static Colour GetColor(bool hasFog) { return hasFog ? white : transparent; }

    // The shared tile that stays solid toward the neighbours whose bits are set, and fades toward the others. In the
    // world's axes, from bit 0: the corners (-x, -y), (+x, -y), (-x, +y), (+x, +y); the edges -x, -y, +x, +y.
    static engine::Mesh* GetMesh(int flags);
    static Ref<engine::Mesh> CreateMesh();   // without colours
    static std::vector<Vector2> CreateUV();  // puts it on the right half of a texture

    static engine::Mesh* GetQuad();  // shared
    static Ref<engine::Mesh> CreateQuad(float halfWidth);

private:
    static constexpr int keyRow = 1000;

    static int Wrapped(unsigned inRow, unsigned row, unsigned rowLength) {
        return static_cast<int>(inRow + row * rowLength);
    }

    static inline Ref<engine::Mesh> _quad;
    static inline std::array<Ref<engine::Mesh>, 256> _tiles;
    static inline const ResetAtEnd _reset{_quad, _tiles};

    BOOST_DESCRIBE_CLASS(FogUtil, (),
                         (GetBlockIndex, ConvertCellCoord, UnpackIndex, GetFirstBlockIndexByGroup,
                          GetFirstBlockXOfGroup, GetFirstBlockYOfGroup, GetFirstCellXOfBlock, GetFirstCellYOfBlock,
                          CheckBlockIndexValid, IsBlockAvailable, GetBlockKey, TryGetBlockXY, GridToBlock, BlockToGrid,
                          outerWidth, innerWidth, uvInnerLeft, uvInnerRight, white, transparent, GetColor, GetMesh,
                          CreateMesh, CreateUV, GetQuad, CreateQuad),
                         (), ())
};

}  // namespace game
