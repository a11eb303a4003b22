#include "config/MetaExport.h"

#include "config/ClientConfig.h"
#include "config/MetaManager.h"
#include "config/files/ConfigFormatterV2.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "foundation/log/OutputLogger.h"

namespace game {

using engine::Log;

bool MetaExport::Export(const std::filesystem::path& metaFilePath, const std::filesystem::path& newPath) {
    const auto source = engine::ReadFile(metaFilePath);
    if (!source) {
        OutputLogger::Error("meta文件不存在,路径:" + metaFilePath.string());
        return false;
    }
    OutputLogger::Log("Export Meta Start, load raw meta:" + metaFilePath.string() +
                      " generate file:" + newPath.string());
    MetaManager::StartParseMetaFromEditor(*source);

    TableFileWriter writer;
    for (const TableRegistry::Entry& entry : TableRegistry::Game().Tables()) {
        if (const auto table = MetaManager::GetMetaItemByName(entry.table)) {
            writer.AddMeta(*table, entry.className);
        } else {
            Log::Error("can't find meta:" + entry.table);
        }
    }
    engine::WriteFile(newPath, writer.File(TableGeneration::Second));
    Log::Error("Export Finish, generate file:" + newPath.string());

    for (const std::string& error : ClientConfig::TakeMetaErrors()) OutputLogger::Error(error);
    return true;
}

bool MetaExport::ExportFromShell(std::span<const std::string> arguments) {
    Log::Info("MetaExport ExportFromShell");
    for (const std::string& argument : arguments) Log::Info("parameter:" + argument);
    const auto metaFilePath = GetArg(arguments, "-metaFilePath");
    const auto newPath = GetArg(arguments, "-newPath");
    if (!metaFilePath || !newPath) throw std::invalid_argument("Both -metaFilePath and -newPath are needed");
    return Export(*metaFilePath, *newPath);
}

std::optional<std::string> MetaExport::GetArg(std::span<const std::string> arguments, std::string_view name) {
    for (size_t i = 0; i + 1 < arguments.size(); ++i) {
        if (arguments[i] == name) return arguments[i + 1];
    }
    return std::nullopt;
}

}  // namespace game
