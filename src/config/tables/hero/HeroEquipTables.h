#pragma once

#include "config/records/MetaBase.h"

#include <array>

namespace game {

// A piece of a hero's equipment.
struct HeroEquipMeta : MetaBase<HeroEquipMeta> {
    std::string name, desc, asset, icon, exclusive, genius, geniusIcon, geniusDesc, suitId, decomposeMaterial, groupId,
        sameHeroEquipGroupId;
    int equipmentPart, quality, selectType, power, level;
    int strength, will, endurance, vegetables, fuel, wood, steel, gold, building, research, training, treatment,
        explore;

    std::optional<std::vector<int>> geniusList;
    std::optional<std::vector<std::pair<std::string, int>>> decomposeMaterialList;  // material id and count

    bool ContainsGenius(int wanted) const;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(HeroEquipMeta,
                (name, desc, asset, icon, exclusive, genius, geniusIcon, geniusDesc, suitId, decomposeMaterial, groupId,
                 sameHeroEquipGroupId, equipmentPart, quality, selectType, power, level, strength, will, endurance,
                 vegetables, fuel, wood, steel, gold, building, research, training, treatment, explore),
                (geniusList, decomposeMaterialList, ContainsGenius))

// The recipe for the piece of equipment with the same id.
struct HeroEquipForgeMeta : MetaBase<HeroEquipForgeMeta> {
    std::string consumeItem, consumeRes;

    std::string suitId;
    std::vector<std::pair<std::string, int>> consumeItemList;  // item id and count
    int consumeResId;  // this and the count are -1 where the cell holds no number
    int64_t consumeResCount;
    const HeroEquipMeta* equipMeta;  // may be null

    static std::span<const std::string> GetIDList() { return Indexes().ids; }

    // The recipes that consume the item; all recipes for an empty id.
    static OptionalList<std::string> GetEquipMetaIdsByMaterial(std::string_view materialId);

    // What the recipe needs of the material, counted in the lowest material of its chain; -1 when it needs none.
    static int GetEquipMaterialChainTotal(std::string_view recipeId, std::string_view materialId);

    // excludeSet leaves out the recipes that belong to a suit.
    static std::optional<std::vector<const HeroEquipForgeMeta*>> GetMetaListBySlot(int slot, int selectType,
                                                                                   bool excludeSet);

    struct Index {
        std::vector<std::string> ids;
        Grouped<std::string, std::string> idsByMaterial;
        ILDictionary<std::string, FirstWins<std::string, int>> chainTotals;
        ILDictionary<int, Grouped<int, const HeroEquipForgeMeta*>> bySlotAndSelectType;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;
};
DESCRIBE_RECORD(HeroEquipForgeMeta, (consumeItem, consumeRes),
                (suitId, consumeItemList, consumeResId, consumeResCount, equipMeta, GetIDList,
                 GetEquipMetaIdsByMaterial, GetEquipMaterialChainTotal, GetMetaListBySlot))

// A material of the forge. Materials form chains: several of one, as the settings say, compose into the next.
struct HeroEquipMaterialMeta : MetaBase<HeroEquipMaterialMeta> {
    static constexpr int COMPOSE_CHAIN_MAX = 5;

    std::string compose, decompose, decomposeConsumeRes;

    int decomposeResourceId;  // this and the count are -1 where the cell holds no number
    int64_t decomposeResourceCount;

    // The next higher, the next lower and the lowest material of the chain; empty for none.
    static const std::string& GetComposeResult(std::string_view materialId) { return Indexes().higher[materialId]; }
    static const std::string& GetDecomposeResult(std::string_view materialId) { return Indexes().lower[materialId]; }
    static const std::string& GetDeepDecomposeResult(std::string_view materialId) {
        return Indexes().lowest[materialId];
    }

    // COMPOSE_CHAIN_MAX ids from the lowest material upwards, empty ones at the end. Nothing for any other material.
    static OptionalList<std::string> GetComposeChain(std::string_view lowestId);

    // How many of the lowest material make one of this. Throws DataError when decomposing goes in a circle.
    static int GetDeepDecomposeCount(std::string_view materialId);

    struct Index {
        FirstWins<std::string, std::string> higher, lower, lowest;
        ILDictionary<std::string, std::array<std::string, COMPOSE_CHAIN_MAX>> chains;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;
};
DESCRIBE_RECORD(HeroEquipMaterialMeta, (compose, decompose, decomposeConsumeRes),
                (decomposeResourceId, decomposeResourceCount, COMPOSE_CHAIN_MAX, GetComposeResult, GetDecomposeResult,
                 GetDeepDecomposeResult, GetComposeChain, GetDeepDecomposeCount))

// A suit of equipment, with its bonuses for two and for four pieces.
struct HeroEquipSuitMeta : MetaBase<HeroEquipSuitMeta> {
    std::string name, usefulness, componentEquipId, equipmentEffects2, equipmentSkill2, equipmentEffects4,
        equipmentSkill4, forgeName, forgeEquip2des, forgeEquip4des;

    std::vector<std::string> equipmentList;
    std::string effect2Id, effect4Id;
    float effect2Value, effect4Value;

    static std::span<const HeroEquipSuitMeta* const> GetList() { return array(); }

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(HeroEquipSuitMeta,
                (name, usefulness, componentEquipId, equipmentEffects2, equipmentSkill2, equipmentEffects4,
                 equipmentSkill4, forgeName, forgeEquip2des, forgeEquip4des),
                (equipmentList, effect2Id, effect4Id, effect2Value, effect4Value, GetList))

}  // namespace game
