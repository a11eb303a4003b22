#include "net/game/NetFacade.h"

#include "engine/core/Log.h"
#include "engine/device/Prefs.h"
#include "foundation/device/BiUtil.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "foundation/text/Split.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/game/Reports.h"
#include "net/game/codec/DefaultCommunicationMessageFactory.h"

#include <fmt/format.h>

namespace game {
namespace {

using namespace Communication;

constexpr float heartbeatInterval = 5;  // seconds

// Up to this one of the scripts' client states, the server may be silent for any time.
constexpr int lastPatientState = 4;

void SendFunnelEvent(std::string_view eventId) {
    if (NetFacade::reportFunnel) NetFacade::reportFunnel(eventId);
}

}  // namespace

NetFacade::NetFacade()
    : _messageFactory(std::make_shared<DefaultCommunicationMessageFactory>()),
      _socket(MakeRef<SocketClient>(_messageFactory)),
      _manager(*_socket, *_messageFactory, nullptr, MakeRef<NoHandlerMessageBroadcaster>()) {}

NetFacade::~NetFacade() {
    _socket->preConnection.Close();  // it reports to this, and a script may still hold the socket client
}

void NetFacade::SetProtocolFactory(Ref<IGameProtocolFactory> factory) {
    _messageFactory->SetProtocolFactory(std::move(factory));
}

void NetFacade::preConnect(std::string_view key) {
    SendFunnelEvent("preConnect");
    _socket->preConnection.Close();
    try {
        const std::string address = engine::Prefs::GetText(key);
        const std::vector<std::string> parts = Split(address, '|');
        if (parts.size() != 2) return;
        OnSocketError("pre connect:" + address);
        _socket->preConnection.Open(parts[0], parts[1], [this](const std::string& text) { OnSocketError(text); });
    } catch (const std::exception& failure) {
        engine::Log::Error("SOCKET ADDRESS ERROR:" + MessageAndTrace(failure));
    }
}

bool NetFacade::TryConnect(bool, bool isNewConnect) {
    SendFunnelEvent("TryConnect");
    _socket->OnErrorEventHandle = onSocketErrorEvent;
    _socket->OnBiEventHandle = onSocketBILogEvent;

    // First, so that no frame of the old connection sets the sequence again after its reset.
    _socket->Close();
    _connectState = _socket->connectState();
    if (isNewConnect) {
        _messageFactory->lastServerSequence = 0;
        _messageFactory->ResetSendSequence();
        _manager.ClearSendCacheQueue();
        _manager.ProcessedServerSeq = 0;
    }
    _manager.TryConnect(!isNewConnect);
    return true;
}

void NetFacade::CloseConnection() {
    OutputLogger::Log("NetFacade close socket in CloseConnection()", LoggingTarget::Network);
    SendFunnelEvent("CloseConnection");
    _socket->Close();
}

void NetFacade::SendMessage(Ref<IGameProtocol> message) {
    if (std::this_thread::get_id() == _mainThreadId) return _manager.SendMessage(std::move(message), false, true);

    TaskScheduler::instance().ScheduleHigh([facade = Weak(this), message = std::move(message)] {
        const std::string type = message ? ClassName(*message) : "";
        BiUtil::SendMsg("MessageNotInMainThread", {type});
        OutputLogger::Log("MessageNotInMainThread:" + type);
        if (facade) facade->_manager.SendMessage(message, false, true);
    });
}

void NetFacade::SendMessageWithExtraParam(Ref<IGameProtocol> message, bool withoutOrderId, bool addCache) {
    _manager.SendMessage(std::move(message), withoutOrderId, addCache);
}

void NetFacade::RegistMessageHandler(std::string_view signature, Ref<ICommunicationMessageHandler> handler) {
    _manager.RegistMessageHandler(signature, std::move(handler));
}

void NetFacade::Update() {
    if (isConnected()) {
        _manager.Update(false);
        BeatHeart();
    }
    if (_socket->socketError()) DispatchLastMessages();
    if (_socket->socketError()) return Break("socket error");  // unless a handler has connected anew
    if (SilentTooLong()) {
        return Break(fmt::format("socket heart timeout,current:{} last:{}", SocketClient::WholeSeconds(),
                                 _socket->lastReceivedTime.load()));
    }
    if (_connectState != _socket->connectState()) ChangeConnectState(_socket->connectState());
    _updateAction.Raise(_socket->SocketNetState());
}

// Closing drops what waits, so these can't be spread over frames.
void NetFacade::DispatchLastMessages() {
    _socket->HandleAllReceivedMsgs();
    _manager.Update(true);
}

void NetFacade::BeatHeart() {
    if (RealTimer::elapsedSeconds() - heartbeatTime <= heartbeatInterval) return;
    heartbeatTime = RealTimer::elapsedSeconds();  // first, since the scripts' action may throw
    CallIfSet(heartBeatAction);
}

bool NetFacade::SilentTooLong() {
    const Value state = HotFixUtilHelper::Ask("ClientStateManager::CurrentState");
    if (state.IsNone()) return false;
    if (Parse<int>(state.ToText()) <= lastPatientState) _socket->lastReceivedTime = SocketClient::WholeSeconds();
    return isConnected() && _socket->IsHeartTimeout();
}

void NetFacade::Break(const std::string& reason) {
    // Closed before anybody hears of it, so that a connect made by a listener survives.
    _socket->Close();
    OnSocketError(reason);
    ChangeConnectState(EClientConnectState::ConnectStateBreak);
}

int NetFacade::lastServerSequence() const {
    return _messageFactory->lastServerSequence;
}

void NetFacade::ResetHeartTimeoutFromApplicationPause() {
    if (isConnected()) _socket->ResetHeartTimeoutFromApplicationPause();
}

void NetFacade::OnSocketError(const std::string& text) {
    OutputLogger::Log(text, LoggingTarget::Runtime);
    OutputLogger::Log(text, LoggingTarget::Network);
    CallIfSet(onSocketErrorEvent, text);
}

void NetFacade::ChangeConnectState(EClientConnectState state) {
    OutputLogger::Log(fmt::format("NetFacade ChangeConnectState:{}", engine::EnumName(state)), LoggingTarget::Network);
    if (std::exchange(_connectState, state) != state) connectStateChangeEvent.Raise(state);
}

}  // namespace game
