#pragma once

#include "puzzle/core/board/ZEraseMapBase.h"

namespace game {

// A match.
struct ZErasePattern {
    PatternName name{};
    std::vector<ZCoordinate> elements;  // the base, the shape's other cells, then the runs of three that touch it
    ZCoordinate center;                 // where its special goes
};
BOOST_DESCRIBE_STRUCT(ZErasePattern, (), (name, elements, center))

// A shape.
struct PatternSet {
    PatternName name{};
    std::vector<ZCoordinate> template_;  // from the base, which isn't listed
    bool checkExtension = false;
};
BOOST_DESCRIBE_STRUCT(PatternSet, (), (name, template_, checkExtension))

// Finds matches. It moves nothing, but a match whose centre is covered costs draws of ZEraseRandom. Main thread only.
class ZPatternUtil {
public:
    using Group = std::vector<ZEraseElement*>;

    // On the whole board, or in the groups of these pieces; the more valuable shape takes cells that two could have.
    // A match with a piece whose fall is still being shown is left out.
    static std::vector<ZErasePattern> FindErasePatterns(const ZEraseMapBase& map);
    static std::vector<ZErasePattern> FindErasePatterns(const ZEraseMapBase& map, const Group& bases);
    // The most valuable one, falling or not.
    static std::optional<ZErasePattern> FindOneErasePattern(const ZEraseMapBase& map, const Group& bases);

    // The first three or square through the cell. It has no centre.
    static std::optional<ZErasePattern> FindEasyPattern(const ZEraseMapBase& map, ZCoordinate at);
    static bool HasEasyPattern(const ZEraseMapBase& map, ZCoordinate at);

    // Whether cells that stop blasts wall the target off from the centre.
    static bool isExploreBlocked(ZCoordinate center, ZCoordinate target, const ZEraseMapBase& map);

    // The steps of a search. A piece that a group or match has taken is marked until the next turn.

    // The groups of three or more alike and connected pieces, in a new turn.
    static std::vector<Group> FindLinkedElements(const ZEraseMapBase& map, const Group& bases);
    // The group of one piece, or nothing.
    static Group FindLinkedElements(const ZEraseMapBase& map, ZEraseElement* base);
    static std::optional<ZErasePattern> MatchPattern(const ZEraseMapBase& map, ZEraseElement& base,
                                                     const PatternSet& set);
    static bool CanElementBeLinked(const ZEraseMapBase& map, ZCoordinate at, const ZEraseElement& base);
    static bool IsCheckTurnMatch(const ZEraseElement& piece);
    static void ApplyCheckTurnMatch(ZEraseElement& piece);
    static void ClearCheckTurnMatch(ZEraseElement& piece);
    static void IncreateTurn();

private:
    static inline int _checkTurn = 0;

    BOOST_DESCRIBE_CLASS(ZPatternUtil, (),
                         ((std::vector<ZErasePattern>(const ZEraseMapBase&))FindErasePatterns,
                          (std::vector<ZErasePattern>(const ZEraseMapBase&, const Group&))FindErasePatterns,
                          FindOneErasePattern, FindEasyPattern, isExploreBlocked,
                          (std::vector<Group>(const ZEraseMapBase&, const Group&))FindLinkedElements,
                          (Group(const ZEraseMapBase&, ZEraseElement*))FindLinkedElements, MatchPattern,
                          CanElementBeLinked, IsCheckTurnMatch, ApplyCheckTurnMatch, ClearCheckTurnMatch, IncreateTurn),
                         (), ())
};

}  // namespace game
