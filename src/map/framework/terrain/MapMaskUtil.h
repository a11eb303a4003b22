#pragma once

#include "engine/assets/Mesh.h"
#include "foundation/Engine.h"

namespace game {

// A MeshHolder only looks at its mesh: whoever asks for one here keeps it.
class MapMaskUtil {
public:
    // Columns by rows of quads, each with the whole texture. The first column lies at negative x.
    static Ref<engine::Mesh> CreateTerrianMesh(int cellSize, int columns, int rows);

    // Covers, in the world, all blocks of the map but the player's, and a ring of blocks around them.
    static Ref<engine::Mesh> CreateMapMaskMesh();

    BOOST_DESCRIBE_CLASS(MapMaskUtil, (), (CreateTerrianMesh, CreateMapMaskMesh), (), ())
};

}  // namespace game
