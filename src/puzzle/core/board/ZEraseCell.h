#pragma once

#include "puzzle/core/elements/ZEraseElement.h"

namespace game {

// A stack of pieces, one slot for each layer and shape, and what they allow together. Finding nothing gives null; a
// layer or shape that doesn't exist is std::out_of_range.
class ZEraseCell : public Object {
public:
    explicit ZEraseCell(ZCoordinate coordinate);

    ZCoordinate coordinate() const { return _coordinate; }

    ZEraseElement* Get(ZElementLayer layer, ZCellShape shape = ZCellShape::CENTER) const {
        return _elements.at(size_t(shape)).at(size_t(layer)).Get();
    }
    // For a free slot the cell's own piece of kind EMPTY, which lies in none.
    ZEraseElement& GetOrEmpty(ZElementLayer layer, ZCellShape shape = ZCellShape::CENTER) const {
        ZEraseElement* piece = Get(layer, shape);
        return piece ? *piece : *_empty;
    }

    // Among the active CENTER pieces from FLAP down to `last`.
    ZEraseElement* GetTopElement(ZElementLayer last) const;
    ZEraseElement* GetTopElementExceptBubble(ZElementLayer last) const;
    ZEraseElement* GetTopBottomElement(ZElementLayer last) const;  // the second
    ZEraseElement* GetBottomElement() const;                       // the first from ICE down

    // Drops what the slot held. It only ever takes abilities away: ice and curtains forbid swaps, and curtains falls,
    // until the next UpdateState, whatever their rows say.
    void Set(ZElementLayer layer, ZEraseElement& piece);
    Ref<ZEraseElement> Remove(ZElementLayer layer, ZCellShape shape = ZCellShape::CENTER);
    // Takes the flags anew from the active CENTER pieces.
    void UpdateState();

    bool hasJam() const { return _hasJam; }  // or ever had
    bool canGenJam() const { return _canGenJam; }
    bool canDrop() const { return _canDrop; }
    bool canSwap() const { return _canSwap; }
    bool canShuffle() const { return _canShuffle; }
    bool exploreBlock() const { return _exploreBlock; }  // lines and blasts end here
    bool isFrozen() const { return _isFrozen; }
    bool hideObject() const { return _hideObject; }
    bool IsBlocked() const { return BlockCount > 0; }
    bool IsRocketTarget() const { return rocketTarget > 0; }
    bool HasNormalElement() const;
    bool HasSpreadBlockElement() const;
    bool IsUnderCurtain(ZCoordinate at) const;

    // The piece that takes the message. Ice is asked first, then the layers from the top, last the empty piece.
    ZEraseElement* MsgTarget(std::string_view msg, ZCellShape shape = ZCellShape::CENTER) const;

    int BlockCount = 0;    // effects that hold it
    int DropDelay = 0;     // fall turns until it takes a piece again
    int rocketTarget = 0;  // planes on their way

private:
    ZEraseElement* FirstActive(ZElementLayer first, ZElementLayer last) const;
    void UpdateTop();
    void Restrict(const ZEraseElement& piece);

    std::array<std::array<Ref<ZEraseElement>, size_t(ZElementLayer::COUNT)>, size_t(ZCellShape::COUNT)> _elements;
    Ref<ZEraseElement> _empty;
    ZCoordinate _coordinate;
    bool _hasJam = false;
    bool _canGenJam = true;
    bool _canDrop = true;
    bool _canSwap = true;
    bool _canShuffle = true;
    bool _exploreBlock = false;
    bool _isFrozen = false;
    bool _hideObject = false;

    BOOST_DESCRIBE_CLASS(ZEraseCell, (),
                         (coordinate, Get, GetOrEmpty, GetTopElement, GetTopElementExceptBubble, GetTopBottomElement,
                          GetBottomElement, Set, Remove, UpdateState, hasJam, canGenJam, canDrop, canSwap, canShuffle,
                          exploreBlock, isFrozen, hideObject, IsBlocked, IsRocketTarget, HasNormalElement,
                          HasSpreadBlockElement, IsUnderCurtain, MsgTarget, BlockCount, DropDelay, rocketTarget),
                         (), ())
};

}  // namespace game
