#include "puzzle/core/elements/SpecialElements.h"

#include "foundation/text/Split.h"
#include "puzzle/core/board/ZEraseMapBase.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/level/LevelContext.h"

namespace game {
namespace {

constexpr auto planeHitsKey = ZEraseElement::CommonIntKey::SQUARE;

std::vector<std::string> ParamFields(std::string_view param, size_t least) {
    std::vector<std::string> fields = Split(param, ':');
    if (fields.size() < least) throw FormatError(fmt::format("The parameter \"{}\" needs {} fields", param, least));
    return fields;
}

// The parameter as a number; one that is none becomes the fallback.
int CountOr(std::string& param, int fallback) {
    if (const std::optional<int> count = TryParse<int>(param)) return *count;
    param = std::to_string(fallback);
    return fallback;
}

}  // namespace

void ZDataParseUtil::ParseEleParam(std::string_view param, std::vector<int>& values) {
    constexpr int mostValues = 10'000;
    for (const std::string_view item : Parts(param, '|')) {
        const std::vector<std::string> fields = ParamFields(item, 2);
        const int value = Parse<int>(fields[0]), count = Parse<int>(fields[1]);
        if (std::ssize(values) + count > mostValues)
            throw FormatError(fmt::format("\"{}\" has too many values", param));
        values.insert(values.end(), std::max(count, 0), value);
    }
}

ZEraseEnergyBombElement::ZEraseEnergyBombElement(ZElementName name, std::string text, ZCellShape shape)
    : ZEraseElement(name, std::move(text), shape), energy(Parse<int>(param)) {}

ZEraseSafeBoxElement::ZEraseSafeBoxElement(ZElementName name, std::string text, ZCellShape shape)
    : ZEraseElement(name, std::move(text), shape),
      SafeBoxCount(CountOr(param, int(name) - int(ZElementName::SAFEBOX_0) + 1)) {}

ZEraseElement* ZEraseCollection1Element::GetSquareEraseCoordinate(const ZEraseMapBase& map) {
    for (ZCoordinate at = coordinate() + ZDirection::BOTTOM; map.IsInside(at) || map.IsAirCell(at); --at.y) {
        ZEraseElement* below = map.GetTopElement(at);
        if (below && below->GetCommonValue(planeHitsKey) > 0 && below->canSelected()) return below;
    }
    return nullptr;
}

ZEraseDishElement::ZEraseDishElement(ZElementName name, std::string text, ZCellShape shape)
    : ZEraseElement(name, std::move(text), shape), dishCount(CountOr(param, 4)) {
    SetCommonValue(planeHitsKey, dishCount);
}

ZEraseTowelElement::ZEraseTowelElement(ZElementName name, std::string text, ZCellShape shape)
    : ZEraseElement(name, std::move(text), shape) {
    ZDataParseUtil::ParseEleParam(param, towelList);
    Order();
    SetCommonValue(planeHitsKey, int(towelList.size()));
}

bool ZEraseTowelElement::Calc(int color) {
    if (const auto struck = std::ranges::find(towelList, color); struck != towelList.end()) *struck = -1;
    const int left = int(towelList.size() - std::ranges::count(towelList, -1));
    SetCommonValue(planeHitsKey, std::min(left, GetCommonValue(planeHitsKey)));
    return left < 1;
}

void ZEraseTowelElement::Order() {
    std::ranges::sort(towelList);
}

ZEraseCurtainElement::ZEraseCurtainElement(ZElementName name, std::string text, ZCellShape shape)
    : ZEraseElement(name, std::move(text), shape) {
    const std::vector<std::string> fields = ParamFields(param, 4);
    CurtainWidth = Parse<int>(fields[0]);
    CurtainHeight = Parse<int>(fields[1]);
    curtainEraseElement = CheckCurtainElementName(Parse<int>(fields[2]));
    curtainEraseElementNumber = Parse<int>(fields[3]);
    CheckCurtainWidthOrHeight();
    page = &LevelContext::Instance().page();
    page->curCurtainInfo.Set(curtainEraseElement, this);
}

ZElementName ZEraseCurtainElement::CheckCurtainElementName(int code) {
    using enum ZElementName;
    constexpr std::array kinds = {NORMAL_A, NORMAL_B, NORMAL_D, NORMAL_E, NORMAL_F, BULB_1, BULB_2};
    return size_t(code) < kinds.size() ? kinds[code] : NORMAL_A;
}

void ZEraseCurtainElement::CheckCurtainWidthOrHeight() {
    _width = CurtainWidth;
    _height = CurtainHeight;
}

ZEraseFlapElement::ZEraseFlapElement(ZElementName name, std::string text, ZCellShape shape)
    : ZEraseElement(name, std::move(text), shape), currentRound(LevelContext::Instance().operationRound) {
    isActive = Parse<bool>(param);
}

void ZEraseRopeElement::Init(int color, const std::vector<RopeData>& ropes, ZEraseMapBase& page) {
    ropeColor = color;
    ropeList = ropes;
    map = &page;

    const auto beside = [&](ZDirection side) {
        return dynamic_cast<ZEraseRopeElement*>(page.GetElement(coordinate() + side, ZElementLayer::ROPE));
    };
    left = beside(ZDirection::LEFT);
    right = beside(ZDirection::RIGHT);
    top = beside(ZDirection::TOP);
    bottom = beside(ZDirection::BOTTOM);

    ropeCellInfos.Clear();
    for (const RopeData& rope : ropeList) {
        const int index = int(std::ranges::find(rope.ropeCells, coordinate()) - rope.ropeCells.begin());
        const int last = int(rope.ropeCells.size()) - 1;
        if (index <= last) ropeCellInfos.Set(rope.ropeIndex, {rope.ropeIndex, index, index == last, index == 0});
    }
}

void ZEraseRopeElement::Init(const ZEraseRopeElement& replaced) {
    ropeColor = replaced.ropeColor;
    ropeList = replaced.ropeList;
    map = replaced.map;
    ropeCellInfos = replaced.ropeCellInfos;
    left = replaced.left;
    right = replaced.right;
    top = replaced.top;
    bottom = replaced.bottom;
}

bool ZEraseRopeElement::InRope() const {
    return std::ranges::any_of(
        ropeList, [&](const RopeData& rope) { return std::ranges::count(rope.ropeCells, coordinate()) > 0; });
}

std::vector<ZEraseRopeElement::RopeData> ZEraseRopeElement::GetRopeWithHead() const {
    const auto holdsOtherHead = [this](ZCoordinate at) {
        const ZEraseElement* piece = at == coordinate() ? nullptr : map->GetElement(at, ZElementLayer::ROPE);
        return piece && (piece->name() == ZElementName::ROPE_HEAD1 || piece->name() == ZElementName::ROPE_HEAD2);
    };
    std::vector<RopeData> ropes;
    for (const RopeData& rope : ropeList) {
        if (std::ranges::none_of(rope.ropeCells, holdsOtherHead)) ropes.push_back(rope);
    }
    return ropes;
}

ZEraseMouseHoleElement::ZEraseMouseHoleElement(ZElementName name, std::string text, ZCellShape shape)
    : ZEraseElement(name, std::move(text), shape), holeState(param == "1" ? HoleState::MOUSE : HoleState::EMPTY) {}

ZEraseLoggersElement::ZEraseLoggersElement(ZElementName name, std::string text, ZCellShape shape)
    : ZEraseElement(name, std::move(text), shape), _width(cfg().Width), _height(cfg().Height) {
    const std::vector<std::string> fields = ParamFields(param, 4);
    direction = Parse<int>(fields[2]);
    plaidNumber = Parse<int>(fields[3]);
    if (direction < 0 || direction > 3 || plaidNumber < 0 || plaidNumber >= ZEraseDefine::MAX_MAP_W) {
        throw FormatError(
            fmt::format("The log \"{}\" needs a direction from 0 to 3 and a length that fits a board", param));
    }
    CheckLoggersWidthOrHeight();
    SetCommonValue(planeHitsKey, plaidNumber);
}

void ZEraseLoggersElement::CheckLoggersWidthOrHeight() {
    (direction < 2 ? _height : _width) = int(plaidNumber + 1u);
}

ZCoordinate ZEraseLoggersElement::CalculatePos(ZCoordinate placed) const {
    return placed + ZCoordinate{direction == 2, direction == 1} * plaidNumber;
}

void ZEraseLoggersElement::SetCoordinate(ZCoordinate placed) {
    constexpr std::array ways = {ZDirection::TOP, ZDirection::BOTTOM, ZDirection::LEFT, ZDirection::RIGHT};
    if (changeCoordinate) return;
    CheckSize();
    const ZCoordinate step = ZCoordinate::Step(ways.at(direction));
    changeCoordinate = true;
    _coordinate = CalculatePos(placed);
    _coordinates.clear();
    for (int i = 0; i < (direction < 2 ? _height : _width); ++i) _coordinates.push_back(_coordinate + step * i);
}

void ZEraseLoggersElement::EraseLoggers() {
    plaidNumber = int(plaidNumber - 1u);
    SetCommonValue(planeHitsKey, std::min(plaidNumber, GetCommonValue(planeHitsKey)));
    if (view) view->ShortenLoggers(plaidNumber);
}

ZEraseUniversalGenElement::ZEraseUniversalGenElement(ZElementName name, std::string text, ZCellShape shape)
    : ZEraseElement(name, std::move(text), shape) {
    if (param.empty()) return;
    const std::vector<std::string> fields = ParamFields(param, 5);
    genElement = ZGame::GameUtils::TryParseEnum(fields[0], ZElementName::NONE);
    genElementNum = Parse<int>(fields[1]);
    genCountLimit = Parse<int>(fields[2]);
    defaultLimit = Parse<int>(fields[3]);
    msg = fields[4];
}

void ZEraseUniversalGenElement::SetCoordinate(ZCoordinate anchor) {
    ZEraseElement::SetCoordinate(anchor);
    LevelContext::Instance().page().universalGenDict.Set(anchor, this);
}

ZEraseElement& ZEraseUniversalGenElement::SetUniversalGenLimit(ZEraseElement& piece) const {
    const std::vector<std::string> fields = ParamFields(piece.param, 5);
    piece.param = fmt::format("{}:{}:{}:{}:{}", fields[0], fields[1], Parse<int>(fields[2]) - int64_t(1), defaultLimit,
                              fields[4]);
    return piece;
}

ZEraseUniversalGenElement& ZEraseUniversalGenElement::ResetUniversalGenLimit(ZEraseUniversalGenElement& piece) const {
    const std::vector<std::string> fields = ParamFields(piece.param, 5);
    piece.param = fmt::format("{0}:{1}:{2}:{2}:{3}", fields[0], fields[1], defaultLimit, fields[4]);
    piece.genCountLimit = defaultLimit;
    return piece;
}

void ZEraseUniversalGenElement::PlayAnim(ZEraseElement& generator) {
    if (generator.view) generator.view->PlayScaleAnimation();
}

}  // namespace game
