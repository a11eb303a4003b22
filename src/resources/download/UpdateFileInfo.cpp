#include "resources/download/UpdateFileInfo.h"

#include "engine/core/io/Files.h"
#include "foundation/io/FileUtils.h"

namespace game::GameUpdate {

std::string UpdateUtils::CalcFileMd5(const std::filesystem::path& filePath) {
    return FileUtils::GetMD5HashFromFile(filePath).value_or("");
}

std::optional<std::filesystem::path> UpdateUtils::SafeFileName(std::string_view name) {
    const auto joined = engine::TrySafeJoin("/", name);
    if (!joined || !joined->has_filename()) return std::nullopt;
    return joined->relative_path();
}

}  // namespace game::GameUpdate
