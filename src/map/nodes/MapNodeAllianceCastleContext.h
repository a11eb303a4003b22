#pragma once

#include "collections/ILDictionary.h"
#include "collections/ResetAtEnd.h"
#include "foundation/Engine.h"

#include <boost/unordered/unordered_flat_map.hpp>

namespace game {

class MapNodeAllianceCastleVO;

// Where the castles stand, which cells are theirs and which alliance holds them, as scripts have registered it. A
// castle's index is that of its node; 0 reads as none. Main thread only.
class MapNodeAllianceCastleContext {
public:
    struct CastleInfo : Object {
        int index = 0, posX = 0, posY = 0;

        BOOST_DESCRIBE_CLASS(CastleInfo, (), (index, posX, posY), (), ())
    };

    static void Initilize();  // forgets areas and alliances; the castles' records stay

    // The square of that radius around the cell. Cells that are taken stay with their castle.
    static void AddCastleArea(int x, int y, int territory, int castleIndex);

    static bool InCastleArea(int x, int y, int radius = 0);  // any cell of that square
    static int GetCastleIndex(int x, int y);
    static std::string GetCastleAllianceId(int x, int y);  // empty unless the castle's node is there

    // Null when there is none. Of equally near castles the first counts.
    static CastleInfo* GetCastleByIndexTryTry(int castleIndex) { return _allCastles[castleIndex].Get(); }
    static CastleInfo* SearchNearestCastle(int x, int y);
    static MapNodeAllianceCastleVO* GetAllianceCastleVO(int castleIndex);

    static void AddAllianceCastle(std::string_view allianceId, int castleIndex);
    static void RemoveAllianceCastle(std::string_view allianceId, int castleIndex);  // once
    static Ref<engine::List> GetAllianceCastleList(std::string_view allianceId);     // its own list, or null
    static std::vector<int> GetCastleListByLevel(std::string_view allianceId, int level);

private:
    static inline ILDictionary<int, Ref<CastleInfo>> _allCastles;
    static inline boost::unordered_flat_map<int, int> _castleAreaMap;
    static inline ILDictionary<std::string, Ref<engine::List>> _allianceCastleMap;
    static inline const ResetAtEnd _reset{_allCastles, _castleAreaMap, _allianceCastleMap};

    BOOST_DESCRIBE_CLASS(MapNodeAllianceCastleContext, (),
                         (Initilize, AddCastleArea, InCastleArea, GetCastleIndex, GetCastleAllianceId,
                          GetCastleByIndexTryTry, SearchNearestCastle, GetAllianceCastleVO, AddAllianceCastle,
                          RemoveAllianceCastle, GetAllianceCastleList, GetCastleListByLevel),
                         (), ())
};

}  // namespace game
