// The decisions that look at the board around a move.

#include "foundation/text/Parse.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/flow/bot/Exchanged.h"
#include "puzzle/flow/bot/KeepMoves.h"
#include "puzzle/flow/bot/ZAiDecision.h"
#include "puzzle/flow/messages/ZMsgUtil.h"

namespace game {
namespace {

// The type of `what` picks the test at compile time: a ZElementGroup is compared with the piece's
// group, anything else with its name. A layer without a piece gives false, so callers may read the
// element after a true answer without a null check of their own.
bool HoldsA(const ZEraseMap& map, ZCoordinate at, auto what, ZElementLayer layer = ZElementLayer::OBJECT) {
    const ZEraseElement* piece = map.GetElement(at, layer);
    if constexpr (std::same_as<decltype(what), ZElementGroup>) {
        return piece && piece->group() == what;
    } else {
        return piece && piece->name() == what;
    }
}

// SHELL1 belongs to the group too but does not count, so the name has to be tested as well.
bool HoldsClosedShell(const ZEraseMap& map, ZCoordinate at) {
    return HoldsA(map, at, ZElementGroup::SHELL) && !HoldsA(map, at, ZElementName::SHELL1);
}

// Runs `score` on the board as the move leaves it, before anything is erased.
auto AfterMove(ZEraseMap& map, const ZBotAI::AIMove& move, const auto& score) {
    if (move.type != ZBotAI::AIMoveType::SWAP) return score();
    // Must be a named variable: it lives until the score has been computed, and its destructor
    // then puts the pieces back. A temporary would undo the exchange before score() runs.
    const Exchanged exchanged(map, move.coFrom, move.coTo);
    return score();
}

// Calls hit(message, cell, isNeighbour) for each cell of each message, and for those around it if it tells them.
void ForEachHit(const ZEraseMap& map, const ZBotAI::AIMove& move, bool neighboursToo, const auto& hit) {
    for (const ZEraseMsg& message : move.msgRsp->patterns) {
        // Decided once per message. When it spreads, a cell can be hit repeatedly: the middle of
        // three in a row is hit once directly and once from each side, and the scores add up.
        const bool spreads = neighboursToo && ZMsgUtil::ShouldNotifyNeighbor(message.msg);
        for (const ZCoordinate at : message.elements) {
            hit(message, at, false);
            for (const ZDirection side : ZEraseDefine::ALL_DIRS) {
                if (spreads && map.IsInside(at + side)) hit(message, at + side, true);
            }
        }
    }
}

// How many hits on the target a message to this cell is worth.
int HitsOn(ZLvTarget target, const ZEraseCell& cell, std::string_view msg,
           const std::vector<ZCoordinate>& collectables) {
    using enum ZLvTarget;
    using Group = ZElementGroup;
    const ZEraseElement& piece = cell.GetOrEmpty(ZTargetHelper::GetTargetLayer(target));
    const ZEraseElement& object = cell.GetOrEmpty(ZElementLayer::OBJECT);
    // A jam message counts only for the JAM target, and only where there is no jam yet, so this
    // test must come before the switch, which ignores that difference.
    if (msg == ZEraseDefine::MSG_CREATE_JAM) return target == JAM && piece.group() == Group::EMPTY;

    const auto liesAbove = [at = cell.coordinate()](ZCoordinate other) { return other.x == at.x && other.y > at.y; };
    switch (target) {
        case JAM: return 5 * (object.group() == Group::JAM_BAG);
        case COLLECTION:
            // Each collectable higher in the same column counts, as clearing this cell lets it
            // sink. With collectables at (3,5) and (3,7), a hit on (3,4) is worth 2 and one on
            // (3,6) is worth 1.
            return int(std::ranges::count_if(collectables, liesAbove)) + 4 * (piece.group() == Group::COLLECTION_GEN);
        case STATUE:
        case STONE:
        case SAFEBOX:
            // Only the kind of message matters for these three targets; the cell's content is not
            // consulted.
            return 2 * (msg == ZEraseDefine::MSG_LINE_ERASE || msg == ZEraseDefine::MSG_BOMB_ERASE ||
                        msg == ZEraseDefine::MSG_SQUARE_ERASE);
        case MOUSE: return 2 * (object.group() == Group::MOUSE_HOLE && object.param == "1");
        case JEWELRY_BOX:
            return (piece.name() == ZElementName::JEWELRY_BOX2) + 2 * (piece.name() == ZElementName::JEWELRY_BOX1);
        default:
            // Worth 1 at most: the piece either is the target itself or belongs to the group
            // paired with it here.
            return ZTargetHelper::GetTarget(piece.name()) == target ||
                   (target == BREAD && piece.group() == Group::BREAD_MACHINE) ||
                   (target == PLANT && piece.group() == Group::DISH) ||
                   (target == TOWEL && piece.group() == Group::RAINBOW_CAKE);
    }
}

// The object that would fall into the cell, or onto which it would fall.
const ZEraseElement* NextObject(const ZEraseMap& map, ZCoordinate at, ZDirection way) {
    // Asks the map for the next cell instead of adding to y, and gives null if no object is there.
    return map.GetElement(map.GetCoordinate(at, way).at, ZElementLayer::OBJECT);
}

// The colour of two loose normal pieces, one on the other; else -1.
int ColourOfPair(const ZEraseMap& map, ZCoordinate lower) {
    const auto colourAt = [&](ZCoordinate at) {
        const bool isLoose =
            map.IsObjectCanLink(at) && map.IsObjectCanDrop(at) && HoldsA(map, at, ZElementGroup::NORMAL);
        return isLoose ? map.GetElement(at, ZElementLayer::OBJECT)->color() : -1;
    };
    // Colours 3 and 3 give 3, while 3 and 4 give -1. Two pieces that are not loose also compare
    // equal, but as -1, so the result is still -1.
    return colourAt(lower) == colourAt(lower + ZDirection::TOP) ? colourAt(lower) : -1;
}

}  // namespace

// FilterMoves looks at neighbouring cells only if at least one target of the level is in this
// list.
bool ZAiTarget::IsHitFromBeside(ZLvTarget target) {
    using enum ZLvTarget;
    constexpr std::array targets = {JAM,   COLLECTION, BALLOON,     BREAD,     TIRE, DIAMOND, BULB,
                                    PLANT, TOWEL,      JEWELRY_BOX, ROPE_HEAD, WOOD, HANOI,   MOUSE};
    return std::ranges::count(targets, target) > 0;
}

// Adds up hits divided by need over the unfinished targets, so a hit weighs more when few are
// needed: 2 hits with a need of 20 give 0.1, 1 hit with a need of 4 gives 0.25. A coordinate
// without a cell gives 0.
float ZAiTarget::CellTargetScore(ZEraseFlow& flow, const std::vector<ZCoordinate>& collectables, std::string_view msg,
                                 ZCoordinate at) {
    const ZEraseCell* cell = flow.eraseMap().GetCell(at);
    float score = 0;
    for (const Ref<ZLevelTargetData>& entry : flow.runtime().goal->targets()) {
        const int hits = !cell || entry->isFinished() ? 0 : HitsOn(entry->target, *cell, msg, collectables);
        // A coin level needs no number of coins.
        if (hits > 0) score += float(hits) / float(std::max(entry->need, 1));
    }
    return score;
}

ZBotAI::Moves ZAiTarget::FilterMoves(ZEraseFlow& flow, const ZBotAI::Moves& moves) {
    ZEraseMap& map = flow.eraseMap();
    const bool neighboursCount =
        std::ranges::any_of(flow.runtime().goal->targets(), IsHitFromBeside, &ZLevelTargetData::target);
    // Gathered once, before any move is tried, so every move is measured against the same
    // positions and the same number of shells.
    std::vector<ZCoordinate> collectables;
    int shells = 0;
    for (const ZEraseCell* cell : map.Cells()) {
        if (HoldsA(map, cell->coordinate(), ZElementGroup::COLLECTION)) collectables.push_back(cell->coordinate());
        shells += HoldsClosedShell(map, cell->coordinate());
    }

    return KeepBest(moves, 0, [&](const ZBotAI::AIMove& move) {
        return AfterMove(map, move, [&] {
            float score = 0;
            ForEachHit(map, move, neighboursCount, [&](const ZEraseMsg& message, ZCoordinate at, bool isNeighbour) {
                score += CellTargetScore(flow, collectables, message.msg, at);
                // All closed shells together share a weight of 1: with four on the board, each hit
                // from beside adds 0.25. A swap only moves pieces, so a shell found here was
                // counted above and shells is not 0.
                if (isNeighbour && HoldsClosedShell(map, at)) score += 1.0f / float(shells);
            });
            // A small extra that mostly separates moves of nearly equal score; 0.02 equals one hit
            // on a target that needs 50. Both cells of a swap are read, so the direction of the
            // swap does not matter.
            const auto planeAt = [&](ZCoordinate at) {
                return HoldsA(map, at, ZElementName::SQUARE_ERASE) ? 0.02f : 0;
            };
            return score + planeAt(move.coFrom) + (move.type == ZBotAI::AIMoveType::SWAP ? planeAt(move.coTo) : 0);
        });
    });
}

bool ZAiObstacle::IsObstacle(ZElementGroup group) {
    using enum ZElementGroup;
    constexpr std::array obstacles = {CIRRUS, JELLY, ICE, WOOD, TIRE, STONE, SAFEBOX, SHELL, COLOR_BOX};
    return std::ranges::count(obstacles, group) > 0;
}

// Adds one point for a blocking object, one each for wood and cirrus, and one for ice, or two if
// an iceberg lies beside it. A stone under cirrus scores 2; the highest possible score is 5.
int ZAiObstacle::GetScore(const ZEraseMap& map, ZCoordinate at) {
    using enum ZElementGroup;
    const auto holds = [&](ZElementGroup group) { return HoldsA(map, at, group); };
    const auto has = [&](ZElementLayer layer) { return map.GetElement(at, layer) != nullptr; };
    const auto holdsIceberg = [&](ZDirection side) { return HoldsA(map, at + side, ZElementName::ICEBERG); };

    int score = std::ranges::any_of(std::array{TIRE, STONE, SAFEBOX, DIAMOND}, holds) || HoldsClosedShell(map, at);
    score += has(ZElementLayer::WOOD) + has(ZElementLayer::CIRRUS);
    if (has(ZElementLayer::ICE)) score += std::ranges::any_of(ZEraseDefine::ALL_DIRS, holdsIceberg) ? 2 : 1;
    return score;
}

ZBotAI::Moves ZAiObstacle::FilterMoves(ZEraseMap& map, const ZBotAI::Moves& moves) {
    // The test for the box comes first because it also proves that the element read next exists.
    const auto isBoxOfOtherColour = [&](ZCoordinate at, int colour) {
        return HoldsA(map, at, ZElementGroup::COLOR_BOX, ZElementLayer::WOOD) &&
               TryParse<int>(map.GetElement(at, ZElementLayer::WOOD)->param) != colour;
    };
    return KeepBest(moves, 1, [&](const ZBotAI::AIMove& move) {
        return AfterMove(map, move, [&] {
            int score = 0;
            ForEachHit(map, move, true, [&](const ZEraseMsg& message, ZCoordinate at, bool isNeighbour) {
                // A box with param "3" counts from beside only for a message of colour 3; a direct
                // hit counts whatever the colour.
                if (!isNeighbour || !isBoxOfOtherColour(at, message.color)) score += GetScore(map, at);
            });
            return score;
        });
    });
}

// Looks for a message cell with a special piece below it and another above it, neither of them
// part of the move, so that clearing what lies between can bring the two together.
bool ZAiLinkSpecial::canLinkSpecial(const ZEraseMap& map, const ZBotAI::AIMove& move, const ZEraseMsg& message) {
    const auto isSpecialThatStays = [&](const ZEraseElement* piece) {
        return piece && ZEraseDefine::IsSpecialElement(piece->group()) && !move.Contains({piece->coordinate()});
    };
    return std::ranges::any_of(message.elements, [&](ZCoordinate at) {
        const ZEraseElement* top = NextObject(map, at, ZDirection::TOP);
        if (!top || !isSpecialThatStays(NextObject(map, at, ZDirection::BOTTOM))) return false;
        // Climbs only while the next cell up belongs to the move. If the move covers y 3 to 5 in a
        // plain column with specials at 2 and 6, the search from 3 sees 4, finds 5 in the move,
        // then reaches 6 and succeeds. The null check above must come first, as the loop starts
        // from top's coordinate.
        for (ZCoordinate above = top->coordinate() + ZDirection::TOP; top && !isSpecialThatStays(top); ++above.y) {
            top = move.Contains({above}) ? NextObject(map, above, ZDirection::TOP) : nullptr;
        }
        return top != nullptr;
    });
}

// Looks for two loose pieces of one colour directly below a message cell and a pair of the same
// colour above it. For a cell at y 4, the pairs at 2 and 3 and at 5 and 6 would meet once 4 is
// cleared.
bool ZAiNearColorErase::canNear(const ZEraseMap& map, const ZBotAI::AIMove& move, const ZEraseMsg& message) {
    for (const ZCoordinate at : message.elements) {
        const ZCoordinate lower = at + ZCoordinate{0, -2};
        if (!map.IsInside(lower)) return false;
        // The steps here are plain offsets in y, which need not follow the fall of pieces on a
        // board with wormholes, so such boards yield no colour and the loop below does not run.
        const int colour = map.hasWormHole() || map.IsAirCell(at) ? -1 : ColourOfPair(map, lower);

        for (int step = 1; colour >= 1 && step <= upStep && map.IsInside(at + ZCoordinate{0, step + 1}); ++step) {
            const ZCoordinate upper = at + ZCoordinate{0, step};
            // Places without a pair are passed over; the first real pair above decides, and one of
            // another colour ends the search for this cell.
            if (ColourOfPair(map, upper) == -1) continue;
            const std::vector pairs = {lower, lower + ZDirection::TOP, upper, upper + ZDirection::TOP};
            if (ColourOfPair(map, upper) == colour && !move.Contains(pairs)) return true;
            break;
        }
    }
    return false;
}

}  // namespace game
