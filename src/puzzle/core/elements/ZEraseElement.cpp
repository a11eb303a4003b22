#include "puzzle/core/elements/ZEraseElement.h"

#include "puzzle/core/board/ZEraseCell.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/core/tables/ZTableManager.h"

namespace game {
namespace {

int nextPieceId = 0;

Ref<M3ElementRow> RowOfKind(ZElementName name) {
    M3ElementRow* row = ZTableManager::Instance().GetM3ElementByID(name);
    if (row && row->Group < ZElementGroup::COUNT && row->Layer < ZElementLayer::COUNT) return row;
    throw ZTableException(
        fmt::format("m3_element has no usable row for {} ({})", engine::EnumName(name), uint32_t(name)));
}

}  // namespace

bool ElementEquality::Equals(const ZEraseElement* a, const ZEraseElement* b) const {
    return a && b ? a->id() == b->id() : a == b;
}

int ElementEquality::GetHashCode(const ZEraseElement& piece) const {
    return piece.id();
}

ZEraseElement::ZEraseElement(ZElementName name, std::string param, ZCellShape shape)
    : param(std::move(param)), _data(RowOfKind(name)), _id(nextPieceId), _elementName(name), _shape(shape) {
    nextPieceId = int(unsigned(nextPieceId) + 1);
    SetCommonValue(CommonIntKey::LEVEL, level());
    SetCommonValue(CommonIntKey::SQUARE, level());
}

ZEraseElement::~ZEraseElement() = default;

bool ZEraseElement::IsFestivalCurrency() const {
    return ZEraseDefine::IsNormalElement(_elementName) && param == "CurrencyItem";
}

void ZEraseElement::ReplaceElement(ZElementName name) {
    if (name == _elementName) return;
    _data = RowOfKind(name);
    _elementName = name;
    view = nullptr;
}

void ZEraseElement::CheckSize() const {
    if (!ZCoordinate{width(), height()}.IsInBox(ZEraseDefine::MAX_MAP_W + 1, ZEraseDefine::MAX_MAP_H + 1)) {
        throw std::out_of_range(fmt::format("{} can't be {} by {} cells", engine::EnumName(name()), width(), height()));
    }
}

void ZEraseElement::SetCoordinate(ZCoordinate anchor) {
    CheckSize();
    _coordinate = anchor;
    _coordinates.clear();
    for (int x = 0, columns = width(), rows = height(); x < columns; ++x) {
        for (int y = 0; y < rows; ++y) _coordinates.push_back(anchor + ZCoordinate{x, y});
    }
}

void ZEraseElement::ResetCoordinate() {
    if (!_coordinates.empty()) _coordinates.pop_back();
}

void ZEraseElement::SetCurrentCell(ZEraseCell* cell) {
    _currentCell = cell;
}

ZEraseMsgHandleType ZEraseElement::HandleType(std::string_view msg) const {
    const std::string_view action = ZTableManager::Instance().MsgAction(GetGroupString(), msg);
    if (action.empty()) return ZEraseMsgHandleType::PASS;
    return action == "ignore" ? ZEraseMsgHandleType::IGNORE : ZEraseMsgHandleType::DEAL;
}

bool ZEraseElement::HandleMsg(uint32_t groupId) {
    if (groupId == 0) return true;
    if (std::ranges::count(_msgGroupIdBuffer, groupId) > 0) return false;
    std::shift_left(_msgGroupIdBuffer.begin(), _msgGroupIdBuffer.end(), 1);
    _msgGroupIdBuffer.back() = groupId;
    return true;
}

ZEraseElement* ZEraseElement::GetSquareEraseCoordinate(const ZEraseMapBase&) {
    return this;
}

void ZEraseElement::SetMask(bool shown) {
    if (view) view->SetAlpha(shown ? 1 : 0.94f);
}

Ref<ZEraseElement> ZEraseElementFactory::Create(ZElementName name, std::string param, ZCellShape shape) {
    using enum ZElementName;
    const auto within = [name](ZElementName first, ZElementName last) { return name >= first && name <= last; };
    if (within(ENERGYBOMB_A, ENERGYBOMB_F)) return MakeRef<ZEraseEnergyBombElement>(name, param, shape);
    if (within(SAFEBOX_0, SAFEBOX_4)) return MakeRef<ZEraseSafeBoxElement>(name, param, shape);
    if (within(ROPE_HEAD1, ROPE_BODY)) return MakeRef<ZEraseRopeElement>(name, param, shape);
    if (within(UNIVERSALGEN1, UNIVERSALGEN4)) return MakeRef<ZEraseUniversalGenElement>(name, param, shape);
    switch (name) {
        case COLLECTION1: return MakeRef<ZEraseCollection1Element>(name, param, shape);
        case DISH: return MakeRef<ZEraseDishElement>(name, param, shape);
        case RAINBOW_CAKE: return MakeRef<ZEraseTowelElement>(name, param, shape);
        case CURTAIN: return MakeRef<ZEraseCurtainElement>(name, param, shape);
        case FLAP: return MakeRef<ZEraseFlapElement>(name, param, shape);
        case MOUSE_HOLE: return MakeRef<ZEraseMouseHoleElement>(name, param, shape);
        case LOGGERS: return MakeRef<ZEraseLoggersElement>(name, param, shape);
        default: return MakeRef<ZEraseElement>(name, std::move(param), shape);
    }
}

}  // namespace game
