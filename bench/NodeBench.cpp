// A viewport reply of 1,000 nodes reaches the registry, through the sample's scripts, within 5 ms of the main thread.
// Their entities follow in later frames, and the reply is decoded before, on the socket's thread. The peer makes the
// calls that every node needs from native code.

#include "PlayingGame.h"
#include "loopback/world/SampleWorld.h"
#include "map/framework/scenery/MapWorldContent.h"
#include "map/nodes/MapNodeVOContents.h"
#include "net/game/MessageHandlers.h"
#include "net/protocol/ProtoStreams.h"

namespace {

using namespace game;
using loopback::SampleWorld;

constexpr size_t nodeCount = 1000;

// Those of many windows, of all the kinds that the server scatters.
std::vector<SampleWorld::Node> NodesOfColumn(int x) {
    std::vector<SampleWorld::Node> nodes;
    for (int y = 40; nodes.size() < nodeCount; y += 2 * SampleWorld::halfWindow.y + 1) {
        std::ranges::copy_if(SampleWorld().NodesAround({x, y}), std::back_inserter(nodes), [](const auto& node) {
            return !node.gone && MapWorldContent::instance().IsGridFree(node.cell.x, node.cell.y);
        });
    }
    nodes.resize(nodeCount);
    return nodes;
}

Ref<IGameProtocol> Decode(const Bytes& body) {
    const Value code = int(SampleWorld::ViewportReply);
    const auto message = RefCast<IGameProtocol>(PlayingGame::Domain().Make("RecordMessage", {&code, 1}));
    message->Decode(*MakeRef<ProtoReader>(body));
    return message;
}

// Between two windows; `apply` is given 0 and 1 in turn.
void MeasureWindows(benchmark::State& state, PlayingGame& game, const std::function<void(int)>& apply) {
    int turn = 0;
    for (int warming = 0; warming < 4; ++warming) apply(turn ^= 1);
    for (auto _ : state) {
        apply(turn ^= 1);
        state.PauseTiming();
        if (MapNodeVOContents::instance().Nodes().size() < nodeCount) state.SkipWithError("nodes are missing");
        for (int frame = 0; frame < 2; ++frame) game.WaitAFrame(0);
        state.ResumeTiming();
    }
}

// The replies name the cell in view, so that the scripts ask for no other.
void ThroughTheScripts(benchmark::State& state, int otherColumn) {
    PlayingGame game("map");
    const Ref<IGameProtocol> replies[] = {
        Decode(SampleWorld::EncodeViewport(SampleWorld::home, NodesOfColumn(100))),
        Decode(SampleWorld::EncodeViewport(SampleWorld::home, NodesOfColumn(otherColumn)))};
    const auto receiver = RefCast<Communication::ICommunicationMessageHandler>(game.Domain().Make("Feed.Receiver"));
    MeasureWindows(state, game, [&](int turn) { receiver->HandleMessage(*replies[turn], 0); });
}
BENCHMARK_CAPTURE(ThroughTheScripts, AllNew, 200)->Iterations(100)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ThroughTheScripts, AllKnown, 100)->Iterations(100)->Unit(benchmark::kMillisecond);

void FromNativeCode(benchmark::State& state) {
    PlayingGame game("map");
    const std::vector<SampleWorld::Node> windows[] = {NodesOfColumn(100), NodesOfColumn(200)};
    MapNodeVOContents& registry = MapNodeVOContents::instance();
    MeasureWindows(state, game, [&](int turn) {
        registry.ExchangeNodes();
        for (const SampleWorld::Node& told : windows[turn]) {
            const int index = told.cell.x + 3600 * told.cell.y;
            const Ref<MapNodeVO> node = registry.CreateOrRetrive(told.kind, index);
            const std::string look(told.look);
            node->UpdateBaseInfo(index, told.cell.x, told.cell.y, told.kind, 4, told.kind);
            node->UpdateMetaInfo(told.level, look, look, "WorldMap/Buildings/" + look, look + "_small", "", "");
            node->UpdateDisplayInfo(3, 3, 6);
        }
        registry.RecycleLastNodes();
        registry.RecycleExchangeNodes();
    });
}
BENCHMARK(FromNativeCode)->Iterations(100)->Unit(benchmark::kMillisecond);

void DecodingOnTheSocketsThread(benchmark::State& state) {
    PlayingGame game("map");
    const Bytes body = SampleWorld::EncodeViewport(SampleWorld::home, NodesOfColumn(100));
    for (auto _ : state) {
        const Ref<IGameProtocol> message = Decode(body);
        state.PauseTiming();
        game.WaitAFrame(0);
        state.ResumeTiming();
    }
}
BENCHMARK(DecodingOnTheSocketsThread)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace
