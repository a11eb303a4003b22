#pragma once

#include "platform/AbstractPlatformFacade.h"

namespace game {

// The base of a platform with a store on the Android side: a payment begins with an order.
class AbstractPlatformFacade_Android : public AbstractPlatformFacade {
public:
    std::string PackageName() const override;
    void Pay(const PayData& data, PlatformRequestDelegate callback) override;

    // The store calls these by name. Each answers the payment that waits for the store; without one, or for an earlier
    // purchase, it is only reported.
    virtual void OnPaySuccess(const std::string& param);
    virtual void OnPayFailed(const std::string& param);
    virtual void OnPayCancel(const std::string& param);

private:
    bool Answer(bool success, ResponseErrorLevel level, const std::string& param,
                std::string_view eventWithoutCallback);

    BOOST_DESCRIBE_CLASS(AbstractPlatformFacade_Android, (AbstractPlatformFacade),
                         (OnPaySuccess, OnPayFailed, OnPayCancel), (), ())
};

}  // namespace game
