#include "puzzle/core/board/ZEraseMap.h"

namespace game {
namespace {

constexpr auto isNewKey = ZEraseElement::CommonIntKey::GENERATED_THIS_TURN;

// By the level's dropDirection.
struct Feeding {
    ZDirection straight;
    ZEraseMap::DirectionPair diagonals;
};

const Feeding& FeedingOf(int levelValue) {
    static constexpr Feeding sides[] = {
        {ZDirection::NONE, ZEraseMap::topDirectionArray},  {ZDirection::RIGHT, ZEraseMap::rightDirectionArray},
        {ZDirection::LEFT, ZEraseMap::leftDirectionArray}, {ZDirection::BOTTOM, ZEraseMap::bottomDirectionArray},
        {ZDirection::TOP, ZEraseMap::topDirectionArray},
    };
    return sides[size_t(levelValue) < std::size(sides) ? levelValue : 3];
}

bool IsOccupied(const ZEraseCell& cell) {
    return cell.GetTopElement(ZElementLayer::OBJECT) != nullptr;
}

}  // namespace

ZDirection ZEraseMap::dropDirection() const {
    return FeedingOf(_property.dropDirection).straight;
}

ZEraseMap::DirectionPair ZEraseMap::DiagonalFeeders() const {
    return FeedingOf(_property.dropDirection).diagonals;
}

ZEraseMap::Feeder ZEraseMap::GetCoordinate(ZCoordinate cell, ZDirection direction) const {
    if (const ZCoordinate* entrance = _wormHoleConnect.Find(cell)) return {*entrance, ZEraseTopType::TRANS};
    Feeder feeder{cell + direction, ZEraseTopType::REAL};
    while (feeder.at != cell && IsAirCell(feeder.at)) feeder = {feeder.at + direction, ZEraseTopType::AIR};
    return feeder;
}

ZCellDropState ZEraseMap::DropStateOf(ZCoordinate at) const {
    using enum ZCellDropState;
    if (!IsObjectCanDrop(at)) return BLOCK;
    if (IsGenPosition(at) && !_wormHoleConnect.ContainsKey(at)) return FREE;

    const auto [first, second] = DiagonalFeeders();
    ZCellDropState state = BLOCK;
    for (const ZCoordinate feeder : {GetCoordinate(at, dropDirection()).at, at + first, at + second}) {
        if (!feeder.IsInBox(width(), height())) continue;
        if (GetDropState(feeder) == FREE) return FREE;
        if (GetDropState(feeder) == UNKNOW) state = UNKNOW;
    }
    return state;
}

void ZEraseMap::UpdateDropState() {
    using enum ZCellDropState;
    if (!std::exchange(_mapDropStateDirty, false)) return;
    _mapDropState.Clear(UNKNOW);

    // Says whether it has decided a cell.
    const auto pass = [this](const auto& decide) {
        bool decided = false;
        for (int y = height() - 1; y >= 0; --y) {
            for (int x = 0; x < width(); ++x) {
                if (_mapDropState.Get(x, y) != UNKNOW) continue;
                _mapDropState.Set(x, y, decide(ZCoordinate{x, y}));
                decided |= _mapDropState.Get(x, y) != UNKNOW;
            }
        }
        return decided;
    };
    while (pass([this](ZCoordinate at) { return DropStateOf(at); })) {
    }
    // What is still open feeds only itself, in a circle.
    pass([](ZCoordinate) { return BLOCK; });
}

ZEraseMap::Pieces ZEraseMap::DropOneSeg() {
    UpdateDropState();
    const bool finished = DropOneTurn();
    if (_dropList.empty()) return _dropList;

    if (finished) {
        _continueDropTimes = 0;
        CheckCollection(_dropList);
    }
    if (++_continueDropTimes >= 2 * height()) {
        _continueDropTimes = 0;
        CheckCollection(_dropList);
    }
    return _dropList;
}

// A worm hole may lead pieces back to where they come from, and an empty cell would go round with them for ever. So
// each empty cell passes it once, until one is filled or another added.
void ZEraseMap::CountEmptyCells() {
    if (!hasWormHole()) return;
    const auto count =
        std::ranges::count_if(Cells(), [](const ZEraseCell* cell) { return cell->canDrop() && !IsOccupied(*cell); });
    if (std::exchange(_emptyCells, int(count)) != count) _wormHoleFalls.Clear();
}

bool ZEraseMap::MayPassWormHole(ZCoordinate exit) {
    return _wormHoleFalls.GetOrAdd(exit)++ < _emptyCells;
}

bool ZEraseMap::DropOneTurn() {
    CountEmptyCells();
    _dropList.clear();
    _hasDelayedACell = false;
    bool finished = true;
    std::vector<ZCoordinate> waiting;
    for (int y = 0; y < height(); ++y) {
        waiting.clear();
        for (int x = 0; x < width(); ++x) {
            ZEraseCell* cell = GetCell(x, y);
            if (!cell || !cell->canDrop() || cell->IsBlocked() || cell->isFrozen() || IsOccupied(*cell)) continue;
            const Fill fill = FillStraight(*cell);
            if (fill == Fill::Pending) finished = false;
            if (fill == Fill::Diagonally) waiting.push_back({x, y});
        }
        if (dropDirection() == ZDirection::NONE) break;
        FillDiagonally(waiting);
    }
    return finished;
}

ZEraseMap::Fill ZEraseMap::FillStraight(ZEraseCell& cell) {
    if (cell.DropDelay > 0) {
        --cell.DropDelay;
        _hasDelayedACell = true;
        return Fill::Pending;
    }
    const ZCoordinate at = cell.coordinate();
    const auto [from, way] = GetCoordinate(at, dropDirection());
    if (_property.isGenNewUnit && way != ZEraseTopType::TRANS && IsGenPosition(at)) {
        Generate(at);
        return Fill::Done;
    }

    ZEraseCell* feeder = GetCell(from);
    if (!feeder || !feeder->canDrop()) return Fill::Diagonally;
    if (feeder->IsBlocked()) return Fill::Pending;
    if (!IsOccupied(*feeder)) return GetDropState(from) == ZCellDropState::FREE ? Fill::Pending : Fill::Diagonally;

    if (way == ZEraseTopType::TRANS && !MayPassWormHole(at)) return Fill::Diagonally;
    constexpr std::array typeByWay = {ZEraseDropType::NORMAL, ZEraseDropType::TRANS, ZEraseDropType::AIR};
    DropStack(*feeder, at, typeByWay[size_t(way)]);
    feeder->DropDelay = 1;
    return Fill::Pending;
}

void ZEraseMap::FillDiagonally(std::vector<ZCoordinate>& waiting) {
    for (const ZDirection side : DiagonalFeeders()) {
        for (int i = int(waiting.size()) - 1; i >= 0; --i) {
            ZEraseCell* feeder = GetCell(waiting[i] + side);
            if (!feeder || !feeder->canDrop()) continue;
            const bool gives = IsOccupied(*feeder) && !feeder->IsBlocked();
            const bool isWorthWaitingFor = !IsOccupied(*feeder) && feeder->IsBlocked();
            if (gives) DropStack(*feeder, waiting[i], ZEraseDropType::NORMAL);
            if (gives || isWorthWaitingFor) waiting.erase(waiting.begin() + i);
        }
    }
}

void ZEraseMap::Generate(ZCoordinate at) {
    _wormHoleFalls.Clear();  // the count may miss it, when as many cells are emptied before the next turn
    const auto [name, creator] = _creator->DropElement(at);
    const Ref<ZEraseElement> piece = ZEraseElementFactory::Create(name, GetElementParam(name));
    DoOneDrop(*piece, at, at, ZEraseDropType::GENERATE, creator && creator->creatorType() == CreatorType::Special);
    NoteDrop(*piece);

    const ZElementName jelly = piece->group() == ZElementGroup::NORMAL ? _creator->RollJelly(at) : ZElementName::NONE;
    if (jelly == ZElementName::NONE) return;
    const Ref<ZEraseElement> cover = ZEraseElementFactory::Create(jelly);
    DoOneDrop(*cover, at, at, ZEraseDropType::GENERATE, false);
    NoteDrop(*cover);
}

void ZEraseMap::DropStack(ZEraseCell& from, ZCoordinate to, ZEraseDropType type) {
    for (const ZElementLayer layer : movingLayers) {
        ZEraseElement* piece = from.Get(layer);
        if (!piece) continue;
        NoteDrop(*piece);
        DoOneDrop(*piece, from.coordinate(), to, type, false);
    }
}

void ZEraseMap::NoteDrop(ZEraseElement& piece) {
    if (std::find(_dropList.begin(), _dropList.end(), &piece) == _dropList.end()) _dropList.push_back(&piece);
}

void ZEraseMap::DoOneDrop(ZEraseElement& piece, ZCoordinate from, ZCoordinate to, ZEraseDropType type,
                          bool isSpecialDrop) {
    const bool isNew = type == ZEraseDropType::GENERATE;
    const Ref<ZEraseElement> lifted = isNew ? nullptr : RemoveElement(from, piece.layer());
    piece.SetCommonValue(isNewKey, isNew);
    SetElement(to, piece);

    if (type == ZEraseDropType::AIR || type == ZEraseDropType::TRANS) {
        piece.dropInfo.AddDrop(from, from + ZDirection::BOTTOM, 1, type);
        piece.dropInfo.AddDrop(to + ZDirection::TOP, to, 2, type);
    } else {
        piece.dropInfo.AddDrop(from, to, isNew && isSpecialDrop, type);
    }
}

void ZEraseMap::CheckCollection(const Pieces& moved) {
    CreatorCollection& collection = _creator->collectionCreator();
    if (!collection.needDrop()) return;
    const int64_t onBoard = CountElementOfGroup(ZElementGroup::COLLECTION, ZElementLayer::OBJECT);
    int64_t wanted = std::min(collection.min - onBoard, int64_t(collection.total) - collection.droped);
    if (wanted < 1) return;

    std::vector<int> servedColumns;
    for (const Ref<ZEraseElement>& piece : moved) {
        if (!piece) continue;
        const bool isNew = piece->GetCommonValue(isNewKey) == 1 && piece->dropInfo.hasMove();
        piece->SetCommonValue(isNewKey, 0);
        if (!isNew || !_creator->IsCollectionGenPosition(piece->dropInfo.currentMove().from) || wanted-- < 1) continue;
        if (std::ranges::count(servedColumns, piece->coordinate().x) > 0) continue;
        piece->ReplaceElement(collection.RollName());
        if (ZEraseCell* cell = piece->currentCell()) cell->UpdateState();
        servedColumns.push_back(piece->coordinate().x);
        collection.AddDrops(1);
    }
}

}  // namespace game
