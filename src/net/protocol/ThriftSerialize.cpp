#include "net/protocol/ThriftSerialize.h"

#include "foundation/io/LZ4Stream.h"
#include "net/link/TcpLink.h"
#include "net/protocol/ProtoStreams.h"

namespace game {
namespace {

// The thread's own stream, or a new one while that is in use further up the stack. Streams are counted objects, and
// a reader is emptied after use, because a script may keep its handle to one.
template <class Stream>
class Borrowed {
public:
    Borrowed() : _stream(spare ? std::move(spare) : MakeRef<Stream>()) {}
    Borrowed(const Borrowed&) = delete;
    ~Borrowed() {
        if constexpr (std::same_as<Stream, ProtoReader>) _stream->Reset();
        spare = std::move(_stream);
    }

    Stream& operator*() const { return *_stream; }
    Stream* operator->() const { return _stream.Get(); }

private:
    static inline thread_local Ref<Stream> spare;
    Ref<Stream> _stream;
};

}  // namespace

Bytes ThriftSerialize::Serialize(IGameProtocol* message) {
    return engine::ToBytes(SerializeInPlace(message));
}

ByteSpan ThriftSerialize::SerializeInPlace(IGameProtocol* message) {
    if (!message) return {};
    const Borrowed<ProtoWriter> writer;
    writer->Clear();
    message->Encode(*writer);
    return writer->Written();
}

void ThriftSerialize::DeSerialize(IGameProtocol* message, ByteSpan body, bool compressed) {
    if (!message) return;
    const Bytes inflated = compressed ? LZ4Stream::Decompress(body, net::maxBodyLength) : Bytes();
    const Borrowed<ProtoReader> reader;
    reader->Reset(compressed ? inflated : body);
    message->Decode(*reader);
}

}  // namespace game
