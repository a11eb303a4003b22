#include "foundation/log/Storage.h"

#include "engine/core/Log.h"
#include "engine/core/io/Files.h"

namespace game::ShareLibs {
namespace {

namespace fs = std::filesystem;

fs::path Join(const fs::path& folder, std::string_view name) {
    return name.empty() ? folder : folder / name;
}

void MakeFolder(const fs::path& folder) {
    if (!folder.empty()) fs::create_directories(folder);
}

}  // namespace

MyStorage::MyStorage(std::string_view baseName, const fs::path& basePath)
    : _storagePath(Join(basePath, baseName)), _baseName(baseName) {
    std::error_code shownByTheFirstWrite;
    fs::create_directories(_storagePath, shownByTheFirstWrite);
}

fs::path MyStorage::GetFullPath(std::string_view path) const {
    return Join(_storagePath, path);
}

std::unique_ptr<FileStream> MyStorage::GetStream(std::string_view fileName, FileAccess access, FileMode mode) {
    const fs::path file = GetFullPath(fileName);
    if (!Exists(fileName)) {
        MakeFolder(file.parent_path());
        // CreateNew would refuse the very file that was made for it.
        if (mode != FileMode::CreateNew) FileStream(file, FileAccess::Write, FileMode::OpenOrCreate).Close();
    }
    return std::make_unique<FileStream>(file, access, mode);
}

void MyStorage::Delete(std::string_view fileName) {
    if (Exists(fileName)) fs::remove(GetFullPath(fileName));
}

std::string MyStorage::GetRelativePath(std::string_view type) {
    engine::Log::Info(type);
    return Join(_baseName, type);
}

bool MyStorage::Exists(std::string_view path) {
    std::error_code ignored;
    return fs::is_regular_file(GetFullPath(path), ignored);
}

std::optional<engine::Bytes> MyStorage::ReadAllBytes(std::string_view path) {
    return Exists(path) ? engine::ReadFile(GetFullPath(path)) : std::nullopt;
}

void MyStorage::WriteAllBytes(std::string_view path, engine::ByteSpan bytes) {
    const fs::path file = GetFullPath(path);
    MakeFolder(file.parent_path());
    engine::WriteFile(file, bytes);
}

engine::Ref<IStorage> FactoryStorage::createStorage(std::string_view baseName, const fs::path& basePath) {
    return engine::MakeRef<MyStorage>(baseName, basePath);
}

}  // namespace game::ShareLibs
