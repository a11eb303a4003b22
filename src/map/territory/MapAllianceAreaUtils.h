#pragma once

#include "foundation/Engine.h"

namespace game {

// Whose territory a cell is: one map of the territory that is in force, and one of that which isn't. The first alliance
// to claim a cell keeps it, and removing a square clears all of its cells, whoever claimed them. Any thread.
struct MapAllianceAreaUtils {
    static void Initilize();

    static void AddAllianceArea(int x, int y, int territory, int64_t allianceId);
    static void RemoveAllianceArea(int x, int y, int territory);
    static void AddAllianceInvalidArea(int x, int y, int territory, int64_t allianceId);
    static void RemoveAllianceInvalidArea(int x, int y, int territory);

    static bool IsInAllianceArea(int gridx, int gridy);
    static bool InAllianceInvalidArea(int gridx, int gridy);
    static int64_t GetAllianceId(int gridx, int gridy);  // 0 for a free cell
    static bool isSelfAllianceArea(int gridx, int gridy, std::string_view allianceId);

    // Whether any cell of the square is another's.
    static bool IsInOtherAlliaceArea(int64_t currentAllianceId, int x, int y, int territory);
    static bool IsInOtherAlliaceInvalidArea(int64_t currentAllianceId, int x, int y, int territory);

    // For a player without alliance all territory is another's. False for an id that is no number.
    static bool IsOnOtherAllianceTerritory(std::string_view myallianceId, int globalX, int globalY);

    BOOST_DESCRIBE_CLASS(MapAllianceAreaUtils, (),
                         (Initilize, AddAllianceArea, RemoveAllianceArea, AddAllianceInvalidArea,
                          RemoveAllianceInvalidArea, IsInAllianceArea, InAllianceInvalidArea, GetAllianceId,
                          isSelfAllianceArea, IsInOtherAlliaceArea, IsInOtherAlliaceInvalidArea,
                          IsOnOtherAllianceTerritory),
                         (), ())
};

}  // namespace game
