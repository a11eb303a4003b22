#pragma once

#include "config/tables/shop/IPayItemMeta.h"
#include "config/tables/shop/PayTables.h"
#include "platform/IPlatformFacade.h"
#include "scripting/adapters/Adapter.h"

namespace game {

class IPlatformPayProductAdapter : public Adaptor<IPlatformPayProduct> {
    std::string id() const override { return Implement<std::string>(Own("id")); }
    bool isSubscription() const override { return Implement<bool>(Own("isSubscription")); }
};

class ITestPlatformPayAdapter : public Adaptor<ITestPlatformPay> {
    void Pay(const PlatformFacade::PayData& data) override { Implement("Pay", data); }
    void OnPayComplete(Ref<engine::Map> rawReply) override { Implement("OnPayComplete", rawReply); }
};

template <std::derived_from<IPayItemMeta> T = IPayItemMeta>
class IPayItemMetaAdapter : public Adaptor<T> {
protected:
    template <class Result>
    Result Read(const char* property) const {
        return this->template Implement<Result>(Own(property));
    }

private:
    std::string id() const override { return Read<std::string>("id"); }
    std::string name() const override { return Read<std::string>("name"); }
    BuyType buyType() const override {
        return this->Override(Marked(Marking::None, Own("buyType")), [] { return BuyType::CommonPay; });
    }
    bool enableDiamondDouble() const override { return Read<bool>("enableDiamondDouble"); }
    const PayItemPriceMeta* priceMeta() const override { return Read<const PayItemPriceMeta*>("priceMeta"); }
    bool hasDiscount() const override { return Read<bool>("hasDiscount"); }
    const PayItemPriceMeta* discountMeta() const override { return Read<const PayItemPriceMeta*>("discountMeta"); }
};

class IMonthCardMetaAdapter : public IPayItemMetaAdapter<IMonthCardMeta> {
    std::string desc() const override { return Read<std::string>("desc"); }
    int days() const override { return Read<int>("days"); }
    int diamond() const override { return Read<int>("diamond"); }
    std::string icon() const override { return Read<std::string>("icon"); }
    std::string precent() const override { return Read<std::string>("precent"); }
    RawItems rawItems() const override { return Read<RawItems>("rawItems"); }
    int timesValue() const override { return Read<int>("timesValue"); }
    int monthlyCardDisplayOrder() const override { return Read<int>("monthlyCardDisplayOrder"); }
    int stopSelling() const override { return Read<int>("stopSelling"); }
    std::string forwardMonthlyCard() const override { return Read<std::string>("forwardMonthlyCard"); }
    std::string nextMonthlyCard() const override { return Read<std::string>("nextMonthlyCard"); }
    std::string monthlyCardTitle1() const override { return Read<std::string>("monthlyCardTitle1"); }
    std::string monthlyCardDesc1() const override { return Read<std::string>("monthlyCardDesc1"); }
    int nTotalValue() const override { return Read<int>("nTotalValue"); }
};

}  // namespace game
