/*
 * Raises analytics events through onEvent, and settles the session id and the network state in
 * ClientConfig when the device becomes active. The error, info and payment-cancel reports go
 * through ReportWithBase, which joins their own parameters to the phone's base info and hands the
 * result to SetEvent. DataCountContext is the map they fill on the way.
 */
#include "config/device/DataCountUtils.h"

#include "config/ClientConfig.h"
#include "engine/device/Application.h"
#include "engine/device/Prefs.h"
#include "foundation/log/OutputLogger.h"

namespace game {
namespace {

using Parameters = std::initializer_list<std::pair<const char*, Value>>;

void ReportWithBase(std::string_view actionId, Parameters parameters) {
    const auto all = MakeRef<DataCountUtils::DataCountContext>();
    // The base info goes in before the event's own parameters, so that a clash of keys is noticed:
    // if it held a "tag", AddParam would make SetErrorEvent throw std::invalid_argument. The other
    // way round, the copy would replace the value silently.
    all->CopyDictionary(*ClientConfig::GetPhoneBaseInfo());
    for (const auto& [key, value] : parameters) all->AddParam(key, value);
    DataCountUtils::SetEvent(actionId, all);
}

}  // namespace

DataCountUtils::DataCountContext* DataCountUtils::DataCountContext::AddParam(std::string key, Value value) {
    // Checked before SetParam, which would replace the value; the event is unchanged when this
    // throws.
    if (Find(key)) throw std::invalid_argument("the event has a parameter \"" + key + "\" already");
    return SetParam(std::move(key), std::move(value));
}

DataCountUtils::DataCountContext* DataCountUtils::DataCountContext::SetParam(std::string key, Value value) {
    Set(std::move(key), std::move(value));
    return this;
}

void DataCountUtils::DataCountContext::CopyDictionary(const engine::Map& source) {
    for (const auto& [key, value] : source.Entries()) Set(key, value);
}

void DataCountUtils::OnDeviceActive(const std::string& lastSessionId, const std::string& newId) {
    OutputLogger::Log("OnDeviceActive begin");
    OutputLogger::Log("OnDeviceActive lastSessionId:" + lastSessionId);

    const std::string sessionId = lastSessionId.empty() ? newId : lastSessionId;
    ClientConfig::sessionId = sessionId;
    OutputLogger::Log("OnDeviceActive ClientConfig.sessionId:" + sessionId);

    // Both are settled by the first asking, which is to happen here and on the main thread.
    ClientConfig::systemCountry();
    ClientConfig::appVersion();

    ClientConfig::network = GetNetWorkState();
    if (const std::string roleId = engine::Prefs::GetText("roleId"); !roleId.empty()) SetUserRoleId(roleId);
    OutputLogger::Log("OnDeviceActive end");
}

std::string DataCountUtils::GetNetWorkState() {
    switch (engine::Application::reachability) {
        case engine::Reachability::Carrier: return "mobileweb";
        case engine::Reachability::LocalNetwork: return "wifi";
        case engine::Reachability::NotReachable: return "no";
    }
    // Reached only if the value is none of the three above.
    return "--";
}

void DataCountUtils::SetEvent(std::string_view actionId) {
    onEvent.Raise(actionId, engine::Map());
}

void DataCountUtils::SetEvent(std::string_view actionId, const Ref<engine::Map>& paramMap) {
    // A null map is reported as an empty one, so listeners get a valid reference either way.
    if (!paramMap) return SetEvent(actionId);
    onEvent.Raise(actionId, *paramMap);
}

void DataCountUtils::SetErrorEvent(std::string_view tag, std::string_view error) {
    ReportWithBase("ErrorLog", {{"tag", tag}, {"error", error}});
}

void DataCountUtils::SetInfoEvent(std::string_view tag, std::string_view error) {
    ReportWithBase("InfoLog", {{"tag", tag}, {"error", error}});
}

// The order, price and gift ids are those that ClientConfig holds at the moment of the call.
void DataCountUtils::SetPayCancelEvent(const Value& step, std::string_view p1, std::string_view p2) {
    ReportWithBase("PayCancel", {{"step", step},
                                 {"p1", p1},
                                 {"p2", p2},
                                 {"orderId", ClientConfig::biPayOrderId},
                                 {"priceId", ClientConfig::biPayPriceId},
                                 {"giftId", ClientConfig::biPayGiftId}});
}

}  // namespace game
