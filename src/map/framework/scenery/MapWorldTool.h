#pragma once

#include "map/framework/scenery/SceneryRecords.h"

namespace game {

class MapWorldEntityComponent;

// What a map editor makes block files with, and reads them back by. The readers throw for damaged bytes.
class MapWorldTool {
public:
    static constexpr int BlockSize = 120, BlockRow = 10;
    static constexpr std::string_view ResourceFolder = "Assets/BundleResources/Resources/";  // from the working folder
    static constexpr std::string_view MapPrefix = "Bytes/Map_", MapExtension = ".bytes";
    static constexpr std::string_view MapStoreFolder = "WorldMap/Terrain/";  // of the templates

    // The record of an instance that stands in the editor's scene.
    static MapWorldElemData GenerateData(const MapWorldEntityComponent& component, int assetId, int id);

    // The sprites of one cell become a group, whose id is taken from the counter. Gives the number of objects and
    // groups.
    static int WriteMapToFile(const std::vector<MapWorldElemData>& elements, int fileId, int& groupId);

    // A block's resource as places in the scene: without ids, boxes, levels and kinds.
    static std::vector<MapWorldElemData> ReadMapFromFile(int fileId);

    static void ReadObjFromBytes(ByteSpan bytes, std::vector<World3DElemData>& mountains,
                                 std::vector<World2DElemData>& trees);
    static std::vector<MapWorldElemData> ReadMapFromBytes(ByteSpan bytes);  // the older, flat list

    BOOST_DESCRIBE_CLASS(MapWorldTool, (),
                         (BlockSize, BlockRow, ResourceFolder, MapPrefix, MapExtension, MapStoreFolder, GenerateData,
                          WriteMapToFile, ReadMapFromFile, ReadObjFromBytes, ReadMapFromBytes),
                         (), ())
};

// The bytes of a text resource, which is let go again. Throws when there is none.
Bytes LoadResourceBytes(std::string_view path);

}  // namespace game
