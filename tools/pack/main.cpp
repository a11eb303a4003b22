// Makes the files that the game reads from what people edit.

#include "Pack.h"

#include "config/MetaExport.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "foundation/log/OutputLogger.h"
#include "resources/bundles/BundlePacker.h"

#include <fmt/format.h>

namespace pack {

std::string Read(const std::filesystem::path& file) {
    const auto text = engine::ReadTextFile(file);
    if (!text) throw engine::FileError("There is no file " + file.string());
    return *text;
}

namespace {

void Bundles(Arguments arguments) {
    game::PackBundles(arguments[0], arguments[1]);
}

// Without the log's marks, as the exporter tells its success as an error, too.
void ExportTables(Arguments arguments) {
    engine::Log::toConsole = false;
    const auto print = [](const std::string& line) { fmt::print("{}\n", line); };
    const auto lines = engine::Log::onMainThread.Add([&](const auto& line) { print(line.condition); });
    const auto entries = game::OutputLogger::NewEntry.Add([&](const auto& entry) { print(entry.Message); });
    const std::vector<std::string> options(arguments.begin(), arguments.end());
    if (!game::MetaExport::ExportFromShell(options)) throw std::runtime_error("The tables weren't exported");
}

struct Command {
    std::string_view name, usage;
    size_t fewest, most;  // arguments
    void (*run)(Arguments);
};

constexpr Command commands[] = {
    {"tables", "tables1|tables2|tables3 FOLDER FILE   Name.table files, as that generation", 3, 3, Tables},
    {"tables", "locale FOLDER FILE   the .txt files of the language that the folder is named after", 3, 3, Tables},
    {"tables", "assets JSON FILE", 3, 3, Tables},
    {"export-tables", "-metaFilePath FIRST_GENERATION_FILE -newPath SECOND_GENERATION_FILE", 0, 99, ExportTables},
    {"bundles", "FOLDER CONTENT_FOLDER   bundles, and the lists that name them; see docs/bundles.md", 2, 2, Bundles},
    {"levels", "ELEMENT_TABLE FOLDER SKETCH...   the puzzle's level files; see docs/puzzle.md", 2, 9999, Levels},
    {"package", "SETTINGS FOLDER FILE   a protected package of the folder's files", 3, 3, Package},
    {"scenery", "SEED NEW_FOLDER   the map's scenery, as sources of bundles", 2, 2, Scenery},
    {"scripts", "KEY_FILE [VERSION ZIP PACKAGE]   signs scripts, or prints the key's public half", 1, 4, Scripts},
};

int Run(Arguments arguments) {
    if (!arguments.empty()) {
        const Command* command = std::ranges::find(commands, arguments[0], &Command::name);
        const size_t given = arguments.size() - 1;
        if (command != std::end(commands) && given >= command->fewest && given <= command->most) {
            command->run(arguments.subspan(1));
            return 0;
        }
    }
    for (const Command& command : commands) fmt::print(stderr, "pack {} {}\n", command.name, command.usage);
    return 2;
}

}  // namespace
}  // namespace pack

int main(int count, char** arguments) {
    try {
        return pack::Run({arguments + 1, arguments + count});
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}
