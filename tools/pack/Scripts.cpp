// Signs a zip of scripts; given only the key, prints the public key for the deployment settings. The key is a file with
// 32 random bytes in Base64, since a command line can be seen by others.

#include "Pack.h"

#include "boot/ScriptPackage.h"
#include "engine/core/io/Files.h"
#include "engine/core/io/Zip.h"
#include "foundation/text/Parse.h"

#include <fmt/format.h>

namespace pack {

void Scripts(Arguments arguments) {
    const std::string key = Read(arguments[0]);
    if (arguments.size() == 1) {
        fmt::print("{}\n", game::ScriptPackage::PublicKeyOf(key));
        return;
    }
    if (arguments.size() != 4) throw std::invalid_argument("pack scripts KEY_FILE VERSION ZIP PACKAGE");
    const std::optional<engine::Bytes> zip = engine::ReadFile(arguments[2]);
    if (!zip) throw engine::FileError(fmt::format("There is no file {}", arguments[2]));
    const engine::ZipReader readable(*zip);  // else every device would refuse it
    engine::WriteFile(arguments[3], game::ScriptPackage::Sign(*zip, game::Parse<int64_t>(arguments[1]), key));
}

}  // namespace pack
