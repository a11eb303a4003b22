// A reply with 50 older lines is encoded and decoded: by the chat's messages, and by the code that protoc generates.
// Both write into room that they keep, and read into a new message.

#include "chat/protocol/Messages.h"
#include "net/chat/ChatPackets.h"

#include <benchmark/benchmark.h>
#include <chat.pb.h>
#include <fmt/format.h>

namespace {

using game::Protocol::ChatInfo;
using game::Protocol::ChatLoginResq;

// All four benchmarks start from these bytes, so both sides handle the same content. The text's
// length is 10 + i * 37 % 120: 10 for the first line, 121 for i = 3, and 38 for i = 4, where 148
// wraps to 28.
engine::Bytes HistoryBody() {
    ChatLoginResq reply;
    for (int i = 0; i < 50; ++i) {
        reply.WorldChatInfos.push_back(ChatInfo::Make(1, 4'100'097 + 4096 * i, fmt::format("Player {}", 1000 + i), "3",
                                                      1, 70'000 + i, "OAK", 0, "", "", 1, 0, "", 1'798'000'000 + 40 * i,
                                                      std::string(10 + i * 37 % 120, 'a'), "en&3&1250000&0&0&0"));
    }
    game::ProtoWriter writer;
    reply.Encode(writer);
    return engine::ToBytes(writer.Written());
}

void EncodeOurs(benchmark::State& state) {
    ChatLoginResq reply;
    // Filled by decoding, outside the loop, so that only the encoding is timed.
    game::GameBase::NetObjDecoder::DeSerialize(HistoryBody(), reply);
    game::ProtoWriter writer;
    for (auto _ : state) {
        // Without this each iteration would write behind the body of the one before.
        writer.Clear();
        reply.Encode(writer);
        benchmark::DoNotOptimize(writer.Written().data());
    }
}

void EncodeGenerated(benchmark::State& state) {
    generated::ChatLoginResq reply;
    // This also checks that the generated code can read what our encoder wrote.
    if (!reply.ParseFromString(std::string(engine::AsText(HistoryBody())))) return state.SkipWithError("unreadable");
    std::string body;
    for (auto _ : state) {
        // The string is replaced but keeps its capacity, so later iterations need no new room.
        reply.SerializeToString(&body);
        benchmark::DoNotOptimize(body.data());
    }
}

void DecodeOurs(benchmark::State& state) {
    const engine::Bytes body = HistoryBody();
    for (auto _ : state) {
        // Made anew in each iteration, so its construction and destruction count too, as they do
        // in DecodeGenerated.
        ChatLoginResq reply;
        game::GameBase::NetObjDecoder::DeSerialize(body, reply);
        benchmark::DoNotOptimize(reply.WorldChatInfos.data());
    }
}

void DecodeGenerated(benchmark::State& state) {
    const engine::Bytes body = HistoryBody();
    for (auto _ : state) {
        generated::ChatLoginResq reply;
        benchmark::DoNotOptimize(reply.ParseFromArray(body.data(), static_cast<int>(body.size())));
    }
}

BENCHMARK(EncodeOurs)->Unit(benchmark::kMicrosecond);
BENCHMARK(EncodeGenerated)->Unit(benchmark::kMicrosecond);
BENCHMARK(DecodeOurs)->Unit(benchmark::kMicrosecond);
BENCHMARK(DecodeGenerated)->Unit(benchmark::kMicrosecond);

}  // namespace
