#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// The store's billing on the Android side. Main thread only.
class GoogleIAB {
public:
    using Text = std::string_view;

    static std::string javaClassName();

    // A failure of these is logged. The result of a purchase comes by name: see AbstractPlatformFacade_Android.
    static void StartPayService(bool queryProducts, Text itemIds, Text subsIds, bool debug);
    static void StopPayService();
    static void Pay(Text productId, Text orderId);
    static void PaySubscription(Text productId, Text orderId);

    // A failure of these reaches the caller.
    static std::string GetProductPrice(Text priceId);  // as it is shown
    static std::string GetProductPriceCurrencyCode(Text priceId);
    static int64_t GetPriceAmountMicros(Text priceId);
    static void QueryProductsPrice();
    static void CheckUnconsumedPurchase();
    static void ConsumePurchase(Text purchaseJson);

    BOOST_DESCRIBE_CLASS(GoogleIAB, (),
                         (StartPayService, StopPayService, Pay, PaySubscription, GetProductPrice,
                          GetProductPriceCurrencyCode, GetPriceAmountMicros, QueryProductsPrice,
                          CheckUnconsumedPurchase, ConsumePurchase),
                         (), ())
};

class GoogleAdTrack {
public:
    static std::string javaClassName();

    // Reports the conversion of an advertisement. A failure is logged.
    static void Track(std::string_view conversionId, std::string_view label, std::string_view value, bool isRepeatable);

    BOOST_DESCRIBE_CLASS(GoogleAdTrack, (), (Track), (), ())
};

// Waits for the Android side to tell that the store's account was signed out.
class GoogleAuthMessageReciever : public Component {
public:
    // Ignored while an earlier callback waits.
    void SignOut(std::function<void()> callback);

    // Called by the Android side, by name.
    void OnRecieveSignOutCallback();

protected:
    void OnDestroyed() override { _signOutCallback = nullptr; }

private:
    std::function<void()> _signOutCallback;

    BOOST_DESCRIBE_CLASS(GoogleAuthMessageReciever, (Component), (SignOut, OnRecieveSignOutCallback), (), ())
};

}  // namespace game
