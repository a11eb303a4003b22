#include "config/ConfigTypes.h"
#include "config/tables/shop/DailyTables.h"
#include "config/tables/shop/PassTables.h"
#include "config/tables/shop/PayTables.h"
#include "config/tables/shop/ShopTables.h"
#include "config/tables/shop/WelfareTables.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(PayTables, TheTypeChoosesTheRecordAndThePostStepFindsThePrices) {
    const LogCapture log;
    LoadTables(R"([Charge]
        id=r1 type=1 priceId=full firstDouble=1 pricePercent=1 PercentLiBaoPrice=half
        id=r2 type=3 priceId=lost
        id=m1 type=5 count=30 pricePercent=1 PercentLiBaoPrice=half
        id=m2 type=16 pricePercent=1 PercentLiBaoPrice=lost
        id=m3 type=100 PercentLiBaoPrice=half firstDouble=2
        id=s1 type=19 pricePercent=1 PercentLiBaoPrice=half
        id=none1 type=7  id=none2 type=99
        [LiBaoPrice]
        id=full rmb=6 subscribe=1  id=half subscribe=" 1")");
    EXPECT_THAT(log.Lines(), ElementsAre("can't find price meta with id:lost"));

    const auto *full = PayItemPriceMeta::Get("full"), *half = PayItemPriceMeta::Get("half");
    const auto is = [](std::string id, bool doubles, const PayItemPriceMeta* price, bool discounted,
                       const PayItemPriceMeta* discount) {
        const auto facts = [](const auto* row) {
            const auto item = row->AsPayItem();
            return std::tuple(item->id(), item->enableDiamondDouble(), item->priceMeta(), item->hasDiscount(),
                              item->discountMeta());
        };
        return ResultOf(facts, std::tuple(id, doubles, price, discounted, discount));
    };
    EXPECT_THAT(RechargeItemMeta::GetMetaList(),
                ElementsAre(is("r1", false, full, false, nullptr), is("r2", true, nullptr, false, nullptr)));
    EXPECT_THAT(MonthCardMeta::GetMetaList(),
                ElementsAre(is("m1", true, nullptr, true, half), is("m2", true, nullptr, false, nullptr),
                            is("m3", true, nullptr, false, half)));
    EXPECT_THAT(SubscribeMeta::GetMetaList(), ElementsAre(is("s1", true, nullptr, true, half)));
    EXPECT_EQ(SubscribeMeta::GetSubscribeMetaData(BuyType::ArmsSupplyTrySubscribe)->id, "s1");
    EXPECT_EQ(SubscribeMeta::GetSubscribeMetaData(BuyType::ArmsSupplySubscribe), nullptr);

    EXPECT_EQ(full->rmb, 6.0f);
    EXPECT_TRUE(full->AsProduct()->isSubscription());
    EXPECT_FALSE(half->isSubscription);
}

TEST(PayTables, ALaterLoadOnlyAddsRecordsAndAFailedOneNone) {
    EXPECT_ANY_THROW(LoadTables("[Charge]\n id=1 type=1 diamond=5 priceId=p\n[DailyBox_QRV]\n id=1"));
    EXPECT_FALSE(RechargeItemMeta::HasMeta("1"));
    LoadTables("[Charge]\n id=1 type=1 diamond=5 priceId=p\n[LiBaoPrice]\n id=p dollar=1");
    LoadTables("[Charge]\n id=1 type=1 diamond=9 priceId=p  id=2 type=1 priceId=p\n[LiBaoPrice]\n id=p dollar=2");

    EXPECT_EQ(RechargeItemMeta::GetMeta("1")->diamond, 5);
    EXPECT_EQ(RechargeItemMeta::GetMeta("1")->priceMeta->dollar, 2);
    EXPECT_EQ(RechargeItemMeta::GetMeta("2")->priceMeta->dollar, 2);
}

TEST(PayTables, AKnownOfferFollowsItsPricesAndTheLanguage) {
    const LogCapture log;
    const std::string offer =
        "[Charge]\n id=1 type=18 name=supply priceId=p pricePercent=1 PercentLiBaoPrice=half\n[LiBaoPrice]\n";
    for (const auto& [prices, dollar, discounted] :
         {std::tuple("id=p dollar=4  id=half dollar=2", 4, true), {"id=p dollar=5", 5, false}, {"id=half", 0, true}}) {
        LoadTables(offer + prices);
        const SubscribeMeta& known = *SubscribeMeta::GetMeta("1");
        EXPECT_EQ(known.priceMeta ? known.priceMeta->dollar : 0, dollar) << prices;
        EXPECT_EQ(std::pair(bool(known.hasDiscount), known.AsPayItem()->hasDiscount()),
                  std::pair(discounted, discounted))
            << prices;
    }
    EXPECT_THAT(log.Lines(), ElementsAre("can't find price meta with id:p"));
    for (const std::string name : {"Arms Supply", "Waffenlieferung"}) {
        SetTexts("supply = " + name);
        EXPECT_EQ(SubscribeMeta::GetMeta("1")->AsPayItem()->name(), name);
    }
}

TEST(ShopTables, OffersFindTheirItems) {
    LoadTables(R"([Shop]
        id=1 itemId=7 label=1  id=2 itemId=7  id=3 itemId=lost
        [SurvivorTokenShop]
        id=4 itemId=7 tokenPrice=3
        [Item_QRV]
        id=7 price=99)");
    EXPECT_EQ(ShopMeta::TryGetMetaByItemId("7")->id, "1");
    EXPECT_TRUE(ShopMeta::Get(1)->hot);
    EXPECT_EQ(SurvivorTokenShopMeta::TryGetMetaByItemId("7")->priceString(), "99");
    EXPECT_EQ(ShopMeta::Get(3)->price(), 0);
    EXPECT_EQ(ShopMeta::Get(3)->priceString(), "");

    std::vector<const ShopMeta*> asked;
    const auto refuse = [&](const ShopMeta* offer) { return asked.push_back(offer), false; };
    EXPECT_EQ(ShopMeta::TryGetMetaByItemId("7", refuse), nullptr);
    EXPECT_EQ(ShopMeta::TryGetMetaByItemId("8", refuse), nullptr);
    EXPECT_THAT(asked, ElementsAre(ShopMeta::Get(1), nullptr));
}

TEST(ShopTables, VipPricesRoundUpAndStopAtAnUnknownItem) {
    const auto errors = LoadTables(R"([VipShop]
        id=1 itemId=7 cutOff=0.8  id=2 itemId=lost cutOff=1  id=3 itemId=7 cutOff=1
        [Item_QRV]
        id=7 price=99)");
    EXPECT_THAT(errors, ElementsAre(HasSubstr("lost")));
    EXPECT_EQ(VipShopMeta::Get(1)->price, 80);
    EXPECT_EQ(VipShopMeta::Get(3)->price, 0);
}

TEST(ShopTables, VipLevelsUnlockEachBuildingOnce) {
    LoadTables("[VipLevel]\n id=5 buildingUnlock=a|1|b|1|c  id=2");
    EXPECT_EQ(VipLevelMeta::MAX_LEVEL(), 5);
    EXPECT_THAT(Ids(VipLevelMeta::GetAll()), ElementsAre("5", "2"));
    EXPECT_EQ(VipLevelMeta::GetUnlockBuildingVipLevel("c"), 5);
    EXPECT_EQ(VipLevelMeta::GetUnlockBuildingVipLevel("1"), 0);

    LoadTables("[VipLevel]\n id=1 buildingUnlock=a");
    EXPECT_EQ(VipLevelMeta::MAX_LEVEL(), 1);
    EXPECT_EQ(VipLevelMeta::GetByLevel(5), nullptr);
    EXPECT_ANY_THROW(LoadTables("[VipLevel]\n id=1 buildingUnlock=a  id=2 buildingUnlock=a"));
}

TEST(PassTables, GiveTheLevelsOfASeason) {
    LoadTables(R"([BattlePass]
        id=1 group=1 level=3 freeReward=10 payReward=20  id=2 group=1 level=1  id=3 group=1 level=3  id=4 group=2 level=9
        [BattlePassBuy]
        id=1 group=2  id=2 group=1  id=3 group=1)");
    const auto levels = BattlePassMeta::GetMetasWithGroup(1);
    ASSERT_THAT(levels.KeyList(), ElementsAre(3, 1));
    EXPECT_THAT(std::tie(levels[3]->nLevel, levels[3]->freeRwdListId, levels[3]->payRwdListId), FieldsAre(3, 10, 20));
    EXPECT_EQ(BattlePassMeta::GetMaxLevel(1), 3);
    EXPECT_EQ(BattlePassMeta::GetMaxLevel(3), 0);
    EXPECT_EQ(BattlePassBuyMeta::GetMetaWithGroup(1)->id, "2");
    EXPECT_EQ(BattlePassBuyMeta::GetMetaWithGroup(3), nullptr);
}

TEST(WelfareTables, WheelsAreSortedAndSkipOddSlots) {
    LoadTables("[ZhuanPanTab]\n id=1 freeWheelCp=3|a|b|c,,1|d|e|f,0|x|x,2|x|x|x|x\n[DailyReward]\n id=1 time=300");
    EXPECT_THAT(ZhuanPanTabMeta::Get(1)->freeWelfareMeta,
                ElementsAre(FieldsAre(1, "d", "e", "f"), FieldsAre(3, "a", "b", "c")));
    EXPECT_THAT(ZhuanPanTabMeta::Get(1)->chargeWelfareMeta, IsEmpty());
    EXPECT_EQ(OnlineRewardMeta::Get(1)->time, 300000);
    EXPECT_THAT(LoadTables("[ZhuanPanTab]\n id=1 freeWheelCp=x|a|b|c"), SizeIs(1));
}

TEST(WelfareTables, AGroupKeepsItsFirstAdvertAcrossLoads) {
    LoadTables(
        "[LiBaoAdvert]\n id=1 advertTypeParam=5_3 advertTypeParamNew=7 libaoList=a,b  id=2 advertTypeParamNew=7");
    const auto parameters = [](const LiBaoAdvertMeta* row) {
        return std::pair(row->advertTypeParam, row->subAdvertTypeParam);
    };
    EXPECT_THAT(parameters(LiBaoAdvertMeta::Get(1)), Pair(5, 3));
    EXPECT_THAT(parameters(LiBaoAdvertMeta::Get(2)), Pair(0, 0));
    EXPECT_THAT(LiBaoAdvertMeta::Get(1)->GetGiftList(), Optional(ElementsAre("a", "b")));

    LoadTables("[LiBaoAdvert]\n id=1 advertTypeParamNew=7,8 libaoList=c");
    EXPECT_EQ(LiBaoAdvertMeta::GetLiBaoByGroupId("7"), "a,b");
    EXPECT_EQ(LiBaoAdvertMeta::GetLiBaoByGroupId("8"), "c");
    EXPECT_EQ(LiBaoAdvertMeta::GetLiBaoByGroupId("9"), std::nullopt);
}

TEST(WelfareTables, MonthCardLevelsGoByGroup) {
    LoadTables(R"([MonthCardLevel]
        id=1 group=g level=3 monthProp=9|0.5,b  id=2 group=g level=1  id=3 group=g level=2  id=4 group=g level=3
        [Property_QRV]
        id=9)");
    EXPECT_THAT(Ids(MonthCardLevelMeta::GetMetaListByGroup("g").value()), ElementsAre("1", "2", "3"));
    EXPECT_EQ(MonthCardLevelMeta::GetMinLevelBy("g", -1), 1);
    EXPECT_EQ(MonthCardLevelMeta::GetMaxLevelBy("g", -1), 3);
    EXPECT_EQ(MonthCardLevelMeta::GetMaxLevelBy("other", -1), -1);
    EXPECT_EQ(MonthCardLevelMeta::GetMeta("other", 3), nullptr);

    const MonthCardLevelMeta& top = *MonthCardLevelMeta::GetMeta("g", 3);
    EXPECT_THAT(top.monthPropStr(), Optional(SizeIs(2)));
    EXPECT_THAT(top.monthPropList().value(), ElementsAre(Property(&PropertyVO::sourceType, PropertySource::MonthCard)));
}

TEST(DailyTables, AnOpenedBoxHasTheNextPicture) {
    const std::pair<std::string, std::string> cases[] = {
        {"box_29", "box_30"}, {"box_37", "box_38"}, {"box_28", ""}, {"31_29_29", "31_30_30"}};
    for (const auto& [closed, opened] : cases) {
        LoadTables("[DailyBox_QRV]\n id=1 buildinglevel=1|9 icon=" + closed);
        EXPECT_EQ(DailyBoxMeta::Get(1)->icon_open, opened);
    }
}

TEST(DailyTables, ARecruitCardNeedsItsDates) {
    const auto load = [](std::string_view start) {
        LoadTables(fmt::format("[CPCardType]\n id=a needResource=1|300 endTime=2040-01-01 startTime=\"{}\"", start));
        return CPCardTypeMeta::Get("a")->startTime;
    };
    EXPECT_EQ(load("1970-01-01 00:00:00"), 0);
    EXPECT_EQ(load("1970/1/2 0:01"), 86'460'000);
    EXPECT_EQ(load("2024-02-29T12:00:01"), 1'709'208'001'000);
    EXPECT_EQ(CPCardTypeMeta::cpDrawCardId(), "a");
    for (const auto bad :
         {"", "soon", "2023-02-29", "2024-01", "2024-01-01 24:00:00", "2024-01-01 12", "2147483647-1-1"}) {
        EXPECT_THAT([&] { load(bad); }, ThrowsMessage<std::exception>(HasSubstr("not a date"))) << bad;
    }
}

TEST(ShopTables, ScriptsReachTheDefaultOffers) {
    LoadDefaultTables();
    AddConfigTypes();
    engine::Domain domain;
    domain.AddListedTypes();
    CompileScript(domain, R"(
        bool IsHot(const ShopMeta@ offer) { return offer !is null && offer.hot; }
        void Run() {
            const ShopMeta@ offer = ShopMeta::TryGetMetaByItemId("10101001", IsHot);
            Check(offer.itemMeta.name == "1,500 Food" && offer.itemMeta.color == ItemMeta::ItemColor::Green);
            Check(offer.price() == 40 && ItemMeta::GetEquipBlueprintScrap("19915001").count == 5);
            Check(ItemMeta::Get(ItemMeta::MOVE_CITY_ITEM_ID).IsMatch(304));

            const MonthCardMeta@ card = MonthCardMeta::GetMeta("2");
            Check(card.id == "2" && card.hasDiscount && card.priceMeta.AsProduct().id() == "price_999");
            IPayItemMeta@ item = card.AsPayItem();
            Check(item.name() == "Month Card" && cast<IMonthCardMeta>(item).days() == 30);

            const Map@ levels = SurvivalPassMeta::GetMetasWithGroup(1);
            SPLevelInfo@ level = levels[2];
            level.canReceive = true;
            SPLevelInfo@ again = levels[2];
            Check(again.canReceive && again.meta.exp == 200);
        })");
    EXPECT_EQ(FailureOf([&] { CallScript(domain, "Run"); }), "");
}

}  // namespace
}  // namespace game
