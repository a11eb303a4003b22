// Signs a zip of scripts; given only the key, prints the public key for the deployment settings. The key is a file with
// 32 random bytes in Base64, since a command line can be seen by others.

#include "boot/ScriptPackage.h"
#include "engine/core/io/Files.h"

#include <fmt/format.h>

namespace {

engine::Bytes Read(const char* path) {
    std::optional<engine::Bytes> bytes = engine::ReadFile(path);
    if (!bytes) throw std::invalid_argument(fmt::format("there is no file {}", path));
    return std::move(*bytes);
}

}  // namespace

int main(int count, char** arguments) {
    try {
        if (count != 2 && count != 5) throw std::invalid_argument("sign-scripts KEY_FILE [VERSION ZIP PACKAGE]");
        const std::string key(engine::AsText(Read(arguments[1])));
        if (count == 2) {
            fmt::print("{}\n", game::ScriptPackage::PublicKeyOf(key));
        } else {
            engine::WriteFile(arguments[4],
                              game::ScriptPackage::Sign(Read(arguments[3]), std::stoll(arguments[2]), key));
        }
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}
