#pragma once

#include "foundation/Engine.h"

namespace game {

// The one sink of analytics events. No analytics service is attached in the device build: events are dropped, and
// the user properties have no effect.
class DataCountUtils {
public:
    static constexpr std::string_view TAG_LOGIN = "login";
    static constexpr std::string_view TAG_SOCKET = "socket";
    static constexpr std::string_view TAG_CONNECT = "connect";
    static constexpr std::string_view TAG_GAME = "game";
    static constexpr std::string_view TAG_ACCOUNT = "account";
    static constexpr std::string_view TAG_PAY_CANCEL = "paycancel";

    // An event's parameters, filled in a chain.
    class DataCountContext : public engine::Map {
    public:
        DataCountContext* AddParam(std::string key, Value value);  // a key that is there is a std::invalid_argument
        DataCountContext* SetParam(std::string key, Value value);
        void CopyDictionary(const engine::Map& source);  // replaces equal keys

        BOOST_DESCRIBE_CLASS(DataCountContext, (engine::Map), (AddParam, SetParam, CopyDictionary), (), ())
    };

    // Once at the start, when the device's identity is settled: gives ClientConfig its session id and network.
    // The session is the last one, or `newId` if that is empty.
    static void OnDeviceActive(const std::string& lastSessionId, const std::string& newId);

    // "mobileweb", "wifi", "no" or "--".
    static std::string GetNetWorkState();

    // Any thread. The map may be null.
    static void SetEvent(std::string_view actionId);
    static void SetEvent(std::string_view actionId, const Ref<engine::Map>& paramMap);
    static void SetErrorEvent(std::string_view tag, std::string_view error);  // "ErrorLog"
    static void SetInfoEvent(std::string_view tag, std::string_view error);   // "InfoLog"

    static void SetPayCancelEvent(const Value& step, std::string_view p1, std::string_view p2);  // "PayCancel"

    // Where a service, or a test, listens: each event with its parameters, on the thread that reports it.
    static inline Event<std::string_view, const engine::Map&> onEvent;

    static void DataCount(std::string_view /*step*/, const Ref<engine::Map>& /*paramMap*/) {}
    static void SetUserRoleId(std::string_view /*roleId*/) {}
    static void SetUserServerId(std::string_view /*serverId*/) {}
    static void ClearUserServerIdAndRoleId() {}
    static void SetDeviceId() {}
    static void SetAdId() {}
    static void OnApplicationQuit() {}
    static void OnApplicationPause(bool /*paused*/) {}

    BOOST_DESCRIBE_CLASS(DataCountUtils, (),
                         (TAG_LOGIN, TAG_SOCKET, TAG_CONNECT, TAG_GAME, TAG_ACCOUNT, TAG_PAY_CANCEL, GetNetWorkState,
                          (void(std::string_view))SetEvent, (void(std::string_view, const Ref<engine::Map>&))SetEvent,
                          SetErrorEvent, SetInfoEvent, SetPayCancelEvent, SetUserRoleId, SetUserServerId,
                          ClearUserServerIdAndRoleId, SetDeviceId, OnApplicationQuit),
                         (), ())
};

// The advertising hooks. No advertising service is attached in the device build.
class AdvertisementUtils {
public:
    static void InitAdvertisement() {}
    static void PlayAd(std::string_view /*orderId*/, std::string_view /*entrance*/) {}

    BOOST_DESCRIBE_CLASS(AdvertisementUtils, (), (PlayAd), (), ())
};

}  // namespace game
