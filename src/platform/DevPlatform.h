#pragma once

#include "platform/AbstractPlatformFacade.h"

namespace game {

// The platform without a store: a payment is shown to the ITestPlatformPay, and has succeeded before Pay returns.
class DevPlatform : public AbstractPlatformFacade {
public:
    static constexpr int OK = 2;

    void Pay(const PayData& data, PlatformRequestDelegate callback) override;

protected:
    std::string orderUri() const override;
    void OnGameCentralServerOrderSuccess(const engine::Map& reply, PlatformRequestDelegate callback) override;
    void OnGameCentralServerPurchaseFinishSuccess(Ref<engine::Map> reply, PlatformRequestDelegate callback,
                                                  Ref<engine::Map> purchase) override;

private:
    BOOST_DESCRIBE_CLASS(DevPlatform, (AbstractPlatformFacade), (OK), (), ())
};

// The test payment where scripts have set none.
class DevPlatformPayImp : public ITestPlatformPay {
public:
    void Pay(const PlatformFacade::PayData&) override {}
    void OnPayComplete(Ref<engine::Map>) override {}
};

class DevPlatformHelper {
public:
    // Goes back to a DevPlatformPayImp.
    static void SetCallback();

    BOOST_DESCRIBE_CLASS(DevPlatformHelper, (), (SetCallback), (), ())
};

}  // namespace game
