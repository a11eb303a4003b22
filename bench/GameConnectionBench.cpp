// 200-byte messages through the whole client should reach half the rate of a bare blocking echo with the same server,
// and allocate nothing but the messages: one for each answer. The argument is how many are under way at a time.

#include "config/NetSettings.h"
#include "engine/core/MainThread.h"
#include "loopback/GameServer.h"
#include "net/game/CommunicationManager.h"
#include "net/game/codec/DefaultCommunicationMessageFactory.h"
#include "net/game/socket/SocketClient.h"
#include "net/protocol/ProtoStreams.h"

#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <netinet/tcp.h>
#include <unistd.h>

#include <thread>

namespace {

// Counts for all threads but the server's. It is atomic because several threads may allocate at
// once.
std::atomic<int64_t> clientAllocations = 0;
// The server runs in this same process, so its threads must be told apart. Each marks itself in
// Echo, at its first request.
thread_local bool onServerThread = false;

}  // namespace

[[gnu::noinline]] void* operator new(size_t size) {
    // Relaxed order is enough: only the total matters, and no other data depends on it.
    if (!onServerThread) clientAllocations.fetch_add(1, std::memory_order_relaxed);
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
// The compiler may call this form when it knows the size, so it is replaced too; both forms must
// free what malloc gave.
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

namespace {

using namespace game;
using namespace game::Communication;

constexpr size_t bodySize = 200;
constexpr uint16_t code = 7;

struct Payload : IGameProtocol {
    void Encode(ProtoWriter& output) override {
        // The length, 197, is above 127 and so takes two bytes: 1 for the tag, 2 for the length
        // and 197 for the content make the 200 of bodySize.
        output.WriteTag(1, WireType::LengthDelimited);
        output.WriteBytes(bytes);
    }
    void Decode(ProtoReader& input) override {
        input.ReadTag();
        // Expects a body as Encode writes it: first() requires at least 197 bytes.
        std::ranges::copy(input.ReadBytes().first(bytes.size()), bytes.begin());
    }
    int messageCode() override { return code; }
    std::string_view signature() override { return "Protocol.PayloadWithALongName"; }

    std::array<std::byte, bodySize - 3> bytes{};  // behind a tag and two bytes of length
};

struct Scripts : IGameProtocolFactory, ICommunicationMessageHandler {
    // The number is ignored, as there is only one kind of message. Each answer gets a new Payload,
    // which is the allocation that remains.
    Ref<IGameProtocol> CreateProtocol(int) override { return MakeRef<Payload>(); }
    void HandleMessage(IGameProtocol&, int64_t) override { ++answers; }

    int64_t answers = 0;
};

void Echo(loopback::GameServer& server, const loopback::GameFrame& request) {
    onServerThread = true;
    loopback::GameServer::Echo(server, request);
}

void WholeClient(benchmark::State& state) {
    const loopback::GameServer server(Echo);
    NetSettings::SERVER_ADDRESS = "127.0.0.1";
    // The server's port is known only once it runs, so the settings are filled here, before
    // TryConnect.
    NetSettings::SERVER_PORT = std::to_string(server.Port());

    const auto scripts = MakeRef<Scripts>();
    const auto request = MakeRef<Payload>();
    const auto codec = std::make_shared<DefaultCommunicationMessageFactory>();
    codec->SetProtocolFactory(scripts);
    SocketClient socket(codec);
    CommunicationManager manager(socket, *codec, nullptr, nullptr);
    manager.RegistMessageHandler(request->signature(), scripts);
    // The loop below runs the tasks posted to the main thread for as long as the state is
    // NetConnecting. It ends on success and on failure, hence the check after it.
    manager.TryConnect();
    while (socket.SocketNetState() == NetState::NetConnecting) engine::MainThread::RunPosted();
    if (!socket.IsConnected()) return state.SkipWithError("no connection");

    // Sends the whole batch before it looks for answers. With 16 under way and 3200 answers so
    // far, it updates the manager until there are 3216, and yields in between so that other
    // threads can work.
    const auto roundTrip = [&] {
        const int64_t expected = scripts->answers + state.range(0);
        for (int i = 0; i < state.range(0); ++i) manager.SendMessage(request, false, true);
        for (; scripts->answers < expected; std::this_thread::yield()) manager.Update(false);
    };
    for (int i = 0; i < 200; ++i) roundTrip();  // the queues take their room

    // Read after the warm-up, so that connecting and the first growth of the queues do not count.
    const int64_t allocationsBefore = clientAllocations;
    for (auto _ : state) roundTrip();
    const int64_t allocations = clientAllocations - allocationsBefore;
    state.SetItemsProcessed(state.iterations() * state.range(0));
    // A message here is a request together with its answer.
    state.counters["allocations/message"] = static_cast<double>(allocations) / state.items_processed();
}
BENCHMARK(WholeClient)->Arg(1)->Arg(16)->UseRealTime();

void BareEcho(benchmark::State& state) {
    const loopback::GameServer server(Echo);
    const int descriptor = socket(AF_INET, SOCK_STREAM, 0);
    const int on = 1;
    // Without this the system may hold back a small frame until earlier ones are acknowledged, and
    // the peer would look slower than it is.
    setsockopt(descriptor, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    const sockaddr_in address{AF_INET, htons(server.Port()), {htonl(INADDR_LOOPBACK)}, {}};
    if (connect(descriptor, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0) {
        // The loop below then runs no iteration, and the descriptor is still closed at the end.
        state.SkipWithError("no connection");
    }

    // The same body size as the client's messages, encoded once outside the loop.
    const Bytes frame = loopback::GameFrame{code, Bytes(bodySize)}.Encode();
    Bytes answers(frame.size() * state.range(0));
    for (auto _ : state) {
        for (int i = 0; i < state.range(0); ++i) send(descriptor, frame.data(), frame.size(), 0);
        // Waits until all answers of the batch have come, which are as long as the frames sent. A
        // smaller result means that the connection has ended or failed.
        if (recv(descriptor, answers.data(), answers.size(), MSG_WAITALL) != std::ssize(answers)) {
            state.SkipWithError("the echo broke off");
            // Needed because SkipWithError does not leave the loop by itself.
            break;
        }
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
    close(descriptor);
}
// Measured in real time, since the thread mostly waits for the server and its CPU time would hide
// that.
BENCHMARK(BareEcho)->Arg(1)->Arg(16)->UseRealTime();

}  // namespace
