#pragma once

#include "puzzle/core/board/ZEraseMapBase.h"
#include "puzzle/core/level/LevelContext.h"
#include "puzzle/core/level/ZEraseElementCreator.h"

namespace game {

// Whether a piece can still fall into a cell.
BOOST_DEFINE_ENUM_CLASS(ZCellDropState, UNKNOW, BLOCK, FREE)
// How a cell is fed: by its neighbour, through a worm hole, or across air.
BOOST_DEFINE_ENUM_CLASS(ZEraseTopType, REAL, TRANS, AIR)

struct HintMove {
    PatternName patternName{};  // NONE for two specials
    ZCoordinate from;           // the piece that moves into the match
    ZCoordinate to;
    std::vector<ZCoordinate> cos;  // the match after the move, or the two specials
};
BOOST_DESCRIBE_STRUCT(HintMove, (), (patternName, from, to, cos))

// One playable page of a level. It is built in ZEraseMap.cpp; Falling.cpp, Swapping.cpp and BoosterPlaces.cpp have the
// other three parts.
class ZEraseMap : public ZEraseMapBase {
public:
    using Pieces = std::vector<Ref<ZEraseElement>>;

    // What falls, swaps and shuffles together.
    static constexpr std::array movingLayers = {ZElementLayer::ROPE,  ZElementLayer::CIRRUS, ZElementLayer::WOOD,
                                                ZElementLayer::JELLY, ZElementLayer::BUBBLE, ZElementLayer::OBJECT};

    struct Feeder {
        ZCoordinate at;
        ZEraseTopType type{};

        BOOST_DESCRIBE_CLASS(Feeder, (), (at, type), (), ())
    };

    // A LevelError for a page that can't be played. The extra data may be null. The page enters the LevelContext.
    ZEraseMap(const ZEraseMapData& page, Ref<ZEraseMapExtraData> extra, bool isMainPage);
    static Ref<ZEraseMap> Make(const ZEraseMapData& page, Ref<ZEraseMapExtraData> extra, bool isMainPage);

    bool IsUsePrompt() const { return _property.isUsePrompt; }
    bool IsConposeTNT() const { return _property.isComposeTNT; }
    bool isOpenAutoShuffle() const { return _property.isAutoShuffle; }
    bool hasFestivalActivity() const { return _extraData && _extraData->currencyId > 0; }
    int currentMouseRefresh() const { return _mouseRefresh; }
    ZEraseElementCreator& creator() const { return *_creator; }
    PageContext& context() const { return *_context; }
    bool IsGenPosition(ZCoordinate at) const { return _creator->IsGenPosition(at); }
    const std::vector<ZElementLayer>& mapLayers() const { return _mapLayers; }
    const std::vector<ZCoordinate>& collectPoints() const { return _collectPoints; }

    // From each exit to its entrance.
    const ILDictionary<ZCoordinate, ZCoordinate>& wormHoleConnect() const { return _wormHoleConnect; }
    bool hasWormHole() const { return !_wormHoleConnect.empty(); }
    std::optional<ZCoordinate> GetHoleHead(ZCoordinate exit) const { return _wormHoleConnect.TryGetValue(exit); }

    int GetAutoSelectWeight(int x, int y) const { return _autoSelectWeight.Get(x, y); }
    int GetCollectionGenWeight(int x, int y) const { return _collectionGenWeight.Get(x, y); }
    int GetGiftBoxGenWeight(int x, int y) const { return _giftBoxGenWeight.Get(x, y); }

    // They count cells, not pieces.
    int CountElementOfGroup(ZElementGroup group, ZElementLayer layer) const;
    int CountElementOfName(ZElementName name, ZElementLayer layer) const;
    // The level file placed one.
    bool HasElementGroupByInit(ZElementGroup group) const { return _groupSample.at(size_t(group)); }

    // The parameter for a new piece: during a festival some normal ones carry its currency.
    std::string GetElementParam(ZElementName name) const;
    // Into all the cells it covers, unless that slot is taken.
    void CreateFixedElement(ZCoordinate at, ZElementName name, std::string param, ZElementLayer layer,
                            ZCellShape shape = ZCellShape::CENTER);
    // One that makes no match, if 21 draws give one.
    void CreateRandomElement(ZCoordinate at);
    void DebugMap() const;

    // Falling. Pieces move on the board at once, and note each move in their dropInfo.

    // The cells that feed diagonally, by the side from which the pieces come.
    using DirectionPair = std::array<ZDirection, 2>;
    static constexpr DirectionPair topDirectionArray = {ZDirection::LEFT_TOP, ZDirection::RIGHT_TOP};
    static constexpr DirectionPair bottomDirectionArray = {ZDirection::LEFT_BOTTOM, ZDirection::RIGHT_BOTTOM};
    static constexpr DirectionPair rightDirectionArray = {ZDirection::RIGHT_TOP, ZDirection::RIGHT_BOTTOM};
    static constexpr DirectionPair leftDirectionArray = {ZDirection::LEFT_BOTTOM, ZDirection::LEFT_TOP};

    ZDirection dropDirection() const;  // from a cell to its feeder
    Feeder GetCoordinate(ZCoordinate cell, ZDirection direction) const;
    Feeder GetTopCoordinate(ZCoordinate cell) const { return GetCoordinate(cell, ZDirection::TOP); }

    // To be called after whatever changes which cells let pieces through.
    void DirtyMapDrop() { _mapDropStateDirty = true; }
    void UpdateDropState();
    ZCellDropState GetDropState(ZCoordinate at) const { return _mapDropState[at]; }

    // One fall turn and what belongs to it. Gives dropList.
    Pieces DropOneSeg();
    // Fills dropList. True when nothing fell straight, and no cell waits for a piece that will come.
    bool DropOneTurn();
    // The pieces moved or made by the last turn, each once, in order.
    const Pieces& dropList() const { return _dropList; }
    bool HasDelayedACell() const { return _hasDelayedACell; }  // in the last turn
    void DoOneDrop(ZEraseElement& piece, ZCoordinate from, ZCoordinate to, ZEraseDropType type, bool isSpecialDrop);
    // Turns newly made pieces into collectibles while the level needs more.
    void CheckCollection(const Pieces& moved);
    void DebugState() const;

    // Swapping. The two cells need not be neighbours.

    bool CanSwap(ZCoordinate a, ZCoordinate b) const;
    bool SwapElement(ZCoordinate a, ZCoordinate b);  // the layers ROPE to OBJECT; always true
    bool HasPossibleMove();
    std::optional<HintMove> GetHintMove();

    bool CheckShuffle(bool force) { return force || !HasPossibleMove(); }
    bool CheckAndShuffle(bool force) { return CheckShuffle(force) && Shuffle(); }
    // Into a board with a move and without a match. False, and all is as before, when 51 attempts give none.
    bool Shuffle();

    // Where the specials of boosters go, the i-th cell for the i-th kind, as far as there are cells. They are kept
    // apart, or with `beside` two of them lie side by side.
    std::vector<ZCoordinate> FindItemReplace(const std::vector<ZElementName>& kinds, bool beside) const;
    // A cell by its weight: away from `avoid` if possible, and normal before empty; never one of `taken`, to which it
    // is appended. `invalid` when none is left.
    ZCoordinate PickReplaceCoordinate(const std::vector<ZCoordinate>& normal, const std::vector<ZCoordinate>& empty,
                                      std::vector<ZCoordinate>& taken, const std::vector<ZCoordinate>& avoid) const;

    // How a piece lands.
    Vector3 bounceOffset;
    Vector3 bounceScale;

private:
    void BuildLayer(const ZEraseMapData& page, const ZEraseMapData::LayerData& layer, ZElementLayer which);
    void BuildObjects(const ZEraseMapData& page, const ZEraseMapData::LayerData& layer);
    ZElementName GetConfigElementName(ZCoordinate at) const;
    void InitAdditionalInfo(const ZEraseMapData& page);
    void InitRopes(const ZEraseMapData& page);
    void WarnOfCircles(const ZEraseMapData& page) const;
    void CheckPlayable(const ZEraseMapData& page) const;
    void CalculateBounceOffset();
    void LogRows(const std::function<std::string(ZCoordinate)>& textOf) const;

    DirectionPair DiagonalFeeders() const;
    ZCellDropState DropStateOf(ZCoordinate at) const;
    enum class Fill { Done, Pending, Diagonally };
    Fill FillStraight(ZEraseCell& cell);
    void CountEmptyCells();
    bool MayPassWormHole(ZCoordinate exit);
    void FillDiagonally(std::vector<ZCoordinate>& waiting);
    void Generate(ZCoordinate at);
    void DropStack(ZEraseCell& from, ZCoordinate to, ZEraseDropType type);
    void NoteDrop(ZEraseElement& piece);

    bool IsCombination(ZCoordinate a, ZCoordinate b) const;
    std::optional<HintMove> HintOfMatch(ZCoordinate a, ZCoordinate b);

    Ref<PageContext> _context = MakeRef<PageContext>();
    ZEraseMapData::LevelProperty _property;
    Ref<ZEraseMapExtraData> _extraData;
    bool _isMainPage;
    Ref<ZEraseElementCreator> _creator;
    std::vector<ZElementLayer> _mapLayers;
    std::vector<ZCoordinate> _collectPoints;
    ILDictionary<ZCoordinate, ZCoordinate> _wormHoleConnect;
    ZMapUtil<int> _itemGenWeight, _autoSelectWeight, _collectionGenWeight, _giftBoxGenWeight;
    int _mouseRefresh = 0;
    std::array<bool, size_t(ZElementGroup::COUNT)> _groupSample{};
    Pieces _ropePieces;  // as built: they know each other

    ZMapUtil<ZCellDropState> _mapDropState;
    bool _mapDropStateDirty = true;
    Pieces _dropList;
    bool _hasDelayedACell = false;
    int _continueDropTimes = 0;  // turns that moved something since collectibles were last considered
    int _emptyCells = 0;
    ILDictionary<ZCoordinate, int> _wormHoleFalls;  // by exit, since the number of empty cells has changed

    BOOST_DESCRIBE_CLASS(ZEraseMap, (ZEraseMapBase),
                         (Make, IsUsePrompt, IsConposeTNT, isOpenAutoShuffle, hasFestivalActivity, currentMouseRefresh,
                          creator, IsGenPosition, mapLayers, collectPoints, wormHoleConnect, hasWormHole, GetHoleHead,
                          GetAutoSelectWeight, GetCollectionGenWeight, GetGiftBoxGenWeight, CountElementOfGroup,
                          CountElementOfName, HasElementGroupByInit, GetElementParam, CreateFixedElement,
                          CreateRandomElement, DebugMap, topDirectionArray, bottomDirectionArray, rightDirectionArray,
                          leftDirectionArray, dropDirection, GetCoordinate, GetTopCoordinate, DirtyMapDrop,
                          UpdateDropState, DropOneSeg, DropOneTurn, dropList, DoOneDrop, CheckCollection, DebugState,
                          CanSwap, SwapElement, HasPossibleMove, GetHintMove, CheckShuffle, CheckAndShuffle, Shuffle,
                          FindItemReplace, PickReplaceCoordinate, bounceOffset, bounceScale),
                         (), ())
};

}  // namespace game
