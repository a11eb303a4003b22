#pragma once

#include "collections/Singleton.h"
#include "engine/assets/Bundle.h"
#include "foundation/Engine.h"
#include "foundation/io/FileManager.h"

#include <map>

namespace game {

// Reads protected packages into memory, and unpacks plain ones into files. Main thread only.
//
// Numbers are little-endian int32s. A block is a length and that many bytes; a text is a block of UTF-8.
//
//   protected package   count, then for each entry its name and a block enciphered by AESManager under KEY
//   sound package       1, a text, a number, count, then for each file its path and a block; or any other number alone
//   byte or text entry  a name, then a block
//
// Bytes that don't fit the layout are an engine::DataError, a wrong key or a damaged entry a CipherError.
class UxPackageManagerEX : public Object, public Singleton<UxPackageManagerEX> {
public:
    using Path = std::filesystem::path;
    using Entries = std::map<std::string, Bytes>;

    struct Unpacked {
        bool success;
        int cursor;  // behind what was read
    };

    // Bundle files carry so many bytes before their data.
    static constexpr int bundleOffSize = engine::Bundle::headerSize;

    // The pass phrase, from the deployment settings; throws when they have none.
    static std::string KEY();

    // Entries replace those of the same name. When one throws, those before it stay. False: there was nothing to read.
    bool LoadLua(ByteSpan package);
    bool LoadLuaData(const Path& path);
    bool LoadLuaDataFromPD(const Path& path) { return LoadLuaData(path); }
    bool LoadLuaDataFromSA(std::string_view path);
    bool LoadLuaDataFromResource(std::string_view path);

    // "UI/Main" finds the entry "ui.main". A miss is logged.
    std::optional<Bytes> GetLuaDataByName(std::string_view name) const;
    const Entries& luaData() const { return _luaData; }
    void Clear() { _luaData.clear(); }

    // For tools: the protected package in which GetLuaDataByName finds these.
    static Bytes Pack(const Entries& entries);

    // A file that is enciphered as a whole.
    static FileManager::Result GetPBData(std::string_view path, bool packaged);

    // Replaces the folder's content. A file that can't be written, or leads out of the folder, fails alone.
    static Unpacked LoadSoundByteData(ByteSpan package, int cursor, const Path& outFolder);

    // When the write fails the whole data folder is deleted, so that no half of it stays. An uncertain entry follows a
    // 1, and is absent behind any other number.
    static Unpacked LoadByteData(ByteSpan package, int cursor, const Path& outPath, const Path& dataFolder);
    static Unpacked LoadUncertainByteData(ByteSpan package, int cursor, const Path& outPath, const Path& dataFolder);
    static Unpacked LoadStringData(ByteSpan package, int cursor, const Path& outPath, const Path& dataFolder);

private:
    bool Load(const FileManager::Result& read);

    Entries _luaData;

    BOOST_DESCRIBE_CLASS(UxPackageManagerEX, (Singleton<UxPackageManagerEX>),
                         (bundleOffSize, LoadLua, LoadLuaData, LoadLuaDataFromPD, LoadLuaDataFromSA,
                          LoadLuaDataFromResource, GetLuaDataByName, Clear, GetPBData, LoadSoundByteData, LoadByteData,
                          LoadUncertainByteData, LoadStringData),
                         (), ())
};
BOOST_DESCRIBE_STRUCT(UxPackageManagerEX::Unpacked, (), (success, cursor))

}  // namespace game
