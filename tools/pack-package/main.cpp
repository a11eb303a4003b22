// Makes a protected package of a folder's files, each named by its path without the extension. The pass phrase comes
// from a deployment settings file, since a command line can be seen by others.

#include "engine/core/io/Files.h"
#include "engine/device/Deployment.h"
#include "resources/package/UxPackageManagerEX.h"

#include <fmt/format.h>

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

int main(int count, char** arguments) {
    try {
        if (count != 4) throw std::invalid_argument("pack-package SETTINGS FOLDER FILE");
        engine::Deployment::Load(arguments[1]);
        engine::WriteFile(arguments[3], UxPackageManagerEX::Pack(ReadEntries(arguments[2])));
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}
