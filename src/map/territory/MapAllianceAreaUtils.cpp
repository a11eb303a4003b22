/*
 * Tells which alliance holds a map cell, from two separate tables of global cell index to alliance
 * id. The static methods pass each square or cell to one of the two ClaimedCells in the
 * AllianceAreas singleton, whose ForEachCell and Clear take the lock for every access. Initilize
 * empties both tables.
 */
#include "map/territory/MapAllianceAreaUtils.h"

#include "collections/Singleton.h"
#include "foundation/text/Parse.h"
#include "map/framework/layout/MapUtils.h"

#include <boost/unordered/unordered_flat_map.hpp>

namespace game {
namespace {

class ClaimedCells {
public:
    void Add(int x, int y, int territory, int64_t alliance) {
        // emplace leaves a cell that already has an owner as it is.
        ForEachCell(x, y, territory, [&](int index) { _owners.emplace(index, alliance); });
    }
    void Remove(int x, int y, int territory) {
        ForEachCell(x, y, territory, [&](int index) { _owners.erase(index); });
    }
    void Clear() {
        const std::lock_guard lock(_mutex);
        _owners.clear();
    }

    // The owner of a cell of the square that isn't `except`'s.
    std::optional<int64_t> Owner(int x, int y, int territory = 0, std::optional<int64_t> except = {}) const {
        std::optional<int64_t> owner;
        ForEachCell(x, y, territory, [&](int index) {
            const auto cell = _owners.find(index);
            // An empty `except` differs from every id, so then any claimed cell counts. The walk
            // goes on after a match, so of several owners the last in row order is returned.
            if (cell != _owners.end() && cell->second != except) owner = cell->second;
        });
        return owner;
    }

private:
    // Those on the map, by their global index.
    void ForEachCell(int64_t x, int64_t y, int territory, const auto& visit) const {
        // Held for the whole square and not recursive, so `visit` must not call back into this
        // object.
        const std::lock_guard lock(_mutex);
        const int64_t first = 0, last = MapPlaceConfig::mapGlobalGridWidth - 1;
        // 64 bits keep the sums from overflowing, and the clamp drops cells beyond the map's edge:
        // x = 2 with territory 3 starts at column 0, not -1. A square wholly outside visits
        // nothing.
        for (int64_t row = std::max(y - territory, first); row <= std::min(y + territory, last); ++row) {
            for (int64_t column = std::max(x - territory, first); column <= std::min(x + territory, last); ++column) {
                visit(MapUtils::GlobalGridPosToGlobalIndex(static_cast<int>(column), static_cast<int>(row)));
            }
        }
    }

    mutable std::mutex _mutex;  // guards _owners, which the thread of the first build may fill
    boost::unordered_flat_map<int, int64_t> _owners;
};

// Each table has its own lock, so changing both is not a single step for other threads.
struct AllianceAreas : Singleton<AllianceAreas> {
    ClaimedCells valid, invalid;
};

}  // namespace

void MapAllianceAreaUtils::Initilize() {
    AllianceAreas::Instance().valid.Clear();
    AllianceAreas::Instance().invalid.Clear();
}

void MapAllianceAreaUtils::AddAllianceArea(int x, int y, int territory, int64_t allianceId) {
    AllianceAreas::Instance().valid.Add(x, y, territory, allianceId);
}

void MapAllianceAreaUtils::RemoveAllianceArea(int x, int y, int territory) {
    AllianceAreas::Instance().valid.Remove(x, y, territory);
}

void MapAllianceAreaUtils::AddAllianceInvalidArea(int x, int y, int territory, int64_t allianceId) {
    AllianceAreas::Instance().invalid.Add(x, y, territory, allianceId);
}

void MapAllianceAreaUtils::RemoveAllianceInvalidArea(int x, int y, int territory) {
    AllianceAreas::Instance().invalid.Remove(x, y, territory);
}

bool MapAllianceAreaUtils::IsInAllianceArea(int gridx, int gridy) {
    return AllianceAreas::Instance().valid.Owner(gridx, gridy).has_value();
}

bool MapAllianceAreaUtils::InAllianceInvalidArea(int gridx, int gridy) {
    return AllianceAreas::Instance().invalid.Owner(gridx, gridy).has_value();
}

int64_t MapAllianceAreaUtils::GetAllianceId(int gridx, int gridy) {
    // A claim under id 0 can't be told from a free cell here; IsInAllianceArea can tell them
    // apart.
    return AllianceAreas::Instance().valid.Owner(gridx, gridy).value_or(0);
}

bool MapAllianceAreaUtils::isSelfAllianceArea(int gridx, int gridy, std::string_view allianceId) {
    const auto owner = AllianceAreas::Instance().valid.Owner(gridx, gridy);
    // The ids are compared as text, so "007" doesn't match 7 and an empty id matches no owner.
    return owner && std::to_string(*owner) == allianceId;
}

bool MapAllianceAreaUtils::IsInOtherAlliaceArea(int64_t currentAllianceId, int x, int y, int territory) {
    // The own id goes in as `except`, so a square of only free and own cells gives false.
    return AllianceAreas::Instance().valid.Owner(x, y, territory, currentAllianceId).has_value();
}

bool MapAllianceAreaUtils::IsInOtherAlliaceInvalidArea(int64_t currentAllianceId, int x, int y, int territory) {
    return AllianceAreas::Instance().invalid.Owner(x, y, territory, currentAllianceId).has_value();
}

bool MapAllianceAreaUtils::IsOnOtherAllianceTerritory(std::string_view myallianceId, int globalX, int globalY) {
    if (myallianceId.empty()) return IsInAllianceArea(globalX, globalY);
    const std::optional<int64_t> mine = TryParse<int64_t>(myallianceId);
    return mine && IsInOtherAlliaceArea(*mine, globalX, globalY, 0);
}

}  // namespace game
