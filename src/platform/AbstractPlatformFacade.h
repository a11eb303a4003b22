#pragma once

#include "engine/scene/Component.h"
#include "platform/IPlatformFacade.h"

namespace game {

class WWWResponse;

// What all platforms share: the account requests, and the game's side of a payment. A platform adds its store.
//
// A payment is an order at the game's service, the purchase in the store, and its confirmation at the service. All
// that is kept of it is its callback, which is taken out of its slot before it is answered.
class AbstractPlatformFacade : public Component, public IPlatformFacade {
public:
    void Initialize() override;
    void Dispose() override;
    void ReloadGameClear() override { _pushRegisterCallback = nullptr; }

    std::string currentChannelId() const override { return {}; }
    std::string PackageName() const override { return {}; }
    std::string deepLink() const override { return {}; }
    bool isAppFirstStartup() const override { return _isAppFirstStartup; }
    bool isFireBaseAnalyticsInit() const override { return false; }

    void OnCommitAdId(std::string_view adid) override;
    std::string adId() const override { return _adId; }

    void loginNew(TextCallback loginCallback) override;
    void bindNew(std::string_view param, TextCallback bindCallback) override;
    void unbindNew(std::string_view param, TextCallback unbindCallback) override;
    void FindUserByPlatform(std::string_view para, TextCallback callback) override;
    void LoginPlatform(std::string_view, TextCallback) override {}
    void LogoutPlatform(std::string_view, TextCallback) override {}
    void Verify() override {}
    void SetUserPrivacyPolicyAgreeState(std::string_view userId, bool agreed,
                                        PlatformRequestDelegate callback) override;

    void InitPayProducts(const PlatformFacade::Products& products) override;
    void InitPayProducts2(std::string_view items, std::string_view subs) override;
    std::string GetProductPrice(std::string_view) override { return {}; }
    void QueryProductsPrice(bool) override {}
    bool queryProductsPriceDone() const override { return _queryProductsPriceDone; }
    void set_queryProductsPriceDone(bool done) { _queryProductsPriceDone = done; }
    void CheckUnconsumedPurchase() override {}
    void SetTestPlatformPayImp(Ref<ITestPlatformPay> impl) override { _testPlatformPay = std::move(impl); }

    void RegisterPushNotificationService(std::string_view param, ResultCallback callback) override;
    std::string serverPushToken() const override { return _serverToken; }
    void SendLocalNotification(int, std::string_view, std::string_view, int64_t) override {}
    void ClearLocalNotification() override {}

    // Replaces equal keys.
    static void CopyDictionary(const engine::Map& src, engine::Map& dst);

protected:
    using ResponseMessage = PlatformFacade::ResponseMessage;
    using ResponseErrorLevel = PlatformFacade::ResponseErrorLevel;

    struct CurrencyInfo {
        std::string currency;
        std::string price;
    };

    // ---- For a platform to fill in

    virtual void DoInitPayProducts();
    virtual std::string orderUri() const = 0;
    virtual CurrencyInfo GetPayCurrencyInfo(std::string_view /*priceId*/) { return {}; }

    // The order exists. The callback has left its slot: a platform that waits for its store puts it back.
    virtual void OnGameCentralServerOrderSuccess(const engine::Map& reply, PlatformRequestDelegate callback) = 0;

    // The goods were delivered, now or before. The reply is null when it was no JSON object.
    virtual void OnGameCentralServerPurchaseFinishSuccess(Ref<engine::Map> reply, PlatformRequestDelegate callback,
                                                          Ref<engine::Map> purchase) = 0;

    // ---- For a platform to call. Failures are answered through the callback, and never thrown.

    // A request that fails is sent once more, to the backup address. Once a newer payment or Dispose has taken its
    // callback's place, its reply is dropped: nothing has been paid yet, and nobody would hear of the purchase.
    void GameCentralServerRequestOrder(const PayData& data, PlatformRequestDelegate callback);
    void OnGameCentralServerOrderComplete(WWWResponse* response);

    // For the reply to a confirmation, which the platform sends itself.
    void OnGameCentralServerPurchaseFinishComplete(WWWResponse& response, Ref<engine::Map> purchase);

    // An event of the payment funnel.
    static void Report(std::string_view event, std::optional<std::string> error = {});

    // A payment keeps its callback while it waits for its order, and from what the store or a confirmation says of
    // another order: that is about an earlier purchase. The id is the order service's, which the store must hand back;
    // news without one is taken for the payment's own.
    void SetRequestCallback(PlatformRequestDelegate callback);
    PlatformRequestDelegate TakeRequestCallback(std::string_view orderId = {});

    Ref<ITestPlatformPay> _testPlatformPay;
    std::vector<std::string> _productItems;
    std::vector<std::string> _productSubs;
    std::string _serverToken;

private:
    void HandleOrderReply(const std::string& text, PlatformRequestDelegate callback);
    void HandleConfirmation(const std::string& text, PlatformRequestDelegate callback, Ref<engine::Map> purchase);

    PlatformRequestDelegate _requestCallback;
    std::optional<uint64_t> _awaitedOrder;  // the number of the request that the callback waits for
    uint64_t _lastOrder = 0;
    std::string _orderId;  // the service's, of the last order

    std::string _adId;
    bool _isAppFirstStartup = false;
    bool _queryProductsPriceDone = false;
    engine::RoutineHandle _privacyRoutine;
    ResultCallback _pushRegisterCallback;

    BOOST_DESCRIBE_CLASS(AbstractPlatformFacade, (Component, IPlatformFacade), (), (), ())
};

}  // namespace game
