#include "foundation/events/ZEventManager.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

namespace game {
namespace {

ZEraseMsg ToCell(std::string_view name, ZCoordinate cell, int delay, int count, uint32_t groupId = 0) {
    return {.msg = std::string(name), .elements = {cell}, .segDelay = delay, .segCount = count, .group_id = groupId};
}

ZEraseMsg JamInto(ZCoordinate cell, int delay, int count = 0, uint32_t groupId = 0) {
    return ToCell(ZEraseDefine::MSG_CREATE_JAM, cell, delay, count, groupId);
}

// How far a wave has to go: in squares, diamonds or circles.
struct Reach {
    Reach(ZCoordinate center, ZCoordinate cell) : across(Gap(center.x, cell.x)), along(Gap(center.y, cell.y)) {}

    int Ring() const { return std::max(across, along); }
    int Walking() const { return across + along; }
    double Straight() const { return std::sqrt(across * across + along * along); }

    // Limited, since scripts may name any centre.
    static int Gap(int64_t a, int64_t b) { return static_cast<int>(std::min<int64_t>(std::abs(a - b), 10000)); }

    int across, along;
};

// A blast meets a large box once. When that has destroyed it, what lies under its other cells is spared.
void KeepOneCellOfEachBox(const ZEraseMap& map, ZPatternHelper::Cells& cells) {
    std::vector<const ZEraseElement*> boxes;
    std::erase_if(cells, [&](ZCoordinate at) {
        const ZEraseElement* object = map.GetElement(at, ZElementLayer::OBJECT);
        if (!IsOf(object, ZElementGroup::SAFEBOX) && !IsOf(object, ZElementGroup::GARDEN)) return false;
        boxes.push_back(object);
        return std::ranges::count(boxes, object) > 1;
    });
}

// Where the rocket of a line stops.
ZCoordinate EndOfLine(const ZEraseMap& map, ZCoordinate center, ZDirection direction, ZCoordinate stoppedAt) {
    if (stoppedAt != ZCoordinate::invalid) return stoppedAt;
    const int beyond = Timing().LINE_ERASE_EFFECT_OUT;
    switch (direction) {
        case ZDirection::LEFT: return {-beyond, center.y};
        case ZDirection::RIGHT: return {map.width() - 1 + beyond, center.y};
        case ZDirection::TOP: return {center.x, map.height() - 1 + beyond};
        default: return {center.x, -beyond};
    }
}

// A booster reaches the centre as the first cell of the half that goes right or up.
ZPatternHelper::Sweep SweepLine(ZEraseMap& map, ZCoordinate center, ZDirection first, ZDirection second, bool hasJam,
                                bool ignoreCenter, bool isBooster) {
    const uint32_t group = ZPatternHelper::GetUniqueId();
    ZEraseMsgs messages;
    if (!ignoreCenter && !isBooster && !IsOf(map.GetElement(center, ZElementLayer::OBJECT), ZElementGroup::SAFEBOX)) {
        messages.push_back(ToCell(ZEraseDefine::MSG_LINE_ERASE, center, 0, Timing().LINE_ERASE_MIN_BLOCK_SEG, group));
    }
    if (hasJam) messages.push_back(JamInto(center, 0));

    const auto runHalf = [&](ZDirection direction) {
        const bool fromCenter = isBooster && (direction == ZDirection::RIGHT || direction == ZDirection::TOP);
        auto half = ZPatternHelper::FillInLineMsgByDirection(map, center, direction, group, hasJam, fromCenter);
        std::ranges::move(half.messages, back_inserter(messages));
        return EndOfLine(map, center, direction, half.firstEnd);
    };
    const ZCoordinate firstEnd = runHalf(first);
    const ZCoordinate secondEnd = runHalf(second);
    return {std::move(messages), firstEnd, secondEnd};
}

bool HasSandAt(const ZEraseMap& map, ZCoordinate at) {
    return IsOf(map.GetElement(at, ZElementLayer::SAND), ZElementGroup::SAND);
}

// Tells the display how many cells a garden has newly covered. A shut flap or a curtain keeps the sand out.
void CountGardenSand(const ZEraseMap& map, const ZPatternHelper::Cells& cells) {
    PageContext& page = LevelContext::Instance().page();
    int added = 0;
    for (ZCoordinate at : cells) {
        if (!HasSandAt(map, at)) continue;
        added += !HasCell(page.curGenElementList, at) || HasCell(page.sandEraseElementList, at);
        AddCellOnce(page.curGenElementList, at);
        std::erase(page.sandEraseElementList, at);
    }
    ZEventManager::Instance().Send(GameEvents::AddCollectTarget::Create(added));
}

}  // namespace

ZPatternHelper::Sweep ZPatternHelper::EraseH(ZEraseMap& map, ZCoordinate center, bool hasJam, bool ignoreCenter,
                                             bool isBooster) {
    return SweepLine(map, center, ZDirection::LEFT, ZDirection::RIGHT, hasJam, ignoreCenter, isBooster);
}

ZPatternHelper::Sweep ZPatternHelper::EraseV(ZEraseMap& map, ZCoordinate center, bool hasJam, bool ignoreCenter,
                                             bool isBooster) {
    return SweepLine(map, center, ZDirection::TOP, ZDirection::BOTTOM, hasJam, ignoreCenter, isBooster);
}

ZPatternHelper::Sweep ZPatternHelper::FillInLineMsgByDirection(ZEraseMap& map, ZCoordinate start, ZDirection direction,
                                                               uint32_t groupId, bool hasJam, bool isBooster) {
    const Cells whole = ZMapPickeUtil::SameLineWithDirection(map, start, direction, isBooster);
    const Cells line = ZMapPickeUtil::FilterOutEnergyBomb(map, whole);
    const Cells& ended = line.empty() ? whole : line;
    Sweep half{.firstEnd = ended.empty() ? ZCoordinate::invalid : ended.back(), .secondEnd = ZCoordinate::invalid};

    const int block = Timing().LINE_ERASE_MIN_BLOCK_SEG;
    int delay = Timing().LINE_ERASE_WAIT_SEG;
    bool carriesJam = hasJam || HasJamAt(map, start);
    for (ZCoordinate at : GetCFilterSafeBox(map, line, direction)) {
        if (const ZEraseCell* cell = map.GetCell(at)) {
            half.messages.push_back(
                ToCell(ZEraseDefine::MSG_LINE_ERASE, at, Timing().JAM_GEN_PRE_SEG + delay, block, groupId));
            if (carriesJam && cell->canGenJam() && !cell->hasJam()) half.messages.push_back(JamInto(at, delay, block));
            carriesJam = carriesJam ? cell->canGenJam() || isBooster : HasOpenJamAt(map, at);
        }
        delay += Timing().LINE_ERASE_GAP_SEG;
    }
    return half;
}

ZPatternHelper::Cells ZPatternHelper::GetCFilterSafeBox(ZEraseMap& map, Cells line, ZDirection) {
    KeepOneCellOfEachBox(map, line);
    return line;
}

ZPatternHelper::Cells ZPatternHelper::GetCFilterSafeBox(ZEraseMap& map, const Cells& area) {
    Cells cells;
    for (const ZEraseCell* cell : CellsByRow(map)) {
        if (HasCell(area, cell->coordinate())) cells.push_back(cell->coordinate());
    }
    KeepOneCellOfEachBox(map, cells);
    return cells;
}

ZEraseMsgs ZPatternHelper::EraseBomb(ZEraseMap& map, ZCoordinate center, const Cells& cells, bool hasJam) {
    if (cells.empty()) return {};
    const uint32_t group = GetUniqueId();
    const int block = Timing().BOMB_ERASE_MIN_BLOCK_SEG;
    const bool carriesJam = hasJam || HasJamAt(map, center);

    ZEraseMsgs messages;
    if (carriesJam) messages.push_back(JamInto(center, 0, block));
    for (ZCoordinate at : GetCFilterSafeBox(map, ZMapPickeUtil::FilterOutEnergyBomb(map, cells))) {
        const int delay = Timing().BOMB_ERASE_DELAY + Reach(center, at).Ring() * Timing().BOMB_ERASE_GAP_SEG;
        messages.push_back(ToCell(ZEraseDefine::MSG_BOMB_ERASE, at, delay + Timing().JAM_GEN_PRE_SEG, block, group));
        if (carriesJam) messages.push_back(JamInto(at, delay));
    }
    return messages;
}

ZEraseMsgs ZPatternHelper::EraseSuperBomb(ZEraseMap& map, ZCoordinate center, const Cells& cells, bool hasJam) {
    const uint32_t group = GetUniqueId();
    ZEraseMsgs messages;
    for (ZCoordinate at : GetCFilterSafeBox(map, cells)) {
        const int delay = Timing().BOMB_ERASE_SUPER_BOMB_DELAY + Timing().JAM_GEN_PRE_SEG +
                          engine::Round<int>(Timing().BOMB_ERASE_GAP_SEG * Reach(center, at).Straight());
        messages.push_back(ToCell(ZEraseDefine::MSG_LINE_ERASE, at, delay, 0, group));
        if (hasJam) messages.push_back(JamInto(at, delay));
    }
    return messages;
}

ZEraseMsgs ZPatternHelper::EraseFullScreen(ZEraseMap& map, const Cells& cells, ZCoordinate center) {
    const uint32_t group = GetUniqueId();
    ZEraseMsgs messages;
    for (ZCoordinate at : GetCFilterSafeBox(map, cells)) {
        const int delay = Timing().FULLSCREEN_DELAY + Timing().JAM_GEN_PRE_SEG +
                          Timing().FULLSCREEN_ERASE_INTERVAL * Reach(center, at).Walking();
        messages.push_back(ToCell(ZEraseDefine::MSG_LINE_ERASE, at, delay, Timing().FULLSCREEN_ERASE_BLOCK, group));
    }
    return messages;
}

ZEraseMsgs ZPatternHelper::CreateJamFullScreen(const Cells& cells, ZCoordinate center, bool hasJam) {
    if (!hasJam) return {};
    const uint32_t group = GetUniqueId();
    ZEraseMsgs messages;
    for (ZCoordinate at : cells) {
        const int delay = Timing().FULLSCREEN_DELAY + Timing().FULLSCREEN_ERASE_INTERVAL * Reach(center, at).Walking();
        messages.push_back(JamInto(at, delay, Timing().FULLSCREEN_ERASE_BLOCK, group));
    }
    return messages;
}

ZPatternHelper::Blast ZPatternHelper::EraseThreeLine(ZEraseMap& map, ZCoordinate center) {
    Blast blast{.cells = ZMapPickeUtil::ThreeLine(map, center)};
    const uint32_t group = GetUniqueId();
    for (ZCoordinate at : GetCFilterSafeBox(map, blast.cells)) {
        const int delay = Timing().LINE_ERASE_THREE_Anim_SEG + Timing().LINE_ERASE_GAP_SEG * Reach(center, at).Ring();
        blast.messages.push_back(
            ToCell(ZEraseDefine::MSG_LINE_ERASE, at, delay, Timing().LINE_ERASE_MIN_BLOCK_SEG, group));
    }
    return blast;
}

ZEraseMsgs ZPatternHelper::CreateJamThreeLine(ZEraseMap& map, ZCoordinate center) {
    const Cells cells = ZMapPickeUtil::JamThreeLine(map, center);
    if (cells.empty()) return {};
    const uint32_t group = GetUniqueId();
    ZEraseMsgs messages;
    for (ZCoordinate at : cells) {
        const Reach reach(center, at);
        const int wait = Timing().LINE_ERASE_THREE_WAIT_SEG * (reach.along < 2 ? 1 : 2);
        messages.push_back(
            JamInto(at, wait + Timing().LINE_ERASE_GAP_SEG * reach.Ring(), Timing().LINE_ERASE_MIN_BLOCK_SEG, group));
    }
    return messages;
}

ZPatternHelper::Blast ZPatternHelper::EraseSquare(ZEraseMap& map, ZEraseElement& square, int delay) {
    const ZCoordinate center = square.coordinate();
    Blast blast{.cells = ZMapPickeUtil::FilterOutEnergyBomb(map, ZMapPickeUtil::SquareArea(map, center, false))};
    for (ZCoordinate at : blast.cells) {
        // A group for each: a large piece under two arms of the cross is hit twice.
        blast.messages.push_back(ToCell(ZEraseDefine::MSG_SQUARE_ERASE, at, delay, 0, GetUniqueId()));
        blast.messages.back().center = center;
    }
    return blast;
}

ZEraseMsg ZPatternHelper::EraseSpreadSandJar(ZEraseMap& map, ZCoordinate center) {
    ZEraseMsg sand = ToCell(ZEraseDefine::MSG_CREATE_SPREAD_SAND, center, Timing().LINE_ERASE_WAIT_SEG,
                            Timing().LINE_ERASE_MIN_BLOCK_SEG, GetUniqueId());
    for (ZDirection direction : ZEraseDefine::ALL_DIRS_BOX) {
        const ZEraseCell* cell = map.GetCell(center + direction);
        if (cell && !cell->HasSpreadBlockElement()) sand.elements.push_back(cell->coordinate());
    }
    return sand;
}

ZEraseMsg ZPatternHelper::EraseGarden(ZEraseMap& map, ZEraseElement& garden) {
    // The ring around it is cut as on a board of 9 by 9, whatever the real size.
    const auto sizeFrom = [](int edge) { return edge >= 1 && edge <= 6 ? 4 : 3; };
    const ZCoordinate anchor = garden.coordinate();
    const ZCoordinate corner = anchor - ZCoordinate{anchor.x != 0, anchor.y != 0};

    Cells cells = garden.GetCoordinates();
    for (const ZEraseCell* cell : CellsByRow(map)) {
        const ZEraseElement* object = cell->Get(ZElementLayer::OBJECT);
        if (!(cell->coordinate() - corner).IsInBox(sizeFrom(anchor.x), sizeFrom(anchor.y))) continue;
        if (object && object->name() >= ZElementName::GARDEN1 && object->name() <= ZElementName::GARDEN5) continue;
        cells.push_back(cell->coordinate());
    }
    for (ZCoordinate at : cells) {  // the level's own sand counts already
        if (HasSandAt(map, at)) AddCellOnce(LevelContext::Instance().page().curGenElementList, at);
    }

    ZEraseMsg sand = CreateEraseMsg(ZEraseDefine::MSG_CREATE_GARDEN_SAND, cells, 50, 0, {},
                                    [cells, map = Ref(&map)] { CountGardenSand(*map, cells); });
    sand.group_id = GetUniqueId();
    return sand;
}

ZEraseMsgs ZPatternHelper::EnergyBomb(ZEraseMap& map, ZEraseElement& erased) {
    ZEraseMsgs messages;
    for (const auto& bomb : ZMapPickeUtil::EneryBobm(map, erased)) {
        messages.push_back(ToCell(ZEraseDefine::MSG_ENERGY_BOMB, bomb->coordinate(), 0, 0));
        --bomb->energy;
    }
    return messages;
}

}  // namespace game
