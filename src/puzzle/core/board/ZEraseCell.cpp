#include "puzzle/core/board/ZEraseCell.h"

#include "puzzle/core/level/LevelContext.h"

namespace game {

ZEraseCell::ZEraseCell(ZCoordinate coordinate)
    : _empty(ZEraseElementFactory::Create(ZElementName::EMPTY)), _coordinate(coordinate) {
    _empty->SetCoordinate(coordinate);
}

ZEraseElement* ZEraseCell::FirstActive(ZElementLayer first, ZElementLayer last) const {
    for (auto layer = uint32_t(first); layer <= uint32_t(last); ++layer) {
        ZEraseElement* piece = Get(ZElementLayer(layer));
        if (piece && piece->isActive) return piece;
    }
    return nullptr;
}

ZEraseElement* ZEraseCell::GetTopElement(ZElementLayer last) const {
    return FirstActive(ZElementLayer::FLAP, last);
}

ZEraseElement* ZEraseCell::GetTopElementExceptBubble(ZElementLayer last) const {
    ZEraseElement* above = FirstActive(ZElementLayer::FLAP, std::min(last, ZElementLayer::JELLY));
    return above ? above : FirstActive(ZElementLayer::OBJECT, last);
}

ZEraseElement* ZEraseCell::GetTopBottomElement(ZElementLayer last) const {
    for (auto layer = uint32_t(ZElementLayer::FLAP); layer < uint32_t(last); ++layer) {
        const ZEraseElement* piece = Get(ZElementLayer(layer));
        if (piece && piece->isActive) return FirstActive(ZElementLayer(layer + 1), last);
    }
    return nullptr;
}

ZEraseElement* ZEraseCell::GetBottomElement() const {
    return FirstActive(ZElementLayer::ICE, ZElementLayer::SAND);
}

void ZEraseCell::Set(ZElementLayer layer, ZEraseElement& piece) {
    _elements.at(size_t(piece.shape())).at(size_t(layer)) = &piece;
    piece.SetCurrentCell(this);
    _hasJam |= piece.name() == ZElementName::JAM;

    if (layer <= ZElementLayer::OBJECT && piece.isActive) Restrict(piece);
    if (layer == ZElementLayer::ICE || layer == ZElementLayer::CURTAIN) _canSwap = false;
    if (layer == ZElementLayer::CURTAIN) _canDrop = false;
    UpdateTop();
}

Ref<ZEraseElement> ZEraseCell::Remove(ZElementLayer layer, ZCellShape shape) {
    Ref<ZEraseElement> piece = std::move(_elements.at(size_t(shape)).at(size_t(layer)));
    if (!piece) return {};
    piece->SetCurrentCell(nullptr);
    UpdateState();
    return piece;
}

void ZEraseCell::UpdateState() {
    _isFrozen = _hideObject = false;
    _canDrop = _canSwap = _canShuffle = true;
    for (auto layer = ZElementLayer::NONE; layer < ZElementLayer::COUNT; layer = ZElementLayer(int(layer) + 1)) {
        const ZEraseElement* piece = Get(layer);
        if (!piece || !piece->isActive) continue;
        if (layer <= ZElementLayer::OBJECT) {
            Restrict(*piece);
        } else {
            _isFrozen |= piece->forzen();
            _hideObject |= piece->hide_object();
            _canSwap &= layer == ZElementLayer::SAND || piece->canSwap();
        }
    }
    UpdateTop();
}

void ZEraseCell::Restrict(const ZEraseElement& piece) {
    _isFrozen |= piece.forzen();
    _hideObject |= piece.hide_object();
    _canDrop &= piece.canDrop();
    _canSwap &= piece.canSwap();
    _canShuffle &= piece.canShuffle();
}

void ZEraseCell::UpdateTop() {
    using enum ZElementGroup;
    const ZEraseElement* top = GetTopElement(ZElementLayer::OBJECT);
    const ZElementGroup group = top ? top->group() : NORMAL;
    _canGenJam = group == NORMAL || group == BUBBLE || group == MATCH_BOMB || ZEraseDefine::IsSpecialElement(group);

    _exploreBlock = false;
    for (auto layer = uint32_t(ZElementLayer::FLAP); top && layer <= uint32_t(ZElementLayer::OBJECT); ++layer) {
        const ZEraseElement* piece = Get(ZElementLayer(layer));
        if (!piece || !piece->isActive || (piece->exploreBlock() != 0 && piece->exploreBlock() != 2)) continue;
        _exploreBlock = piece->exploreBlock() == 2;
        break;
    }
}

bool ZEraseCell::HasNormalElement() const {
    const ZEraseElement* piece = Get(ZElementLayer::OBJECT);
    return piece && piece->group() == ZElementGroup::NORMAL;
}

bool ZEraseCell::HasSpreadBlockElement() const {
    return std::ranges::any_of(std::span(_elements[0]).subspan(1), [](const Ref<ZEraseElement>& piece) {
        return piece && piece->isActive && piece->SpreadBlock();
    });
}

bool ZEraseCell::IsUnderCurtain(ZCoordinate at) const {
    return LevelContext::Instance().page().IsUnderCurtain(at);
}

ZEraseElement* ZEraseCell::MsgTarget(std::string_view msg, ZCellShape shape) const {
    using enum ZEraseMsgHandleType;
    if (ZEraseElement* ice = Get(ZElementLayer::ICE, shape); ice && ice->isActive) {
        if (ice->HandleType(msg) == DEAL) return ice;
        if (msg == ZEraseDefine::MSG_DOUBLE_TAP) return nullptr;
    }
    for (const Ref<ZEraseElement>& piece : _elements[size_t(shape)]) {
        const ZEraseMsgHandleType handling = piece && piece->isActive ? piece->HandleType(msg) : PASS;
        if (handling != PASS) return handling == DEAL ? piece.Get() : nullptr;
    }
    return _empty->HandleType(msg) == DEAL ? _empty.Get() : nullptr;
}

}  // namespace game
