#include "puzzle/core/tables/ZTableManager.h"

#include "engine/assets/Asset.h"
#include "engine/assets/Bundle.h"
#include "engine/core/Log.h"
#include "engine/core/RaisedFlag.h"
#include "engine/text/Text.h"
#include "puzzle/core/elements/ZEraseDefine.h"
#include "puzzle/core/framework/ZLocalizationManager.h"
#include "resources/loaders/ZResourceManager.h"

namespace game {
namespace {

const engine::TextAsset* PackagedTable(const std::string& path) {
    return ZResourceManager::Instance().CreateSync<engine::TextAsset>(path, false);
}

const engine::TextAsset* TableOfGroup(std::string_view folder, int group, std::string_view name) {
    const engine::TextAsset* own = PackagedTable(fmt::format("{0}/{1}/{2}_{1}", folder, group, name));
    return own ? own : PackagedTable(fmt::format("{}/0/{}_0", folder, name));
}

void LoadFoundTable(ZTableInterface& table, std::string_view key, const engine::TextAsset* file) {
    if (!file) return engine::Log::Error(fmt::format("Table not found: {}", key));
    table.LoadTable(file->Text());
}

bool PassesFilter(const ZTableManager::Keys& filter, std::string_view key) {
    return !filter || std::find(filter->begin(), filter->end(), key) != filter->end();
}

}  // namespace

std::array<ZTableManager::Registered, 8> ZTableManager::Tables() const {
    const auto entry = [](const auto& table) { return Registered{table->GetInstanceFile(), table.Get()}; };
    return {entry(_tableM3Element), entry(_tableM3Swap), entry(_tableM3Msg),      entry(_tableBooster),
            entry(_tableAudio),     entry(_tableM3Goal), entry(_tableGameConfig), entry(_tableM3WindAnim)};
}

void ZTableManager::LoadTables(std::string_view filepath) {
    for (const auto& [key, table] : Tables()) {
        const std::string path = fmt::format("{}/{}", filepath, key);
        if (const engine::TextAsset* file = PackagedTable(path + "_0")) {
            table->LoadTable(file->Text());
        } else {
            engine::Log::Error("LoadTables  " + path + "==null");
        }
    }
}

void ZTableManager::LoadTables(engine::Bundle& bundle) {
    for (const auto& [key, table] : Tables()) {
        LoadFoundTable(*table, key, dynamic_cast<engine::TextAsset*>(bundle.Get(key)));
    }
}

void ZTableManager::ReloadTables(std::string_view filepath, int groupId, const Keys& filterList) {
    for (const auto& [key, table] : Tables()) {
        if (PassesFilter(filterList, key)) LoadFoundTable(*table, key, TableOfGroup(filepath, groupId, key));
    }
}

engine::Routine ZTableManager::ReloadTablesCo(std::string filepath, int groupId, std::function<void()> callback,
                                              Keys filterList) {
    const Ref<ZTableManager> self = this;
    while (_isReloadingAsync) co_await engine::NextFrame();
    {
        const engine::RaisedFlag turn(_isReloadingAsync);  // also one that is stopped, or fails, lets the next in
        for (const Registered& entry : Tables()) {
            if (!PassesFilter(filterList, entry.key)) continue;
            LoadFoundTable(*entry.table, entry.key, TableOfGroup(filepath, groupId, entry.key));
            co_await engine::NextFrame();
        }
    }
    if (callback) callback();
}

void ZTableManager::ReloadPartialTable(std::string_view filepath, int groupId, std::string_view tableKey) {
    const std::string language = engine::ToLower(ZLocalizationManager::Instance()._currentLang);
    if (const auto* file = TableOfGroup(filepath, groupId, fmt::format("{}_{}", tableKey, language))) {
        LoadOneTable(tableKey, file->Text());
    }
}

void ZTableManager::LoadOneTable(std::string_view name, std::string_view content) {
    for (const auto& [key, table] : Tables()) {
        if (key == name) table->LoadTable(content);
    }
}

const GameConfigRow& ZTableManager::Config() const {
    const GameConfigRow* row = GetGameConfigByID(1);
    if (!row) throw ZTableException("game_config has no row 1");
    return *row;
}

std::string_view ZTableManager::SwapAction(std::string_view firstGroup, std::string_view secondGroup) const {
    const M3SwapRow* row = GetM3SwapByID(firstGroup);
    const std::string_view action = row ? row->GetValue(secondGroup) : std::string_view();
    return action.empty() ? ZEraseDefine::Default : action;
}

std::string_view ZTableManager::MsgAction(std::string_view row, std::string_view msg) const {
    const M3MsgRow* found = GetM3MsgByID(row);
    return found ? found->GetValue(msg) : std::string_view();
}

}  // namespace game
