#pragma once

// What can be bought for money, whether a table or a script class describes it. A row is no counted object, so it
// hands out these interfaces instead of deriving from them: see AsPayItem in PayTables.h.

#include "foundation/Engine.h"

#include <optional>

namespace game {

struct PayItemPriceMeta;

enum class BuyType {
    CommonPay = 1,
    CommonPayGiftTest = 3,
    InAppMonthCard = 5,
    GrowFund = 7,
    ArmsSupply = 16,
    ArmsSupplySubscribe = 18,
    ArmsSupplyTrySubscribe = 19,
    Gift = 99,
    InAppWeeklyCard = 100,
};
BOOST_DESCRIBE_ENUM(BuyType, CommonPay, CommonPayGiftTest, InAppMonthCard, GrowFund, ArmsSupply, ArmsSupplySubscribe,
                    ArmsSupplyTrySubscribe, Gift, InAppWeeklyCard)

class IPayItemMeta : public virtual Object {
public:
    virtual std::string id() const = 0;
    virtual std::string name() const = 0;
    virtual BuyType buyType() const = 0;
    virtual bool enableDiamondDouble() const = 0;
    virtual const PayItemPriceMeta* priceMeta() const = 0;
    virtual bool hasDiscount() const = 0;
    virtual const PayItemPriceMeta* discountMeta() const = 0;

    BOOST_DESCRIBE_CLASS(IPayItemMeta, (),
                         (id, name, buyType, enableDiamondDouble, priceMeta, hasDiscount, discountMeta), (), ())
};

class IMonthCardMeta : public IPayItemMeta {
public:
    using RawItems = std::optional<std::vector<std::pair<std::string, int>>>;

    virtual std::string desc() const = 0;
    virtual int days() const = 0;
    virtual int diamond() const = 0;
    virtual std::string icon() const = 0;
    virtual std::string precent() const = 0;
    virtual RawItems rawItems() const = 0;
    virtual int timesValue() const = 0;
    virtual int monthlyCardDisplayOrder() const = 0;
    virtual int stopSelling() const = 0;
    virtual std::string forwardMonthlyCard() const = 0;
    virtual std::string nextMonthlyCard() const = 0;
    virtual std::string monthlyCardTitle1() const = 0;
    virtual std::string monthlyCardDesc1() const = 0;
    virtual int nTotalValue() const = 0;

    BOOST_DESCRIBE_CLASS(IMonthCardMeta, (IPayItemMeta),
                         (desc, days, diamond, icon, precent, rawItems, timesValue, monthlyCardDisplayOrder,
                          stopSelling, forwardMonthlyCard, nextMonthlyCard, monthlyCardTitle1, monthlyCardDesc1,
                          nTotalValue),
                         (), ())
};

}  // namespace game
