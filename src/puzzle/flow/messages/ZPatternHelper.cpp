// Groups, matches and single messages. BlastMessages.cpp has lines and areas, RayMessages.cpp what flies to many cells.

#include "puzzle/flow/messages/ZPatternHelper.h"

#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/flow/messages/ZEraseMsgResponse.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

namespace game {
namespace {

ZEraseMsg Centred(std::string_view name, ZPatternHelper::Cells cells, ZCoordinate center, int delay = 0) {
    return {.msg = std::string(name), .elements = std::move(cells), .center = center, .segDelay = delay};
}

ZEraseMsg InGroup(uint32_t groupId, ZEraseMsg message) {
    message.group_id = groupId;
    return message;
}

std::optional<ZEraseMsg> JamIfAny(ZPatternHelper::Cells cells, ZCoordinate center, int delay) {
    if (cells.empty()) return std::nullopt;
    return ZPatternHelper::CreateJamPattern(std::move(cells), center, delay);
}

}  // namespace

uint32_t ZPatternHelper::GetUniqueId() {
    return ++LevelContext::Instance().lastGroupId;
}

uint32_t ZPatternHelper::GetCurrentId() {
    return LevelContext::Instance().lastGroupId;
}

void ZPatternHelper::Reset() {
    LevelContext::Instance().lastGroupId = 0;
    ResetData();
}

void ZPatternHelper::ResetData() {
    PageContext& page = LevelContext::Instance().page();
    page.curTargets.clear();
    page.curGenElementList.clear();
    page.sandEraseElementList.clear();
    page.curCurtainInfo.Clear();
}

const ZPatternHelper::Cells& ZPatternHelper::curGenElementList() {
    return LevelContext::Instance().page().curGenElementList;
}

const ZPatternHelper::Cells& ZPatternHelper::sandEraseElementList() {
    return LevelContext::Instance().page().sandEraseElementList;
}

const ZPatternHelper::Cells& ZPatternHelper::curTargets() {
    return LevelContext::Instance().page().curTargets;
}

const ILDictionary<ZElementName, Ref<ZEraseCurtainElement>>& ZPatternHelper::curCurtainInfo() {
    return LevelContext::Instance().page().curCurtainInfo;
}

ZEraseMsg ZPatternHelper::CreateEraseMsg(std::string_view name, Cells cells, int segDelay, int segCount,
                                         std::string extraMsg, std::function<void()> segAction) {
    return {.msg = std::string(name),
            .elements = std::move(cells),
            .segDelay = segDelay,
            .segCount = segCount,
            .extraMsg = std::move(extraMsg),
            .segAction = std::move(segAction)};
}

ZEraseMsgs ZPatternHelper::PatternMsgs(ZEraseMap& map, std::span<const ZErasePattern> patterns) {
    ZEraseMsgs messages;
    for (const ZErasePattern& pattern : patterns) {
        messages.push_back(CombieErasePattern(pattern));
        if (auto jam = AddMatchJamPattern(map, pattern)) messages.push_back(std::move(*jam));
    }
    return messages;
}

ZEraseMsg ZPatternHelper::CombieErasePattern(const ZErasePattern& pattern) {
    return {.msg = std::string(ZEraseDefine::MsgFromPattern(pattern.name)),
            .elements = pattern.elements,
            .center = pattern.center,
            .segCount = Timing().Combie_Special_Seg,
            .group_id = GetUniqueId(),
            .name = pattern.name};
}

std::optional<ZEraseMsg> ZPatternHelper::AddMatchJamPattern(ZEraseMap& map, const ZErasePattern& pattern) {
    const auto jammed = std::ranges::find_if(pattern.elements, [&](ZCoordinate at) { return HasJamAt(map, at); });
    if (pattern.name == PatternName::NONE || jammed == pattern.elements.end()) return std::nullopt;

    const ZEraseElement* target = map.GetCell(*jammed)->MsgTarget(ZEraseDefine::MsgFromPattern(pattern.name));
    if (!IsOf(target, ZElementGroup::NORMAL) && !IsOf(target, ZElementGroup::MATCH_BOMB)) return std::nullopt;
    Cells cells = pattern.elements;
    std::erase_if(cells, [&](ZCoordinate at) { return !map.IsInside(at); });
    return CreateJamPattern(std::move(cells), pattern.center, 0);
}

ZEraseMsgs ZPatternHelper::DelayErasePattern(const ZErasePattern& pattern) {
    ZEraseMsg message = CombieErasePattern(pattern);
    message.segCount = Timing().Normal_Element_Erase_Seg;
    ZEraseMsgs messages;
    for (ZCoordinate at : pattern.elements) {
        message.elements = {at};
        messages.push_back(message);
        message.segDelay += 2;
    }
    return messages;
}

bool ZPatternHelper::HasJamsInElements(ZEraseMap& map, std::span<ZEraseElement* const> elements) {
    return std::ranges::any_of(elements, [&](auto* piece) { return piece && HasJamAt(map, piece->coordinate()); });
}

ZEraseMsg ZPatternHelper::HoldElementMsg(ZCoordinate cell, int segCount) {
    return CreateEraseMsg(ZEraseDefine::MSG_EMPTY, {cell}, 0, segCount);
}

ZEraseMsg ZPatternHelper::SameLevelPattern(ZCoordinate cell, uint32_t groupId) {
    return InGroup(groupId, NotifyOtherLevel({cell}, cell));
}

ZEraseMsg ZPatternHelper::NeighborPattern(Cells cells, uint32_t groupId, int color) {
    return {.msg = std::string(ZEraseDefine::MSG_NEIGHBOR_NOTIFY),
            .elements = std::move(cells),
            .group_id = groupId,
            .color = color};
}

ZEraseMsg ZPatternHelper::SwapPattern(ZEraseMap& map, ZEraseElement& from, ZEraseElement& to) {
    const ZEraseElement& special = ZEraseDefine::IsSpecialElement(from.group()) ? from : to;
    return {.msg = std::string(ZEraseDefine::MSG_SWAP),
            .elements = {special.coordinate()},
            .hasJam = HasJamAt(map, from.coordinate()) || HasJamAt(map, to.coordinate())};
}

ZEraseMsg ZPatternHelper::SwapPattern(ZEraseElement& from, ZEraseElement& to) {
    return Centred(ZEraseDefine::MSG_SWAP, {from.coordinate(), to.coordinate()}, from.coordinate());
}

ZEraseMsg ZPatternHelper::DoubleTapPattern(ZCoordinate cell) {
    return InGroup(GetUniqueId(), Centred(ZEraseDefine::MSG_DOUBLE_TAP, {cell}, cell));
}

ZEraseMsg ZPatternHelper::SpadeTapPattern(ZCoordinate cell, int delay) {
    return Centred(ZEraseDefine::MSG_SPADE_TAP, {cell}, cell, delay);
}

ZEraseMsg ZPatternHelper::BoomSetTapPattern(ZCoordinate cell) {
    return Centred(ZEraseDefine::MSG_BOOMSET_TAP, {cell}, cell);
}

ZEraseMsg ZPatternHelper::SpadeItemNormalPattern(ZCoordinate cell, int delay) {
    return CreateEraseMsg(ZEraseDefine::MSG_SPADE_ITEM_NORMAL, {cell}, delay, 0);
}

ZEraseMsg ZPatternHelper::NotifyOtherLevel(Cells cells, ZCoordinate center) {
    return Centred(ZEraseDefine::MSG_OTHER_LEVEL_NOTIFY, std::move(cells), center);
}

ZEraseMsg ZPatternHelper::BonusTime(Cells cells) {
    return CreateEraseMsg(ZEraseDefine::MSG_BONUS_TIME, std::move(cells), 0, 0);
}

ZEraseMsg ZPatternHelper::SquareCombPattern(Cells cells, ZCoordinate center, std::string_view name, int delay) {
    if (cells.empty()) cells.push_back(center);
    return Centred(name, std::move(cells), center, delay);
}

ZEraseMsg ZPatternHelper::EraseSquareSquare_SingleCell(ZCoordinate cell, int delay) {
    return Centred(ZEraseDefine::MSG_ROCKET_ERASE, {cell}, cell, delay);
}

ZEraseMsg ZPatternHelper::EraseBombColor(Cells cells, ZCoordinate center) {
    return Centred(ZEraseDefine::MSG_BOMB_ERASE, std::move(cells), center);
}

ZEraseMsg ZPatternHelper::GenIce(Cells cells) {
    return {.elements = std::move(cells)};
}

void ZPatternHelper::EraseLineColor(const Cells& cells, ZCoordinate center, ZEraseMsgResponse& rsp) {
    for (size_t first = 0; first < cells.size(); first += 3) {
        Cells run(cells.begin() + first, cells.begin() + std::min(first + 3, cells.size()));
        rsp.Pattern(Centred(ZEraseDefine::MSG_LINE_ERASE, std::move(run), center));
    }
}

ZEraseMsg ZPatternHelper::CreateJamPattern(Cells cells, ZCoordinate center, int delay) {
    return Centred(ZEraseDefine::MSG_CREATE_JAM, std::move(cells), center, delay);
}

std::optional<ZEraseMsg> ZPatternHelper::CreateJamH(ZEraseMap& map, ZCoordinate center, float delay) {
    return JamIfAny(ZMapPickeUtil::JamH(map, center), center, engine::Truncate<int>(delay));
}

std::optional<ZEraseMsg> ZPatternHelper::CreateJamV(ZEraseMap& map, ZCoordinate center, float delay) {
    return JamIfAny(ZMapPickeUtil::JamV(map, center), center, engine::Truncate<int>(delay));
}

std::optional<ZEraseMsg> ZPatternHelper::CreateJamArea(ZEraseMap& map, ZCoordinate center, int delay, Cells area,
                                                       bool hasJam) {
    return hasJam || HasJamAt(map, center) ? JamIfAny(std::move(area), center, delay) : std::nullopt;
}

std::optional<ZEraseMsg> ZPatternHelper::CreateJamBombColor(Cells cells, ZEraseMap& map, ZCoordinate center) {
    return HasOpenJamAt(map, center) ? JamIfAny(std::move(cells), center, 0) : std::nullopt;
}

bool ZPatternHelper::InList(ZCoordinate cell, const Cells& cells) {
    return HasCell(cells, cell);
}

ZPatternHelper::Cells ZPatternHelper::GetListRemoveList(Cells cells, const Cells& removed) {
    std::erase_if(cells, [&](ZCoordinate at) { return HasCell(removed, at); });
    return cells;
}

}  // namespace game
