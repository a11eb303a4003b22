#include "puzzle/core/level/LevelContext.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

namespace game {
namespace {

// The ring around an iceberg's 2 by 2 cells.
constexpr ZCoordinate ICEBREG_OFFSETS[] = {{-1, -1}, {-1, 0}, {-1, 1}, {-1, 2}, {0, -1}, {0, 2},
                                           {1, -1},  {1, 2},  {2, -1}, {2, 0},  {2, 1},  {2, 2}};

// Something lies there, and no shut flap over it.
bool IsUsable(const ZEraseCell& cell) {
    const ZEraseElement* top = cell.GetTopElement(ZElementLayer::SAND);
    return top && top->group() != ZElementGroup::FLAP;
}

std::vector<ZCoordinate> Anchors(const ZEraseMap& map, ZElementLayer layer, ZElementGroup group,
                                 std::optional<ZElementName> name = {}) {
    std::vector<ZCoordinate> anchors;
    for (const ZEraseCell* cell : map.Cells()) {
        const ZEraseElement* piece = cell->Get(layer);
        if (IsOf(piece, group) && (!name || piece->name() == name) && IsUsable(*cell)) {
            AddCellOnce(anchors, piece->coordinate());
        }
    }
    return anchors;
}

ZCoordinate OneOrInvalid(const std::vector<ZCoordinate>& candidates) {
    return candidates.empty() ? ZCoordinate::invalid : ZEraseRandom::RandomElement(candidates);
}

std::vector<ZCoordinate> TakeAtRandom(std::vector<ZCoordinate> candidates, int count) {
    std::vector<ZCoordinate> taken;
    while (std::ssize(taken) < count) {
        const auto picked = candidates.begin() + ZMapPickeUtil::RandomPos(static_cast<int>(candidates.size()) - 1);
        taken.push_back(*picked);
        candidates.erase(picked);
    }
    return taken;
}

ZCoordinate HeaviestDropCell(const ZEraseMap& map, int (ZEraseMap::*weightOf)(int, int) const, const auto& isRefused) {
    std::vector<ZCoordinate> heaviest;
    int highest = INT_MIN;
    for (const ZEraseCell* cell : map.Cells()) {
        const ZCoordinate at = cell->coordinate();
        const ZEraseElement* top = cell->GetTopElement(ZElementLayer::SAND);
        if (at.y == 0 || cell->isFrozen() || !IsOf(top, ZElementGroup::NORMAL) || IsMatching(*top)) continue;
        const int weight = (map.*weightOf)(at.x, at.y);
        if (weight < highest || isRefused(at)) continue;
        if (std::exchange(highest, weight) < weight) heaviest.clear();
        heaviest.push_back(at);
    }
    return OneOrInvalid(heaviest);
}

}  // namespace

ZMapPickeUtil::Cells ZMapPickeUtil::GetIceBergs(ZEraseMap& map) {
    return EliminateOcclusionLayerElements(map, Anchors(map, ZElementLayer::OBJECT, ZElementGroup::ICEBERG));
}

ZMapPickeUtil::Cells ZMapPickeUtil::GetSpreadSands(ZEraseMap& map) {
    return EliminateOcclusionLayerElements(map, Anchors(map, ZElementLayer::SAND, ZElementGroup::SPREAD_SAND));
}

ZMapPickeUtil::Cells ZMapPickeUtil::GetLayerOneJewelryBoxs(ZEraseMap& map) {
    return EliminateOcclusionLayerElements(
        map, Anchors(map, ZElementLayer::OBJECT, ZElementGroup::JEWELRY_BOX, ZElementName::JEWELRY_BOX1));
}

ZMapPickeUtil::Cells ZMapPickeUtil::GetLayerTwoJewelryBoxs(ZEraseMap& map) {
    return Anchors(map, ZElementLayer::OBJECT, ZElementGroup::JEWELRY_BOX, ZElementName::JEWELRY_BOX2);
}

std::optional<ZMapPickeUtil::NewIce> ZMapPickeUtil::GenIce(ZEraseMap& map, const Cells& icebergs,
                                                           const Cells& excluded) {
    std::vector<NewIce> candidates;
    for (ZCoordinate iceberg : icebergs) {
        for (ZCoordinate offset : ICEBREG_OFFSETS) {
            const ZEraseCell* cell = map.GetCell(iceberg + offset);
            if (!cell || !IsUsable(*cell) || !cell->HasNormalElement() || cell->Get(ZElementLayer::JELLY)) continue;
            if (!HasCell(excluded, cell->coordinate())) candidates.push_back({cell->coordinate(), iceberg});
        }
    }
    if (candidates.empty()) return std::nullopt;
    return ZEraseRandom::RandomElement(candidates);
}

ZCoordinate ZMapPickeUtil::GenSpreadSand(ZEraseMap& map, const Cells& sands, const Cells& excluded) {
    Cells candidates;
    for (ZCoordinate sand : sands) {
        for (ZDirection direction : ZEraseDefine::ALL_DIRS) {
            const ZEraseCell* cell = map.GetCell(sand + direction);
            if (!cell || cell->Get(ZElementLayer::SAND) || cell->HasSpreadBlockElement()) continue;
            if (!HasCell(excluded, cell->coordinate())) candidates.push_back(cell->coordinate());
        }
    }
    return OneOrInvalid(candidates);
}

ZMapPickeUtil::Cells ZMapPickeUtil::GenBubble(ZEraseMap& map) {
    using enum ZElementLayer;
    constexpr size_t wanted = 4;
    Cells bare, covered, bubbled;
    for (const ZEraseCell* cell : map.Cells()) {
        if (!IsUsable(*cell) || !cell->HasNormalElement() || cell->Get(ICE) || cell->Get(WOOD)) continue;
        Cells& kind = cell->Get(JELLY) || cell->Get(CIRRUS) ? covered : cell->Get(BUBBLE) ? bubbled : bare;
        kind.push_back(cell->coordinate());
    }

    Cells all = bare;
    all.insert(all.end(), covered.begin(), covered.end());
    all.insert(all.end(), bubbled.begin(), bubbled.end());
    if (all.size() > wanted && bare.size() >= wanted) return TakeAtRandom(std::move(bare), wanted);
    all.resize(std::min(all.size(), wanted));
    return all;
}

ZCoordinate ZMapPickeUtil::CollectionGen(ZEraseMap& map, ZCoordinate center, const Cells& excluded) {
    return HeaviestDropCell(map, &ZEraseMap::GetCollectionGenWeight, [&](ZCoordinate at) {
        return at == center || HasCell(excluded, at) || HasCell(map.collectPoints(), at);
    });
}

ZCoordinate ZMapPickeUtil::GiftBoxDrop(ZEraseMap& map, ZCoordinate center, const Cells& excluded) {
    return HeaviestDropCell(map, &ZEraseMap::GetGiftBoxGenWeight, [&](ZCoordinate at) {
        return at == center || HasCell(excluded, at) || map.GetElement(at, ZElementLayer::ICE);
    });
}

ZMapPickeUtil::Cells ZMapPickeUtil::CurtainMaxColor(ZEraseMap& map, int limit, ZElementName item) {
    Cells candidates;
    for (const ZEraseCell* cell : map.Cells()) {
        if (cell->Get(ZElementLayer::CURTAIN) ||
            HasCell(LevelContext::Instance().page().curTargets, cell->coordinate()))
            continue;
        const ZEraseElement* ice = cell->Get(ZElementLayer::ICE);
        const bool canTurn = cell->HasNormalElement() && !IsNamed(cell->Get(ZElementLayer::OBJECT), item) &&
                             !(ice && ice->isActive) && !cell->hideObject();
        if (canTurn || !cell->GetTopElement(ZElementLayer::SAND)) candidates.push_back(cell->coordinate());
    }
    return limit >= std::ssize(candidates) ? candidates : TakeAtRandom(candidates, limit);
}

int ZMapPickeUtil::RandomPos(int last) {
    return ZEraseRandom::Range(0, last);
}

std::vector<ZEraseRopeElement::EraseRope> ZMapPickeUtil::GetEraseRope(ZEraseMap& map,
                                                                      std::span<const ZEraseMapData::RopeData> ropes) {
    using EraseRope = ZEraseRopeElement::EraseRope;
    ILDictionary<ZCoordinate, std::vector<EraseRope>> byCell;
    for (const auto& rope : ropes) {
        for (int index = 0; index < std::ssize(rope.ropeCells); ++index) {
            const ZCoordinate at = rope.ropeCells[index];
            auto* piece = dynamic_cast<ZEraseRopeElement*>(map.GetElement(at, ZElementLayer::ROPE));
            if (!piece) continue;
            const bool isHead = piece->name() != ZElementName::ROPE_BODY;
            byCell.GetOrAdd(at).push_back({isHead, rope.ropeIndex, index, 1, piece});
        }
    }

    std::vector<EraseRope> entries;
    for (std::vector<EraseRope>& ofCell : byCell.ToList()) {
        std::ranges::stable_sort(ofCell, {}, &EraseRope::ropeCellIndex);
        ofCell.back().animationType = 0;
        entries.insert(entries.end(), ofCell.begin(), ofCell.end());
    }
    return entries;
}

}  // namespace game
