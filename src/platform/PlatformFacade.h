#pragma once

#include "collections/Singleton.h"
#include "config/tables/shop/IPlatformPayProduct.h"

namespace game {

class IPlatformFacade;
class ITestPlatformPay;

// The SDK's login, as the application's entry keeps it for the login centre. Both are secret.
struct SdkLogin {
    static inline std::string SDKSign, SDKToken;

    BOOST_DESCRIBE_CLASS(SdkLogin, (), (SDKSign, SDKToken), (), ())
};

// Chooses the platform of this build: the development platform.
class PlatformFacadeFactory : public Object {
public:
    // The platform's scene object, to which the Android side addresses the results of payments and permissions.
    static constexpr std::string_view objectName = "PlatformFacade";

    // A component on a new scene object that survives scene loads.
    virtual IPlatformFacade* CreatePlatform();

    BOOST_DESCRIBE_CLASS(PlatformFacadeFactory, (), (CreatePlatform), (), ())
};

// The one way to the account and payment service and to the store. It forwards to the platform, whose interface tells
// what each operation does. Main thread only.
class PlatformFacade : public Object, public Singleton<PlatformFacade> {
public:
    enum class ResponseErrorLevel { CanIgnore, CanRewind, Fatal };  // CanRewind: the player may try again
    BOOST_DESCRIBE_NESTED_ENUM(ResponseErrorLevel, CanIgnore, CanRewind, Fatal)

    enum class UserBindPlatform { Invalid = -1, Tourist, Facebook, Google, Halvane, GameCenter, Unknown = 999 };
    BOOST_DESCRIBE_NESTED_ENUM(UserBindPlatform, Invalid, Tourist, Facebook, Google, Halvane, GameCenter, Unknown)

    class ResponseMessage {
    public:
        ResponseMessage() = default;

        // With `isKey` the text is a key of the localised texts.
        ResponseMessage(bool succ, ResponseErrorLevel errorLevel, std::string data, bool isKey = false,
                        int responseCode = 0, std::string title = {});

        std::string data() const { return succ ? _data : std::string(); }
        std::string error() const;  // empty after a success

        bool succ = false;
        ResponseErrorLevel errorLevel = ResponseErrorLevel::CanIgnore;
        int responseCode = 0;
        std::string title;

    private:
        std::string _data;
        bool _isKey = false;

        BOOST_DESCRIBE_CLASS(ResponseMessage, (), (succ, errorLevel, responseCode, title, data, error), (), ())
    };

    // What scripts want to buy. An order reads appUid, productId, priceId and extData.
    struct PayData {
        std::string appUid;
        std::string productName;
        std::string productId;
        int productNum = 0;
        std::string appUsername;
        std::string orderId;
        float moneyAmount = 0;
        std::string priceId;
        bool isSubscription = false;
        std::string serverMoneyAount;
        int cityLevel = 0;
        std::string transactionId;
        Value extData;
        std::string productIdSuffix;
        bool skipOrder = false;

        BOOST_DESCRIBE_CLASS(PayData, (),
                             (appUid, productName, productId, productNum, appUsername, orderId, moneyAmount, priceId,
                              isSubscription, serverMoneyAount, cityLevel, transactionId, extData, productIdSuffix,
                              skipOrder),
                             (), ())
    };

    using PlatformRequestDelegate = std::function<void(const ResponseMessage&)>;
    using TextCallback = std::function<void(const std::string&)>;
    using ResultCallback = std::function<void(bool, const std::string&)>;
    using Products = std::vector<Ref<IPlatformPayProduct>>;

    // Among ClientConfig::bindPlatforms: the account that the SDK gives every player.
    static constexpr std::string_view sdkPlatformCode = "11";

    static PlatformFacade& instance() { return Instance(); }
    PlatformFacade();
    ~PlatformFacade() override;

    void Initialize(Ref<PlatformFacadeFactory> factory);

    // Made on first use. Before Initialize this, and all that forwards to it, throws std::logic_error.
    IPlatformFacade& active();

    void Dispose();
    void ReloadGameClear();
    std::string PackageName();

    void loginNew(TextCallback loginCallback);
    void bindNew(std::string_view param, TextCallback bindCallback);
    void unbindNew(std::string_view param, TextCallback unbindCallback);
    void FindUserByPlatform(std::string_view para, TextCallback callback);
    void LoginPlatform(std::string_view platformId, TextCallback callback);
    void LogoutPlatform(std::string_view platformId, TextCallback callback);
    void Verify();
    void SetUserPrivacyPolicyAgreeState(std::string_view userId, bool agreed, PlatformRequestDelegate callback);

    bool HasBindedAccount() const;  // other than the SDK's
    bool HasBindPlatform(std::string_view platformId) const;

    void InitPayProducts(const Products& products);
    void InitPayProducts2(std::string_view items, std::string_view subs);
    std::string GetProductPrice(std::string_view priceId);
    void QueryProductsPrice(bool force);
    bool queryProductsPriceDone();
    void CheckUnconsumedPurchase();
    void Pay(const PayData& data, PlatformRequestDelegate callback);
    void SetTestPlatformPayImp(Ref<ITestPlatformPay> impl);

    std::string serverPushToken();
    void RegisterPushNotificationService(std::string_view param, ResultCallback callback);
    void SendLocalNotification(int id, std::string_view title, std::string_view message, int64_t delayMillsecs);
    void ClearLocalNotification();

    // The metadata for customer support; null when both are. The tags are put into the context itself.
    static Ref<engine::Map> GetConfig(Ref<engine::Map> context, Ref<engine::List> tags);

    // No customer-support service is attached in this build.
    void SetCustomerServiceServerId(std::string_view /*serverId*/) {}
    void SetCustomerServiceUserId(std::string_view /*userId*/) {}
    void SetCustomerServiceUserName(std::string_view /*userName*/) {}
    void ShowFAQ() {}
    void ShowElva() {}
    void ShowElvaFormsUrl() {}
    void ShowConversation() {}

private:
    Ref<PlatformFacadeFactory> _factory;
    Weak<IPlatformFacade> _innerPlatform;

    BOOST_DESCRIBE_CLASS(PlatformFacade, (),
                         (instance, Initialize, active, Dispose, ReloadGameClear, PackageName, loginNew, bindNew,
                          unbindNew, FindUserByPlatform, LoginPlatform, LogoutPlatform, Verify,
                          SetUserPrivacyPolicyAgreeState, HasBindedAccount, HasBindPlatform, InitPayProducts,
                          InitPayProducts2, GetProductPrice, QueryProductsPrice, queryProductsPriceDone,
                          CheckUnconsumedPurchase, Pay, SetTestPlatformPayImp, serverPushToken,
                          RegisterPushNotificationService, SendLocalNotification, ClearLocalNotification, GetConfig,
                          SetCustomerServiceServerId, SetCustomerServiceUserId, SetCustomerServiceUserName, ShowFAQ,
                          ShowElva, ShowElvaFormsUrl, ShowConversation),
                         (), ())
};

}  // namespace game
