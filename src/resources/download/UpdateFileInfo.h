#pragma once

#include "engine/core/Describe.h"

#include <cstdint>
#include <string>

namespace game::GameUpdate {

// A file of the content, as a list of downloads names it.
struct UpdateFileInfo {
    UpdateFileInfo() = default;
    UpdateFileInfo(std::string name, std::string md5, int64_t length = -1)
        : fileMD5(std::move(md5)), fileName(std::move(name)), fileLength(length) {}

    bool operator==(const UpdateFileInfo&) const = default;

    std::string fileMD5;      // 32 lower-case digits; empty means no check
    std::string fileName;     // below both the server's address and the local folder
    int64_t fileLength = -1;  // -1 when it isn't known
};
BOOST_DESCRIBE_STRUCT(UpdateFileInfo, (), (fileMD5, fileName, fileLength))

// How a download of files has ended.
BOOST_DEFINE_ENUM_CLASS(Result, Succeed, Failed, Md5Mismatch, UserCanceled)

}  // namespace game::GameUpdate
