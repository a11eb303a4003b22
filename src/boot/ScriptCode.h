#pragma once

#include "foundation/Engine.h"

namespace game {

// What the script compiler has made of a package, kept for the next launch of the very same program. The machine trusts
// the code blindly, so it is sealed with a key of this installation, and opens only for the same package. Main thread
// only.
class ScriptCode {
public:
    static constexpr std::string_view fileName = "ScriptCode.bytes";  // in the Config storage

    // Empty when there is none to trust.
    static Bytes Find(ByteSpan package);

    // In place of any other. A failure is only logged.
    static void Keep(ByteSpan package, ByteSpan code);

    // For when its room is needed. Returns whether there was any.
    static bool Delete();

    // Packages are known by their checksum before they are fetched. Only the last that was refused is remembered.
    static void NoteRefused(ByteSpan package);
    static bool IsRefused(uint32_t checksum);  // 0: the server tells none
};

}  // namespace game
