#include "net/game/CommunicationManager.h"

#include "config/NetSettings.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "foundation/device/BiUtil.h"
#include "foundation/log/OutputLogger.h"

#include <fmt/format.h>

namespace game::Communication {
namespace {

// How far an order id lies behind another, negative when it comes before. Order ids wrap at 16 bits.
int Distance(int from, uint16_t to) {
    return static_cast<int16_t>(to - static_cast<uint16_t>(from));
}

void Log(std::string_view text) {
    OutputLogger::Log(text, LoggingTarget::Network);
}

void ReportResendImpossible(int oldestOrderId, int processedServerSeq) {
    const std::string ids = fmt::format("{} > {}", oldestOrderId, processedServerSeq);
    Log("SendMessageReconnect orderId > serverReceiveOrderId, reconnect failed:" + ids);
    BiUtil::SendMsg("SendMessageReconnectFailed", {"orderId > serverReceiveOrderId, reconnect failed: " + ids});
}

void ReportResending(int orderId) {
    Log(fmt::format("Send Cache Msg OrderId:{}", orderId));
}

void ReportResent(int serverReceiveOrderId) {
    Log(fmt::format("SendMessageReconnect success,serverReceiveOrderId:{}", serverReceiveOrderId));
    BiUtil::SendMsg("SendMessageReconnectSuccess");
}

}  // namespace

CommunicationManager::CommunicationManager(IChannel& channel, ICommunicationMessageFactory& factory,
                                           Ref<ICommunicationMessageHandlerRegistry> registry,
                                           Ref<ICommunicationMessageBroadcaster> broadcaster)
    : _socketClient(channel),
      _messageFactory(factory),
      _registry(registry ? std::move(registry) : MakeRef<BaseCommunicationMessageHandlerRegistry>()),
      _messageBroadcaster(std::move(broadcaster)) {}

void CommunicationManager::TryConnect(bool resumes) {
    _link = resumes ? Link::Resuming : Link::Fresh;
    _socketClient.TryConnect();
}

void CommunicationManager::SendMessage(Ref<Object> message, bool withoutOrderId, bool addCache) {
    const auto packet = _messageFactory.CreateCommunicationMessage(message.Get(), withoutOrderId);
    if (!packet) return;
    // Sent now, it would be executed before the older ones, and once more with them.
    const bool waits = _link == Link::Resuming && packet->isOrdered;
    if (!waits) Send(*packet);
    if (!waits && !addCache) return;

    if (_sendMsgsCacheQueue.size() == MAX_SEND_MSG_CACHE) _sendMsgsCacheQueue.erase(_sendMsgsCacheQueue.begin());
    _sendMsgsCacheQueue.push_back({std::move(message), std::nullopt, static_cast<uint16_t>(packet->orderId - 1)});
    if (!withoutOrderId) _sendMsgsCacheQueue.back().orderId = packet->orderId;
}

void CommunicationManager::Send(const IRequestPacket& packet) {
    _socketClient.SendMessage(packet);
    if (!NetSettings::NetWorkdLogAll) return;
    OutputLogger::Log(fmt::format("Send Message [{}]: [{}] {}", packet.orderId, packet.frame.size(), packet.signature),
                      LoggingTarget::Network, LogLevel::Debug);
}

void CommunicationManager::Update(bool forceReceiveAll) {
    _socketClient.HandleReceiveMsgs();

    // Not RealTimer's seconds: after some hours a float can't tell 2 ms any more.
    const double start = engine::Clock::RealNow();
    while (const std::optional<IResponsePacket> packet = _socketClient.PopHandleMsg()) {
        Dispatch(*packet);
        if (!forceReceiveAll && engine::Clock::RealNow() - start > dispatchBudget) return;
    }
}

void CommunicationManager::Dispatch(const IResponsePacket& packet) {
    if (const auto interpret = messageInterpretor; interpret && interpret(packet.signature, *packet.message)) return;

    const Ref<ICommunicationMessageHandler> handler = _registry->GetMessageHandler(packet.signature);
    if (packet.orderId != 0) ProcessedServerSeq = packet.orderId;
    if (handler) {
        handler->HandleMessage(*packet.message, packet.time);
    } else if (_messageBroadcaster) {
        _messageBroadcaster->Broadcast(packet.signature, *packet.message);
    }
}

bool CommunicationManager::SendMessageReconnect(int serverReceiveOrderId) {
    if (_link == Link::Resumed) return true;
    _link = Link::Fresh;
    const auto oldest = std::ranges::find_if(_sendMsgsCacheQueue, [](auto& sent) { return sent.orderId.has_value(); });
    if (oldest != _sendMsgsCacheQueue.end() && Distance(serverReceiveOrderId, oldest->follows) > 0) {
        ReportResendImpossible(*oldest->orderId, ProcessedServerSeq);
        return false;
    }

    _link = Link::Resumed;
    if (_sendMsgsCacheQueue.empty()) return true;
    for (const SendCache& sent : std::exchange(_sendMsgsCacheQueue, {})) {
        if (!sent.orderId || Distance(serverReceiveOrderId, *sent.orderId) <= 0) continue;
        ReportResending(*sent.orderId);
        engine::Guarded([&] { SendMessage(sent.message, false, true); });  // one that throws mustn't cost the others
    }
    // The ids in between were never received, and stand for nothing any more.
    if (!_sendMsgsCacheQueue.empty()) _sendMsgsCacheQueue.front().follows = static_cast<uint16_t>(serverReceiveOrderId);
    ReportResent(serverReceiveOrderId);
    return true;
}

void CommunicationManager::RegistMessageHandler(std::string_view signature, Ref<ICommunicationMessageHandler> handler) {
    _registry->RegistMessageHandler(signature, std::move(handler));
}

}  // namespace game::Communication
