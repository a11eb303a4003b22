#pragma once

#include "engine/core/Describe.h"

#include <filesystem>
#include <string>

namespace game::GameUpdate {

// One file of the content, as a list names it.
struct UpdateFileInfo {
    UpdateFileInfo() = default;
    UpdateFileInfo(std::string name, std::string md5, int64_t length = -1)
        : fileMD5(std::move(md5)), fileName(std::move(name)), fileLength(length) {}

    // For scripts.
    static UpdateFileInfo Create(std::string name, std::string md5, int64_t length) {
        return {std::move(name), std::move(md5), length};
    }

    bool operator==(const UpdateFileInfo&) const = default;

    std::string fileMD5;      // in lower case; empty: always downloaded, never checked
    std::string fileName;     // below both the server's address and the local folder
    int64_t fileLength = -1;  // negative: unknown
};
BOOST_DESCRIBE_STRUCT(UpdateFileInfo, (), (fileMD5, fileName, fileLength, Create))

// How a download of files has ended.
BOOST_DEFINE_ENUM_CLASS(Result, Succeed, Failed, Md5Mismatch, UserCanceled)

class UpdateUtils {
public:
    // 32 lower-case digits; empty when the file can't be read.
    static std::string CalcFileMd5(const std::filesystem::path& filePath);

    // A file name from a list as a relative path. Nothing unless it names a file inside the folder it is joined to.
    static std::optional<std::filesystem::path> SafeFileName(std::string_view name);

    BOOST_DESCRIBE_CLASS(UpdateUtils, (), (CalcFileMd5), (), ())
};

}  // namespace game::GameUpdate
