#pragma once

#include "config/records/MetaBase.h"

namespace game {

// An item of the bag. What `param1` and `param2` mean depends on its function.
struct ItemMeta : MetaBase<ItemMeta> {
    enum class ItemTab { Invalid = -1, Resource = 1, Speedup, War, Other };
    BOOST_DESCRIBE_NESTED_ENUM(ItemTab, Invalid, Resource, Speedup, War, Other)

    enum class ItemColor { White = 1, Green, Blue, Purple, Golden };
    BOOST_DESCRIBE_NESTED_ENUM(ItemColor, White, Green, Blue, Purple, Golden)

    enum class ItemUseCategory { Invalid = -1, UnUse, Use, OneAtATime, OneAtATimeWithBuyAndUse };
    BOOST_DESCRIBE_NESTED_ENUM(ItemUseCategory, Invalid, UnUse, Use, OneAtATime, OneAtATimeWithBuyAndUse)

    enum class ItemFunction {
        Invalid = -1,
        Resource_Food = 101,
        Resource_Wood = 102,
        Resource_Water = 103,
        Resource_Iron = 104,
        Resource_Gold = 105,
        Resource_Diamond = 106,
        Resource_PhysicalPower = 107,
        Stamina = 107,
        VIPPoint = 108,
        Resource_Oil = 109,
        Resource_Elec = 110,
        Alliance_Score = 111,
        PuzzleMiniTower_Power = 112,
        SpeedUp_Building = 201,
        SpeedUp_Train = 202,
        SpeedUp_Cure = 203,
        SpeedUp_Tech = 204,
        SpeedUp_Common = 205,
        War_Protected = 301,
        Army_SpeedUp = 302,
        Army_Recall = 303,
        Move_City = 304,
        Repair_City = 305,
        Buff = 306,
        Gather_SpeedUp = 307,
        Hero_EXP_Develop = 400,
        Hero_EXP = 401,
        Hero_Common_Statue = 402,
        Hero_Statue = 403,
        Hero_Rank_Statue = 405,
        Hero_SkillLevelUp = 407,
        Hero_Decompose = 408,
        TreasureBox = 601,
        HeroChipBox = 602,
        Fashion = 801,
        Rename = 9902,
        MoonStone = 9903,
        HERO_RECRUIT = 9908,
        SUMMON_BOSS = 9912,
        WORLD_FOG_OPEN = 9914,
        EquipBlueprint = 9915,
        EquipBlueprintScrap = 9916,
        EquipMaterial = 9917,
        SaoDangItem = 9918,
        MatchEnergyItem = 9919,
        HeroChip3Box = 30001003,
        HeroChip4Box = 30001004,
        HeroChip5Box = 30001005,
    };
    BOOST_DESCRIBE_NESTED_ENUM(ItemFunction, Invalid, Resource_Food, Resource_Wood, Resource_Water, Resource_Iron,
                               Resource_Gold, Resource_Diamond, Resource_PhysicalPower, Stamina, VIPPoint, Resource_Oil,
                               Resource_Elec, Alliance_Score, PuzzleMiniTower_Power, SpeedUp_Building, SpeedUp_Train,
                               SpeedUp_Cure, SpeedUp_Tech, SpeedUp_Common, War_Protected, Army_SpeedUp, Army_Recall,
                               Move_City, Repair_City, Buff, Gather_SpeedUp, Hero_EXP_Develop, Hero_EXP,
                               Hero_Common_Statue, Hero_Statue, Hero_Rank_Statue, Hero_SkillLevelUp, Hero_Decompose,
                               TreasureBox, HeroChipBox, Fashion, Rename, MoonStone, HERO_RECRUIT, SUMMON_BOSS,
                               WORLD_FOG_OPEN, EquipBlueprint, EquipBlueprintScrap, EquipMaterial, SaoDangItem,
                               MatchEnergyItem, HeroChip3Box, HeroChip4Box, HeroChip5Box)

    // The other half of a blueprint or scrap, and how many scraps make the blueprint.
    struct Pairing {
        std::string itemId;
        int count = 0;
    };

    static inline const std::string MOVE_CITY_ITEM_ID = "10304001";
    static inline const std::string ALLIANCE_MOVE_CITY_ITEM_ID = "10304003";
    static inline const std::string MIGRATION_NEWPLAYER_ITEM_ID = "10304005";
    static inline const std::string MIGRATION_ITEM_ID = "10304006";

    ItemColor color;
    ItemFunction function;
    ItemUseCategory useCategory;
    ItemTab bagType;
    std::string param1, param2, icon, iconEffect, jumpInfo, brief;
    int salePrice, price, survivorToken, maxStack, newRemind, commandCenterLev, star;

    // With the item's amount filled in. They stay empty, and that is logged, when the amount is no number.
    std::string name, desc;
    std::string inner;  // the amount in short, for the icon
    bool ShouldShowInnerCount;

    // An item that no table has. Like all rows it is never freed.
    static const ItemMeta* Make(std::string id, ItemFunction function, std::string name, std::string desc,
                                std::string icon);

    bool IsMatch(int code) const { return static_cast<int>(function) == code; }

    using Items = OptionalList<const ItemMeta*>;
    static Items GetitemMetaListByFunction(int code) { return Indexes().byFunction.Group(ItemFunction(code)); }
    static Items GetEquipMaterialListByCategory(int category) { return Indexes().materials.Group(category); }
    static Items GetEquipBlueprintListBySlot(int slot) { return Indexes().blueprints.Group(slot); }
    static Items GetEquipBlueprintScrapListBySlot(int slot) { return Indexes().scraps.Group(slot); }

    // Null unless the item's function is Hero_EXP.
    static const ItemMeta* GetDesignateHeroEXPItemMetaByItemID(std::string_view itemId);

    // Empty and 0 for an item that has none.
    static Pairing GetEquipBlueprintByScrap(std::string_view scrapId) { return Indexes().blueprintOf[scrapId]; }
    static Pairing GetEquipBlueprintScrap(std::string_view blueprintId) { return Indexes().scrapOf[blueprintId]; }

    // Puts the items of each function, which are in table order, into the order of their amounts. Main thread.
    static void sortItemFunctionDictionary();
    static int sortItemFunctionDictionarySort(const ItemMeta* a, const ItemMeta* b);

    struct Index {
        Grouped<ItemFunction, const ItemMeta*> byFunction;
        Grouped<int, const ItemMeta*> blueprints, scraps, materials;
        ILDictionary<std::string, Pairing> scrapOf, blueprintOf;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;

private:
    void MakeTexts(std::string_view nameKey, std::string_view descKey);
    void IndexEquipment();
};
BOOST_DESCRIBE_STRUCT(ItemMeta::Pairing, (), (itemId, count))
DESCRIBE_RECORD(ItemMeta,
                (color, function, useCategory, bagType, param1, param2, icon, iconEffect, jumpInfo, brief, salePrice,
                 price, survivorToken, maxStack, newRemind, commandCenterLev, star),
                (MOVE_CITY_ITEM_ID, ALLIANCE_MOVE_CITY_ITEM_ID, MIGRATION_NEWPLAYER_ITEM_ID, MIGRATION_ITEM_ID, name,
                 desc, inner, ShouldShowInnerCount, Make, IsMatch, GetitemMetaListByFunction,
                 GetEquipMaterialListByCategory, GetEquipBlueprintListBySlot, GetEquipBlueprintScrapListBySlot,
                 GetDesignateHeroEXPItemMetaByItemID, GetEquipBlueprintByScrap, GetEquipBlueprintScrap,
                 sortItemFunctionDictionary, sortItemFunctionDictionarySort))

// No table feeds the records from here on so far.

// A newer form of the item row, with lists of numbers as parameters.
struct Item_QRVMeta : MetaBase<Item_QRVMeta> {
    int id, star, color, function, useCategory, bagType, salePrice, price, survivorToken, time, maxStack, newRemind, sn;
    std::string name, desc, brief, icon, subAsset, iconEffect;
    std::optional<std::vector<std::optional<std::vector<int>>>> param1, param2;
    std::vector<int> jumpInfo;

    int skill;  // has no column
};
DESCRIBE_RECORD(Item_QRVMeta,
                (id, star, color, function, useCategory, bagType, salePrice, price, survivorToken, time, maxStack,
                 newRemind, sn, name, desc, brief, icon, subAsset, iconEffect, param1, param2, jumpInfo),
                (skill))

// An older form of the item row.
struct Item_old_QRVMeta : MetaBase<Item_old_QRVMeta> {
    int id, star, type, stackNum, carryNum, skill, useType, addNum, initialNum, order, autoUse, protectNum, sn;
    std::string name, icon, tips, des, relicDes, effectDes, effectImage, increaseDes;
    std::vector<int> p1, p2;

    // The rows of all loads so far.
    static std::span<const Item_old_QRVMeta* const> array() { return Indexes().rows; }

    struct Index {
        std::vector<const Item_old_QRVMeta*> rows;
        void KeepFrom(const Index& earlier) { rows = earlier.rows; }
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(Item_old_QRVMeta,
                (id, star, type, stackNum, carryNum, skill, useType, addNum, initialNum, order, autoUse, protectNum, sn,
                 name, icon, tips, des, relicDes, effectDes, effectImage, increaseDes, p1, p2),
                (array))

// How a piece of loot is shown before it is won.
struct LootPreviewMeta : MetaBase<LootPreviewMeta> {
    std::string name, desc, icon;
    ItemMeta::ItemColor color;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(LootPreviewMeta, (name, desc, icon, color), ())

// What an item breaks down into.
struct BreakDownMeta : MetaBase<BreakDownMeta> {
    std::string itemID, toItemId;
    int toItemCount;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(BreakDownMeta, (itemID), (toItemId, toItemCount))

// What an item is made from.
struct CombinationMeta : MetaBase<CombinationMeta> {
    std::string itemID, fromItemId;
    int needCount;
    std::string combination;  // stays empty: its column fills the two above

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(CombinationMeta, (itemID), (fromItemId, needCount, combination))

}  // namespace game
