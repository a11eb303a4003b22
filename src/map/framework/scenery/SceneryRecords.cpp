/*
 * Reads and writes the scenery's binary data field by field. A block file is a section of objects
 * followed by a section of groups, each made of a tag, a count and the records. Nothing in the
 * bytes names a field, so every reader must take the fields in exactly the order they were
 * written. A changed layout therefore needs its Read, its Write where it has one, and its
 * storedSize changed together.
 */
#include "map/framework/scenery/SceneryRecords.h"

#include "foundation/io/BinaryExtension.h"

namespace game {
namespace {

using engine::ByteReader;
using engine::ByteWriter;

constexpr uint8_t objectsTag = 0, groupsTag = 1;  // written, never compared

template <class Record>
void WriteSection(ByteWriter& writer, uint8_t tag, const std::vector<Record>& records) {
    writer.Write<uint8_t>(tag);
    writer.Write<int32_t>(std::ssize(records));
    for (const Record& record : records) record.Write(writer);
}

template <class Record>
void ReadPlacement(ByteReader& reader, Record& record) {
    record.bounds = BinaryExtension::ReadBounds(reader);
    record.pos = BinaryExtension::ReadVector3(reader);
    record.rot = BinaryExtension::ReadQuaternion(reader);
    record.scale = BinaryExtension::ReadVector3(reader);
}

}  // namespace

// The id takes 4 bytes, the placement 64, the asset number 4 and the level 1, which makes the 73
// of storedSize.
void World3DElemData::Read(ByteReader& reader) {
    id = reader.Read<int32_t>();
    ReadPlacement(reader, *this);
    assetId = reader.Read<int32_t>();
    maxLodLevel = reader.Read<uint8_t>();
}

void World3DElemData::Write(ByteWriter& writer) const {
    writer.Write<int32_t>(id);
    BinaryExtension::Write(writer, bounds);
    BinaryExtension::Write(writer, pos);
    BinaryExtension::Write(writer, rot);
    BinaryExtension::Write(writer, scale);
    writer.Write<int32_t>(assetId);
    writer.Write<uint8_t>(maxLodLevel);
}

void World2DElemData::Read(ByteReader& reader) {
    id = reader.Read<int32_t>();
    bounds = BinaryExtension::ReadBounds(reader);
    pos = BinaryExtension::ReadVector3(reader);
    maxLodLevel = reader.Read<uint8_t>();
    // CheckCount gets the count and the size of one child before the vector grows, so the check
    // comes ahead of the allocation.
    children.resize(reader.CheckCount(reader.Read<int32_t>(), World2DChild::storedSize));
    for (World2DChild& child : children) {
        // The braces matter: they guarantee evaluation from left to right, so id, position and
        // asset number are read in file order. Function arguments would not promise that.
        child = {reader.Read<int32_t>(), BinaryExtension::ReadVector3(reader), reader.Read<int32_t>()};
    }
}

// The fixed part, with the count, takes 45 bytes and each child 20, so a group of two sprites
// takes 85.
void World2DElemData::Write(ByteWriter& writer) const {
    writer.Write<int32_t>(id);
    BinaryExtension::Write(writer, bounds);
    BinaryExtension::Write(writer, pos);
    writer.Write<uint8_t>(maxLodLevel);
    writer.Write<int32_t>(std::ssize(children));
    for (const World2DChild& child : children) {
        writer.Write<int32_t>(child.id);
        BinaryExtension::Write(writer, child.pos);
        writer.Write<int32_t>(child.assetId);
    }
}

// Unlike in World3DElemData, the asset number stands before the placement, and a byte for the kind
// ends the record.
void MapWorldElemData::Read(ByteReader& reader) {
    id = reader.Read<int32_t>();
    assetId = reader.Read<int32_t>();
    ReadPlacement(reader, *this);
    maxLodLevel = reader.Read<uint8_t>();
    isBlock = reader.ReadBool();
}

SceneryBlockData SceneryBlockData::Decode(ByteSpan bytes) {
    ByteReader reader(bytes);
    SceneryBlockData block;
    // The tag is passed over unread; position alone tells objects from groups.
    reader.Skip(sizeof objectsTag);
    block.objects = ReadSceneryRecords<World3DElemData>(reader);
    reader.Skip(sizeof groupsTag);
    block.groups = ReadSceneryRecords<World2DElemData>(reader);
    return block;
}

Bytes SceneryBlockData::Encode() const {
    ByteWriter writer;
    WriteSection(writer, objectsTag, objects);
    WriteSection(writer, groupsTag, groups);
    return writer.Take();
}

SceneryAssetNames SceneryAssetNames::Decode(ByteSpan bytes) {
    // The least an entry can take: one byte for an empty name and four for the asset number.
    constexpr size_t emptyEntrySize = 5;
    ByteReader reader(bytes);
    std::vector<std::string> names(reader.CheckCount(reader.Read<int32_t>(), emptyEntrySize));
    for (size_t entry = 0; entry < names.size(); ++entry) {
        const std::string_view name = reader.ReadText();
        // Read as unsigned, so one comparison also rejects negatives: -1 becomes 4294967295. The
        // number is consumed even for a skipped entry, which keeps the reader in step. If a number
        // occurs twice, the later name stays; one that never occurs leaves an empty name.
        if (const auto assetId = reader.Read<uint32_t>(); assetId < names.size()) names[assetId] = name;
    }
    return {std::move(names)};
}

Bytes SceneryAssetNames::Encode() const {
    ByteWriter writer;
    writer.Write<int32_t>(std::ssize(names));
    // Each entry's number equals its index, so Decode puts every name back in its old slot.
    for (int32_t assetId = 0; const std::string& name : names) {
        writer.WriteText(name);
        writer.Write<int32_t>(assetId++);
    }
    return writer.Take();
}

std::string SceneryAssetNames::At(int assetId) const {
    return assetId >= 0 && assetId < std::ssize(names) ? names[assetId] : "";
}

}  // namespace game
