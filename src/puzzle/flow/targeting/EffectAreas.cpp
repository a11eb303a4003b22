#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/flow/messages/ZEraseMsg.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

#include <set>

namespace game {
namespace {

constexpr ZCoordinate BOMB_OFFSETS[] = {
    {0, 0},  {0, 1},  {0, -1}, {1, 0}, {-1, 0}, {1, 1}, {1, -1},  {-1, 1},  {-1, -1}, {0, 2},  {0, -2}, {2, 0}, {-2, 0},
    {-2, 1}, {-2, 2}, {-1, 2}, {2, 1}, {2, 2},  {1, 2}, {-2, -2}, {-2, -1}, {-1, -2}, {2, -2}, {2, -1}, {1, -2}};

bool BlastReaches(const ZEraseMap& map, ZCoordinate center, ZCoordinate at) {
    return map.IsInside(at) && !ZPatternUtil::isExploreBlocked(center, at, map);
}

bool StopsBlasts(const ZEraseMap& map, ZCoordinate at) {
    return map.IsInside(at) && map.GetCell(at)->exploreBlock();
}

// Appends the cells from `from` on, until one has stopped the blast. Those that `passes` names can't.
void AddArm(std::vector<ZCoordinate>& cells, const ZEraseMap& map, ZCoordinate from, ZDirection direction,
            const auto& passes) {
    for (ZCoordinate at : Walk(map, from, direction)) {
        if (map.IsInside(at)) cells.push_back(at);
        if (StopsBlasts(map, at) && !passes(at)) return;
    }
}

// The colour that a ray finds in the cell.
std::optional<int> RayColor(const ZEraseCell& cell) {
    const ZEraseElement* object = cell.Get(ZElementLayer::OBJECT);
    const ZEraseElement* ice = cell.Get(ZElementLayer::ICE);
    const bool isHidden = cell.hideObject() || (ice && ice->isActive);
    if (!IsOf(object, ZElementGroup::NORMAL) || IsMatching(*object) || isHidden) return std::nullopt;
    return object->color();
}

// One step of a blast that may be carrying jam.
void CarryJam(std::vector<ZCoordinate>& cells, const ZEraseMap& map, ZCoordinate at, bool& carrying) {
    if (!carrying) {
        carrying = HasOpenJamAt(map, at);
    } else if (!map.IsInside(at) || map.GetCell(at)->canGenJam()) {
        cells.push_back(at);
    } else {
        carrying = false;
    }
}

std::vector<ZCoordinate> JamAlong(const ZEraseMap& map, ZCoordinate center, std::initializer_list<ZDirection> arms) {
    std::vector<ZCoordinate> cells;
    for (ZDirection direction : arms) {
        bool carrying = HasOpenJamAt(map, center);
        for (ZCoordinate at : Walk(map, center + direction, direction)) CarryJam(cells, map, at, carrying);
    }
    return cells;
}

// Which of the 3 by 3 cells around the centre have jam or get it, by column and row.
std::array<std::array<bool, 3>, 3> JamInBlock(const ZEraseMap& map, ZCoordinate center) {
    const auto at = [center](int i, int j) { return center + ZCoordinate{i - 1, j - 1}; };
    std::array<std::array<bool, 3>, 3> jam{};
    for (int i = 0; i < 3; ++i) {
        for (int j = 0; j < 3; ++j) {
            // It spreads from the middle column to the sides, and then from the middle row up and down.
            const bool reaches =
                HasJamAt(map, at(i, j)) || HasJamAt(map, at(1, j)) || HasJamAt(map, at(i, 1)) || HasJamAt(map, center);
            jam[i][j] = reaches && (!map.IsInside(at(i, j)) || map.GetCell(at(i, j))->canGenJam());
        }
    }
    return jam;
}

bool AnyOpenJam(const ZEraseMap& map, ZCoordinate from, ZDirection direction) {
    return std::ranges::any_of(Walk(map, from, direction), [&](ZCoordinate at) { return HasOpenJamAt(map, at); });
}

}  // namespace

ZMapPickeUtil::Cells ZMapPickeUtil::Bomb(ZEraseMap& map, ZCoordinate center, bool ignoreCenter) {
    Cells cells;
    for (ZCoordinate offset : std::span(BOMB_OFFSETS).subspan(ignoreCenter)) {
        if (BlastReaches(map, center, center + offset)) cells.push_back(center + offset);
    }
    return EliminateOcclusionLayerElements(map, std::move(cells));
}

ZMapPickeUtil::Cells ZMapPickeUtil::SuperBomb(ZEraseMap& map, ZCoordinate center) {
    Cells cells = {center};
    for (int y = -4; y <= 4; ++y) {
        for (int x = -4; x <= 4; ++x) {
            const ZCoordinate at = center + ZCoordinate{x, y};
            if (at != center && BlastReaches(map, center, at)) cells.push_back(at);
        }
    }
    return EliminateOcclusionLayerElements(map, std::move(cells));
}

ZMapPickeUtil::Cells ZMapPickeUtil::SquareArea(ZEraseMap& map, ZCoordinate center, bool checkJam) {
    using enum ZDirection;
    Cells cells;
    for (ZDirection direction : {NONE, LEFT, RIGHT, TOP, BOTTOM}) {
        const ZEraseCell* cell = map.GetCell(center + direction);
        if (cell && (!checkJam || cell->canGenJam())) cells.push_back(cell->coordinate());
    }
    return EliminateOcclusionLayerElements(map, std::move(cells));
}

ZMapPickeUtil::Cells ZMapPickeUtil::SquareSquareArea(ZEraseMap& map, ZCoordinate center) {
    Cells cells;
    for (ZDirection direction : ZEraseDefine::ALL_DIRS_BOX) {
        if (map.IsInside(center + direction)) cells.push_back(center + direction);
    }
    return EliminateOcclusionLayerElements(map, std::move(cells));
}

ZMapPickeUtil::Cells ZMapPickeUtil::FullScreen(ZEraseMap& map) {
    Cells cells;
    for (int x = 0; x < map.width(); ++x) {
        for (int y = 0; y < map.height(); ++y) cells.push_back({x, y});
    }
    return EliminateOcclusionLayerElements(map, std::move(cells));
}

ZMapPickeUtil::Cells ZMapPickeUtil::ThreeLine(ZEraseMap& map, ZCoordinate center) {
    using enum ZDirection;
    Cells cells;
    for (int lane = -1; lane <= 1; ++lane) {
        // The 3 by 3 cells in the middle come from the columns.
        for (ZDirection direction : {LEFT, RIGHT}) {
            const ZCoordinate inner = center + ZCoordinate{0, lane} + direction;
            if (!StopsBlasts(map, inner)) AddArm(cells, map, inner + direction, direction, [](auto) { return false; });
        }
        const ZCoordinate middle = center + ZCoordinate{lane, 0};
        AddArm(cells, map, middle, TOP, [middle](ZCoordinate at) { return at == middle; });
        AddArm(cells, map, middle + BOTTOM, BOTTOM, [](auto) { return false; });
    }
    return EliminateOcclusionLayerElements(map, std::move(cells));
}

ZMapPickeUtil::Cells ZMapPickeUtil::LineCross(ZEraseMap& map, ZCoordinate center, ZCoordinate ignore) {
    using enum ZDirection;
    Cells cells;
    for (ZDirection direction : {TOP, BOTTOM, LEFT, RIGHT}) {
        AddArm(cells, map, center + direction, direction, [ignore](ZCoordinate at) { return at == ignore; });
    }
    std::erase(cells, ignore);
    return cells;
}

ZMapPickeUtil::Cells ZMapPickeUtil::SameLineWithDirection(ZEraseMap& map, ZCoordinate start, ZDirection direction,
                                                          bool includeStart) {
    Cells cells;
    for (ZCoordinate at : Walk(map, includeStart ? start : start + direction, direction)) {
        cells.push_back(map.IsInside(at) ? at : ZCoordinate::invalid);
        if (StopsBlasts(map, at)) return EliminateOcclusionLayerElements(map, std::move(cells));
    }
    cells.push_back(ZCoordinate::invalid);
    return EliminateOcclusionLayerElements(map, std::move(cells));
}

ZMapPickeUtil::Cells ZMapPickeUtil::SameColor(ZEraseMap& map, int color) {
    Cells cells;
    for (const ZEraseCell* cell : map.Cells()) {
        if (RayColor(*cell) == color) cells.push_back(cell->coordinate());
    }
    return EliminateOcclusionLayerElements(map, std::move(cells));
}

ZMapPickeUtil::ColorCells ZMapPickeUtil::MaxColor(ZEraseMap& map) {
    // What curtains hide is counted too.
    const auto count = [&](int color) {
        return std::ranges::count_if(map.Cells(), [color](ZEraseCell* cell) { return RayColor(*cell) == color; });
    };
    const int color = std::ranges::max({1, 2, 3, 4, 5, 6}, {}, count);
    return {SameColor(map, color), color};
}

ZMapPickeUtil::Cells ZMapPickeUtil::FilterOutEnergyBomb(ZEraseMap& map, Cells cells) {
    std::erase_if(cells, [&](ZCoordinate at) { return IsOf(map.GetTopElement(at), ZElementGroup::ENERGY_BOMB); });
    return cells;
}

ZMapPickeUtil::Cells ZMapPickeUtil::EliminateOcclusionLayerElements(ZEraseMap& map, Cells cells) {
    std::erase_if(cells, [&](ZCoordinate at) {
        return IsNamed(map.GetElement(at, ZElementLayer::CURTAIN), ZElementName::CURTAIN);
    });
    return cells;
}

std::vector<Ref<ZEraseEnergyBombElement>> ZMapPickeUtil::EneryBobm(ZEraseMap& map, ZEraseElement& erased) {
    std::vector<Ref<ZEraseEnergyBombElement>> bombs;
    for (const ZEraseCell* cell : map.Cells()) {
        ZEraseElement* object = cell->Get(ZElementLayer::OBJECT);
        if (!IsOf(object, ZElementGroup::ENERGY_BOMB) || object->color() != erased.color()) continue;
        if (cell->IsUnderCurtain(cell->coordinate())) continue;
        auto* bomb = dynamic_cast<ZEraseEnergyBombElement*>(object);
        if (bomb && bomb->energy > 0 && cell->MsgTarget(ZEraseDefine::MSG_ENERGY_BOMB) == bomb) bombs.push_back(bomb);
    }
    std::ranges::sort(bombs, {}, [](const auto& bomb) { return bomb->id(); });
    return bombs;
}

ZMapPickeUtil::Cells ZMapPickeUtil::JamH(ZEraseMap& map, ZCoordinate center) {
    return JamAlong(map, center, {ZDirection::RIGHT, ZDirection::LEFT});
}

ZMapPickeUtil::Cells ZMapPickeUtil::JamV(ZEraseMap& map, ZCoordinate center) {
    return JamAlong(map, center, {ZDirection::TOP, ZDirection::BOTTOM});
}

ZMapPickeUtil::Cells ZMapPickeUtil::JamLineCross(ZEraseMap& map, ZCoordinate center) {
    return JamAlong(map, center, {ZDirection::RIGHT, ZDirection::LEFT, ZDirection::TOP, ZDirection::BOTTOM});
}

ZMapPickeUtil::Cells ZMapPickeUtil::JamBomb(ZEraseMap& map, ZCoordinate center) {
    return JamSuperBomb(Bomb(map, center, true), map, center);
}

ZMapPickeUtil::Cells ZMapPickeUtil::JamSuperBomb(Cells area, ZEraseMap& map, ZCoordinate center) {
    if (!HasOpenJamAt(map, center)) area.clear();
    return area;
}

ZMapPickeUtil::Cells ZMapPickeUtil::JamThreeLine(ZEraseMap& map, ZCoordinate center) {
    using enum ZDirection;
    const auto jam = JamInBlock(map, center);
    Cells cells;
    for (int i = 0; i < 3; ++i) {
        for (int j = 0; j < 3; ++j) {
            const ZCoordinate at = center + ZCoordinate{i - 1, j - 1};
            if (jam[i][j] && map.IsInside(at) && !HasJamAt(map, at)) cells.push_back(at);
        }
    }

    for (ZDirection direction : {LEFT, RIGHT, BOTTOM, TOP}) {
        const ZCoordinate step = ZCoordinate::Step(direction);
        const ZCoordinate sideways = step.x != 0 ? ZCoordinate::Top : ZCoordinate::Right;
        std::array<bool, 3> carrying{};
        for (int lane = 0; lane < 3; ++lane) {
            const ZCoordinate edge = step + sideways * (lane - 1);
            carrying[lane] = jam[edge.x + 1][edge.y + 1];
        }
        for (ZCoordinate middle : Walk(map, center + step * 2, direction)) {
            for (int lane = 0; lane < 3; ++lane) CarryJam(cells, map, middle + sideways * (lane - 1), carrying[lane]);
        }
    }
    return cells;
}

bool ZMapPickeUtil::SameLineHHasJam(ZEraseMap& map, ZCoordinate cell) {
    return AnyOpenJam(map, {0, cell.y}, ZDirection::RIGHT);
}

bool ZMapPickeUtil::SameLineVHasJam(ZEraseMap& map, ZCoordinate cell) {
    return AnyOpenJam(map, {cell.x, 0}, ZDirection::TOP);
}

std::array<std::array<int, 3>, 4> ZMapPickeUtil::GetThreeLineEdges(ZEraseMap& map, const Cells& covered,
                                                                   ZCoordinate center) {
    using enum ZDirection;
    const int beyond = Timing().LINE_ERASE_EFFECT_OUT;
    const std::pair<ZDirection, int> sides[] = {
        {LEFT, -beyond}, {RIGHT, map.width() - 1 + beyond}, {BOTTOM, -beyond}, {TOP, map.height() - 1 + beyond}};

    std::array<std::array<int, 3>, 4> edges{};
    for (size_t side = 0; side < edges.size(); ++side) {
        const auto [direction, outside] = sides[side];
        const bool isRow = side < 2;
        for (int lane = 0; lane < 3; ++lane) {
            ZCoordinate end = center + (isRow ? ZCoordinate::Top : ZCoordinate::Right) * (lane - 1);
            for (ZCoordinate at : Walk(map, end, direction)) {
                if (HasCell(covered, at)) end = at;
            }
            const bool fliesOut = IsEdgeByDirection(map, end, direction) && !StopsBlasts(map, end);
            edges[side][lane] = fliesOut ? outside : isRow ? end.x : end.y;
        }
    }
    return edges;
}

bool ZMapPickeUtil::IsEdgeByDirection(ZEraseMap& map, ZCoordinate cell, ZDirection direction) {
    return std::ranges::none_of(Walk(map, cell + direction, direction), [&](auto at) { return map.IsInside(at); });
}

bool ZMapPickeUtil::IsMatchBombCenter(const ZEraseMsg& match, const ZEraseElement& piece, bool horizontal) {
    const auto lineOf = horizontal ? &ZCoordinate::y : &ZCoordinate::x;
    const auto placeOf = horizontal ? &ZCoordinate::x : &ZCoordinate::y;
    std::set<int> lines, places;
    for (ZCoordinate at : match.elements) {
        lines.insert(at.*lineOf);
        if (at.*lineOf == piece.coordinate().*lineOf) places.insert(at.*placeOf);
    }
    if (lines.size() < 2 || places.empty()) return false;
    return *std::next(places.begin(), std::ssize(places) / 2) == piece.coordinate().*placeOf;
}

}  // namespace game
