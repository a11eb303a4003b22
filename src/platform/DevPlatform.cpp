#include "platform/DevPlatform.h"

#include "config/ClientConfig.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/log/OutputLogger.h"

namespace game {

void DevPlatform::Pay(const PayData& data, PlatformRequestDelegate callback) {
    SetRequestCallback(std::move(callback));
    if (!_testPlatformPay) _testPlatformPay = MakeRef<DevPlatformPayImp>();
    const Ref<ITestPlatformPay> payment = _testPlatformPay;  // it may put another in its place
    payment->Pay(data);
    CallIfSet(TakeRequestCallback(), ResponseMessage(true, ResponseErrorLevel::CanIgnore, ""));
}

std::string DevPlatform::orderUri() const {
    return ClientConfig::GetLoginIP() + "facebook/order";
}

void DevPlatform::OnGameCentralServerOrderSuccess(const engine::Map&, PlatformRequestDelegate) {
    OutputLogger::Log("Dev OnGameCentralServerOrderSuccess");
}

void DevPlatform::OnGameCentralServerPurchaseFinishSuccess(Ref<engine::Map>, PlatformRequestDelegate,
                                                           Ref<engine::Map>) {
    OutputLogger::Log("Dev OnGameCentralServerPurchaseFinishSuccess");
}

void DevPlatformHelper::SetCallback() {
    PlatformFacade::instance().SetTestPlatformPayImp(MakeRef<DevPlatformPayImp>());
}

}  // namespace game
