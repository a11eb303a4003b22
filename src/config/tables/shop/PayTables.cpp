#include "config/tables/shop/PayTables.h"

#include "config/ClientConfig.h"
#include "config/records/BindTables.h"
#include "engine/core/Log.h"
#include "foundation/MacroDefinition.h"

namespace game {
namespace {

class ProductView final : public IPlatformPayProduct {
public:
    explicit ProductView(const PayItemPriceMeta* row) : _row(row) {}

    std::string id() const override { return _row->id; }
    bool isSubscription() const override { return _row->isSubscription; }

private:
    const PayItemPriceMeta* _row;
};

template <class Row, class Interface = IPayItemMeta>
class PayItemView : public Interface {
public:
    explicit PayItemView(const Row* row) : _row(row) {}

    std::string id() const override { return _row->id; }
    std::string name() const override { return _row->name; }
    BuyType buyType() const override { return _row->buyType; }
    bool enableDiamondDouble() const override { return _row->enableDiamondDouble; }
    const PayItemPriceMeta* priceMeta() const override { return _row->priceMeta; }
    bool hasDiscount() const override { return _row->hasDiscount; }
    const PayItemPriceMeta* discountMeta() const override { return _row->discountMeta; }

protected:
    const Row* _row;
};

class MonthCardView final : public PayItemView<MonthCardMeta, IMonthCardMeta> {
public:
    using PayItemView::PayItemView;

    std::string desc() const override { return _row->desc; }
    int days() const override { return _row->days; }
    int diamond() const override { return _row->diamond; }
    std::string icon() const override { return _row->icon; }
    std::string precent() const override { return _row->precent; }
    RawItems rawItems() const override { return _row->rawItems; }
    int timesValue() const override { return _row->timesValue; }
    int monthlyCardDisplayOrder() const override { return _row->monthlyCardDisplayOrder; }
    int stopSelling() const override { return _row->stopSelling; }
    std::string forwardMonthlyCard() const override { return _row->forwardMonthlyCard; }
    std::string nextMonthlyCard() const override { return _row->nextMonthlyCard; }
    std::string monthlyCardTitle1() const override { return _row->monthlyCardTitle1; }
    std::string monthlyCardDesc1() const override { return _row->monthlyCardDesc1; }
    int nTotalValue() const override { return _row->nTotalValue; }
};

// A later load leaves an offer as it is.
template <class Offer>
const PayOffer* OfferOf(std::string_view id, const MetaRow& row) {
    Offer::GenerateMeta(id, row);
    return Offer::GetMeta(id);
}

}  // namespace

void BindPayTables(TableRegistry& tables) {
    tables.Add<BuyType, PayItemMeta::PayEntryMetaType, IPlatformPayProduct, IPayItemMeta, IMonthCardMeta,
               PayItemPriceMeta, RechargeItemMeta, MonthCardMeta, SubscribeMeta, PayItemMeta, ContinueRechargeMeta,
               SevenDayRechargeMeta, DailyRechargeMeta>();
}

Ref<IPlatformPayProduct> PayItemPriceMeta::AsProduct() const {
    return MakeRef<ProductView>(this);
}

void PayItemPriceMeta::UpdatePropertyFrom(const MetaRow& row) {
    rmb = static_cast<float>(row.ReadInt("rmb"));
    isSubscription = row.ReadString("subscribe") == "1";
}

void PayOffer::ReadOffer(const MetaRow& row) {
    ReadCell(row, "name", name.key);
    ReadCell(row, "type", buyType);
    enableDiamondDouble = row.ReadInt("firstDouble") != 1;
    ReadCell(row, "priceId", priceId);
    priceMeta.id = priceId;
}

void PayOffer::ReadDiscount(const MetaRow& row) {
    ReadCell(row, "PercentLiBaoPrice", discountId);
    discountMeta.id = discountId;
    if (row.ReadInt("pricePercent") == 1) hasDiscount.id = discountId;
}

void PayOffer::CheckPrice() const {
    if (!priceId.empty() && !priceMeta) engine::Log::Error("can't find price meta with id:" + priceId);
}

Ref<IPayItemMeta> RechargeItemMeta::AsPayItem() const {
    return MakeRef<PayItemView<RechargeItemMeta>>(this);
}

void RechargeItemMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadOffer(row);
    ReadCell(row, "extdiamond", extraDiamond);
}

Ref<IMonthCardMeta> MonthCardMeta::AsPayItem() const {
    return MakeRef<MonthCardView>(this);
}

void MonthCardMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadOffer(row);
    ReadDiscount(row);
    ReadCell(row, "desc", desc.key);
    ReadCell(row, "monthlyCardTitle1", monthlyCardTitle1.key);
    ReadCell(row, "monthlyCardDesc1", monthlyCardDesc1.key);
    ReadCell(row, "count", days);
    ReadCell(row, "extdiamond", extraDiamond);
    ReadCell(row, "totaldiamond", nTotalValue);
    ReadCell(row, "percent", precent);
}

const SubscribeMeta* SubscribeMeta::GetSubscribeMetaData(BuyType type) {
    const auto all = GetMetaList();
    const auto found = std::ranges::find(all, type, &SubscribeMeta::buyType);
    return found == all.end() ? nullptr : *found;
}

Ref<IPayItemMeta> SubscribeMeta::AsPayItem() const {
    return MakeRef<PayItemView<SubscribeMeta>>(this);
}

void SubscribeMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadOffer(row);
    ReadDiscount(row);
}

PayItemMeta::PayEntryMetaType PayItemMeta::GetMetaType() const {
    switch (type) {
        case BuyType::CommonPay:
        case BuyType::CommonPayGiftTest: return PayEntryMetaType::CommonPay;
        case BuyType::InAppMonthCard:
        case BuyType::ArmsSupply:
        case BuyType::InAppWeeklyCard: return PayEntryMetaType::MonthCard;
        case BuyType::GrowFund: return PayEntryMetaType::GrowFund;
        case BuyType::ArmsSupplySubscribe:
        case BuyType::ArmsSupplyTrySubscribe: return PayEntryMetaType::Subscirbe;
        default: return PayEntryMetaType::Invalid;
    }
}

void PayItemMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "ios", onlyShowInAppleAudit);
    metaId = id;
    if (MacroDefinition::ENGINE_EDITOR() && onlyShowInAppleAudit && !ClientConfig::inAppleStoreAudit) return;

    switch (GetMetaType()) {
        case PayEntryMetaType::CommonPay: _offer = OfferOf<RechargeItemMeta>(id, row); break;
        case PayEntryMetaType::MonthCard: _offer = OfferOf<MonthCardMeta>(id, row); break;
        case PayEntryMetaType::Subscirbe: _offer = OfferOf<SubscribeMeta>(id, row); break;
        default: break;
    }
}

void PayItemMeta::UpdatePropertyFromPost() {
    if (_offer) _offer->CheckPrice();
}

}  // namespace game
