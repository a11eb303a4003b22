#pragma once

#include "config/Language.h"
#include "config/records/MetaBase.h"
#include "config/records/PayMetaBase.h"
#include "config/tables/shop/IPayItemMeta.h"
#include "config/tables/shop/IPlatformPayProduct.h"

namespace game {

// A price in real money; to the store it is a product.
struct PayItemPriceMeta : MetaBase<PayItemPriceMeta> {
    float dollar, rmb;
    int vipExp;
    bool isSubscription;

    Ref<IPlatformPayProduct> AsProduct() const;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(PayItemPriceMeta, (dollar, vipExp), (rmb, isSubscription, AsProduct))

// A text of an offer. The offer outlasts loads, and the language of the first one: so this is translated when read.
class OfferText {
public:
    using ShownAs = std::string;

    operator std::string() const { return Language::GetContent(key); }

    std::string key;
};

// The price that an offer names, likewise: the row of the newest load, and null without one.
class PriceLink {
public:
    using ShownAs = const PayItemPriceMeta*;

    operator const PayItemPriceMeta*() const { return id.empty() ? nullptr : PayItemPriceMeta::Get(id); }
    const PayItemPriceMeta* operator->() const { return *this; }

    std::string id;
};

// Whether that price is there.
struct PriceMark : PriceLink {
    using ShownAs = bool;
};

// What the three kinds of payment record have in common.
struct PayOffer {
    OfferText name;
    std::string priceId, discountId;
    BuyType buyType;
    bool enableDiamondDouble;  // on the first purchase
    PriceLink priceMeta, discountMeta;
    PriceMark hasDiscount;

    void CheckPrice() const;

protected:
    void ReadOffer(const MetaRow& row);
    void ReadDiscount(const MetaRow& row);
};

// A pack of diamonds.
struct RechargeItemMeta : PayMetaBase<RechargeItemMeta>, PayOffer {
    int diamond, extraDiamond;
    std::string icon;

    Ref<IPayItemMeta> AsPayItem() const;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(RechargeItemMeta, (diamond, icon),
                (name, priceId, buyType, enableDiamondDouble, hasDiscount, priceMeta, discountMeta, extraDiamond,
                 AsPayItem))

// A month card, week card or arms supply.
struct MonthCardMeta : PayMetaBase<MonthCardMeta>, PayOffer {
    std::string icon, forwardMonthlyCard, nextMonthlyCard;
    int diamond, timesValue, monthlyCardDisplayOrder, stopSelling;

    OfferText desc, monthlyCardTitle1, monthlyCardDesc1;
    int days, extraDiamond, nTotalValue;
    std::string precent;
    IMonthCardMeta::RawItems rawItems;  // has no column

    Ref<IMonthCardMeta> AsPayItem() const;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(MonthCardMeta,
                (icon, forwardMonthlyCard, nextMonthlyCard, diamond, timesValue, monthlyCardDisplayOrder, stopSelling),
                (name, desc, monthlyCardTitle1, monthlyCardDesc1, priceId, discountId, buyType, enableDiamondDouble,
                 hasDiscount, priceMeta, discountMeta, days, extraDiamond, nTotalValue, precent, rawItems, AsPayItem))

// A subscription.
struct SubscribeMeta : PayMetaBase<SubscribeMeta>, PayOffer {
    // The first of that type, or null.
    static const SubscribeMeta* GetSubscribeMetaData(BuyType type);

    Ref<IPayItemMeta> AsPayItem() const;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(SubscribeMeta, (),
                (name, priceId, discountId, buyType, enableDiamondDouble, hasDiscount, priceMeta, discountMeta,
                 GetSubscribeMetaData, AsPayItem))

// A row of the table of all purchases. By its type it makes one of the three records above, or none.
struct PayItemMeta : MetaBase<PayItemMeta> {
    enum class PayEntryMetaType { Invalid = -1, CommonPay = 1, MonthCard, GrowFund, Subscirbe };
    BOOST_DESCRIBE_NESTED_ENUM(PayEntryMetaType, Invalid, CommonPay, MonthCard, GrowFund, Subscirbe)

    BuyType type;
    bool onlyShowInAppleAudit;
    std::string metaId;

    PayEntryMetaType GetMetaType() const;

    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;

private:
    const PayOffer* _offer;
};
DESCRIBE_RECORD(PayItemMeta, (type), (onlyShowInAppleAudit, metaId, GetMetaType))

// The reward of one day of a continuous recharge.
struct ContinueRechargeMeta : MetaBase<ContinueRechargeMeta> {
    std::string activityId, rewards;
    int day, rewardType;
};
DESCRIBE_RECORD(ContinueRechargeMeta, (activityId, rewards, day, rewardType), ())

// A step of the seven-day recharge.
struct SevenDayRechargeMeta : MetaBase<SevenDayRechargeMeta> {
    std::string desc, rewards;
    float needMoney;
};
DESCRIBE_RECORD(SevenDayRechargeMeta, (desc, rewards, needMoney), ())

// A step of the daily recharge. No table feeds it so far.
struct DailyRechargeMeta : MetaBase<DailyRechargeMeta> {
    int isTest, finalRewardType, finalRewardDoubleSwitch;
    std::string freeReward, payLibao, finalReward, finalRewardDoubleLibao;
};
DESCRIBE_RECORD(DailyRechargeMeta,
                (isTest, finalRewardType, finalRewardDoubleSwitch, freeReward, payLibao, finalReward,
                 finalRewardDoubleLibao),
                ())

}  // namespace game
