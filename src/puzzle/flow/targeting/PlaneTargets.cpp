#include "foundation/geometry/MathUtil.h"
#include "puzzle/core/board/Ranking.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

namespace game {
namespace {

// How many more planes a piece can take. It may fall below 0.
int PlanesLeft(const ZEraseElement& piece) {
    return piece.GetCommonValue(ZEraseElement::CommonIntKey::SQUARE);
}

int TakePlane(ZEraseElement& piece) {
    const int left = std::max(PlanesLeft(piece), INT_MIN + 1) - 1;
    piece.SetCommonValue(ZEraseElement::CommonIntKey::SQUARE, left);
    return left;
}

bool IsLarge(const ZEraseElement& piece) {
    return piece.width() > 1 || piece.height() > 1;
}

ZLvTarget GoalOf(ZElementName name) {
    if (name == ZElementName::DISH) return ZLvTarget::PLANT;
    if (name == ZElementName::RAINBOW_CAKE) return ZLvTarget::TOWEL;
    return ZTargetHelper::GetTarget(name);
}

// What is worth a plane on the board, and the choices among it.
class PlaneTargets {
public:
    using Cells = ZMapPickeUtil::Cells;

    PlaneTargets(const ZEraseGoal& goal, ZEraseMap& map) : _goal(goal), _map(map) {
        using enum ZElementName;
        for (const ZEraseCell* cell : CellsByRow(map)) {
            ZEraseElement* top = cell->GetTopElement(ZElementLayer::SAND);
            if (!top || IsOf(top, ZElementGroup::FLAP)) continue;
            if (top->name() == SHELL1 || top->name() == CURTAIN || top->name() == ROPE_BODY) continue;
            if (!IsLarge(*top) || top->coordinate() == cell->coordinate()) Consider(*top, cell->coordinate());
        }
    }

    bool Empty() const {
        return std::ranges::all_of(_byPriority, [](const auto& targets) { return targets.empty(); });
    }

    Cells ByPriority(int planes) {
        Cells chosen;
        for (size_t priority = 0; std::ssize(chosen) < planes && priority < _byPriority.size();) {
            auto& targets = _byPriority[priority];
            if (targets.empty()) {
                ++priority;
                continue;
            }
            const auto picked = targets.begin() + ZEraseRandom::Range(0, static_cast<int>(targets.size()) - 1);
            const ZCoordinate at = (*picked)->coordinate();
            chosen.push_back(at);
            if (TakePlane(**picked) > 0) continue;

            // It will be gone, and the next plane may go for what lies under it.
            targets.erase(picked);
            if (ZEraseElement* under = _map.GetTopBottomElement(at)) {
                Consider(*under, at);
                priority = 0;
            }
        }
        FillAtRandom(chosen, planes);
        return chosen;
    }

    Cells BestLine(bool isRow) {
        const int lines = isRow ? _map.height() : _map.width();
        const auto lineOf = [isRow](ZCoordinate at) { return isRow ? at.y : at.x; };
        std::vector<std::vector<int>> scores;
        for (const auto& targets : _byPriority) {
            std::vector<int>& counts = scores.emplace_back(lines);
            for (const ZEraseElement* target : targets) {
                const bool isDish = IsLarge(*target) && target->name() == ZElementName::DISH;
                const int weight = isDish ? std::min(0, PlanesLeft(*target)) : 1;
                for (int line = 0; line < lines; ++line) {
                    if (std::ranges::count(target->GetCoordinates(), line, lineOf) > 0) counts[line] += weight;
                }
            }
        }

        const int best = match3::tools::MathUtil::GetMaxIndex(scores);
        const Cells line = isRow ? Walk(_map, {0, best}, ZDirection::RIGHT) : Walk(_map, {best, 0}, ZDirection::TOP);
        TakePlaneFromAll(line);
        const auto first = std::ranges::find_if(line, [&](ZCoordinate at) { return CanSelect(at); });
        return first == line.end() ? Cells{} : Cells{*first};
    }

    Cells BestBomb() {
        match3::tools::MathUtil::ScoresByCell scores;
        for (const ZEraseCell* cell : CellsByRow(_map)) {
            if (!CanSelect(cell->coordinate())) continue;
            const Cells area = ZMapPickeUtil::Bomb(_map, cell->coordinate(), false);
            std::vector<int>& counts = scores.GetOrAdd(cell->coordinate());
            for (const auto& targets : _byPriority) {
                counts.push_back(0);
                for (const ZEraseElement* target : targets) counts.back() += WorthIn(area, *target);
            }
        }
        if (scores.empty()) return {};

        const ZCoordinate best = match3::tools::MathUtil::GetMaxIndex(scores);
        if (scores.ContainsKey(best)) TakePlaneFromAll(ZMapPickeUtil::Bomb(_map, best, false));
        return {best};
    }

private:
    // A floor under a normal piece is as urgent as that piece.
    void Consider(ZEraseElement& piece, ZCoordinate at) {
        Evaluate(&piece, at, piece.erasePriority());
        if (piece.group() != ZElementGroup::NORMAL) return;
        _normals.push_back(&piece);
        if (ZEraseElement* floor = _map.GetBottomElement(at)) Evaluate(floor, at, piece.erasePriority());
    }

    void Evaluate(ZEraseElement* piece, ZCoordinate at, int priority) {
        if (PlanesLeft(*piece) < 1 && !IsOf(piece, ZElementGroup::BREAD_MACHINE)) piece = _map.GetTopBottomElement(at);
        const ZLevelTargetData* goal = piece ? _goal.FindTarget(GoalOf(piece->name())) : nullptr;
        if (!goal || goal->isFinished()) return;
        if (ZEraseElement* struck = piece->GetSquareEraseCoordinate(_map)) {
            _byPriority[std::clamp(priority, 1, ZEraseDefine::Max_Square_Priority) - 1].push_back(struck);
        }
    }

    // Several planes may take the same piece.
    void FillAtRandom(Cells& chosen, int planes) {
        while (std::ssize(chosen) < planes && !_normals.empty()) {
            const auto picked = _normals.begin() + ZEraseRandom::Range(0, static_cast<int>(_normals.size()) - 1);
            if (const ZEraseElement* struck = (*picked)->GetSquareEraseCoordinate(_map)) {
                chosen.push_back(struck->coordinate());
            } else if (TakePlane(**picked) < 1) {
                _normals.erase(picked);
            }
        }
    }

    static int WorthIn(const Cells& area, const ZEraseElement& target) {
        if (!IsLarge(target)) return HasCell(area, target.coordinate());
        if (target.name() != ZElementName::DISH) return 1;
        const auto inside = std::ranges::count_if(target.GetCoordinates(), [&](auto at) { return HasCell(area, at); });
        return std::min(static_cast<int>(inside), PlanesLeft(target));
    }

    bool CanSelect(ZCoordinate at) const {
        const ZEraseElement* top = _map.GetTopElement(at);
        return top && top->canSelected();
    }

    // A cake or a log takes one hit from a blast, however many of its cells that covers.
    void TakePlaneFromAll(const Cells& blast) {
        const ZEraseElement* lastLarge = nullptr;
        for (ZCoordinate at : blast) {
            ZEraseElement* top = _map.GetTopElement(at);
            if (!top) continue;
            const bool once =
                IsLarge(*top) && (IsOf(top, ZElementGroup::RAINBOW_CAKE) || IsOf(top, ZElementGroup::LOGGERS));
            if (!once || std::exchange(lastLarge, top) != top) TakePlane(*top);
        }
    }

    const ZEraseGoal& _goal;
    ZEraseMap& _map;
    std::array<std::vector<ZEraseElement*>, ZEraseDefine::Max_Square_Priority> _byPriority;
    std::vector<ZEraseElement*> _normals;
};

// The plane speeds up all the way.
int FlightTicks(float distance, int launchWait) {
    const auto roots = MathUtil::CalculateLinearEquationInTwoUnknwons(Timing().Square_Plane_Fly_Speed2 / 2,
                                                                      Timing().Square_Plane_Fly_Speed, -distance);
    const float ticks = roots.result1 > 0 ? roots.result1 : roots.result2 > 0 ? roots.result2 : 0;
    return engine::Truncate<int>(std::trunc(double{ticks}) + launchWait);
}

}  // namespace

ZMapPickeUtil::Cells ZMapPickeUtil::GetRocketTarget(ZEraseRuntimeData& runtime, ZEraseMap& map, bool /*hasJam*/,
                                                    int planes, std::string_view kind) {
    if (planes > ZEraseDefine::MAX_MAP_W * ZEraseDefine::MAX_MAP_H) throw std::out_of_range("Too many planes");
    PlaneTargets targets(*runtime.goal, map);
    if (!targets.Empty()) {
        if (kind == ZEraseDefine::SquareLineH) return targets.BestLine(true);
        if (kind == ZEraseDefine::SquareLineV) return targets.BestLine(false);
        if (kind == ZEraseDefine::SquareBomb) return targets.BestBomb();
    }
    return targets.ByPriority(planes);
}

int ZMapPickeUtil::CalculateSquareFlyTime(ZCoordinate from, ZCoordinate to, bool isCombine) {
    return FlightTicks(ZCoordinate::GetDistance(from, to),
                       isCombine ? Timing().Square_Plane_Launch_Wait2 : Timing().Square_Plane_Launch_Wait);
}

int ZMapPickeUtil::CalculateSquareFlyTime(Vector3 from, Vector3 to) {
    return FlightTicks((to - from).Length(), Timing().Square_Plane_Launch_Wait);
}

}  // namespace game
