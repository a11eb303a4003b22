#include "loopback/ChatServer.h"

#include "engine/core/io/ByteReader.h"

namespace loopback {
namespace {

constexpr uint16_t magic = 0xBAFC;
constexpr size_t requestHeaderSize = 13;
constexpr size_t commandOffset = 3;
constexpr size_t bodySizeOffset = 9;

template <class T>
T NumberAt(engine::ByteSpan frame, size_t offset) {
    return engine::ByteReader(frame.subspan(offset)).ReadBig<T>();
}

std::optional<size_t> RequestSize(engine::ByteSpan bytes) {
    if (bytes.size() < requestHeaderSize) return std::nullopt;
    const auto bodySize = NumberAt<int32_t>(bytes, bodySizeOffset);
    if (NumberAt<uint16_t>(bytes, 0) != magic || bodySize < 0) throw engine::DataError("this is no chat request");
    return requestHeaderSize + bodySize;
}

}  // namespace

engine::Bytes ChatServer::Frame(int command, engine::ByteSpan body, int status, std::optional<int32_t> claimedSize) {
    engine::ByteWriter frame;
    frame.WriteBig<uint16_t>(magic);
    frame.WriteBig<uint8_t>(0);
    frame.WriteBig<int16_t>(command);
    frame.WriteBig<int16_t>(status);
    frame.WriteBig<int32_t>(0);
    frame.WriteBig<int32_t>(claimedSize.value_or(body.size()));
    frame.WriteBytes(body);
    return frame.Take();
}

ChatServer::ChatServer(Handler handler, uint16_t port)
    : frames({RequestSize,
              [this, handler = std::move(handler)](int connection, engine::ByteSpan frame) {
                  frames.Send(connection, handler({connection, NumberAt<int16_t>(frame, commandOffset),
                                                   engine::ToBytes(frame.subspan(requestHeaderSize))}));
              }},
             port) {}

}  // namespace loopback
