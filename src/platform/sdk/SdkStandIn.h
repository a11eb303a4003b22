#pragma once

namespace game {

// How the stand-in's SDK and store behave.
struct SdkManners {
    enum class Purchase { Succeeds, Fails, IsCancelled };

    bool initialises = true;
    bool logsIn = true;
    Purchase purchase = Purchase::Succeeds;
};

// The part of InstallAndroidStandIn that plays the SDK and the store; call it again for other manners.
//
// Results come in the next frame, by object and method name as on a phone: to the object of the SDKManager, and to the
// platform's. The login's sign and token are made of the device's identifier. A purchase is
// {"productId":…,"orderId":…}; the store keeps it in the preferences, and tells it at each check, until it is consumed.
void InstallSdkStandIn(SdkManners manners = {});

}  // namespace game
