/*
 * Reads length-prefixed blocks out of a package held in memory. Protected packages are deciphered
 * into _luaData, where GetLuaDataByName looks entries up; Pack writes the same layout. The static
 * unpackers take a cursor and return the one behind their section, so a caller can chain them
 * through one package.
 */
#include "resources/package/UxPackageManagerEX.h"

#include "engine/assets/Asset.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/io/ByteReader.h"
#include "engine/core/io/Files.h"
#include "engine/device/Deployment.h"
#include "engine/text/Text.h"
#include "foundation/io/FileUtils.h"
#include "foundation/io/PathUtil.h"
#include "foundation/io/codecs/AESManager.h"

namespace game {
namespace {

using engine::ByteReader;
using Unpacked = UxPackageManagerEX::Unpacked;

constexpr int32_t present = 1;

// Both members are views into the package, which must outlive the entry.
struct Entry {
    std::string_view name;
    ByteSpan data;
};

ByteReader ReaderAt(ByteSpan package, int cursor) {
    ByteReader reader(package);
    reader.Seek(cursor);
    return reader;
}

ByteSpan ReadBlock(ByteReader& reader) {
    return reader.ReadBytes(reader.Read<int32_t>());
}

void WriteBlock(engine::ByteWriter& writer, ByteSpan block) {
    writer.Write<int32_t>(block.size());
    writer.WriteBytes(block);
}

Entry ReadEntry(ByteReader& reader) {
    // The braces matter: they fix the evaluation order from left to right, so the name is read
    // before the data. Function arguments would give no such order.
    return {engine::AsText(ReadBlock(reader)), ReadBlock(reader)};
}

std::vector<Entry> ReadEntries(ByteReader& reader) {
    // An entry takes at least two lengths, 2 * 4 = 8 bytes, even when both blocks are empty. The
    // count is checked against that size before the vector is allocated.
    std::vector<Entry> entries(reader.CheckCount(reader.Read<int32_t>(), 2 * sizeof(int32_t)));
    for (Entry& entry : entries) entry = ReadEntry(reader);
    return entries;
}

std::vector<Entry> ReadSoundFiles(ByteReader& reader) {
    // Without the 1 only these four bytes are read, and the list is empty.
    if (reader.Read<int32_t>() != present) return {};
    ReadBlock(reader);
    reader.Skip(sizeof(int32_t));
    return ReadEntries(reader);
}

// Pack and GetLuaDataByName must both use this, or names won't match. LoadLua stores names as the
// package has them, so they must already be in this form.
std::string EntryName(std::string_view name) {
    return engine::ReplaceAll(engine::ToLower(name), "/", ".");
}

// Null when the read has failed or given nothing.
auto* BytesOf(auto& read) {
    auto* bytes = read && read->state ? std::get_if<Bytes>(&read->data) : nullptr;
    return bytes && !bytes->empty() ? bytes : nullptr;
}

// Turns only a FileError into false; other exceptions go on to the caller.
bool TryWrite(const auto& write) {
    try {
        write();
        return true;
    } catch (const engine::FileError& failure) {
        engine::Log::Exception(failure);
        return false;
    }
}

}  // namespace

std::string UxPackageManagerEX::KEY() {
    return engine::Deployment::Require(FileUtils::packageKeySetting);
}

bool UxPackageManagerEX::LoadLua(ByteSpan package) {
    ByteReader reader(package);
    const std::string key = KEY();
    // The whole layout is read before the first entry is stored, so a package cut short changes
    // nothing. A wrong key shows only in Decrypt, when earlier entries may be in.
    for (const auto& [name, data] : ReadEntries(reader)) {
        _luaData.insert_or_assign(DecodeText(engine::AsBytes(name)), AESManager::Decrypt(key, data));
    }
    return true;
}

// A failed or empty read gives false, while a damaged package throws.
bool UxPackageManagerEX::Load(const FileManager::Result& read) {
    const Bytes* package = BytesOf(read);
    return package && LoadLua(*package);
}

bool UxPackageManagerEX::LoadLuaData(const Path& path) {
    return Load(FileManager::ReadAllBytes(path));
}

bool UxPackageManagerEX::LoadLuaDataFromSA(std::string_view path) {
    return Load(FileManager::ReadStreamingAssets(path));
}

bool UxPackageManagerEX::LoadLuaDataFromResource(std::string_view path) {
    const auto* asset = engine::Assets::Load<engine::TextAsset>(PathUtil::RemoveResourcePath(path));
    return asset && LoadLua(asset->bytes);
}

std::optional<Bytes> UxPackageManagerEX::GetLuaDataByName(std::string_view name) const {
    const std::string key = EntryName(name);
    if (const auto found = _luaData.find(key); found != _luaData.end()) return found->second;
    engine::Log::Info("xxx error cannt find name =  " + key);
    return std::nullopt;
}

Bytes UxPackageManagerEX::Pack(const Entries& entries) {
    const std::string key = KEY();
    engine::ByteWriter writer;
    writer.Write<int32_t>(entries.size());
    // Keys such as "a.b" and "a/B" become one name and are both written. LoadLua then keeps the
    // later in map order, here "a/B".
    for (const auto& [name, data] : entries) {
        WriteBlock(writer, engine::AsBytes(EntryName(name)));
        WriteBlock(writer, AESManager::Encrypt(key, data));
    }
    return writer.Take();
}

FileManager::Result UxPackageManagerEX::GetPBData(std::string_view path, bool packaged) {
    FileManager::Result read = packaged ? FileManager::ReadStreamingAssets(path) : FileManager::ReadAllBytes(path);
    // Deciphers in place; a failed or empty read is returned untouched and needs no key.
    if (Bytes* bytes = BytesOf(read)) *bytes = AESManager::Decrypt(KEY(), *bytes);
    return read;
}

Unpacked UxPackageManagerEX::LoadSoundByteData(ByteSpan package, int cursor, const Path& outFolder) {
    ByteReader reader = ReaderAt(package, cursor);
    const std::vector<Entry> files = ReadSoundFiles(reader);  // first, so that a damaged package costs no old file
    // Taken before any writing, so the cursor is right on failure too and the caller can go on
    // behind this section.
    const int end = int(reader.Position());
    if (outFolder.empty() || !FileManager::ClearDirectory(outFolder)) return {false, end};

    bool success = true;
    for (const Entry& file : files) {
        // &= doesn't short-circuit, so each file is tried: if the second of three fails, the other
        // two are still written and the result is false.
        success &= TryWrite([&] { engine::WriteFile(engine::SafeJoin(outFolder, file.name), file.data); });
    }
    return {success, end};
}

// The entry's name is read only to get past it. From cursor 0, a 4-byte name and 10 bytes of data
// give 4 + 4 + 4 + 10 = 22 as the new cursor, whether or not the write succeeds.
Unpacked UxPackageManagerEX::LoadByteData(ByteSpan package, int cursor, const Path& outPath, const Path& dataFolder) {
    ByteReader reader = ReaderAt(package, cursor);
    const bool success = FileManager::WriteAllBytes(outPath, ReadEntry(reader).data).state;
    if (!success) FileManager::DeleteDirectory(dataFolder);
    return {success, int(reader.Position())};
}

Unpacked UxPackageManagerEX::LoadUncertainByteData(ByteSpan package, int cursor, const Path& outPath,
                                                   const Path& dataFolder) {
    // An absent entry counts as a success and leaves both paths alone.
    if (FileUtils::GetBufferInt(package, cursor) != present) return {true, cursor};
    return LoadByteData(package, cursor, outPath, dataFolder);
}

Unpacked UxPackageManagerEX::LoadStringData(ByteSpan package, int cursor, const Path& outPath, const Path& dataFolder) {
    ByteReader reader = ReaderAt(package, cursor);
    // Read and decoded outside TryWrite, so a damaged entry throws before the file or the folder
    // is touched.
    const std::string text = DecodeText(ReadEntry(reader).data);
    const bool success = TryWrite([&] { engine::WriteFile(outPath, text); });
    if (!success) FileManager::DeleteDirectory(dataFolder);
    return {success, int(reader.Position())};
}

}  // namespace game
