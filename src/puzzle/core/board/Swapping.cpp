#include "engine/core/Log.h"
#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/core/tables/ZTableManager.h"

namespace game {
namespace {

// The moving pieces of one cell.
using Stack = std::array<Ref<ZEraseElement>, ZEraseMap::movingLayers.size()>;

Stack Lift(ZEraseMap& map, ZCoordinate at) {
    Stack stack;
    for (size_t i = 0; i < stack.size(); ++i) stack[i] = map.RemoveElement(at, ZEraseMap::movingLayers[i]);
    return stack;
}

// Its view would take the piece to where it fell.
bool HoldsFallingPiece(const ZEraseCell& cell) {
    return std::ranges::any_of(ZEraseMap::movingLayers, [&](ZElementLayer layer) {
        return cell.Get(layer) && cell.Get(layer)->dropInfo.hasMove();
    });
}

void Lay(ZEraseMap& map, ZCoordinate at, const Stack& stack) {
    for (const Ref<ZEraseElement>& piece : stack) {
        if (piece) map.SetElement(at, *piece);
    }
}

// Lays the stacks in a new order. False as soon as one makes a match that 30 exchanges with later ones don't mend.
bool LayWithoutMatch(ZEraseMap& map, const std::vector<ZCoordinate>& cells, std::vector<Stack>& stacks) {
    ZEraseRandom::ArrayShuffle(stacks);
    const int last = int(cells.size()) - 1;
    for (int i = 0; i <= last; ++i) {
        Lay(map, cells[i], stacks[i]);
        for (int exchanges = 0; ZPatternUtil::HasEasyPattern(map, cells[i]); ++exchanges) {
            if (exchanges == 30 || i == last) return false;
            std::swap(stacks[i], stacks[ZEraseRandom::Range(i + 1, last)]);
            Lift(map, cells[i]);
            Lay(map, cells[i], stacks[i]);
        }
    }
    return true;
}

int HintWeightOf(const ZEraseElement* special) {
    switch (special ? special->group() : ZElementGroup::NONE) {
        case ZElementGroup::COLOR_ERASE: return 15;
        case ZElementGroup::BOMB: return 14;
        case ZElementGroup::LINE_H:
        case ZElementGroup::LINE_V: return 13;
        case ZElementGroup::SQUARE_ERASE: return 12;
        default: return 0;
    }
}

int HintWeightOf(const HintMove& hint, const ZEraseMap& map) {
    constexpr std::array byPattern = {0, 200, 180, 180, 190, 190, 190, 170, 160};
    if (hint.patternName != PatternName::NONE) return byPattern.at(size_t(hint.patternName));
    return HintWeightOf(map.GetElement(hint.from, ZElementLayer::OBJECT)) +
           HintWeightOf(map.GetElement(hint.to, ZElementLayer::OBJECT));
}

}  // namespace

bool ZEraseMap::CanSwap(ZCoordinate a, ZCoordinate b) const {
    int empties = 0;
    for (const ZCoordinate at : {a, b}) {
        const ZEraseCell* cell = GetCell(at);
        if (!cell || !cell->canSwap() || cell->IsBlocked()) return false;
        const ZEraseElement& piece = cell->GetOrEmpty(ZElementLayer::OBJECT);
        if (piece.dropInfo.hasMove() || piece.GetCommonValue(ZEraseElement::CommonIntKey::MATCHING) != 0) return false;
        if (piece.name() != ZElementName::EMPTY) continue;
        if (GetDropState(at) == ZCellDropState::FREE) return false;
        ++empties;
    }
    return empties < 2;
}

bool ZEraseMap::SwapElement(ZCoordinate a, ZCoordinate b) {
    for (const ZElementLayer layer : movingLayers) {
        if (!GetElement(a, layer) && !GetElement(b, layer)) continue;
        const Ref<ZEraseElement> first = RemoveElement(a, layer), second = RemoveElement(b, layer);
        if (second) SetElement(a, *second);
        if (first) SetElement(b, *first);
    }
    return true;
}

bool ZEraseMap::IsCombination(ZCoordinate a, ZCoordinate b) const {
    const auto groupAt = [this](ZCoordinate at) {
        return GetElementOrEmpty(at, ZElementLayer::OBJECT)->GetGroupString();
    };
    return ZTableManager::Instance().SwapAction(groupAt(a), groupAt(b)) != ZEraseDefine::Default;
}

bool ZEraseMap::HasPossibleMove() {
    for (const ZEraseCell* cell : Cells()) {
        const ZCoordinate at = cell->coordinate();
        if (cell->MsgTarget(ZEraseDefine::MSG_DOUBLE_TAP) && !cell->IsUnderCurtain(at)) return true;
        for (const ZDirection side : ZEraseDefine::ALL_DIRS) {
            const ZCoordinate other = at + side;
            if (!CanSwap(at, other)) continue;
            if (IsCombination(at, other)) return true;
            SwapElement(at, other);
            const bool matches = ZPatternUtil::HasEasyPattern(*this, at) || ZPatternUtil::HasEasyPattern(*this, other);
            SwapElement(at, other);
            if (matches) return true;
        }
    }
    return false;
}

std::optional<HintMove> ZEraseMap::HintOfMatch(ZCoordinate a, ZCoordinate b) {
    const Ref<ZEraseElement> first = GetElementOrEmpty(a, ZElementLayer::OBJECT);
    const Ref<ZEraseElement> second = GetElementOrEmpty(b, ZElementLayer::OBJECT);
    SwapElement(a, b);
    std::optional<ZErasePattern> match = ZPatternUtil::FindOneErasePattern(*this, {first.Get(), second.Get()});
    SwapElement(a, b);
    if (!match) return std::nullopt;

    // The piece that lands in the match comes from the other cell. Its place is listed last.
    const bool landsInB = std::ranges::count(match->elements, b) > 0;
    HintMove hint{match->name, landsInB ? a : b, landsInB ? b : a, std::move(match->elements)};
    std::erase(hint.cos, hint.to);
    hint.cos.push_back(hint.to);
    return hint;
}

std::optional<HintMove> ZEraseMap::GetHintMove() {
    std::optional<HintMove> best;
    const auto consider = [&](std::optional<HintMove> hint) {
        if (hint && (!best || HintWeightOf(*hint, *this) > HintWeightOf(*best, *this))) best = std::move(hint);
    };
    for (const ZEraseCell* cell : Cells()) {
        for (const ZDirection side : ZEraseDefine::ALL_DIRS) {
            const ZCoordinate at = cell->coordinate(), other = at + side;
            if (!CanSwap(at, other)) continue;
            consider(HintOfMatch(at, other));
            if (IsCombination(at, other)) consider(HintMove{PatternName::NONE, at, other, {at, other}});
        }
    }
    return best;
}

bool ZEraseMap::Shuffle() {
    constexpr int attempts = 51;
    std::vector<ZCoordinate> cells;
    std::vector<Stack> before;
    for (const ZEraseCell* cell : Cells()) {
        if (!cell->canShuffle() || cell->IsUnderCurtain(cell->coordinate()) || HoldsFallingPiece(*cell)) continue;
        Stack stack = Lift(*this, cell->coordinate());
        if (stack == Stack()) continue;
        cells.push_back(cell->coordinate());
        before.push_back(std::move(stack));
    }

    std::vector<Stack> stacks = before;
    for (int attempt = 0; attempt < attempts; ++attempt) {
        if (LayWithoutMatch(*this, cells, stacks) && HasPossibleMove()) return true;
        for (const ZCoordinate at : cells) Lift(*this, at);
    }
    engine::Log::Error(fmt::format("shuffleRound = {}", attempts));
    for (size_t i = 0; i < cells.size(); ++i) Lay(*this, cells[i], before[i]);
    return false;
}

}  // namespace game
