// export-tables -metaFilePath FIRST_GENERATION_FILE -newPath SECOND_GENERATION_FILE

#include "config/MetaExport.h"
#include "engine/core/Log.h"
#include "foundation/log/OutputLogger.h"

#include <vector>

// The exit status reports the export: 0 when it returns true, 1 when it returns false or throws a
// std::exception, which is logged first. The program name is dropped from the arguments.
int main(int count, char** arguments) {
    const auto toConsole =
        game::OutputLogger::NewEntry.Add([](const auto& entry) { engine::Log::Info(entry.Message); });
    try {
        return game::MetaExport::ExportFromShell(std::vector<std::string>(arguments + 1, arguments + count)) ? 0 : 1;
    } catch (const std::exception& failure) {
        engine::Log::Exception(failure);
        return 1;
    }
}
