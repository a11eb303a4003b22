#pragma once

#include "puzzle/core/elements/SpecialElements.h"

#include <optional>
#include <span>

namespace game {

class ZEraseMap;
class ZEraseRuntimeData;
struct ZEraseMsg;

// Chooses cells: where a plane flies, what a blast covers, where something new appears. It changes nothing on the
// board, but for the pieces' count of planes; random choices cost draws of ZEraseRandom.
class ZMapPickeUtil {
public:
    using Cells = std::vector<ZCoordinate>;

    // Planes: PlaneTargets.cpp

    // They go for what the level still needs, by its erasePriority, and else for any normal piece. Each lowers the
    // SQUARE value of what it will hit, so that others look elsewhere. The kinds "SquareLineH", "SquareLineV" and
    // "SquareBomb" give the one place that is best for their blast. Fewer cells come where the board has no more.
    static Cells GetRocketTarget(ZEraseRuntimeData& runtime, ZEraseMap& map, bool hasJam, int planes,
                                 std::string_view kind);

    // In ticks, the wait before the launch included. The points are in board units.
    static int CalculateSquareFlyTime(ZCoordinate from, ZCoordinate to, bool isCombine);
    static int CalculateSquareFlyTime(Vector3 from, Vector3 to);

    // Blasts: EffectAreas.cpp. All but LineCross leave out what lies under a curtain.

    static Cells Bomb(ZEraseMap& map, ZCoordinate center, bool ignoreCenter);  // 5 by 5
    static Cells SuperBomb(ZEraseMap& map, ZCoordinate center);                // 9 by 9
    static Cells SquareArea(ZEraseMap& map, ZCoordinate center, bool checkJam);
    static Cells SquareSquareArea(ZEraseMap& map, ZCoordinate center);
    static Cells FullScreen(ZEraseMap& map);  // holes too
    static Cells ThreeLine(ZEraseMap& map, ZCoordinate center);
    static Cells LineCross(ZEraseMap& map, ZCoordinate center, ZCoordinate ignore);

    // Up to a cell that stops blasts. Each hole, and the step off the board, stands in it as `invalid`.
    static Cells SameLineWithDirection(ZEraseMap& map, ZCoordinate start, ZDirection direction, bool includeStart);

    struct ColorCells {
        Cells cells;
        int color = 0;

        BOOST_DESCRIBE_CLASS(ColorCells, (), (cells, color), (), ())
    };
    static Cells SameColor(ZEraseMap& map, int color);  // the normal pieces that a ray can reach
    static ColorCells MaxColor(ZEraseMap& map);         // of the six the most frequent; of equals the lowest

    static Cells FilterOutEnergyBomb(ZEraseMap& map, Cells cells);
    static Cells EliminateOcclusionLayerElements(ZEraseMap& map, Cells cells);

    // The energy bombs that wait for that piece's colour, the oldest first.
    static std::vector<Ref<ZEraseEnergyBombElement>> EneryBobm(ZEraseMap& map, ZEraseElement& erased);

    // Where a blast lays jam: from a cell that has some, on to the first that can take none.
    static Cells JamH(ZEraseMap& map, ZCoordinate center);
    static Cells JamV(ZEraseMap& map, ZCoordinate center);
    static Cells JamLineCross(ZEraseMap& map, ZCoordinate center);
    static Cells JamBomb(ZEraseMap& map, ZCoordinate center);
    static Cells JamSuperBomb(Cells area, ZEraseMap& map, ZCoordinate center);
    static Cells JamThreeLine(ZEraseMap& map, ZCoordinate center);
    static bool SameLineHHasJam(ZEraseMap& map, ZCoordinate cell);
    static bool SameLineVHasJam(ZEraseMap& map, ZCoordinate cell);

    // Where the rockets of three rows and columns stop: left x, right x, lower y, upper y.
    static std::array<std::array<int, 3>, 4> GetThreeLineEdges(ZEraseMap& map, const Cells& covered,
                                                               ZCoordinate center);
    static bool IsEdgeByDirection(ZEraseMap& map, ZCoordinate cell, ZDirection direction);

    // Whether the match has more than one row (column), and the piece is the middle of its own.
    static bool IsMatchBombCenter(const ZEraseMsg& match, const ZEraseElement& piece, bool horizontal);

    // Growing and giving: GeneratedCells.cpp. No cell is `invalid`.

    // The anchors of those that no shut flap hides.
    static Cells GetIceBergs(ZEraseMap& map);
    static Cells GetSpreadSands(ZEraseMap& map);
    static Cells GetLayerOneJewelryBoxs(ZEraseMap& map);
    static Cells GetLayerTwoJewelryBoxs(ZEraseMap& map);  // under curtains too

    struct NewIce {
        ZCoordinate cell, iceberg;

        BOOST_DESCRIBE_CLASS(NewIce, (), (cell, iceberg), (), ())
    };
    static std::optional<NewIce> GenIce(ZEraseMap& map, const Cells& icebergs, const Cells& excluded);
    static ZCoordinate GenSpreadSand(ZEraseMap& map, const Cells& sands, const Cells& excluded);
    static Cells GenBubble(ZEraseMap& map);  // up to four

    // Among the plain normal pieces above the bottom row, one of those with the level's highest weight.
    static ZCoordinate CollectionGen(ZEraseMap& map, ZCoordinate center, const Cells& excluded);
    static ZCoordinate GiftBoxDrop(ZEraseMap& map, ZCoordinate center, const Cells& excluded);

    // For the items of a universal generator: free cells and other normal pieces, where none has sent one yet.
    static Cells CurtainMaxColor(ZEraseMap& map, int limit, ZElementName item);
    static int RandomPos(int last);

    // An entry for each cell of each rope, cell by cell. Of several on one cell all but the last only shake.
    static std::vector<ZEraseRopeElement::EraseRope> GetEraseRope(ZEraseMap& map,
                                                                  std::span<const ZEraseMapData::RopeData> ropes);

    BOOST_DESCRIBE_CLASS(ZMapPickeUtil, (),
                         (GetRocketTarget, (int(ZCoordinate, ZCoordinate, bool))CalculateSquareFlyTime,
                          (int(Vector3, Vector3))CalculateSquareFlyTime, Bomb, SuperBomb, SquareArea, SquareSquareArea,
                          FullScreen, ThreeLine, LineCross, SameLineWithDirection, SameColor, MaxColor,
                          FilterOutEnergyBomb, EliminateOcclusionLayerElements, EneryBobm, JamH, JamV, JamLineCross,
                          JamBomb, JamSuperBomb, JamThreeLine, SameLineHHasJam, SameLineVHasJam, GetThreeLineEdges,
                          IsEdgeByDirection, IsMatchBombCenter, GetIceBergs, GetSpreadSands, GetLayerOneJewelryBoxs,
                          GetLayerTwoJewelryBoxs, GenIce, GenSpreadSand, GenBubble, CollectionGen, GiftBoxDrop,
                          CurtainMaxColor, RandomPos, GetEraseRope),
                         (), ())
};

}  // namespace game
