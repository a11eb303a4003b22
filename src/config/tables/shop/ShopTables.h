#pragma once

#include "config/tables/item/ItemTables.h"

namespace game {

// An offer of one of the two shops that sell items at the item's own price.
template <class T>
struct ShopOfferMeta : MetaBase<T> {
    std::string itemId;
    int buyNumber;
    float discount;
    const ItemMeta* itemMeta;

    // 0 and empty when there is no such item.
    int price() const { return itemMeta ? itemMeta->price : 0; }
    std::string priceString() const { return itemMeta ? fmt::to_string(price()) : ""; }

    // The first offer of the item; null when there is none, or it isn't accepted. `accepts` is asked about null too.
    using Predicate = std::function<bool(const T*)>;
    static const T* TryGetMetaByItemId(std::string_view item) { return MetaBase<T>::Indexes().byItem[item]; }
    static const T* TryGetMetaByItemId(std::string_view item, const Predicate& accepts) {
        const T* offer = TryGetMetaByItemId(item);
        return !accepts || accepts(offer) ? offer : nullptr;
    }

    struct Index {
        ILDictionary<std::string, const T*> byItem;
    };
    void UpdatePropertyFromPost() override {
        itemMeta = ItemMeta::Get(itemId);
        MetaBase<T>::Indexes().byItem.Add(itemId, static_cast<const T*>(this));
    }
};

// An offer of the item shop.
struct ShopMeta : ShopOfferMeta<ShopMeta> {
    int level, unlockLevel;
    bool isShow, hot;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ShopMeta, (itemId, buyNumber, discount, level, unlockLevel, isShow),
                (hot, itemMeta, price, priceString, (const ShopMeta*(std::string_view))TryGetMetaByItemId,
                 (const ShopMeta*(std::string_view, const ShopMeta::Predicate&))TryGetMetaByItemId))

// An offer for survivor tokens. It has no discount, and its `price` is the item's, not `tokenPrice`.
struct SurvivorTokenShopMeta : ShopOfferMeta<SurvivorTokenShopMeta> {
    int tokenPrice;
};
DESCRIBE_RECORD(
    SurvivorTokenShopMeta, (itemId, buyNumber, tokenPrice),
    (discount, itemMeta, price, priceString, (const SurvivorTokenShopMeta*(std::string_view))TryGetMetaByItemId,
     (const SurvivorTokenShopMeta*(std::string_view, const SurvivorTokenShopMeta::Predicate&))TryGetMetaByItemId))

// What a VIP level grants. Its id is the level.
struct VipLevelMeta : MetaBase<VipLevelMeta> {
    int exp, paidPackageDiamond;
    std::string dailyPackage, paidPackage, paidPackageIcon, paidPackageItem, perkDesc, dailyPackageTip, paidPackageTip;

    int level;
    std::optional<std::vector<std::string>> paidPackageArr;

    static int MAX_LEVEL() { return Indexes().maxLevel; }
    static const VipLevelMeta* GetByLevel(int vipLevel) { return Indexes().byLevel[vipLevel]; }
    static std::vector<const VipLevelMeta*> GetAll() { return Indexes().byLevel.ToList(); }

    // 0 for a building group that needs none.
    static int GetUnlockBuildingVipLevel(std::string_view groupId) { return Indexes().levelOfBuilding[groupId]; }

    struct Index {
        ILDictionary<int, const VipLevelMeta*> byLevel;
        ILDictionary<std::string, int> levelOfBuilding;
        int maxLevel;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(VipLevelMeta,
                (exp, paidPackageDiamond, dailyPackage, paidPackage, paidPackageIcon, paidPackageItem, perkDesc,
                 dailyPackageTip, paidPackageTip),
                (level, paidPackageArr, MAX_LEVEL, GetByLevel, GetAll, GetUnlockBuildingVipLevel))

// An offer of the VIP shop. One of an unknown item is an error of the table.
struct VipShopMeta : MetaBase<VipShopMeta> {
    std::string itemId;
    float cutOff;
    int currencyType, currency, unlock, daySupply;

    const ItemMeta* itemMeta;
    int price;  // the item's times `cutOff`, rounded up

    void UpdatePropertyFromPost() override;
};
DESCRIBE_RECORD(VipShopMeta, (itemId, cutOff, currencyType, currency, unlock, daySupply), (itemMeta, price))

// A good of the black market.
struct BlackMarketGoodsMeta : MetaBase<BlackMarketGoodsMeta> {
    int goodsId, goodsCount, costType, costCount;
};
DESCRIBE_RECORD(BlackMarketGoodsMeta, (goodsId, goodsCount, costType, costCount), ())

// What the next refresh of the black market costs.
struct BlackMarketResetMeta : MetaBase<BlackMarketResetMeta> {
    int resetCost;
};
DESCRIBE_RECORD(BlackMarketResetMeta, (resetCost), ())

// A kind of black market.
struct BlackMarketTypeMeta : MetaBase<BlackMarketTypeMeta> {
    std::string blackMarketpondId, typeName;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(BlackMarketTypeMeta, (blackMarketpondId, typeName), ())

}  // namespace game
