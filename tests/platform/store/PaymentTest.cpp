#include "../PlatformTest.h"
#include "engine/time/Timer.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/log/OutputLogger.h"
#include "net/http/WWWRequest.h"
#include "platform/account/ServiceReply.h"
#include "platform/sdk/SdkStandIn.h"
#include "platform/store/AbstractPlatformFacade_Android.h"
#include "platform/store/GoogleServices.h"

namespace game {
namespace {

using namespace testing;

// A platform as a store's would be: it buys what was ordered, confirms what was bought, and consumes what was
// delivered.
class StorePlatform : public AbstractPlatformFacade_Android {
public:
    using AbstractPlatformFacade::_productItems;
    using AbstractPlatformFacade::_productSubs;
    using AbstractPlatformFacade::_serverToken;
    using AbstractPlatformFacade::OnGameCentralServerOrderComplete;
    using AbstractPlatformFacade::OnGameCentralServerPurchaseFinishComplete;

    void CheckUnconsumedPurchase() override { GoogleIAB::CheckUnconsumedPurchase(); }
    void Expect(PlatformRequestDelegate callback) { SetRequestCallback(std::move(callback)); }

    void OnPaySuccess(const std::string& purchase) override {
        const auto onReply = [self = Weak(this), purchase](WWWResponse& response) {
            const Ref<engine::Map> proof = ParseJsonObject(purchase);
            proof->Set("text", purchase);
            if (self) self->OnGameCentralServerPurchaseFinishComplete(response, proof);
        };
        WWWRequest::Post(ClientConfig::GetLoginIP() + "facebook/confirm", onReply,
                         {{"orderId", ServiceReply(purchase).Text("orderId")}}, {}, 10);
    }

    std::vector<Ref<engine::Map>> confirmations;

private:
    std::string orderUri() const override { return ClientConfig::GetLoginIP() + "facebook/order"; }
    CurrencyInfo GetPayCurrencyInfo(std::string_view) override { return {"EUR", "1.09"}; }

    void OnGameCentralServerOrderSuccess(const engine::Map&, PlatformRequestDelegate callback) override {
        Expect(std::move(callback));
        GoogleIAB::Pay(ClientConfig::biPayPriceId, ClientConfig::biPayOrderId);
    }

    void OnGameCentralServerPurchaseFinishSuccess(Ref<engine::Map> reply, PlatformRequestDelegate callback,
                                                  Ref<engine::Map> purchase) override {
        confirmations.push_back(reply);
        if (purchase) GoogleIAB::ConsumePurchase(purchase->Find("text")->As<std::string>());
        if (callback) callback({true, ResponseErrorLevel::CanIgnore, "delivered"});
    }
};

struct StoreFactory : PlatformFacadeFactory {
    IPlatformFacade* CreatePlatform() override {
        return engine::World::Create(std::string(objectName))->Add<StorePlatform>();
    }
};

class PaymentTest : public PlatformTest {
protected:
    PaymentTest() : PlatformTest(MakeRef<StoreFactory>()) {}

    static StorePlatform& Store() { return dynamic_cast<StorePlatform&>(Facade().active()); }

    void Pay() { Facade().Pay({.appUid = "me", .productId = "gems", .extData = 7}, Keep()); }

    [[nodiscard]] bool AwaitAllReplies() {
        return Await([] {
            WWWRequestManager::instance().Update();
            return WWWRequestManager::instance().Count() == 0;
        });
    }

    PlatformFacade::ResponseMessage TheAnswer() {
        EXPECT_TRUE(Await([&] { return !answers.empty(); }));
        StepFrames(3);
        EXPECT_THAT(answers, SizeIs(1));
        return std::exchange(answers, {}).at(0);
    }

    static Ref<WWWResponse> Reply(std::string_view text) {
        auto response = MakeRef<WWWResponse>();
        response->IsSuccess = true;
        response->www = MakeRef<WWWResponse::WWWTool>();
        response->www->bytes = engine::ToBytes(engine::AsBytes(text));
        return response;
    }
};

TEST_F(PaymentTest, OrdersBuysAndConfirms) {
    Pay();
    EXPECT_EQ(TheAnswer().data(), "delivered");
    EXPECT_EQ(centre.RequestsFor("facebook/order").at(0).body,
              "userId=me&productId=gems&currencyName=EUR&localCurrency=1.09&extData=7&unionid=");
    EXPECT_THAT(centre.Deliveries(), ElementsAre("order-1"));
    EXPECT_THAT(events, ElementsAre("PayStart", "PayStart_1_HasPendingData", "PayStart_2_RequestGameCentralOrderId",
                                    "PayStart_3_RequestGameCentralOrderIdSuccess",
                                    "PayStart_4_RequestGameCentralOrderIdDataSuccess",
                                    "PayStart_8_SendPaySuccessToGameCenterSuccess",
                                    "PayStart_9_SendPaySuccessToGameCenterDataSuccess"));
}

TEST_F(PaymentTest, AnOrderThatIsNotMadeBuysNothing) {
    const struct {
        Fault fault;
        size_t times;
        Level level;
        const char* error;
    } cases[] = {{Fault::Refuses, 1, Level::Fatal, "Not today."},
                 {Fault::Garbles, 1, Level::Fatal, "Internal Server Error!"},
                 {Fault::Fails, 2 * sendsPerTry, Level::CanRewind, "1:500"}};
    for (const auto& [fault, times, level, error] : cases) {
        Plan("facebook/order", fault, times);
        Pay();
        const auto answer = TheAnswer();
        EXPECT_EQ(answer.errorLevel, level);
        EXPECT_THAT(answer.error(), StartsWith(error));
    }
    EXPECT_THAT(backup.RequestsFor("facebook/order"), SizeIs(sendsPerTry));
    EXPECT_THAT(Android().CallsOf("Pay"), IsEmpty());
}

TEST_F(PaymentTest, ASilentServiceLeavesTheOrderToTheBackup) {
    Plan("facebook/order", Fault::Stalls, sendsPerTry);
    Pay();
    for (size_t sent = 1; sent <= sendsPerTry; ++sent) {
        ASSERT_TRUE(StepUntil([&] { return centre.Requests().size() == sent; }));
        Step(10.1f);
        Step(1.1f);
    }
    ASSERT_TRUE(Await([&] { return !Android().CallsOf("Pay").empty(); }));
    EXPECT_EQ(backup.Requests().at(0).body, centre.Requests().at(0).body);
    EXPECT_THAT(answers, IsEmpty());
}

TEST_F(PaymentTest, RepeatsDeliverOnceAndAnswerOnce) {
    Plan("facebook/confirm", Fault::LosesReply);
    Pay();
    ASSERT_TRUE(Await([&] { return !Android().CallsOf("Pay").empty(); }));
    Facade().CheckUnconsumedPurchase();  // the store tells it a second time

    ASSERT_TRUE(Await([&] { return Store().confirmations.size() == 2; }));
    EXPECT_TRUE(TheAnswer().succ);
    EXPECT_THAT(centre.Deliveries(), ElementsAre("order-1"));
    EXPECT_THAT(events, Contains("PayStart_9_SendPaySuccessToGameCenterDataRepeatSuccess").Times(2));
}

TEST_F(PaymentTest, TheLateReplyToAReplacedOrderNeitherAnswersNorBuys) {
    Facade().Pay({.appUid = "me", .productId = "gold"}, Keep());
    Facade().Pay({.productId = "refused"}, Keep());
    Pay();
    ASSERT_TRUE(AwaitAllReplies());
    EXPECT_EQ(TheAnswer().data(), "delivered");
    ASSERT_THAT(Android().CallsOf("Pay"), SizeIs(1));
    EXPECT_EQ(Android().CallsOf("Pay")[0].arguments.at(0), "gems");

    Pay();
    Facade().Dispose();
    ASSERT_TRUE(AwaitAllReplies());
    EXPECT_THAT(Android().CallsOf("Pay"), SizeIs(1));
}

TEST_F(PaymentTest, NewsOfAnEarlierPurchaseDoesNotAnswerAPaymentThatHasNoOrderYet) {
    Pay();
    Store().OnGameCentralServerPurchaseFinishComplete(*Reply(R"({"ret":0})"), nullptr);
    engine::World::Call("PlatformFacade", "OnPayFailed", "late");
    EXPECT_THAT(Store().confirmations, SizeIs(1));
    EXPECT_THAT(answers, IsEmpty());
    EXPECT_EQ(TheAnswer().data(), "delivered");
}

TEST_F(PaymentTest, NewsOfAnEarlierPurchaseDoesNotAnswerAPaymentThatWaitsForTheStore) {
    Plan("facebook/confirm", Fault::Fails, sendsPerTry);
    Pay();
    TheAnswer();

    Android().Answer(GoogleIAB::javaClassName(), "Pay");  // the store's window is open
    Android().ClearCalls();
    Pay();
    ASSERT_TRUE(Await([&] { return !Android().CallsOf("Pay").empty(); }));
    Facade().CheckUnconsumedPurchase();
    ASSERT_TRUE(Await([&] { return !Store().confirmations.empty(); }));
    Store().AbstractPlatformFacade_Android::OnPaySuccess(R"({"orderId": "order-1"})");
    EXPECT_THAT(answers, IsEmpty());
    engine::World::Call("PlatformFacade", "OnPayCancel", "cancelled");
    EXPECT_FALSE(TheAnswer().succ);
}

TEST_F(PaymentTest, AnUnconfirmedPurchaseIsDeliveredAfterARestart) {
    Plan("facebook/confirm", Fault::Fails, sendsPerTry);
    Pay();
    EXPECT_EQ(TheAnswer().errorLevel, Level::CanRewind);
    EXPECT_THAT(centre.Deliveries(), IsEmpty());

    Restart();
    Facade().CheckUnconsumedPurchase();
    ASSERT_TRUE(Await([&] { return !Store().confirmations.empty(); }));
    EXPECT_THAT(centre.Deliveries(), ElementsAre("order-1"));

    Restart();
    Facade().CheckUnconsumedPurchase();
    Pay();
    TheAnswer();
    EXPECT_THAT(centre.RequestsFor("facebook/confirm"), SizeIs(sendsPerTry + 2));
}

TEST_F(PaymentTest, ReadsEveryReplyToAnOrderOrAConfirmation) {
    constexpr const char* internal = "Internal Server Error!";
    const struct {
        const char *reply, *orderError, *confirmationError;
    } cases[] = {{R"({"ret":1})", internal, ""},
                 {R"({"ret":2,"msg":"no"})", "no", "no"},
                 {R"({"ret":3,"msg":{}})", internal, internal},
                 {R"({"ret":"soon"})", internal, internal},
                 {R"({"ret":null})", internal, internal},
                 {R"({"ret":4294967296})", internal, internal},
                 {"{}", internal, ""},
                 {"[0]", internal, ""},
                 {"", internal, ""}};
    for (const auto& [reply, orderError, confirmationError] : cases) {
        SCOPED_TRACE(reply);
        Store().Expect(Keep());
        Store().OnGameCentralServerOrderComplete(nullptr);
        Store().OnGameCentralServerOrderComplete(Reply(reply).Get());
        EXPECT_EQ(TheAnswer().error(), orderError);

        Store().Expect(Keep());
        Store().OnGameCentralServerPurchaseFinishComplete(*Reply(reply), nullptr);
        EXPECT_EQ(TheAnswer().error(), confirmationError);
    }
    EXPECT_THAT(Store().confirmations, ElementsAre(IsTrue(), IsTrue(), IsFalse(), IsFalse()));
}

TEST_F(PaymentTest, WhatTheServiceAnswersIsNeitherLoggedNorReported) {
    std::string told;
    const Subscription logging = OutputLogger::NewEntry.Add([&](const auto& entry) { told += entry.Message; });
    const Subscription analytics = DataCountUtils::onEvent.Add([&](std::string_view, const engine::Map& parameters) {
        for (const auto& [name, value] : parameters.Entries()) told += value.ToText();
    });
    for (const char* reply : {R"({"ret":2,"purchase":"proof"})", "purchase=proof"}) {
        for (const bool arrived : {true, false}) {
            const Ref<WWWResponse> response = Reply(reply);
            response->IsSuccess = arrived;
            response->error = reply;
            Store().OnGameCentralServerOrderComplete(response.Get());
            Store().OnGameCentralServerPurchaseFinishComplete(*response, nullptr);
        }
    }
    EXPECT_THAT(told, AllOf(HasSubstr("PayFailed 2"), Not(HasSubstr("proof"))));
}

TEST_F(PaymentTest, TheStoresResultsAnswerOnce) {
    InstallSdkStandIn({.purchase = SdkManners::Purchase::IsCancelled});
    engine::Timer::Schedule(ClientConfig::payHandler(), 1e9, [] {});
    Pay();
    EXPECT_EQ(TheAnswer().errorLevel, Level::CanIgnore);
    EXPECT_TRUE(ClientConfig::payHandler().Active());

    InstallSdkStandIn({.purchase = SdkManners::Purchase::Fails});
    Pay();
    EXPECT_EQ(TheAnswer().errorLevel, Level::Fatal);
    EXPECT_FALSE(ClientConfig::payHandler().Active());

    Store().Expect(Keep());
    Store().AbstractPlatformFacade_Android::OnPaySuccess("proof");
    EXPECT_EQ(TheAnswer().data(), "proof");

    int notified = 0;
    ApplicationFacade::instance().RegisterObserver("Pay_cancel_xiaomi_error", this, [&](auto&) { ++notified; });
    engine::World::Call("PlatformFacade", "OnPayCancel", "-1002");
    EXPECT_EQ(notified, 1);
    EXPECT_EQ(events.back(), "PayError_GooglePayCancelRequestCallbackIsNull");
    EXPECT_THAT(answers, IsEmpty());
}

TEST_F(PaymentTest, ProductListsAreReplaced) {
    Facade().InitPayProducts2("old", "monthly");
    Facade().InitPayProducts2("gems,gold", "");
    EXPECT_THAT(Store()._productItems, ElementsAre("gems", "gold"));
    EXPECT_THAT(Store()._productSubs, IsEmpty());
}

TEST_F(PaymentTest, WaitingCallbacksAreDroppedUnanswered) {
    Store().Expect(Keep());
    Facade().Dispose();
    engine::World::Call("PlatformFacade", "OnPayFailed", "late");
    EXPECT_THAT(answers, IsEmpty());

    std::string told;
    Facade().RegisterPushNotificationService("", [&](bool, const std::string&) { told += "dropped"; });
    Facade().ReloadGameClear();
    Store()._serverToken = "push";
    Facade().RegisterPushNotificationService("", [&](bool, const std::string& token) { told += token; });
    EXPECT_EQ(told, "push");
}

TEST_F(PaymentTest, AReplyForAPlatformThatIsGoneIsDropped) {
    Plan("facebook/order", Fault::Stalls);
    Pay();
    engine::World::DestroyNow(Store().sceneObject.Get());
    centre.Release();
    ASSERT_TRUE(AwaitAllReplies());
    EXPECT_THAT(answers, IsEmpty());
    EXPECT_THAT(Android().CallsOf("Pay"), IsEmpty());
}

}  // namespace
}  // namespace game
