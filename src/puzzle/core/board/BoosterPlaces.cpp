#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/level/ZEraseRandom.h"

namespace game {
namespace {

using Places = std::vector<ZCoordinate>;

Places::const_iterator DrawPlace(const Places& places, const ZMapUtil<int>& weightOf) {
    std::vector<int> weights;
    for (const ZCoordinate at : places) weights.push_back(weightOf[at]);
    return places.begin() + ZGame::GameUtils::RandomIndexByWeight(weights);
}

Places PlaceBeside(Places normal, const Places& empty, size_t count, const ZMapUtil<int>& weightOf) {
    Places taken;
    const auto take = [&](Places::const_iterator place) {
        taken.push_back(*place);
        normal.erase(place);
    };
    bool hasPair = false;
    while (taken.size() < count && !normal.empty()) {
        take(DrawPlace(normal, weightOf));
        const auto neighbour = std::ranges::find_if(normal, [&](ZCoordinate at) { return at.IsConnect(taken.back()); });
        if (hasPair || taken.size() == count || neighbour == normal.end()) continue;
        take(neighbour);
        hasPair = true;
    }
    std::copy_n(empty.begin(), std::min(empty.size(), count - taken.size()), std::back_inserter(taken));
    return taken;
}

}  // namespace

std::vector<ZCoordinate> ZEraseMap::FindItemReplace(const std::vector<ZElementName>& kinds, bool beside) const {
    Places normal, empty;
    for (int y = 0; y < height(); ++y) {
        for (int x = 0; x < width(); ++x) {
            const ZEraseCell* cell = GetCell(x, y);
            if (!cell || cell->isFrozen() || _itemGenWeight.Get(x, y) < 1) continue;
            if (cell->Get(ZElementLayer::CURTAIN) || cell->Get(ZElementLayer::ICE)) continue;
            const ZEraseElement* top = cell->GetTopElement(ZElementLayer::OBJECT);
            if (top && top->group() == ZElementGroup::BUBBLE) top = cell->Get(ZElementLayer::OBJECT);
            if (!top) empty.push_back({x, y});
            if (top && top->group() == ZElementGroup::NORMAL) normal.push_back({x, y});
        }
    }
    ZEraseRandom::ArrayShuffle(empty);
    std::ranges::stable_sort(empty, {}, &ZCoordinate::y);
    if (beside) return PlaceBeside(normal, empty, kinds.size(), _itemGenWeight);

    // Specials that would combine are kept apart.
    Places taken, lines, bombs, colours;
    for (const ZElementName kind : kinds) {
        const bool isLine = kind == ZElementName::LINE_H || kind == ZElementName::LINE_V;
        const bool isBomb = kind == ZElementName::BOMB, isColour = kind == ZElementName::COLOR_ERASE;
        const Places avoid = isLine ? bombs : isBomb ? lines : isColour ? taken : colours;
        const ZCoordinate place = PickReplaceCoordinate(normal, empty, taken, avoid);
        if (place == ZCoordinate::invalid) break;
        if (isLine || isColour) lines.push_back(place);
        if (isBomb || isColour) bombs.push_back(place);
        if (isColour) colours.push_back(place);
    }
    return taken;
}

ZCoordinate ZEraseMap::PickReplaceCoordinate(const Places& normal, const Places& empty, Places& taken,
                                             const Places& avoid) const {
    for (const bool keepsAway : {true, false}) {
        for (Places candidates : {normal, empty}) {
            std::erase_if(candidates, [&](ZCoordinate at) {
                const auto touches = [at](ZCoordinate other) { return at.IsConnect(other); };
                return std::ranges::count(taken, at) > 0 || (keepsAway && std::ranges::any_of(avoid, touches));
            });
            if (!candidates.empty()) return taken.emplace_back(*DrawPlace(candidates, _itemGenWeight));
        }
    }
    return ZCoordinate::invalid;
}

}  // namespace game
