#include "puzzle/core/tables/ZTableManager.h"

#include "engine/assets/Asset.h"
#include "engine/core/Log.h"
#include "resources/loaders/ZResourceManager.h"

namespace game {

void ZTableManager::LoadTables(std::string_view filepath) {
    const std::string path = fmt::format("{}/{}", filepath, ZTableAudio::TAB_FILE_DATA);
    const auto* file = ZResourceManager::Instance().CreateSync<engine::TextAsset>(path + "_0", false);
    if (!file) return engine::Log::Error("LoadTables  " + path + "==null");
    _tableAudio.LoadTable(file->Text());
}

}  // namespace game
