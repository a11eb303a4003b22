#pragma once

#include "engine/core/Describe.h"
#include "foundation/io/OptionalBytes.h"
#include "foundation/io/codecs/TextEncoding.h"

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <variant>
#include <vector>

namespace game {

// How a file operation went.
struct FileCatchData {
    bool state = true;
    std::string message;  // of a failure that the file system reported
    std::variant<std::monostate, engine::Bytes, std::string> data;

    // For scripts: the data as bytes, empty when there is none.
    engine::Bytes bytes() const;
};
BOOST_DESCRIBE_STRUCT(FileCatchData, (), (state, message, bytes))

// Files and folders. What returns a FileCatchData reports failures there, and an optional one is absent for an empty
// path or text; the rest throws. A file that is written or copied over is replaced whole or not at all. Any thread.
class FileManager {
public:
    using Path = std::filesystem::path;
    using Result = std::optional<FileCatchData>;
    using Paths = std::vector<std::string>;

    static bool FileExist(const Path& path);
    static bool DirectoryExist(const Path& path);
    static int64_t GetLength(const Path& path);

    // Local time, as "Monday, 05 January 2026  17:30:00".
    static std::string GetFileLastWriteTime(const Path& path);
    static std::string GetFolderLastWriteTime(const Path& path) { return GetFileLastWriteTime(path); }

    // A missing file fails without a message. Texts are UTF-8 unless a byte-order mark says otherwise.
    static Result ReadAllBytes(const Path& path);
    static Result ReadAllText(const Path& path);
    static std::optional<std::vector<std::string>> ReadAllLines(const Path& path);

    // A packaged file, by the address that a web request takes. Blocks; an empty file fails.
    static Result ReadStreamingAssets(std::string_view path);

    // The folder must exist, except for WriteAllText without an encoding.
    static FileCatchData WriteAllBytes(const Path& filePath, std::optional<engine::ByteSpan> bytes);
    static FileCatchData WriteAllBytes(const Path& filePath, std::optional<engine::ByteSpan> bytes, int from,
                                       int length);
    static Result WriteAllBytes(const Path& filePath, std::string_view data);
    static Result WriteAllText(const Path& path, std::string_view info, TextEncoding encoding);  // with its mark
    static Result WriteAllText(const Path& path, std::string_view info);
    static void AppendAllText(const Path& path, std::string_view contents);

    // These make the target's folder. FileMove alone refuses a target that exists.
    static FileCatchData FileMove(const Path& fromPath, const Path& targetPath);
    static Result CopyFile(const Path& from, const Path& to);
    static Result CopyDirectory(const Path& from, const Path& to);
    static void FileRename(const Path& filePath, const Path& newName);

    static FileCatchData CreateDirectory(const Path& path);
    static void CheckFileAndCreateDirWhenNeeded(const Path& filePath);

    // What is missing counts as deleted.
    static FileCatchData DeleteFile(const Path& path);
    static Result DeleteDirectory(const Path& path);

    // True promises an empty folder; a failure is logged.
    static bool ClearDirectory(const Path& folderPath);

    // Full paths, in no certain order; none for an empty path. "All" and the pattern (with * and ?) reach any depth.
    static Paths GetDirectoryChildren(const Path& path);
    static Paths GetFilesInFolder(const Path& path);
    static Paths GetDirsInFolder(const Path& path);
    static Paths GetAllFilesInFolder(const Path& path);
    static Paths GetAllDirsInFolder(const Path& path);
    static Paths GetSpecifyFilesInFolder(const Path& path, std::string_view pattern);

    static engine::Bytes GetBytesByString(std::string_view info) { return EncodeText(info); }
    static std::string GetStringByBytes(engine::ByteSpan bytes) { return DecodeText(bytes); }

    BOOST_DESCRIBE_CLASS(FileManager, (),
                         (FileExist, DirectoryExist, GetLength, GetFileLastWriteTime, GetFolderLastWriteTime,
                          ReadAllBytes, ReadAllText, ReadAllLines, ReadStreamingAssets,
                          (FileCatchData(const Path&, std::optional<engine::ByteSpan>))WriteAllBytes,
                          (FileCatchData(const Path&, std::optional<engine::ByteSpan>, int, int))WriteAllBytes,
                          (Result(const Path&, std::string_view))WriteAllBytes,
                          (Result(const Path&, std::string_view, TextEncoding))WriteAllText,
                          (Result(const Path&, std::string_view))WriteAllText, AppendAllText, FileMove, CopyFile,
                          CopyDirectory, FileRename, CreateDirectory, CheckFileAndCreateDirWhenNeeded, DeleteFile,
                          DeleteDirectory, ClearDirectory, GetDirectoryChildren, GetFilesInFolder, GetDirsInFolder,
                          GetAllFilesInFolder, GetAllDirsInFolder, GetSpecifyFilesInFolder, GetBytesByString,
                          GetStringByBytes),
                         (), ())
};

}  // namespace game
