#include "net/game/codec/DefaultCommunicationMessageFactory.h"

#include "config/NetSettings.h"
#include "engine/core/io/ByteReader.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/game/codec/GameFrame.h"
#include "net/protocol/ThriftSerialize.h"

#include <fmt/format.h>

namespace game::Communication {

DefaultCommunicationMessageFactory::DefaultCommunicationMessageFactory() {
    _frame.reserve(MessageConfig::BUFFER_SIZE);
}

Ref<IGameProtocolFactory> DefaultCommunicationMessageFactory::protocolFactory() const {
    const std::lock_guard lock(_mutex);
    return _protocolFactory;
}

void DefaultCommunicationMessageFactory::SetProtocolFactory(Ref<IGameProtocolFactory> factory) {
    const std::lock_guard lock(_mutex);
    std::swap(_protocolFactory, factory);
}

Ref<IGameProtocol> DefaultCommunicationMessageFactory::GetMessage(uint16_t messageId) const {
    const Ref<IGameProtocolFactory> factory = protocolFactory();
    if (!factory) throw std::logic_error("no protocol factory is set");
    return factory->CreateProtocol(messageId);
}

std::optional<IRequestPacket> DefaultCommunicationMessageFactory::CreateCommunicationMessage(Object* object,
                                                                                             bool withoutOrderId) {
    auto* message = dynamic_cast<IGameProtocol*>(object);
    if (!message) {
        OutputLogger::Log("Communication Message must be extended from TBase.", LoggingTarget::Network);
        return std::nullopt;
    }

    const std::string_view signature = message->signature();
    FrameHeader header{.code = GetMessageType(*message)};
    if (!withoutOrderId) header.sequence = _orderIDIncreaser++;
    const ByteSpan body = ThriftSerialize::SerializeInPlace(message);
    header.bodyLength = static_cast<int32_t>(body.size());

    const auto headerBytes = header.ToBytes();
    _frame.assign(headerBytes.begin(), headerBytes.end());
    _frame.insert(_frame.end(), body.begin(), body.end());
    return IRequestPacket{
        {signature, header.code, header.sequence, RealTimer::elapsedMilliseconds()}, _frame, !withoutOrderId};
}

std::optional<IResponsePacket> DefaultCommunicationMessageFactory::CreateCommunicationMessage(ByteSpan bytes) {
    const int64_t time = RealTimer::elapsedMilliseconds();
    const FrameHeader header = bytes.size() < FrameHeader::size ? FrameHeader() : FrameHeader::Read(bytes);
    Ref<IGameProtocol> message;
    try {
        engine::ByteReader reader(bytes);
        reader.Skip(FrameHeader::size);
        if (header.remembered) lastServerSequence = header.sequence;
        message = GetMessage(header.code);
        ThriftSerialize::DeSerialize(message.Get(), reader.ReadBytes(header.bodyLength), header.compressed);
    } catch (const std::exception&) {
        OutputLogger::Log(fmt::format("thrift parse error sequence:{}", header.sequence), LoggingTarget::Network);
    }
    if (!message) {
        OutputLogger::Log(fmt::format("thriftObject is null, messageID:{}", header.code), LoggingTarget::Network);
        return std::nullopt;
    }

    const std::string_view signature = message->signature();
    if (NetSettings::NetWorkdLogAll) {
        OutputLogger::Log(fmt::format("Receive Message [{}]: [{}] {}", header.sequence, header.bodyLength, signature),
                          LoggingTarget::Network, LogLevel::Debug);
    }
    return IResponsePacket{{signature, message->messageCode(), header.sequence, time}, std::move(message)};
}

}  // namespace game::Communication
