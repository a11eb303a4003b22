#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "engine/text/Text.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/log/OutputLogger.h"
#include "net/http/WWWRequest.h"
#include "platform/AbstractPlatformFacade.h"
#include "platform/account/ServiceReply.h"

#include <fmt/format.h>

namespace game {
namespace {

using Delegate = PlatformFacade::PlatformRequestDelegate;
using ErrorLevel = PlatformFacade::ResponseErrorLevel;

constexpr float orderStallSeconds = 10;
constexpr std::string_view successLine = "Pay Success, go to OnGameCentralServerOrderSuccess";

// Of a reply's "ret".
constexpr int accepted = 0;
constexpr int orderUnreadable = 1;
constexpr int alreadyDelivered = 1;

std::string TextOf(WWWResponse& response) {
    return response.www ? response.www->text() : std::string();
}

void AnswerRefusal(const Delegate& callback, int code, const ServiceReply& reply) {
    OutputLogger::Log(fmt::format("PayFailed {}", code));
    CallIfSet(callback,
              PlatformFacade::ResponseMessage(false, ErrorLevel::Fatal, reply.Text("msg", "Internal Server Error!")));
}

void AnswerUnreachable(const Delegate& callback, const WWWResponse& response) {
    OutputLogger::Log("OnGameCentralServerOrderResponseError");
    const std::string error = response.error.empty() ? "Request Central Server Error!" : response.error;
    CallIfSet(callback, PlatformFacade::ResponseMessage(false, ErrorLevel::CanRewind, error));
}

void LogFailedHandling(const std::exception& failure, const WWWResponse& response) {
    OutputLogger::Error(fmt::format("Exception :{} response success:{}", failure.what(), response.IsSuccess));
}

}  // namespace

void AbstractPlatformFacade::Report(std::string_view event, std::optional<std::string> error) {
    const Ref<engine::Map> parameters = ClientConfig::GetPayInfo();
    if (error) parameters->Set("error", std::move(*error));
    DataCountUtils::SetEvent(event, parameters);
}

void AbstractPlatformFacade::SetRequestCallback(PlatformRequestDelegate callback) {
    _awaitedOrder.reset();
    _requestCallback = std::move(callback);
}

Delegate AbstractPlatformFacade::TakeRequestCallback(std::string_view orderId) {
    const bool isAnothers = !orderId.empty() && !_orderId.empty() && orderId != _orderId;
    return _awaitedOrder || isAnothers ? nullptr : std::exchange(_requestCallback, nullptr);
}

void AbstractPlatformFacade::GameCentralServerRequestOrder(const PayData& data, PlatformRequestDelegate callback) {
    OutputLogger::Log("GameCentralServerRequestOrder start1");
    const auto [currency, price] = GetPayCurrencyInfo(data.priceId);
    OutputLogger::Log(fmt::format("GameCentralServerRequestOrder start2:{} {}", currency, price));
    SetRequestCallback(std::move(callback));
    _awaitedOrder = ++_lastOrder;
    _orderId.clear();

    const WWWRequest::Fields form = {{"userId", data.appUid},
                                     {"productId", data.productId},
                                     {"currencyName", currency},
                                     {"localCurrency", price},
                                     {"extData", data.extData.IsNone() ? "" : data.extData.ToText()},
                                     {"unionid", adId()}};
    const auto waiting = [self = Weak(this), order = _lastOrder] {
        return self && self->_awaitedOrder == order ? self.Lock() : nullptr;
    };
    const auto onLastReply = [waiting](WWWResponse& response) {
        if (const auto platform = waiting()) platform->OnGameCentralServerOrderComplete(&response);
    };
    const auto onFirstReply = [waiting, form, onLastReply](WWWResponse& response) {
        const auto platform = waiting();
        if (response.IsSuccess || !platform) return onLastReply(response);
        Report("PayStart_2_RequestGameCentralOrderId_BACKUP");
        const std::string backup = engine::ReplaceAll(platform->orderUri(), ClientConfig::PRELOGIN_IP(),
                                                      ClientConfig::Release_PreLoginBackupIp);
        WWWRequest::Post(backup, onLastReply, form, {}, orderStallSeconds);
    };
    const std::string address = orderUri();
    WWWRequest::Post(address, onFirstReply, form, {}, orderStallSeconds);
    OutputLogger::Log("Send Order Request Complete " + address);
}

void AbstractPlatformFacade::OnGameCentralServerOrderComplete(WWWResponse* response) try {
    if (!response) return OutputLogger::Error("OnGameCentralServerOrderComplete response is null");

    OutputLogger::Log(fmt::format("OnGameCentralServerOrderComplete {}", response->IsSuccess));
    _awaitedOrder.reset();
    PlatformRequestDelegate callback = TakeRequestCallback();
    OutputLogger::Log("Request Order Complete");
    if (response->IsSuccess) return HandleOrderReply(TextOf(*response), std::move(callback));

    Report("PayError_RequestGameCentralOrderIdFailed");
    DataCountUtils::SetErrorEvent(DataCountUtils::TAG_GAME, fmt::format("url:{} {}", response->url, response->reason));
    AnswerUnreachable(callback, *response);
} catch (const std::exception& failure) {
    LogFailedHandling(failure, *response);
}

void AbstractPlatformFacade::HandleOrderReply(const std::string& text, PlatformRequestDelegate callback) {
    Report("PayStart_3_RequestGameCentralOrderIdSuccess");
    const ServiceReply reply(text);
    if (const int code = reply.Code().value_or(orderUnreadable); code != accepted) {
        Report("PayError_RequestGameCentralOrderReturnERROR", std::to_string(code));
        return AnswerRefusal(callback, code, reply);
    }
    ClientConfig::biPayOrderId = _orderId = reply.Text("orderId");
    ClientConfig::biPayPriceId = reply.Text("priceId");
    Report("PayStart_4_RequestGameCentralOrderIdDataSuccess");
    OutputLogger::Log(successLine);
    OnGameCentralServerOrderSuccess(*reply.Members(), std::move(callback));
}

void AbstractPlatformFacade::OnGameCentralServerPurchaseFinishComplete(WWWResponse& response,
                                                                       Ref<engine::Map> purchase) try {
    PlatformRequestDelegate callback = TakeRequestCallback(ServiceReply(purchase).Text("orderId"));
    OutputLogger::Log(fmt::format("Purchase Order Complete {}", response.IsSuccess));
    if (response.IsSuccess) return HandleConfirmation(TextOf(response), std::move(callback), std::move(purchase));

    Report("PayError_SendPaySuccessToGameCenterFailed", fmt::format("{} {}", response.url, response.reason));
    AnswerUnreachable(callback, response);
} catch (const std::exception& failure) {
    LogFailedHandling(failure, response);
}

void AbstractPlatformFacade::HandleConfirmation(const std::string& text, PlatformRequestDelegate callback,
                                                Ref<engine::Map> purchase) {
    Report("PayStart_8_SendPaySuccessToGameCenterSuccess");
    const ServiceReply reply(text);
    const int code = reply.Code().value_or(alreadyDelivered);
    if (code != accepted && code != alreadyDelivered) {
        Report("PayError_SendPaySuccessToGameCenterDataError");
        return AnswerRefusal(callback, code, reply);
    }
    Report(code == accepted ? "PayStart_9_SendPaySuccessToGameCenterDataSuccess"
                            : "PayStart_9_SendPaySuccessToGameCenterDataRepeatSuccess");
    OutputLogger::Log(successLine);
    OnGameCentralServerPurchaseFinishSuccess(reply.Members(), std::move(callback), std::move(purchase));
}

}  // namespace game
