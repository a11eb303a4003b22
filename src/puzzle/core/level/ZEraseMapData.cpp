#include "puzzle/core/level/ZEraseMapData.h"

#include "engine/core/Log.h"
#include "engine/core/json/Json.h"
#include "puzzle/core/elements/ZEraseDefine.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/tables/ZTableManager.h"

namespace game {

using ZGame::GameUtils;

std::vector<ZElementName> ParseKinds(const std::vector<std::string>& names) {
    std::vector<ZElementName> kinds;
    for (const std::string& name : names) kinds.push_back(GameUtils::ParseEnum<ZElementName>(name));
    return kinds;
}

bool ZEraseMapData::LevelProperty::CheckPropIsHide(std::string_view boosterId) const {
    const auto item = std::ranges::find(hidePropList, boosterId, &propItem::propId);
    return item != hidePropList.end() && item->isHide;
}

Ref<ZEraseMapData> ZEraseMapData::FromText(std::string_view json, std::string_view fileName) {
    const auto page = MakeRef<ZEraseMapData>();
    page->_fileName = fileName;
    page->At("its text", [&] { engine::FromJson(engine::ParseJson(json), *page); });
    return page;
}

void ZEraseMapData::Refuse(std::string_view place, std::string_view fault) const {
    throw LevelError(fmt::format("{}, {}: {}", _fileName, place, fault));
}

void ZEraseMapData::Warn(std::string_view place, std::string_view fault) const {
    engine::Log::Warning(fmt::format("{}, {}: {}", _fileName, place, fault));
}

const ZEraseMapData::LayerData* ZEraseMapData::FindLayer(ZElementLayer layer) const {
    const auto found = std::ranges::find(layers, engine::EnumName(layer), &LayerData::layer);
    return found == layers.end() ? nullptr : &*found;
}

std::optional<std::vector<std::string>> ZEraseMapData::GetLayer(ZElementLayer layer) const {
    const LayerData* found = FindLayer(layer);
    return found ? std::optional(found->elements) : std::nullopt;
}

std::vector<ZElementLayer> ZEraseMapData::GetAllLayers() const {
    std::vector<ZElementLayer> all;
    for (const LayerData& layer : layers) {
        all.push_back(At("layers", [&] { return GameUtils::ParseEnum<ZElementLayer>(layer.layer); }));
    }
    return all;
}

ZElementName ZEraseMapData::KindAt(ZElementLayer layer, ZCoordinate at) const {
    const LayerData* found = FindLayer(layer);
    const size_t index = at.x + size_t(at.y) * width;
    if (!found || index >= found->elements.size()) Refuse(engine::EnumName(layer), "the layer is missing or too short");
    return At(at.ToString(), [&] { return GameUtils::ParseEnum<ZElementName>(found->elements[index]); });
}

ZElementName ZEraseMapData::GetElement(ZCoordinate at) const {
    return at.IsInBox(width, height) ? KindAt(ZElementLayer::OBJECT, at) : ZElementName::NONE;
}

ZLvTarget ZEraseMapData::KindOf(const Target& target) const {
    return At("targets", [&] { return GameUtils::ParseEnum<ZLvTarget>(target.name); });
}

bool ZEraseMapData::HasTarget(ZLvTarget kind) const {
    return std::ranges::any_of(targets, [&](const Target& target) { return KindOf(target) == kind; });
}

void ZEraseMapData::VersionFix() {
    if (version >= MAP_VERSION) return;
    version = MAP_VERSION;
    if (IsJamLevel()) FixJamTarget();
}

void ZEraseMapData::FixJamTarget() {
    int bare = 0;
    for (int x = 0; x < width && height > 0; ++x) {
        for (int y = 0; y < height; ++y) {
            bare +=
                ZEraseDefine::HasCell(GetElement({x, y})) && KindAt(ZElementLayer::SAND, {x, y}) != ZElementName::JAM;
        }
    }
    for (Target& target : targets) {
        if (KindOf(target) == ZLvTarget::JAM) target.count = bare;
    }
}

void ZEraseMapExtraData::SetPlayCount(int count) {
    _playCount = count;
    difficultyCfg.reset();
    const std::vector<ZEraseMapData::ExtraConfig>& entries = _mapData->difficultyConfig;
    for (size_t i = 1; i < entries.size(); ++i) {
        const bool isBeforeNext = i + 1 == entries.size() || count < entries[i + 1].playCount;
        if (count >= entries[i].playCount && isBeforeNext) difficultyCfg = entries[i];
    }
}

void ZEraseMapExtraData::OpenProtect() {
    if (_mapData->creators.empty()) _mapData->Refuse("creators", "there is none");
    hasLevelProtect = true;

    std::vector<std::pair<ZElementName, int>> favoured, others;
    for (const ZEraseMapData::KeyValue& entry : _mapData->creators[0].elements) {
        const auto kind = GameUtils::ParseEnum<ZElementName>(entry.k);
        if (!ZEraseDefine::IsNormalElement(kind) || entry.v <= 0) continue;
        (_mapData->HasTarget(ZTargetHelper::GetTarget(kind)) ? favoured : others).emplace_back(kind, entry.v);
    }

    const GameConfigRow& config = ZTableManager::Instance().Config();
    const int colours = int(favoured.size() + others.size());
    const int wanted = colours == 6   ? config.M36ElementsChange
                       : colours == 5 ? config.M35ElementsChange
                                      : config.M34ElementsChange;
    const int count = std::min(wanted, colours);
    if (count < 1) return engine::Log::Info("Can't open level protect!");

    if (std::ssize(favoured) < count) GameUtils::ArrayShuffle(others);
    favoured.insert(favoured.end(), others.begin(), others.end());
    for (const auto& [kind, weight] : std::span(favoured).first(count)) {
        if (defaultDropWeightModify.ContainsKey(kind)) {
            throw std::logic_error(fmt::format("{} is protected already", engine::EnumName(kind)));
        }
        defaultDropWeightModify.Set(kind, float(weight) * (config.M3DropWeightRatio + 1));
    }
}

}  // namespace game
