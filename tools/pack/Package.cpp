// Makes a protected package of a folder's files, each named by its path without the extension. The pass phrase comes
// from a deployment settings file, since a command line can be seen by others.

#include "Pack.h"

#include "engine/core/io/Files.h"
#include "engine/device/Deployment.h"
#include "resources/package/UxPackageManagerEX.h"

namespace pack {
namespace {

namespace fs = std::filesystem;
using game::UxPackageManagerEX;

UxPackageManagerEX::Entries ReadEntries(const fs::path& folder) {
    UxPackageManagerEX::Entries entries;
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(folder)) {
        const auto bytes = engine::ReadFile(file.path());
        const std::string name = file.path().lexically_relative(folder).replace_extension();
        if (bytes && !entries.emplace(name, *bytes).second) throw std::invalid_argument(name + " is there twice");
    }
    return entries;
}

}  // namespace

void Package(Arguments arguments) {
    engine::Deployment::Load(arguments[0]);
    engine::WriteFile(arguments[2], UxPackageManagerEX::Pack(ReadEntries(arguments[1])));
}

}  // namespace pack
