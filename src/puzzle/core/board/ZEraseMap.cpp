#include "puzzle/core/board/ZEraseMap.h"

#include "engine/core/Log.h"
#include "foundation/text/Parse.h"
#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/core/board/ZSegmentConfig.h"
#include "puzzle/core/elements/SpecialElements.h"
#include "puzzle/core/framework/GameUtils.h"

namespace game {
namespace {

// Calls step(position, kind, parameter) for each position of a layer, column by column.
void ForEachOfLayer(const ZEraseMapData& page, const ZEraseMapData::LayerData& layer, const auto& step) {
    const size_t count = page.width * page.height;
    if (layer.elements.size() < count || (!layer.eleParams.empty() && layer.eleParams.size() < count)) {
        page.Refuse("layer " + layer.layer, fmt::format("it needs {} entries", count));
    }
    for (int x = 0; x < page.width; ++x) {
        for (int y = 0; y < page.height; ++y) {
            const size_t index = x + y * page.width;
            try {
                step(ZCoordinate{x, y}, ZGame::GameUtils::ParseEnum<ZElementName>(layer.elements[index]),
                     layer.eleParams.empty() ? "" : layer.eleParams[index]);
            } catch (const std::exception& fault) {
                page.Refuse(fmt::format("layer {} at <{},{}>", layer.layer, x, y), fault.what());
            }
        }
    }
}

ZMapUtil<int> WeightGrid(const ZEraseMapData& page, const ZEraseMapData::ItemBoosterConfig& config) {
    ZMapUtil<int> grid(page.width, page.height, config.normal);
    for (const auto [x, y] : config.special1Cells) grid.Set(x, y, config.special1);
    for (const auto [x, y] : config.special2Cells) grid.Set(x, y, config.special2);
    return grid;
}

void CheckPlacedPiece(const ZEraseMapData& page, const ZEraseMap& map, const ZEraseElement& piece) {
    const auto place = [&] {
        return fmt::format("{} at {}", engine::EnumName(piece.name()), piece.coordinate().ToString());
    };
    const auto holdsIt = [&](ZCoordinate at) { return map.GetElement(at, piece.layer()) == &piece; };
    if (piece.GetCoordinates().empty() || !std::ranges::all_of(piece.GetCoordinates(), holdsIt)) {
        page.Refuse(place(), "it has no size, or lies across a hole, the edge or another piece");
    }
    if (piece.group() == ZElementGroup::COLOR_BOX) {
        const int color = TryParse<int>(piece.param).value_or(0);
        if (color < 1 || color > 6) page.Refuse(place(), "it needs a colour from 1 to 6");
    }
    const auto* generator = dynamic_cast<const ZEraseUniversalGenElement*>(&piece);
    if (generator && generator->genElementNum > 0) {
        page.At(place(), [&] { ZEraseElementFactory::Create(generator->genElement); });
    }
}

}  // namespace

ZEraseMap::ZEraseMap(const ZEraseMapData& page, Ref<ZEraseMapExtraData> extra, bool isMainPage)
    : _property(page.levelProperty),
      _extraData(std::move(extra)),
      _isMainPage(isMainPage),
      _collectPoints(page.collectionTarget.collectPos),
      _mouseRefresh(page.mouseRefreshCount) {
    LevelContext::Instance().Enter(*_context);
    page.At("the board", [&] { InitMap(page.width, page.height); });
    _creator = MakeRef<ZEraseElementCreator>(page, _extraData.Get());
    _mapDropState = {width(), height(), ZCellDropState::UNKNOW};

    const ZEraseMapData::LayerData* objects = nullptr;
    for (const ZEraseMapData::LayerData& layer : page.layers) {
        _mapLayers.push_back(ZGame::GameUtils::TryParseEnum(layer.layer, ZElementLayer::NONE));
        if (_mapLayers.back() == ZElementLayer::OBJECT) {
            objects = &layer;
        } else {
            BuildLayer(page, layer, _mapLayers.back());
        }
    }
    if (_creator->HasJelly() && std::ranges::count(_mapLayers, ZElementLayer::JELLY) == 0) {
        _mapLayers.push_back(ZElementLayer::JELLY);
    }
    if (!objects) page.Refuse("layers", "there is no layer OBJECT");
    BuildObjects(page, *objects);
    CheckPlayable(page);
    InitAdditionalInfo(page);

    if (!HasPossibleMove() && isOpenAutoShuffle()) Shuffle();
    CalculateBounceOffset();
}

Ref<ZEraseMap> ZEraseMap::Make(const ZEraseMapData& page, Ref<ZEraseMapExtraData> extra, bool isMainPage) {
    return MakeRef<ZEraseMap>(page, std::move(extra), isMainPage);
}

void ZEraseMap::BuildLayer(const ZEraseMapData& page, const ZEraseMapData::LayerData& layer, ZElementLayer which) {
    ForEachOfLayer(page, layer, [&](ZCoordinate at, ZElementName name, const std::string& param) {
        if (ZEraseDefine::IsFixedElement(name)) CreateFixedElement(at, name, param, which);
    });
}

void ZEraseMap::BuildObjects(const ZEraseMapData& page, const ZEraseMapData::LayerData& layer) {
    ForEachOfLayer(page, layer, [&](ZCoordinate at, ZElementName name, const std::string& param) {
        if (name == ZElementName::AIR) _airCells.push_back(at);
        if (!ZEraseDefine::HasCell(name)) return RemoveCell(at);
        const ZElementName changed = GetConfigElementName(at);
        const ZElementName fixed = ZEraseDefine::IsFixedElement(changed) ? changed : name;
        if (ZEraseDefine::IsFixedElement(fixed)) CreateFixedElement(at, fixed, param, ZElementLayer::OBJECT);
    });
    ForEachOfLayer(page, layer, [&](ZCoordinate at, ZElementName name, const std::string&) {
        const ZElementName changed = GetConfigElementName(at);
        if (changed == ZElementName::RANDOM ||
            (name == ZElementName::RANDOM && !ZEraseDefine::IsFixedElement(changed))) {
            CreateRandomElement(at);
        }
    });
}

ZElementName ZEraseMap::GetConfigElementName(ZCoordinate at) const {
    if (!_extraData || !_extraData->difficultyCfg) return ZElementName::NONE;
    for (const auto& [x, y, name] : _extraData->difficultyCfg->elements) {
        if (at == ZCoordinate{x, y}) return ZGame::GameUtils::TryParseEnum(name, ZElementName::NONE);
    }
    return ZElementName::NONE;
}

void ZEraseMap::CreateFixedElement(ZCoordinate at, ZElementName name, std::string param, ZElementLayer layer,
                                   ZCellShape shape) {
    if (name == ZElementName::NONE || GetElement(at, layer, shape)) return;
    const Ref<ZEraseElement> piece = ZEraseElementFactory::Create(name, std::move(param), shape);
    piece->SetCoordinate(at);
    for (const ZCoordinate covered : piece->GetCoordinates()) SetElement(covered, *piece, false);
    _groupSample[size_t(piece->group())] = true;
}

void ZEraseMap::CreateRandomElement(ZCoordinate at) {
    constexpr int redraws = 20;
    const auto draw = [&] {
        const ZElementName name = _creator->InitElement(at);
        Ref<ZEraseElement> piece = ZEraseElementFactory::Create(name, GetElementParam(name));
        SetElement(at, *piece);
        return piece;
    };
    Ref<ZEraseElement> piece = draw();
    if (piece->layer() == ZElementLayer::OBJECT) {
        for (int i = 0; i < redraws && ZPatternUtil::HasEasyPattern(*this, at); ++i) piece = draw();
    }

    const ZElementName jelly = piece->group() == ZElementGroup::NORMAL ? _creator->RollJelly(at) : ZElementName::NONE;
    if (jelly == ZElementName::NONE) return;
    const Ref<ZEraseElement> cover = ZEraseElementFactory::Create(jelly);
    SetElement(at, *cover);
    _groupSample[size_t(cover->group())] = true;
}

std::string ZEraseMap::GetElementParam(ZElementName name) const {
    if (!hasFestivalActivity() || !_isMainPage || !ZEraseDefine::IsNormalElement(name)) return {};
    return _extraData->currencyPercent >= engine::Random::Int(1, 100) ? "CurrencyItem" : "";
}

// What would otherwise fail only in the middle of a game.
void ZEraseMap::CheckPlayable(const ZEraseMapData& page) const {
    for (const ZEraseCell* cell : Cells()) {
        for (uint32_t layer = 0; layer < uint32_t(ZElementLayer::COUNT); ++layer) {
            if (const ZEraseElement* piece = cell->Get(ZElementLayer(layer))) CheckPlacedPiece(page, *this, *piece);
        }
    }
    if (HasElementGroupByInit(ZElementGroup::GIFT_BOX) &&
        (!page.magicBoxCreator || page.magicBoxCreator->elements.empty())) {
        page.Refuse("magicBoxCreator", "the gift boxes need one");
    }
    const ZEraseMapData::CollectionTarget& collection = page.collectionTarget;
    if (collection.isTarget && collection.min > 0 && !collection.genPos.empty() && collection.elements.empty()) {
        page.Refuse("collectionTarget", "it has no elements to drop");
    }
}

void ZEraseMap::InitAdditionalInfo(const ZEraseMapData& page) {
    if (CreatorCollection& collection = _creator->collectionCreator(); collection.isEnable) {
        collection.AddDrops(CountElementOfGroup(ZElementGroup::COLLECTION, ZElementLayer::OBJECT) +
                            CountElementOfGroup(ZElementGroup::COLLECTION_GEN, ZElementLayer::OBJECT));
    }
    for (const auto& [from, to] : page.wormHole) {
        if (_wormHoleConnect.ContainsKey(to)) page.Refuse("wormHole", "two of them end at " + to.ToString());
        _wormHoleConnect.Set(to, from);
    }
    WarnOfCircles(page);
    _itemGenWeight = WeightGrid(page, page.itemBoosterConfig);
    _autoSelectWeight = WeightGrid(page, page.cellWeightConfig);
    _collectionGenWeight = WeightGrid(page, page.collectionWeightConfig);
    _giftBoxGenWeight = WeightGrid(page, page.giftBoxWeightConfig);
    InitRopes(page);
}

void ZEraseMap::WarnOfCircles(const ZEraseMapData& page) const {
    const auto isFed = [this](ZCoordinate at) {
        return IsInside(at) && (!IsGenPosition(at) || _wormHoleConnect.ContainsKey(at));
    };
    for (const auto& [exit, entrance] : _wormHoleConnect) {
        ZCoordinate at = entrance;
        for (size_t steps = 0; at != exit && isFed(at) && steps < Cells().size(); ++steps)
            at = GetCoordinate(at, dropDirection()).at;
        if (at == exit) page.Warn("wormHole", fmt::format("what falls into {} comes back to it", entrance.ToString()));
    }
}

void ZEraseMap::InitRopes(const ZEraseMapData& page) {
    for (const ZEraseMapData::RopeData& rope : page.ropeList) {
        for (const ZCoordinate at : rope.ropeCells) {
            auto* piece = dynamic_cast<ZEraseRopeElement*>(GetElement(at, ZElementLayer::ROPE));
            if (!piece) return engine::Log::Error("配置中有该段绳子，却找不到该段绳子的元素！");
            piece->Init(rope.color, page.ropeList, *this);
            _ropePieces.push_back(piece);
        }
    }
}

void ZEraseMap::CalculateBounceOffset() {
    const float length = ZEraseConfig::segConfig().BOUNCE_MOVE_LENGTH, scale = ZEraseConfig::segConfig().BOUNCE_SCALE;
    const ZDirection side = dropDirection();
    const bool isSideways = side == ZDirection::LEFT || side == ZDirection::RIGHT;
    const float offset = side == ZDirection::LEFT || side == ZDirection::TOP ? -length : length;
    bounceOffset = isSideways ? Vector3{offset, 0, 0} : Vector3{0, offset, 0};
    bounceScale = isSideways ? Vector3{scale, 1, 1} : Vector3{1, scale, 1};
}

int ZEraseMap::CountElementOfGroup(ZElementGroup group, ZElementLayer layer) const {
    return int(std::ranges::count_if(
        Cells(), [=](ZEraseCell* cell) { return cell->Get(layer) && cell->Get(layer)->group() == group; }));
}

int ZEraseMap::CountElementOfName(ZElementName name, ZElementLayer layer) const {
    return int(std::ranges::count_if(
        Cells(), [=](ZEraseCell* cell) { return cell->Get(layer) && cell->Get(layer)->name() == name; }));
}

void ZEraseMap::LogRows(const std::function<std::string(ZCoordinate)>& textOf) const {
    for (int y = height() - 1; y >= 0; --y) {
        std::string line;
        for (int x = 0; x < width(); ++x) line += textOf({x, y}) + '\t';
        engine::Log::Info(line);
    }
    engine::Log::Info("=============");
}

void ZEraseMap::DebugMap() const {
    LogRows([this](ZCoordinate at) {
        const ZEraseElement* piece = GetElement(at, ZElementLayer::OBJECT);
        return fmt::format("{:12}", engine::EnumName(piece ? piece->name() : ZElementName::NONE));
    });
}

void ZEraseMap::DebugState() const {
    LogRows([this](ZCoordinate at) { return std::string(engine::EnumName(GetDropState(at))); });
}

}  // namespace game
