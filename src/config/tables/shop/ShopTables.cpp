#include "config/tables/shop/ShopTables.h"

#include "config/records/BindTables.h"

#include <cmath>

namespace game {

void BindShopTables(TableRegistry& tables) {
    tables.Add<ShopMeta, SurvivorTokenShopMeta, VipLevelMeta, VipShopMeta, BlackMarketGoodsMeta, BlackMarketResetMeta,
               BlackMarketTypeMeta>();
}

void ShopMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "label", hot);
}

void VipLevelMeta::UpdatePropertyFrom(const MetaRow& row) {
    level = Parse<int>(id);
    ReadCell(row, "paidPackage", paidPackageArr);

    Index& index = Indexes();
    index.maxLevel = std::max(index.maxLevel, level);
    index.byLevel.Add(level, this);

    // Each group is followed by a number that nothing uses.
    const auto pieces = Split(row.ReadString("buildingUnlock"), '|');
    for (size_t i = 0; i < pieces.size(); i += 2) {
        if (index.levelOfBuilding.ContainsKey(pieces[i])) {
            throw std::invalid_argument("The building group " + pieces[i] + " is unlocked twice");
        }
        index.levelOfBuilding.Add(pieces[i], level);
    }
}

void VipShopMeta::UpdatePropertyFromPost() {
    itemMeta = ItemMeta::Get(itemId);
    if (!itemMeta) throw std::out_of_range(fmt::format("Offer {} is of the unknown item {}", id, itemId));
    price = engine::Truncate(std::ceil(cutOff * static_cast<float>(itemMeta->price)));
}

void BlackMarketTypeMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(typeName);
}

}  // namespace game
