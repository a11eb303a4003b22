#pragma once

// What the scenery's files hold; docs/map.md has their bytes. Places are in cells of one block of the map, with
// fractions and not mirrored; z is a height. Reading throws engine::DataError for bytes that end too early.

#include "engine/core/io/ByteReader.h"
#include "engine/core/math/Bounds.h"
#include "foundation/Engine.h"

namespace game {

// A mountain, a lake. Objects and groups share one space of ids over all files.
struct World3DElemData {
    static constexpr size_t storedSize = 73;

    void Read(engine::ByteReader& reader);
    void Write(engine::ByteWriter& writer) const;

    int32_t id = 0;
    engine::Bounds bounds;
    Vector3 pos;
    Quaternion rot;
    Vector3 scale;
    int32_t assetId = 0;
    uint8_t maxLodLevel = 0;
};
BOOST_DESCRIBE_STRUCT(World3DElemData, (), (id, bounds, pos, rot, scale, assetId, maxLodLevel))

// A tree. Its id names its entity, so it differs from those of other sprites and of objects.
struct World2DChild {
    static constexpr size_t storedSize = 20;

    int32_t id = 0;
    Vector3 pos;
    int32_t assetId = 0;
};
BOOST_DESCRIBE_STRUCT(World2DChild, (), (id, pos, assetId))

// The sprites of one cell, with the box and position of the first.
struct World2DElemData {
    static constexpr size_t storedSize = 45;  // without children

    void Read(engine::ByteReader& reader);
    void Write(engine::ByteWriter& writer) const;

    int32_t id = 0;
    engine::Bounds bounds;
    Vector3 pos;
    std::vector<World2DChild> children;
    uint8_t maxLodLevel = 0;
};
BOOST_DESCRIBE_STRUCT(World2DElemData, (), (id, bounds, pos, children, maxLodLevel))

// One placed thing, as the editor knows it.
struct MapWorldElemData {
    static constexpr size_t storedSize = 74;

    void Read(engine::ByteReader& reader);

    int32_t id = 0;
    engine::Bounds bounds;
    Vector3 pos;
    Quaternion rot;
    Vector3 scale;
    int32_t assetId = 0;
    uint8_t maxLodLevel = 0;
    bool isBlock = false;  // an object, else a sprite
};
BOOST_DESCRIBE_STRUCT(MapWorldElemData, (), (id, bounds, pos, rot, scale, assetId, maxLodLevel, isBlock))

// One block file.
struct SceneryBlockData {
    static SceneryBlockData Decode(ByteSpan bytes);
    Bytes Encode() const;

    std::vector<World3DElemData> objects;
    std::vector<World2DElemData> groups;
};

// The names of the scenery's templates, by asset number.
struct SceneryAssetNames {
    static SceneryAssetNames Decode(ByteSpan bytes);  // an entry outside the table is skipped
    Bytes Encode() const;

    std::string At(int assetId) const;  // empty for an unknown one

    std::vector<std::string> names;
};

// A count, and so many records.
template <class Record>
std::vector<Record> ReadSceneryRecords(engine::ByteReader& reader) {
    std::vector<Record> records(reader.CheckCount(reader.Read<int32_t>(), Record::storedSize));
    for (Record& record : records) record.Read(reader);
    return records;
}

}  // namespace game
