/*
 * Turns item rows into display texts and lookup groups. For each row, UpdatePropertyFrom first
 * files the item by function and equipment role, then MakeTexts puts the amount from `param1` into
 * the name and description in the style that AmountStyleOf picks. The groups are in table order
 * until sortItemFunctionDictionary sorts them by amount. The smaller tables at the end split one
 * cell into an item and a count.
 */
#include "config/tables/item/ItemTables.h"

#include "config/Language.h"
#include "config/records/BindTables.h"
#include "config/tables/hero/HeroTables.h"
#include "engine/core/math/Scalar.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/NumberText.h"

namespace game {
namespace {

using enum ItemMeta::ItemFunction;

// How the items of a function show the amount in their `param1`.
struct AmountStyle {
    enum class InTexts { Grouped, Short, PlainInDescOnly };
    enum class OnIcon { Never, WhenRead, Always };

    std::string (*shorten)(int64_t);
    InTexts inTexts;
    OnIcon onIcon;
};

// None means that the function's texts take no amount, and MakeTexts then never parses `param1`.
std::optional<AmountStyle> AmountStyleOf(ItemMeta::ItemFunction function) {
    using enum AmountStyle::InTexts;
    using enum AmountStyle::OnIcon;
    switch (function) {
        case Resource_Food:
        case Resource_Wood:
        case Resource_Water:
        case Resource_Iron:
        case Resource_Oil:
        case Resource_Elec: return AmountStyle{CommonUtil::GetResourceString, Grouped, Always};
        case Resource_Gold: return AmountStyle{CommonUtil::GetResourceString, Short, WhenRead};
        case Resource_Diamond: return AmountStyle{CommonUtil::GetResourceString, Grouped, WhenRead};
        case Stamina: return AmountStyle{CommonUtil::GetDiamondString, Short, Never};
        case VIPPoint: return AmountStyle{CommonUtil::GetDiamondString, Short, WhenRead};
        case Alliance_Score: return AmountStyle{CommonUtil::GetDiamondString, PlainInDescOnly, WhenRead};
        case SpeedUp_Building:
        case SpeedUp_Train:
        case SpeedUp_Cure:
        case SpeedUp_Tech:
        case SpeedUp_Common:
        case War_Protected: return AmountStyle{CommonUtil::ParseItemTimeToString, Short, Always};
        case Hero_EXP_Develop:
        case Hero_EXP: return AmountStyle{CommonUtil::GetResourceString, Grouped, Never};
        default: return std::nullopt;
    }
}

// A null item sorts as amount 0.
int SortKey(const ItemMeta* item) {
    return item ? ParseOrZero<int>(item->param1) : 0;
}

using ItemAndCount = std::pair<std::string, int>;

}  // namespace

void BindItemTables(TableRegistry& tables) {
    tables.Add<ItemMeta::ItemTab, ItemMeta::ItemColor, ItemMeta::ItemUseCategory, ItemMeta::ItemFunction,
               ItemMeta::Pairing, ItemMeta, Item_QRVMeta, Item_old_QRVMeta, LootPreviewMeta, BreakDownMeta,
               CombinationMeta>();
}

const ItemMeta* ItemMeta::Make(std::string id, ItemFunction function, std::string name, std::string desc,
                               std::string icon) {
    const auto item = std::make_shared<ItemMeta>();
    item->id = std::move(id);
    item->function = function;
    item->name = std::move(name);
    item->desc = std::move(desc);
    item->icon = std::move(icon);
    // The local shared pointer ends with this function, so the item must be kept here for the
    // returned raw pointer to stay valid.
    KeepForever(item);
    return item.get();
}

const ItemMeta* ItemMeta::GetDesignateHeroEXPItemMetaByItemID(std::string_view itemId) {
    const ItemMeta* item = itemId.empty() ? nullptr : Get(itemId);
    return item && item->function == Hero_EXP ? item : nullptr;
}

void ItemMeta::sortItemFunctionDictionary() {
    auto& groups = Indexes().byFunction;
    // Ascending, and stable, so items with equal amounts stay in table order.
    for (int i = 0; i < groups.Count(); ++i) std::ranges::stable_sort(groups.At(i), {}, SortKey);
}

int ItemMeta::sortItemFunctionDictionarySort(const ItemMeta* a, const ItemMeta* b) {
    // Subtracts as doubles because the difference of two ints can overflow, as with 2000000000 and
    // -2000000000. Amounts 100 and 500 give -400, so the smaller one comes first.
    return engine::Truncate(static_cast<double>(SortKey(a)) - SortKey(b));
}

void ItemMeta::UpdatePropertyFrom(const MetaRow& row) {
    // An empty value stays empty, so it can still mean that there is no effect.
    if (!iconEffect.empty()) iconEffect = "Effects/Item/" + iconEffect;
    // Filed before the texts are made, so an item with a bad amount is still found by its
    // function.
    Indexes().byFunction.Add(function, this);
    IndexEquipment();

    const std::string nameKey = row.ReadString("name");
    const std::string descKey = row.ReadString("desc");
    // A failure here costs the item its texts but doesn't stop the load of the row.
    try {
        MakeTexts(nameKey, descKey);
    } catch (const std::exception& failure) {
        OutputLogger::Error(nameKey + '\n' + FailureText(failure));
    }
}

void ItemMeta::UpdatePropertyFromPost() {
    if (function == Hero_Statue && !param1.empty()) HeroMeta::SetStatueItem(id, param1);
}

void ItemMeta::MakeTexts(std::string_view nameKey, std::string_view descKey) {
    const auto style = AmountStyleOf(function);
    if (!style) {
        name = Language::GetContent(nameKey);
        desc = Language::GetContent(descKey);
        return;
    }

    // Set before the parse, which may throw: an Always item then still shows its count, with
    // `inner` empty, while a WhenRead item doesn't. Once the amount is read, the flag is set again
    // below and both show it.
    ShouldShowInnerCount = style->onIcon == AmountStyle::OnIcon::Always;
    const int64_t amount = function == Alliance_Score ? Parse<int32_t>(param1) : Parse<int64_t>(param1);
    ShouldShowInnerCount = style->onIcon != AmountStyle::OnIcon::Never;
    inner = style->shorten(amount);

    // The name gets no amount here, and the description gets it neither shortened nor grouped.
    if (style->inTexts == AmountStyle::InTexts::PlainInDescOnly) {
        name = Language::GetContent(nameKey);
        desc = Language::GetContent(descKey, FormatNumber(amount));
        return;
    }
    // For 1500000, Grouped puts 1,500,000 into both texts, while Short reuses the text of the
    // icon.
    const std::string shown = style->inTexts == AmountStyle::InTexts::Short ? inner : FormatNumber(amount, "##,###");
    name = Language::GetContent(nameKey, shown);
    desc = Language::GetContent(descKey, shown);
}

void ItemMeta::IndexEquipment() {
    // The slot and the pairing are read independently, so a bad `param2` leaves the item out of
    // its slot group but keeps its pairing, and the other way round.
    const auto addPart = [&](Grouped<int, const ItemMeta*>& bySlot, ILDictionary<std::string, Pairing>& pairings) {
        if (const auto slot = TryParse<int>(param2)) bySlot.Add(*slot, this);
        if (const auto pairing = TryParseCell<Pairing>(param1)) pairings.Set(id, *pairing);
    };
    Index& index = Indexes();
    // A blueprint's `param1` names its scrap, and a scrap's names its blueprint. Each map is keyed
    // by the id of the item that holds the cell.
    if (function == EquipBlueprint) addPart(index.blueprints, index.scrapOf);
    if (function == EquipBlueprintScrap) addPart(index.scraps, index.blueprintOf);
    if (function != EquipMaterial) return;
    if (const auto category = TryParse<int>(param1)) index.materials.Add(*category, this);
}

void Item_old_QRVMeta::UpdatePropertyFrom(const MetaRow&) {
    Indexes().rows.push_back(this);
}

void LootPreviewMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(name, desc);
}

void BreakDownMeta::UpdatePropertyFrom(const MetaRow& row) {
    // The cell names the result here; in CombinationMeta the column of the same name gives the
    // source item and the count needed.
    std::tie(toItemId, toItemCount) = ParseCell<ItemAndCount>(row.ReadString("combination"));
}

void CombinationMeta::UpdatePropertyFrom(const MetaRow& row) {
    std::tie(fromItemId, needCount) = ParseCell<ItemAndCount>(row.ReadString("combination"));
}

}  // namespace game
