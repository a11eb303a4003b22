#pragma once

#include "platform/PlatformFacade.h"

namespace game {

// Takes the store's place on the development platform. Script classes may be one.
class ITestPlatformPay : public virtual Object {
public:
    virtual void Pay(const PlatformFacade::PayData& data) = 0;
    virtual void OnPayComplete(Ref<engine::Map> rawReply) = 0;

    BOOST_DESCRIBE_CLASS(ITestPlatformPay, (), (Pay, OnPayComplete), (), ())
};

// What a platform does for accounts, payments and push messages. Main thread only; any callback may be empty.
class IPlatformFacade : public virtual Object {
public:
    using PayData = PlatformFacade::PayData;
    using PlatformRequestDelegate = PlatformFacade::PlatformRequestDelegate;
    using TextCallback = PlatformFacade::TextCallback;
    using ResultCallback = PlatformFacade::ResultCallback;

    virtual void Initialize() = 0;
    virtual void Dispose() = 0;          // a waiting payment or consent is never answered
    virtual void ReloadGameClear() = 0;  // nor is a waiting push registration after this

    virtual std::string currentChannelId() const = 0;
    virtual std::string PackageName() const = 0;
    virtual std::string deepLink() const = 0;
    virtual bool isAppFirstStartup() const = 0;
    virtual bool isFireBaseAnalyticsInit() const = 0;

    // The advertising id is kept, and given out, enciphered.
    virtual void OnCommitAdId(std::string_view adid) = 0;
    virtual std::string adId() const = 0;

    // See AccountRequests.h.
    virtual void loginNew(TextCallback loginCallback) = 0;
    virtual void bindNew(std::string_view param, TextCallback bindCallback) = 0;
    virtual void unbindNew(std::string_view param, TextCallback unbindCallback) = 0;
    virtual void FindUserByPlatform(std::string_view para, TextCallback callback) = 0;

    virtual void LoginPlatform(std::string_view platformId, TextCallback callback) = 0;
    virtual void LogoutPlatform(std::string_view platformId, TextCallback callback) = 0;
    virtual void Verify() = 0;

    // Replaces a consent that is under way. Without a callback it is sent until the service has it.
    virtual void SetUserPrivacyPolicyAgreeState(std::string_view userId, bool agreed,
                                                PlatformRequestDelegate callback) = 0;

    virtual void InitPayProducts(const PlatformFacade::Products& products) = 0;
    virtual void InitPayProducts2(std::string_view items, std::string_view subs) = 0;  // ids between commas
    virtual std::string GetProductPrice(std::string_view priceId) = 0;
    virtual void QueryProductsPrice(bool force) = 0;
    virtual bool queryProductsPriceDone() const = 0;
    virtual void CheckUnconsumedPurchase() = 0;

    // Answered at most once, perhaps inside the call. A newer payment takes the place of an unanswered one.
    virtual void Pay(const PayData& data, PlatformRequestDelegate callback) = 0;
    virtual void SetTestPlatformPayImp(Ref<ITestPlatformPay> impl) = 0;

    // The callback gets the token once there is one.
    virtual void RegisterPushNotificationService(std::string_view param, ResultCallback callback) = 0;
    virtual std::string serverPushToken() const = 0;
    virtual void SendLocalNotification(int id, std::string_view title, std::string_view message,
                                       int64_t delayMillsecs) = 0;
    virtual void ClearLocalNotification() = 0;

    // Scripts reach the others through the facade.
    BOOST_DESCRIBE_CLASS(IPlatformFacade, (),
                         (currentChannelId, PackageName, deepLink, isAppFirstStartup, isFireBaseAnalyticsInit,
                          OnCommitAdId, adId, SetTestPlatformPayImp),
                         (), ())
};

}  // namespace game
