#include "platform/store/GoogleServices.h"

#include "foundation/events/CallIfSet.h"
#include "foundation/log/OutputLogger.h"
#include "platform/android/AndroidCall.h"
#include "platform/android/AndroidUtil.h"

namespace game {

std::string GoogleIAB::javaClassName() {
    return std::string(AndroidUtil::bundleID) + ".GoogleIAB";
}

void GoogleIAB::StartPayService(bool queryProducts, Text itemIds, Text subsIds, bool debug) {
    OutputLogger::Log("GoogleIAB start pay service");
    android::TryCall(javaClassName(), "StartPayService", queryProducts, itemIds, subsIds, debug);
}

void GoogleIAB::StopPayService() {
    android::TryCall(javaClassName(), "StopPayService");
}

void GoogleIAB::Pay(Text productId, Text orderId) {
    android::TryCall(javaClassName(), "Pay", productId, orderId);
}

void GoogleIAB::PaySubscription(Text productId, Text orderId) {
    android::TryCall(javaClassName(), "PaySubscription", productId, orderId);
}

std::string GoogleIAB::GetProductPrice(Text priceId) {
    return android::Call<std::string>(javaClassName(), "GetProductPrice", priceId);
}

std::string GoogleIAB::GetProductPriceCurrencyCode(Text priceId) {
    return android::Call<std::string>(javaClassName(), "GetProductPriceCurrencyCode", priceId);
}

int64_t GoogleIAB::GetPriceAmountMicros(Text priceId) {
    return android::Call<int64_t>(javaClassName(), "GetPriceAmountMicros", priceId);
}

void GoogleIAB::QueryProductsPrice() {
    android::Call(javaClassName(), "QueryProductsPrice");
}

void GoogleIAB::CheckUnconsumedPurchase() {
    android::Call(javaClassName(), "checkUnconsumedPurchase");
}

void GoogleIAB::ConsumePurchase(Text purchaseJson) {
    android::Call(javaClassName(), "consumePurchase", purchaseJson);
}

std::string GoogleAdTrack::javaClassName() {
    return std::string(AndroidUtil::bundleID) + ".GoogleAdTrack";
}

void GoogleAdTrack::Track(std::string_view conversionId, std::string_view label, std::string_view value,
                          bool isRepeatable) {
    android::TryCall(javaClassName(), "Track", conversionId, label, value, isRepeatable);
}

void GoogleAuthMessageReciever::SignOut(std::function<void()> callback) {
    if (!_signOutCallback) _signOutCallback = std::move(callback);
}

void GoogleAuthMessageReciever::OnRecieveSignOutCallback() {
    CallIfSet(std::exchange(_signOutCallback, nullptr));
}

}  // namespace game
