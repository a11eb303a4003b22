#pragma once

#include "foundation/io/CompressUtil.h"
#include "foundation/io/OptionalBytes.h"

#include <functional>
#include <optional>
#include <string>

namespace engine {
class TextAsset;
}

namespace game {

class Stream;

// What the resource and launch code does with whole files: sizes, protected content, archives and digests.
// Any thread. "Pd" is a file on the device, "Sa" a packaged one.
class FileUtils {
public:
    using Path = std::filesystem::path;

    // The deployment setting with the pass phrase of the protected packages.
    static constexpr std::string_view packageKeySetting = "package.key";

    // For a missing file the first gives -1, as for any failure; the second gives 0, and throws on a failure.
    static int64_t GetFileLength(const Path& filePath);
    static int64_t GetFileSize(const Path& filePath);

    // Throws when there is nothing of that name.
    static bool PathIsDirectory(const Path& absolutePath);

    // The target's folder must exist. A failure leaves no trace.
    static void CopyFromSaToPD(std::string_view fromPath, const Path& toPath);

    // Deciphered by AESManager, with its errors. None when there is no key or nothing to read.
    static std::optional<engine::Bytes> GetPdAesBytes(std::string_view key, const Path& path);
    static std::optional<std::string> GetPdAesString(std::string_view key, const Path& path);
    static std::optional<std::string> GetSaAesString(std::string_view key, std::string_view path);
    static std::optional<std::string> GetAesStringByTextAsset(const engine::TextAsset* asset);  // the packages' key

    // A little-endian int32; a text is one with its length in bytes, then UTF-8. Reading outside the buffer is an
    // engine::DataError. Without a buffer or a stream nothing happens.
    static int GetBufferInt(std::optional<engine::ByteSpan> buffer, int& cursor);
    static std::string GetBufferString(std::optional<engine::ByteSpan> buffer, int& cursor);
    static void WriteInt(Stream* stream, int value);
    static void WriteString(Stream* stream, std::string_view text);

    static engine::Bytes LZ4CompressByte(engine::ByteSpan bytes) { return CompressUtil::Compress(bytes); }
    static engine::Bytes LZ4DeCompressByte(engine::ByteSpan bytes) { return CompressUtil::UnCompress(bytes); }
    static int64_t LZ4CompressFile(const Path& filePath) { return CompressUtil::CompressFile(filePath); }
    static int64_t UnCompressFile(const Path& filePath) { return CompressUtil::UnCompressFile(filePath); }

    // The folder's files at any depth. False for an empty path; a failure is thrown and leaves an older archive.
    static bool CompressZip(const Path& fromDirPath, const Path& targetZIPPath, int level, std::string_view password);

    // Entries that lead out of the folder are skipped. A failure is logged; what was extracted before it stays.
    static bool DecompressZip(const Path& zipFile, const Path& outFolder, std::string_view password = {});

    // In lower case. The empty text gives the empty text; a file that is missing or can't be read gives none.
    static std::string GetStringMD5(std::string_view text);
    static std::optional<std::string> GetMD5HashFromFile(const Path& filePath);

    // Ignores case, and logs a mismatch.
    static bool CheckFileMD5Equal(const Path& zipPath, std::string_view md5);

    // Wants lower case. Hashes on the thread pool and calls back on the main thread, in a later frame.
    static void CheckFileMD5(Path filePath, std::string md5, std::function<void(bool)> callback);

    BOOST_DESCRIBE_CLASS(FileUtils, (),
                         (GetFileLength, GetFileSize, PathIsDirectory, CopyFromSaToPD, GetPdAesBytes, GetPdAesString,
                          GetSaAesString, GetAesStringByTextAsset, GetBufferInt, GetBufferString, WriteInt, WriteString,
                          LZ4CompressByte, LZ4DeCompressByte, LZ4CompressFile, UnCompressFile, CompressZip,
                          DecompressZip, GetStringMD5, GetMD5HashFromFile, CheckFileMD5Equal, CheckFileMD5),
                         (), ())
};

}  // namespace game
