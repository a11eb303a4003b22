#include "platform/store/AbstractPlatformFacade_Android.h"

#include "config/ClientConfig.h"
#include "engine/time/Timer.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/log/OutputLogger.h"
#include "platform/account/ServiceReply.h"
#include "platform/android/AndroidUtil.h"

namespace game {
namespace {

// Of a purchase, which is a JSON object. A reason has none.
std::string OrderIdIn(const std::string& param) {
    try {
        return ServiceReply(ParseJsonObject(param)).Text("orderId");
    } catch (const std::exception&) {
        return {};
    }
}

}  // namespace

std::string AbstractPlatformFacade_Android::PackageName() const {
    return AndroidUtil::GetPackageName();
}

void AbstractPlatformFacade_Android::Pay(const PayData& data, PlatformRequestDelegate callback) {
    OutputLogger::Log("Ready To Pay productId:" + data.productId + " priceId:" + data.priceId);
    Report("PayStart");
    Report("PayStart_1_HasPendingData");
    OutputLogger::Log("Start To Create Order ");
    Report("PayStart_2_RequestGameCentralOrderId");
    GameCentralServerRequestOrder(data, std::move(callback));
}

void AbstractPlatformFacade_Android::OnPaySuccess(const std::string& param) {
    OutputLogger::Log("OnPaySuccess");  // without the text, which is the proof of the purchase
    Report("PayStart_6_GooglePaySuccess");
    Answer(true, ResponseErrorLevel::CanIgnore, param, "PayError_GooglePaySuccessRequestCallbackIsNull");
}

void AbstractPlatformFacade_Android::OnPayFailed(const std::string& param) {
    OutputLogger::Log("OnPayFailed " + param);
    Report("PayStart_6_GooglePayFailed", param);
    if (Answer(false, ResponseErrorLevel::Fatal, param, "PayError_GooglePayFailedRequestCallbackIsNull")) {
        ClientConfig::payHandler().Cancel();
    }
}

void AbstractPlatformFacade_Android::OnPayCancel(const std::string& param) {
    OutputLogger::Log("OnPayCancel login: " + param);
    Report("PayStart_6_GooglePayCancel", param);
    if (param == "-1002") ApplicationFacade::instance().SendNotification("Pay_cancel_xiaomi_error");
    Answer(false, ResponseErrorLevel::CanIgnore, param, "PayError_GooglePayCancelRequestCallbackIsNull");
}

bool AbstractPlatformFacade_Android::Answer(bool success, ResponseErrorLevel level, const std::string& param,
                                            std::string_view eventWithoutCallback) {
    const PlatformRequestDelegate callback = TakeRequestCallback(OrderIdIn(param));
    if (!callback) {
        Report(eventWithoutCallback);
        return false;
    }
    callback({success, level, param});
    return true;
}

}  // namespace game
