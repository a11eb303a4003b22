#include "puzzle/core/level/ZEraseElementCreator.h"

#include "engine/core/Log.h"
#include "engine/core/math/Scalar.h"
#include "puzzle/core/elements/ZEraseElement.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/level/AddWrapping.h"
#include "puzzle/core/level/ZEraseRandom.h"

namespace game {
namespace {

constexpr std::array jellies = {ZElementName::JELLY_L1, ZElementName::JELLY_L2, ZElementName::JELLY_L3};
constexpr std::array jamBags = {ZElementName::JAM_BAG1, ZElementName::JAM_BAG2, ZElementName::JAM_BAG3};

// A kind that can't be made without a parameter must fail now, and not in the middle of a fall.
void CheckCanBeMade(ZElementName kind) {
    ZEraseElementFactory::Create(kind);
}

}  // namespace

CreatorNormal::CreatorNormal(const ZEraseMapData::CreatorData& data, const ZEraseMapExtraData* extra)
    : _creatorType(data.creatorType) {
    bool mayRunDry = true;
    for (const auto& [name, value] : data.elements) {
        const auto kind = ZGame::GameUtils::ParseEnum<ZElementName>(name);
        const auto jelly = std::ranges::find(jellies, kind);
        _hasJelly = jelly != jellies.end();
        if (_hasJelly) _jellyProbability[jelly - jellies.begin()] = value;

        int weight = _hasJelly ? 0 : int(std::clamp<int64_t>(int64_t(value) * WEIGHT_SCALE_BASE, INT32_MIN, INT32_MAX));
        if (const float* modified = extra ? extra->defaultDropWeightModify.Find(kind) : nullptr) {
            const int before = std::exchange(weight, engine::Truncate(*modified * WEIGHT_SCALE_BASE));
            engine::Log::Info(fmt::format("Modify drop {} {}->{}", engine::EnumName(kind), before, weight));
        }
        if (value > 0) CheckCanBeMade(kind);
        mayRunDry &= weight <= 0 || std::ranges::count(jamBags, kind) > 0;
        _elements.push_back(kind);
        _weights.push_back(weight);
    }
    // Without any weight left it gives its last entry.
    if (mayRunDry && !_elements.empty()) CheckCanBeMade(_elements.back());
}

ZElementName CreatorNormal::RollName() {
    return ZEraseRandom::RandomElementByWeight(_elements, _weights);
}

ZElementName CreatorNormal::RollJelly() {
    for (size_t i = 0; _hasJelly && i < jellies.size(); ++i) {
        if (_jellyProbability[i] > 0 && _jellyProbability[i] >= ZEraseRandom::Range(0, 100)) return jellies[i];
    }
    return ZElementName::NONE;
}

void CreatorNormal::ClearElementWeight(std::span<const ZElementName> kinds) {
    for (size_t i = 0; i < _elements.size(); ++i) {
        if (std::ranges::count(kinds, _elements[i]) > 0) _weights[i] = 0;
    }
}

CreatorCollection::CreatorCollection(const ZEraseMapData::CollectionTarget& target)
    : min(target.min), total(target.total), isEnable(target.isTarget), _elements(ParseKinds(target.elements)) {
    std::ranges::for_each(_elements, CheckCanBeMade);
}

ZElementName CreatorCollection::RollName() {
    return ZEraseRandom::RandomElement(_elements);
}

void CreatorCollection::AddDrops(int count) {
    AddWrapping(droped, count);
}

ZEraseElementCreator::ZEraseElementCreator(const ZEraseMapData& page, const ZEraseMapExtraData* extra)
    : _collectionGenPositions(page.collectionTarget.genPos), _jamBagCountLimit(page.jamBagCountLimit) {
    for (size_t i = 0; i < page.creators.size(); ++i) {
        const bool isReplaced = extra && extra->difficultyCfg && i < extra->difficultyCfg->creators.size() &&
                                page.creators[i].creatorType == CreatorType::Default;
        const ZEraseMapData::CreatorData& data = isReplaced ? extra->difficultyCfg->creators[i] : page.creators[i];
        page.At(fmt::format("creators[{}]", i),
                [&] { _creators.push_back(MakeRef<CreatorNormal>(data, i == 0 ? extra : nullptr)); });
    }
    page.At("collectionTarget", [&] { _collectionCreator = MakeRef<CreatorCollection>(page.collectionTarget); });
    if (page.magicBoxCreator) {
        page.At("magicBoxCreator", [&] { _magicBoxCreator = MakeRef<CreatorNormal>(*page.magicBoxCreator, nullptr); });
    }

    for (const auto& [x, y, creator] : page.genPositions) {
        const ZCoordinate at{x, y};
        if (IsGenPosition(at)) page.Refuse("genPositions", at.ToString() + " is there twice");
        if (size_t(creator) >= _creators.size() ||
            static_cast<CreatorNormal&>(*_creators[creator]).elements().empty()) {
            page.Refuse("genPositions", fmt::format("creator {} of {} is missing or empty", creator, at.ToString()));
        }
        _genPositions.Set(at, creator);
    }

    page.At("prePlacedElement", [&] {
        for (const ZEraseMapData::PrePlaceList& column : page.prePlacedElement) {
            std::vector<ZElementName>& kinds = _prePlacedElements.emplace_back(column.GetElements());
            std::ranges::reverse(kinds);
            for (const ZElementName kind : kinds) {
                if (ZEraseDefine::IsFixedElement(kind)) CheckCanBeMade(kind);
            }
        }
    });
}

bool ZEraseElementCreator::IsFirstGenPosition(ZCoordinate at) const {
    return std::ranges::none_of(_genPositions,
                                [at](const auto& other) { return other.first.x == at.x && other.first.y > at.y; });
}

bool ZEraseElementCreator::IsCollectionGenPosition(ZCoordinate at) const {
    return std::ranges::count(_collectionGenPositions, at) > 0;
}

CreatorItem& ZEraseElementCreator::CreatorAt(ZCoordinate at) const {
    if (_creators.empty()) throw std::out_of_range("The level has no creators");
    return *_creators[_genPositions[at]];
}

ZElementName ZEraseElementCreator::InitElement(ZCoordinate at) {
    CreatorItem& own = CreatorAt(at);
    return (own.creatorType() == CreatorType::Special ? *_creators[0] : own).RollName();
}

ZEraseElementCreator::Drop ZEraseElementCreator::DropElement(ZCoordinate at) {
    if (size_t(at.x) < _prePlacedElements.size() && !_prePlacedElements[at.x].empty() && IsFirstGenPosition(at)) {
        const ZElementName kind = _prePlacedElements[at.x].back();
        _prePlacedElements[at.x].pop_back();
        if (ZEraseDefine::IsFixedElement(kind)) return {kind};
    }
    CreatorItem& creator = CreatorAt(at);
    return {RollCountingJamBags(creator), &creator};
}

ZElementName ZEraseElementCreator::RollJelly(ZCoordinate at) {
    return CreatorAt(at).RollJelly();
}

ZElementName ZEraseElementCreator::GiftBoxDrop() {
    if (!_magicBoxCreator) throw std::out_of_range("The level has no magicBoxCreator");
    return RollCountingJamBags(*_magicBoxCreator);
}

ZElementName ZEraseElementCreator::RollCountingJamBags(CreatorItem& creator) {
    if (_jamBagCountLimit == 0) ClearJamBagWeights();
    const ZElementName kind = creator.RollName();
    CheckJamBag(kind);
    return kind;
}

bool ZEraseElementCreator::HasJelly() const {
    return std::ranges::any_of(_creators, &CreatorItem::hasJelly);
}

void ZEraseElementCreator::ClearJamBagWeights() {
    for (const Ref<CreatorItem>& creator : _creators) creator->ClearElementWeight(jamBags);
}

void ZEraseElementCreator::CheckJamBag(ZElementName kind) {
    AddWrapping(_jamBagCountLimit, -std::ranges::count(jamBags, kind));
}

}  // namespace game
