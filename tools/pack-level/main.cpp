// Turns levels as people write them into level files. See docs/puzzle.md.

#include "engine/core/io/Files.h"
#include "puzzle/core/level/LevelSketch.h"
#include "puzzle/core/tables/ZTableManager.h"

#include <fmt/format.h>

namespace {

// Turns a missing file into an exception, which main reports with the file's name.
std::string Read(const std::filesystem::path& file) {
    const auto text = engine::ReadTextFile(file);
    if (!text) throw engine::FileError("There is no such file");
    return *text;
}

}  // namespace

int main(int count, char** arguments) {
    std::filesystem::path source;
    try {
        if (count < 3) throw std::invalid_argument("pack-level ELEMENT_TABLE FOLDER SKETCH…");
        // Source is set before Read runs, so that the message below names the file at fault.
        game::ZTableManager::Instance().GetM3Element().LoadTable(Read(source = arguments[1]));
        for (const char* sketch : std::span(arguments + 3, count - 3)) {
            const std::string level = game::LevelFileFromSketch(Read(source = sketch));
            // Only the file name is kept: "a/7.txt" becomes "7.json" in the folder, and a later
            // "b/7.txt" would replace it. Levels written before a failure stay.
            engine::WriteFile(arguments[2] / source.filename().replace_extension(".json"), level);
        }
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}: {}\n", source.string(), failure.what());
        return 1;
    }
}
