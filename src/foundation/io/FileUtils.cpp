#include "foundation/io/FileUtils.h"

#include "engine/assets/Asset.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/core/io/Zip.h"
#include "engine/device/Deployment.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "foundation/io/BinaryExtension.h"
#include "foundation/io/FileManager.h"
#include "foundation/io/FileStream.h"
#include "foundation/io/PathUtil.h"
#include "foundation/io/codecs/AESManager.h"
#include "foundation/io/codecs/Md5.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/threading/AsyncTask.h"

#include <fmt/format.h>

namespace game {
namespace {

namespace fs = std::filesystem;

const engine::Bytes* BytesIn(const FileManager::Result& record) {
    return record ? std::get_if<engine::Bytes>(&record->data) : nullptr;
}

std::optional<engine::Bytes> Deciphered(std::string_view key, const FileManager::Result& record) {
    if (key.empty() || !BytesIn(record)) return std::nullopt;
    return AESManager::Decrypt(key, *BytesIn(record));
}

std::optional<std::string> Decoded(const std::optional<engine::Bytes>& bytes) {
    return bytes ? std::optional(DecodeText(*bytes)) : std::nullopt;
}

engine::Bytes ReadRequired(const fs::path& file) {
    auto bytes = engine::ReadFile(file);
    if (!bytes) throw engine::FileError("There is no file " + file.string());
    return std::move(*bytes);
}

void Extract(const engine::ZipReader& archive, const fs::path& folder) {
    fs::create_directories(folder);
    for (size_t index = 0; index < archive.Names().size(); ++index) {
        const std::string name = PathUtil::Replace(archive.Names()[index]);
        const auto target = engine::TrySafeJoin(folder, name);
        if (name.empty() || !target) continue;
        if (name.ends_with('/')) {
            fs::create_directories(*target);
        } else {
            engine::WriteFile(*target, archive.Read(index));
        }
    }
}

}  // namespace

int64_t FileUtils::GetFileLength(const Path& filePath) {
    if (filePath.empty()) return 0;
    std::error_code error;
    const auto length = fs::file_size(filePath, error);
    return error ? -1 : static_cast<int64_t>(length);
}

int64_t FileUtils::GetFileSize(const Path& filePath) {
    try {
        return FileManager::FileExist(filePath) ? FileManager::GetLength(filePath) : 0;
    } catch (const std::exception& failure) {
        throw engine::FileError(fmt::format("GetFileSize() fail,error:{}", failure.what()));
    }
}

bool FileUtils::PathIsDirectory(const Path& absolutePath) {
    if (!fs::exists(absolutePath)) throw engine::FileError("There is no file or folder " + absolutePath.string());
    return fs::is_directory(absolutePath);
}

void FileUtils::CopyFromSaToPD(std::string_view fromPath, const Path& toPath) {
    const FileManager::Result record = FileManager::ReadStreamingAssets(fromPath);
    if (BytesIn(record)) FileManager::WriteAllBytes(toPath, *BytesIn(record));
}

std::optional<engine::Bytes> FileUtils::GetPdAesBytes(std::string_view key, const Path& path) {
    return Deciphered(key, FileManager::ReadAllBytes(path));
}

std::optional<std::string> FileUtils::GetPdAesString(std::string_view key, const Path& path) {
    return Decoded(GetPdAesBytes(key, path));
}

std::optional<std::string> FileUtils::GetSaAesString(std::string_view key, std::string_view path) {
    if (path.empty()) return std::nullopt;
    return Decoded(Deciphered(key, FileManager::ReadStreamingAssets(path)));
}

std::optional<std::string> FileUtils::GetAesStringByTextAsset(const engine::TextAsset* asset) {
    if (!asset || asset->bytes.empty()) return std::nullopt;
    return DecodeText(AESManager::Decrypt(engine::Deployment::Require(packageKeySetting), asset->bytes));
}

int FileUtils::GetBufferInt(std::optional<engine::ByteSpan> buffer, int& cursor) {
    if (!buffer) return 0;
    const auto value = engine::ByteReader(CheckedRange(*buffer, cursor, sizeof(int32_t))).Read<int32_t>();
    cursor += sizeof value;
    return value;
}

std::string FileUtils::GetBufferString(std::optional<engine::ByteSpan> buffer, int& cursor) {
    if (!buffer) return {};
    const int length = GetBufferInt(buffer, cursor);
    const engine::ByteSpan text = CheckedRange(*buffer, cursor, length);
    cursor += length;
    return DecodeText(text);
}

void FileUtils::WriteInt(Stream* stream, int value) {
    if (!stream) return;
    engine::ByteWriter writer;
    writer.Write<int32_t>(value);
    stream->Write(writer.Written());
}

void FileUtils::WriteString(Stream* stream, std::string_view text) {
    if (!stream) return;
    WriteInt(stream, static_cast<int>(text.size()));
    stream->Write(engine::AsBytes(text));
}

bool FileUtils::CompressZip(const Path& fromDirPath, const Path& targetZIPPath, int level, std::string_view password) {
    if (fromDirPath.empty() || targetZIPPath.empty()) return false;

    const Path folder = fs::canonical(fromDirPath);
    engine::ZipWriter archive(level, std::string(password));
    for (const Path file : FileManager::GetAllFilesInFolder(folder)) {
        if (std::error_code noTargetYet; fs::equivalent(file, targetZIPPath, noTargetYet)) continue;
        archive.Add(PathUtil::Replace(file.lexically_relative(folder).native()), ReadRequired(file),
                    engine::Clock::Wall());
    }
    engine::WriteFile(targetZIPPath, archive.Finish());
    return true;
}

bool FileUtils::DecompressZip(const Path& zipFile, const Path& outFolder, std::string_view password) {
    if (zipFile.empty() || outFolder.empty()) return false;
    if (engine::EqualsIgnoringCase(zipFile.native(), outFolder.native())) return false;
    try {
        Extract(engine::ZipReader(ReadRequired(zipFile), std::string(password)), outFolder);
        return true;
    } catch (const std::exception& failure) {
        engine::Log::Info(FailureText(failure) + "file:" + zipFile.string());
        return false;
    }
}

std::string FileUtils::GetStringMD5(std::string_view text) {
    return text.empty() ? "" : Md5::HexOf(engine::AsBytes(text));
}

std::optional<std::string> FileUtils::GetMD5HashFromFile(const Path& filePath) {
    if (!FileManager::FileExist(filePath)) return std::nullopt;
    try {
        Md5 md5;
        ReadInPieces(filePath, [&](engine::ByteSpan piece) { md5.Add(piece); });
        return Md5::ToHex(md5.Finish());
    } catch (const std::exception& failure) {
        engine::Log::Error(fmt::format("GetMD5HashFromFile() fail,error:{}", failure.what()));
        return std::nullopt;
    }
}

bool FileUtils::CheckFileMD5Equal(const Path& zipPath, std::string_view md5) {
    if (zipPath.empty() || md5.empty()) return false;
    const std::string hash = GetMD5HashFromFile(zipPath).value_or("");
    if (engine::EqualsIgnoringCase(hash, md5)) return true;
    engine::Log::Info(fmt::format("xxx md5 not right 1={}  2=={}", hash, md5));
    return false;
}

void FileUtils::CheckFileMD5(Path filePath, std::string md5, std::function<void(bool)> callback) {
    constexpr int equal = 1;
    constexpr int different = 2;
    const auto check = engine::MakeRef<AsyncTask>();
    check->_OnRunInThread = [filePath = std::move(filePath), md5 = std::move(md5)](AsyncTask& task, AsyncTask::Args) {
        task.SetResult(GetMD5HashFromFile(filePath) == md5 ? equal : different);
    };
    check->_OnCallBackInMainThread = [callback = std::move(callback)](AsyncTask& task, const AsyncTaskResult&,
                                                                      AsyncTask::Args) {
        if (callback) callback(task.Result() == equal);
    };
    check->execute();
}

}  // namespace game
