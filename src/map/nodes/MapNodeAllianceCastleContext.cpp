#include "map/nodes/MapNodeAllianceCastleContext.h"

#include "map/framework/layout/MapUtils.h"
#include "map/nodes/AllianceNodes.h"
#include "map/nodes/MapNodeVOContents.h"

namespace game {
namespace {

// Asks about the index of each cell of the square that lies on the map, row by row, until the answer is yes.
bool AnyCellAround(int x, int y, int radius, auto test) {
    const int64_t lastColumn = MapPlaceConfig::mapGlobalGridWidth - 1,
                  lastRow = MapPlaceConfig::mapGlobalGridHeight - 1;
    const int64_t reach = radius;
    for (int64_t row = std::max<int64_t>(y - reach, 0); row <= std::min(y + reach, lastRow); ++row) {
        for (int64_t column = std::max<int64_t>(x - reach, 0); column <= std::min(x + reach, lastColumn); ++column) {
            if (test(MapUtils::GlobalGridPosToGlobalIndex(column, row))) return true;
        }
    }
    return false;
}

}  // namespace

void MapNodeAllianceCastleContext::Initilize() {
    _castleAreaMap.clear();
    _allianceCastleMap.Clear();
}

void MapNodeAllianceCastleContext::AddCastleArea(int x, int y, int territory, int castleIndex) {
    bool onMap = false;
    AnyCellAround(x, y, territory, [&](int cell) {
        _castleAreaMap.try_emplace(cell, castleIndex);
        onMap = true;
        return false;
    });
    if (!onMap) return;
    Ref<CastleInfo>& castle = _allCastles.GetOrAdd(castleIndex);
    if (!castle) castle = MakeRef<CastleInfo>();
    castle->index = castleIndex;
    castle->posX = x;
    castle->posY = y;
}

bool MapNodeAllianceCastleContext::InCastleArea(int x, int y, int radius) {
    return AnyCellAround(x, y, radius, [](int cell) { return _castleAreaMap.contains(cell); });
}

int MapNodeAllianceCastleContext::GetCastleIndex(int x, int y) {
    const auto found = _castleAreaMap.find(MapUtils::GlobalGridPosToGlobalIndex(x, y));
    return found == _castleAreaMap.end() ? 0 : found->second;
}

std::string MapNodeAllianceCastleContext::GetCastleAllianceId(int x, int y) {
    const int index = GetCastleIndex(x, y);
    const MapNodeAllianceCastleVO* castle = index > 0 ? GetAllianceCastleVO(index) : nullptr;
    return castle ? castle->allianceId : std::string();
}

MapNodeAllianceCastleContext::CastleInfo* MapNodeAllianceCastleContext::SearchNearestCastle(int x, int y) {
    CastleInfo* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const auto& [index, castle] : _allCastles) {
        const double dx = double(x) - castle->posX, dy = double(y) - castle->posY;
        const auto squared = static_cast<float>(dx * dx + dy * dy);
        if (squared >= least) continue;
        least = squared;
        nearest = castle.Get();
    }
    return nearest;
}

MapNodeAllianceCastleVO* MapNodeAllianceCastleContext::GetAllianceCastleVO(int castleIndex) {
    return FindNode<MapNodeAllianceCastleVO>(castleIndex);
}

void MapNodeAllianceCastleContext::AddAllianceCastle(std::string_view allianceId, int castleIndex) {
    Ref<engine::List>& castles = _allianceCastleMap.GetOrAdd(allianceId);
    if (!castles) castles = MakeRef<engine::List>();
    castles->items.emplace_back(castleIndex);
}

void MapNodeAllianceCastleContext::RemoveAllianceCastle(std::string_view allianceId, int castleIndex) {
    const Ref<engine::List> castles = GetAllianceCastleList(allianceId);
    if (!castles) return;
    const auto isIt = [castleIndex](const Value& index) { return index.Number<int>() == castleIndex; };
    const auto found = std::ranges::find_if(castles->items, isIt);
    if (found != castles->items.end()) castles->items.erase(found);
}

Ref<engine::List> MapNodeAllianceCastleContext::GetAllianceCastleList(std::string_view allianceId) {
    return _allianceCastleMap[allianceId];
}

std::vector<int> MapNodeAllianceCastleContext::GetCastleListByLevel(std::string_view allianceId, int level) {
    std::vector<int> found;
    const Ref<engine::List> castles = GetAllianceCastleList(allianceId);
    if (!castles) return found;
    for (const Value& entry : castles->items) {
        const int index = entry.Number<int>();
        const MapNodeAllianceCastleVO* castle = GetAllianceCastleVO(index);
        if (castle && castle->level == level) found.push_back(index);
    }
    return found;
}

}  // namespace game
