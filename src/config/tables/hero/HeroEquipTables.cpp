/*
 * Registers the hero equipment tables and links recipes, equipment and materials. Rows are first
 * parsed on their own and entered in indexes by UpdatePropertyFrom; UpdatePropertyFromPost then
 * follows ids into other rows and tables, so it must wait until those are loaded. The material
 * table's index of lower grades feeds the chain totals of the recipes, and the static look-ups
 * answer from the indexes.
 */
#include "config/tables/hero/HeroEquipTables.h"

#include "config/records/BindTables.h"
#include "config/tables/item/ItemTables.h"
#include "config/tables/settings/Settings.h"
#include "engine/core/io/ByteReader.h"

namespace game {
namespace {

void ParseResourceCost(std::string_view text, int& resource, int64_t& count) {
    const std::vector<std::string> parts = Split(text, '|');
    // Without an amount both outputs keep their values; "3|500" gives 3 and 500, and a part that
    // is no number gives -1.
    if (parts.size() < 2) return;
    resource = TryParse<int>(parts[0]).value_or(-1);
    count = TryParse<int64_t>(parts[1]).value_or(-1);
}

}  // namespace

void BindHeroEquipTables(TableRegistry& tables) {
    tables.Add<HeroEquipMeta, HeroEquipForgeMeta, HeroEquipMaterialMeta, HeroEquipSuitMeta>();
}

void HeroEquipMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "genius", geniusList, ",");
    if (!decomposeMaterial.empty())
        decomposeMaterialList = ParseGoodItems<std::pair<std::string, int>>(decomposeMaterial, ",|");
}

bool HeroEquipMeta::ContainsGenius(int wanted) const {
    return geniusList && std::ranges::count(*geniusList, wanted) > 0;
}

void HeroEquipForgeMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "SuitId", suitId);
    consumeItemList = ParseGoodItems<std::pair<std::string, int>>(consumeItem, ",|");
    ParseResourceCost(consumeRes, consumeResId, consumeResCount);
    // AddOnce lists a recipe once under a material that it names twice.
    for (const auto& [itemId, count] : consumeItemList) Indexes().idsByMaterial.AddOnce(itemId, id);
    Indexes().ids.push_back(id);
}

void HeroEquipForgeMeta::UpdatePropertyFromPost() {
    equipMeta = HeroEquipMeta::Get(id);
    // A recipe without equipment of the same id stays in the id and material indexes, but gets no
    // slot entry and no chain totals.
    if (!equipMeta) return;
    Indexes().bySlotAndSelectType.GetOrAdd(equipMeta->equipmentPart).Add(equipMeta->selectType, this);
    for (const auto& [itemId, count] : consumeItemList) {
        const ItemMeta* item = ItemMeta::Get(itemId);
        if (!item || item->function != ItemMeta::ItemFunction::EquipMaterial) continue;
        // Counted in the lowest material: with a compose count of 4, three pieces from two steps
        // up make 4 * 4 * 3 = 48.
        const int total = WrappingProduct(HeroEquipMaterialMeta::GetDeepDecomposeCount(itemId), count);
        Indexes().chainTotals.GetOrAdd(id).Add(itemId, total);
    }
}

OptionalList<std::string> HeroEquipForgeMeta::GetEquipMetaIdsByMaterial(std::string_view materialId) {
    return materialId.empty() ? GetIDList() : Indexes().idsByMaterial.Group(materialId);
}

int HeroEquipForgeMeta::GetEquipMaterialChainTotal(std::string_view recipeId, std::string_view materialId) {
    return Indexes().chainTotals[recipeId].TryGetValue(materialId).value_or(-1);
}

std::optional<std::vector<const HeroEquipForgeMeta*>> HeroEquipForgeMeta::GetMetaListBySlot(int slot, int selectType,
                                                                                            bool excludeSet) {
    auto recipes = Indexes().bySlotAndSelectType[slot].TryGetValue(selectType);
    // Works on a copy, so the index keeps its set recipes. When all are dropped, the result is an
    // empty list, not null.
    if (recipes && excludeSet) std::erase_if(*recipes, [](const auto* recipe) { return !recipe->suitId.empty(); });
    return recipes;
}

void HeroEquipMaterialMeta::UpdatePropertyFrom(const MetaRow&) {
    ParseResourceCost(decomposeConsumeRes, decomposeResourceId, decomposeResourceCount);
    Indexes().higher.Add(id, compose);
    Indexes().lower.Add(id, decompose);
}

void HeroEquipMaterialMeta::UpdatePropertyFromPost() {
    const HeroEquipMaterialMeta* lowest = this;
    int steps = 0;
    while (!lowest->decompose.empty()) {
        // Still names the missing material once lowest has become null.
        const std::string& next = lowest->decompose;
        lowest = Get(next);
        if (!lowest) throw engine::DataError(fmt::format("material {} decomposes into the unknown {}", id, next));
        // The number of steps is also the place in the chain, so it must stay below the maximum; a
        // circle ends here too.
        if (++steps == COMPOSE_CHAIN_MAX) {
            throw engine::DataError(fmt::format("material {} decomposes in {} or more steps", id, steps));
        }
    }
    Indexes().lowest.Add(id, lowest->id);
    // If A decomposes into B and B into C, the chain of C holds C, B and A at 0, 1 and 2.
    Indexes().chains.GetOrAdd(lowest->id)[steps] = id;
}

OptionalList<std::string> HeroEquipMaterialMeta::GetComposeChain(std::string_view lowestId) {
    const auto* chain = Indexes().chains.Find(lowestId);
    return chain ? OptionalList<std::string>(*chain) : std::nullopt;
}

int HeroEquipMaterialMeta::GetDeepDecomposeCount(std::string_view materialId) {
    const auto& lower = Indexes().lower;
    int count = 1;
    int steps = 0;
    for (std::string_view next = lower[materialId]; !next.empty(); next = lower[next]) {
        // A walk without repeats cannot take more steps than the index has entries.
        if (++steps > lower.Count())
            throw engine::DataError(fmt::format("material {} decomposes in a circle", materialId));
        count = WrappingProduct(count, Settings::Current().equipMaterialComposeCount);
    }
    return count;
}

void HeroEquipSuitMeta::UpdatePropertyFrom(const MetaRow&) {
    equipmentList = Split(componentEquipId, '|');
    // An empty text leaves the effect's id and value as they were.
    if (!equipmentEffects2.empty()) std::tie(effect2Id, effect2Value) = ParseIdAndAmount<float>(equipmentEffects2);
    if (!equipmentEffects4.empty()) std::tie(effect4Id, effect4Value) = ParseIdAndAmount<float>(equipmentEffects4);
}

}  // namespace game
