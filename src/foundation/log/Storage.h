#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/core/io/Bytes.h"
#include "foundation/io/FileStream.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

namespace game::ShareLibs {

// A folder whose files are used by relative name. Any thread; failures of the file system are thrown.
//
// An absolute name bypasses the folder, so a name that comes from outside passes engine::SafeJoin first.
class IStorage : public virtual engine::Object {
public:
    // A missing file is made first, empty, with its folders.
    virtual std::unique_ptr<FileStream> GetStream(std::string_view fileName, FileAccess access, FileMode mode) = 0;

    // A missing file is no failure.
    virtual void Delete(std::string_view fileName) = 0;

    // The name with the storage's own folder before it: what the same file is called under another root.
    virtual std::string GetRelativePath(std::string_view type) = 0;

    virtual bool Exists(std::string_view path) = 0;

    // None when there is no such file.
    virtual std::optional<engine::Bytes> ReadAllBytes(std::string_view path) = 0;

    // Makes missing folders. Whatever happens meanwhile, the file holds all of its old content or all of the new.
    virtual void WriteAllBytes(std::string_view path, engine::ByteSpan bytes) = 0;

    BOOST_DESCRIBE_CLASS(IStorage, (), (Delete, GetRelativePath, Exists, ReadAllBytes), (), ())
};

class MyStorage : public IStorage {
public:
    // Both make the root folder when it is missing. A failure to do so shows at the first write, which tries again.
    MyStorage(std::string_view baseName, const std::filesystem::path& basePath);
    explicit MyStorage(const std::filesystem::path& storagePath) : MyStorage({}, storagePath) {}

    std::unique_ptr<FileStream> GetStream(std::string_view fileName, FileAccess access, FileMode mode) override;
    void Delete(std::string_view fileName) override;
    std::string GetRelativePath(std::string_view type) override;
    bool Exists(std::string_view path) override;
    std::optional<engine::Bytes> ReadAllBytes(std::string_view path) override;
    void WriteAllBytes(std::string_view path, engine::ByteSpan bytes) override;

private:
    std::filesystem::path GetFullPath(std::string_view path) const;

    std::filesystem::path _storagePath;
    std::string _baseName;

    BOOST_DESCRIBE_CLASS(MyStorage, (IStorage), (), (), ())
};

class FactoryStorage {
public:
    static engine::Ref<IStorage> createStorage(std::string_view baseName, const std::filesystem::path& basePath);
};

}  // namespace game::ShareLibs
