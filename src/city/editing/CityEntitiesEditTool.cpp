#include "city/editing/CityEntitiesEditTool.h"

#include "city/grid/CityUtils.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/core/types/TypeOf.h"
#include "engine/device/Application.h"
#include "engine/text/Text.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/text/Split.h"

namespace game {
namespace {

constexpr int firstClientId = 65537, clientIds = 500;

std::filesystem::path EditFile() {
    return std::filesystem::path(engine::Application::dataFolder) / "CityEditConfig.txt";
}

std::string EditFileLine(const std::array<std::string, 8>& values) {
    constexpr int widths[] = {10, 20, 10, 30, 40, 10, 10, 10};
    std::string line;
    for (size_t column = 0; column < values.size(); ++column) {
        line += values[column];
        line.append(std::max<int64_t>(0, widths[column] - int64_t(engine::Utf16Length(values[column]))), ' ');
        line += column + 1 < values.size() ? ',' : '\n';
    }
    return line;
}

void TellEditingScripts(std::string_view name, const Value& body = {}) {
    ApplicationFacade::instance().SendNotification(std::string(name), body);
}

}  // namespace

void CityEntitiesEditTool::OnCreated() {
    if (!instance) instance = this;
}

void CityEntitiesEditTool::RefreshAssets(const std::vector<std::string>& names) {
    items.clear();
    for (const std::string& asset : names) items.push_back({.assetPath = asset});
}

void CityEntitiesEditTool::StartEditting() {
    inEdittingMode = true;
    TellEditingScripts(ENTER_CITY_EDITTING_MODE);
}

void CityEntitiesEditTool::EndEditting() {
    inEdittingMode = false;
    TellEditingScripts(LEAVE_CITY_EDITTING_MODE);
}

void CityEntitiesEditTool::CreateEntity(std::string size, std::string x, std::string y, std::string index,
                                        std::string asset, int idd, int area, int type) {
    if (!inEdittingMode) return;
    if (idd == -1) idd = GenerateId();
    _ids.insert(idd);
    results.push_back(
        {idd, std::move(asset), std::move(x), std::move(y), std::move(index), std::move(size), area, type});
    TellEditingScripts(SEND_CREATE_BULDING_COMMAND, engine::ToValue(results.back()));
}

int CityEntitiesEditTool::GenerateId() {
    for (const ResContext& placed : results) _ids.insert(placed.id);
    for (int candidate = firstClientId; candidate < firstClientId + clientIds; ++candidate) {
        if (!_ids.contains(candidate)) return candidate;
    }
    return 0;
}

void CityEntitiesEditTool::RefreshEntityData(int64_t clientId, int x, int y) {
    for (ResContext& placed : results) {
        if (placed.id != clientId) continue;
        placed.index = std::to_string(CityGridPosToIndex(x, y));
        placed.x = std::to_string(x);
        placed.y = std::to_string(y);
        placed.unLockArea = GetAreaID(x, y);
    }
}

void CityEntitiesEditTool::LocateBuilding(int clientId) const {
    TellEditingScripts(ON_SELECT_BUILDING, int64_t{clientId});
}

void CityEntitiesEditTool::RemoveResult(int clientId, int index) {
    if (index < 0 || index >= std::ssize(results)) {
        throw std::out_of_range(fmt::format("no entity is placed at position {}", index));
    }
    results.erase(results.begin() + index);
    _ids.erase(clientId);
    TellEditingScripts(SEND_DELETE_BULDING_COMMAND, int64_t{clientId});
}

void CityEntitiesEditTool::RemoveResult(int64_t clientId) {
    const auto placed = std::ranges::find(results, clientId, &ResContext::id);
    if (placed != results.end()) results.erase(placed);
    _ids.erase(clientId);
}

void CityEntitiesEditTool::SaveEditting() const {
    std::string text = EditFileLine({"clientId", "id", "size", "model", "x", "y", "area", "type"});
    for (const ResContext& placed : results) {
        text += EditFileLine({std::to_string(placed.id), placed.index, placed.size, placed.assetPath, placed.x,
                              placed.y, std::to_string(placed.unLockArea), std::to_string(placed.type)});
    }
    try {
        engine::WriteFile(EditFile(), text);
    } catch (const std::exception& failure) {
        engine::Log::Error(failure.what());
    }
}

void CityEntitiesEditTool::LoadEditting() {
    const Ref<CityEntitiesEditTool> self(this);
    try {
        const std::optional<std::string> text = engine::ReadTextFile(EditFile());
        if (!text) throw engine::FileError("there is no " + EditFile().string());

        for (const ResContext& placed : std::vector(results)) {
            _ids.erase(placed.id);
            TellEditingScripts(SEND_DELETE_BULDING_COMMAND, int64_t{placed.id});
        }
        results.clear();

        Parts lines(*text, '\n');
        for (++lines; lines != lines.end() && !(*lines).empty() && *lines != "\r"; ++lines) LoadLine(*lines);
    } catch (const std::exception& failure) {
        engine::Log::Error(failure.what());
    }
}

void CityEntitiesEditTool::LoadLine(std::string_view line) {
    std::vector<std::string> columns;
    for (const std::string_view column : Parts(line, ',')) columns.emplace_back(engine::Trim(column));
    if (columns.size() < 6) throw FormatError(fmt::format("the line \"{}\" has fewer than six columns", line));
    columns.resize(8, "0");
    CreateEntity(columns[2], columns[4], columns[5], columns[1], columns[3], Parse<int>(columns[0]),
                 Parse<int>(columns[6]), Parse<int>(columns[7]));
}

int CityEntitiesEditTool::CityGridPosToIndex(int x, int y) const {
    return CityUtils::CityGridPosToIndex(x, y);
}

int CityEntitiesEditTool::GetAreaID(int x, int y) const {
    return CityUtils::GetUnlockIntIdByCoordinate(x, y);
}

}  // namespace game
