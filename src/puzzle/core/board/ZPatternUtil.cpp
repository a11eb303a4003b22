#include "puzzle/core/board/ZPatternUtil.h"

#include "puzzle/core/level/ZEraseRandom.h"

namespace game {
namespace {

using Mark = ZEraseElement::CommonIntKey;
using Offsets = std::vector<ZCoordinate>;

// The most valuable first.
const std::vector<PatternSet>& Shapes() {
    using enum PatternName;
    static const std::vector<PatternSet> shapes = {
        {FIVE_ONE_LINE, {{0, 1}, {0, 2}, {0, 3}, {0, 4}}, true},
        {FIVE_ONE_LINE, {{1, 0}, {2, 0}, {3, 0}, {4, 0}}, true},
        {L_STYLE, {{-2, 0}, {-1, 0}, {0, -1}, {0, -2}}, true},
        {L_STYLE, {{1, 0}, {2, 0}, {0, 1}, {0, 2}}, true},
        {L_STYLE, {{1, 0}, {2, 0}, {0, -1}, {0, -2}}, true},
        {L_STYLE, {{-2, 0}, {-1, 0}, {0, 1}, {0, 2}}, true},
        {T_STYLE, {{-1, 0}, {1, 0}, {0, -1}, {0, -2}}, true},
        {T_STYLE, {{1, 0}, {2, 0}, {0, 1}, {0, -1}}, true},
        {T_STYLE, {{0, 1}, {0, 2}, {-1, 0}, {1, 0}}, true},
        {T_STYLE, {{-2, 0}, {-1, 0}, {0, 1}, {0, -1}}, true},
        {CROSS_STYLE, {{-1, 0}, {1, 0}, {0, 1}, {0, -1}}, true},
        {FOUR_ONE_LINE_V, {{0, 1}, {0, 2}, {0, 3}}, true},
        {FOUR_ONE_LINE_H, {{1, 0}, {2, 0}, {3, 0}}, true},
        {SQUARE, {{1, 0}, {0, 1}, {1, 1}}, true},
        {THREE, {{1, 0}, {2, 0}}, false},
        {THREE, {{0, 1}, {0, 2}}, false},
    };
    return shapes;
}

// Every place that a cell can have in a run of three, and in a square.
constexpr ZCoordinate runs[][2] = {
    {{0, 1}, {0, 2}}, {{0, -1}, {0, 1}}, {{0, -1}, {0, -2}}, {{1, 0}, {2, 0}}, {{-1, 0}, {1, 0}}, {{-1, 0}, {-2, 0}},
};
constexpr ZCoordinate squares[][3] = {
    {{1, 0}, {0, 1}, {1, 1}},
    {{-1, 0}, {0, 1}, {-1, 1}},
    {{0, -1}, {1, -1}, {1, 0}},
    {{-1, 0}, {-1, -1}, {0, -1}},
};

// A target up and to the right of a blast's centre is cut off when all cells of one of its walls stop blasts.
struct ExploreBlockSet {
    ZCoordinate target;
    std::vector<Offsets> walls;
};

const std::vector<ExploreBlockSet>& BlastWalls() {
    static const std::vector<ExploreBlockSet> sets = {
        {{1, 1}, {{{0, 1}, {1, 0}}}},
        {{1, 2}, {Offsets{{0, 1}}, Offsets{{1, 1}}}},
        {{2, 1}, {Offsets{{1, 0}}, Offsets{{1, 1}}}},
        {{2, 2}, {{{1, 0}, {0, 1}}, Offsets{{1, 1}}, {{2, 1}, {1, 2}}}},
        {{1, 3}, {Offsets{{0, 1}}, Offsets{{1, 2}}, {{1, 1}, {0, 2}}}},
        {{3, 1}, {Offsets{{1, 0}}, Offsets{{2, 1}}, {{1, 1}, {2, 0}}}},
    };
    return sets;
}

// The piece there, if it could be in one match with `base`.
ZEraseElement* Alike(const ZEraseMapBase& map, ZCoordinate at, const ZEraseElement& base) {
    ZEraseElement* piece = map.IsObjectCanLink(at) ? map.GetElement(at, ZElementLayer::OBJECT) : nullptr;
    return piece && piece->color() == base.color() && piece->group() == base.group() && piece->canMatch() ? piece
                                                                                                          : nullptr;
}

// And if no match has taken it yet.
ZEraseElement* Linkable(const ZEraseMapBase& map, ZCoordinate at, const ZEraseElement& base) {
    ZEraseElement* piece = Alike(map, at, base);
    return piece && !ZPatternUtil::IsCheckTurnMatch(*piece) && piece->GetCommonValue(Mark::MATCHING) == 0 ? piece
                                                                                                          : nullptr;
}

// The other cells of the first run or square through a cell; empty without one.
std::span<const ZCoordinate> EasyShapeAt(const ZEraseMapBase& map, ZCoordinate at) {
    const ZEraseElement* base = map.GetElementCanBeLinked(at, ZElementLayer::OBJECT);
    if (!base || !base->canMatch()) return {};
    const auto fits = [&](ZCoordinate offset) { return Alike(map, at + offset, *base) != nullptr; };
    for (const auto& run : runs) {
        if (std::ranges::all_of(run, fits)) return run;
    }
    for (const auto& square : squares) {
        if (std::ranges::all_of(square, fits)) return square;
    }
    return {};
}

// Takes in every run of three that touches the match, however far they chain.
void ExtendMatch(const ZEraseMapBase& map, ZPatternUtil::Group& match) {
    ZPatternUtil::Group pending;
    const auto findRuns = [&](const ZEraseElement* from) {
        for (const auto& [first, second] : runs) {
            const std::array run = {Linkable(map, from->coordinate() + first, *match[0]),
                                    Linkable(map, from->coordinate() + second, *match[0])};
            if (!run[0] || !run[1]) continue;
            for (ZEraseElement* piece : run) {
                if (std::ranges::count(pending, piece) + std::ranges::count(match, piece) == 0)
                    pending.push_back(piece);
            }
        }
    };
    std::ranges::for_each(match, findRuns);
    while (!pending.empty()) {
        match.push_back(pending.back());
        pending.pop_back();
        findRuns(match.back());
    }
}

// The piece that the player moved, else the one that landed last; but rather any other than a covered one.
ZCoordinate CentreOfMatch(const ZEraseMapBase& map, ZPatternUtil::Group& match) {
    const auto operated =
        std::ranges::find(match, 1, [](ZEraseElement* piece) { return piece->GetCommonValue(Mark::OPERATED); });
    const ZEraseElement* centre = operated == match.end() ? match[0] : *operated;
    if (operated == match.end()) {
        int latest = 0;
        for (const ZEraseElement* piece : match) {
            if (piece->GetCommonValue(Mark::FALL_ENDED) < latest) continue;
            latest = piece->GetCommonValue(Mark::FALL_ENDED);
            centre = piece;
        }
    }

    const auto isOnTop = [&](const ZEraseElement* piece) { return map.GetTopElement(piece->coordinate()) == piece; };
    if (isOnTop(centre)) return centre->coordinate();
    ZEraseRandom::ArrayShuffle(match);
    const auto uncovered = std::find_if(match.rbegin(), match.rend(), isOnTop);
    return (uncovered == match.rend() ? centre : *uncovered)->coordinate();
}

std::vector<ZErasePattern> AllMatches(const ZEraseMapBase& map, const ZPatternUtil::Group& bases) {
    std::vector<ZErasePattern> matches;
    for (const ZPatternUtil::Group& group : ZPatternUtil::FindLinkedElements(map, bases)) {
        ZPatternUtil::IncreateTurn();
        for (const PatternSet& shape : Shapes()) {
            if (shape.template_.size() >= group.size()) continue;
            for (ZEraseElement* base : group) {
                if (auto match = ZPatternUtil::MatchPattern(map, *base, shape)) matches.push_back(std::move(*match));
            }
        }
    }
    return matches;
}

}  // namespace

std::vector<ZErasePattern> ZPatternUtil::FindErasePatterns(const ZEraseMapBase& map) {
    Group all;
    all.reserve(map.Cells().size());
    for (const ZEraseCell* cell : map.Cells()) all.push_back(cell->Get(ZElementLayer::OBJECT));
    return FindErasePatterns(map, all);
}

std::vector<ZErasePattern> ZPatternUtil::FindErasePatterns(const ZEraseMapBase& map, const Group& bases) {
    const auto isFalling = [&](ZCoordinate at) {
        const ZEraseElement* piece = map.GetElement(at, ZElementLayer::OBJECT);
        return piece && piece->dropInfo.hasMove();
    };
    std::vector<ZErasePattern> matches = AllMatches(map, bases);
    std::erase_if(matches, [&](const ZErasePattern& match) { return std::ranges::any_of(match.elements, isFalling); });
    return matches;
}

std::optional<ZErasePattern> ZPatternUtil::FindOneErasePattern(const ZEraseMapBase& map, const Group& bases) {
    std::vector<ZErasePattern> matches = AllMatches(map, bases);
    if (matches.empty()) return std::nullopt;
    return std::move(*std::ranges::min_element(matches, {}, &ZErasePattern::name));
}

std::optional<ZErasePattern> ZPatternUtil::FindEasyPattern(const ZEraseMapBase& map, ZCoordinate at) {
    const std::span<const ZCoordinate> shape = EasyShapeAt(map, at);
    if (shape.empty()) return std::nullopt;
    ZErasePattern pattern{shape.size() == 2 ? PatternName::THREE : PatternName::SQUARE, {at}};
    for (const ZCoordinate offset : shape) pattern.elements.push_back(at + offset);
    return pattern;
}

bool ZPatternUtil::HasEasyPattern(const ZEraseMapBase& map, ZCoordinate at) {
    return !EasyShapeAt(map, at).empty();
}

bool ZPatternUtil::isExploreBlocked(ZCoordinate center, ZCoordinate target, const ZEraseMapBase& map) {
    const auto stops = [&](ZCoordinate at) { return map.IsInside(at) && map.GetCell(at)->exploreBlock(); };
    const ZCoordinate sign = ZCoordinate::Step(ZCoordinate::MakeDirection(center, target));
    if (sign.x == 0 || sign.y == 0) {
        // By cell and not by step, since the two may lie anywhere.
        return std::ranges::any_of(map.Cells(), [&](const ZEraseCell* cell) {
            const ZCoordinate at = cell->coordinate();
            const auto leads = [&](ZCoordinate a, ZCoordinate b) {
                return ZCoordinate::Step(ZCoordinate::MakeDirection(a, b)) == sign;
            };
            return cell->exploreBlock() && center != target && leads(center, at) && leads(at, target);
        });
    }

    const auto mirrored = [&](ZCoordinate offset) {
        return center + ZCoordinate{offset.x * sign.x, offset.y * sign.y};
    };
    for (const ExploreBlockSet& set : BlastWalls()) {
        if (mirrored(set.target) != target) continue;
        return std::ranges::any_of(set.walls,
                                   [&](const Offsets& wall) { return std::ranges::all_of(wall, stops, mirrored); });
    }
    return false;
}

std::vector<ZPatternUtil::Group> ZPatternUtil::FindLinkedElements(const ZEraseMapBase& map, const Group& bases) {
    IncreateTurn();
    std::vector<Group> groups;
    for (ZEraseElement* base : bases) {
        if (Group group = FindLinkedElements(map, base); !group.empty()) groups.push_back(std::move(group));
    }
    return groups;
}

ZPatternUtil::Group ZPatternUtil::FindLinkedElements(const ZEraseMapBase& map, ZEraseElement* base) {
    constexpr int mostExplored = 200;
    if (!base || IsCheckTurnMatch(*base)) return {};
    if (base->GetCommonValue(Mark::MATCHING) != 0 || base->GetCommonValue(Mark::FALLING) != 0) return {};

    // Most groups are too small to be kept, and shall cost no allocation.
    static Group linked;
    static Offsets unexplored;
    linked.clear();
    unexplored.assign(1, base->coordinate());
    for (int explored = 0; explored < mostExplored && !unexplored.empty(); ++explored) {
        const ZCoordinate from = unexplored.back();
        unexplored.pop_back();
        for (const ZDirection way : ZEraseDefine::ALL_DIRS) {
            for (ZCoordinate at = from + way; ZEraseElement* piece = Linkable(map, at, *base); at = at + way) {
                ApplyCheckTurnMatch(*piece);
                linked.push_back(piece);
                unexplored.push_back(at);
            }
        }
    }
    return linked.size() > 2 ? linked : Group();
}

std::optional<ZErasePattern> ZPatternUtil::MatchPattern(const ZEraseMapBase& map, ZEraseElement& base,
                                                        const PatternSet& set) {
    const auto pieceAt = [&](ZCoordinate offset) { return Linkable(map, base.coordinate() + offset, base); };
    if (IsCheckTurnMatch(base) || !std::ranges::all_of(set.template_, pieceAt)) return std::nullopt;

    Group match = {&base};
    std::ranges::transform(set.template_, std::back_inserter(match), pieceAt);
    if (set.checkExtension) ExtendMatch(map, match);

    ZErasePattern pattern{set.name};
    for (ZEraseElement* piece : match) {
        pattern.elements.push_back(piece->coordinate());
        ApplyCheckTurnMatch(*piece);
    }
    pattern.center = CentreOfMatch(map, match);
    return pattern;
}

bool ZPatternUtil::CanElementBeLinked(const ZEraseMapBase& map, ZCoordinate at, const ZEraseElement& base) {
    return Linkable(map, at, base) != nullptr;
}

bool ZPatternUtil::IsCheckTurnMatch(const ZEraseElement& piece) {
    return piece.GetCommonValue(Mark::PARTTEN_CHECK_TURN) == _checkTurn;
}

void ZPatternUtil::ApplyCheckTurnMatch(ZEraseElement& piece) {
    piece.SetCommonValue(Mark::PARTTEN_CHECK_TURN, _checkTurn);
}

void ZPatternUtil::ClearCheckTurnMatch(ZEraseElement& piece) {
    piece.SetCommonValue(Mark::PARTTEN_CHECK_TURN, 0);
}

void ZPatternUtil::IncreateTurn() {
    _checkTurn = _checkTurn == INT32_MAX ? 0 : _checkTurn + 1;
}

}  // namespace game
