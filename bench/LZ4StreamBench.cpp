// Reading 64 MiB of table-like text: the chunk stream against bare LZ4_decompress_safe on the same blocks.

#include "engine/core/io/ByteReader.h"
#include "foundation/io/LZ4Stream.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <lz4.h>

#include <random>

namespace {

constexpr size_t plainSize = 64 << 20;

engine::Bytes Chunks(int blockSize) {
    // Made once and shared by the runs; only the compression is repeated for each call.
    static const std::string text = [] {
        std::mt19937 random(1);
        std::string rows;
        for (int id = 100'000; rows.size() < plainSize; ++id) {
            rows += fmt::format("{}\tbuilding_name_{}\t{}|{}|{}\ticon/city/tower_{}\t1\t0\n", id, random() % 500,
                                random() % 60, random() % 60, random() % 1000, random() % 30);
        }
        // The last row usually runs over the end. Cutting it makes the text exactly as long as the
        // byte counts of both benchmarks claim.
        return rows.substr(0, plainSize);
    }();
    return game::LZ4Stream::Compress(engine::AsBytes(text), blockSize);
}

void PlainBlocks(benchmark::State& state) {
    const engine::Bytes chunks = Chunks(static_cast<int>(state.range(0)));
    std::vector<std::string_view> blocks;
    for (engine::ByteReader reader(chunks); !reader.AtEnd();) {
        // Both numbers are read only to move the reader on to the packed bytes, so their order
        // matters. The blocks are kept as views, and chunks must outlive them.
        reader.Read7Bit();  // flags
        reader.Read7Bit();  // plain length
        blocks.push_back(reader.ReadText());
    }
    // As long as one full block, and overwritten by each; LZ4 writes no further than the size it
    // is given.
    std::string buffer(state.range(0), 0);
    for (auto _ : state) {
        for (const std::string_view block : blocks) {
            benchmark::DoNotOptimize(LZ4_decompress_safe(block.data(), buffer.data(), block.size(), buffer.size()));
        }
    }
    state.SetBytesProcessed(state.iterations() * plainSize);
}

void ChunkStream(benchmark::State& state) {
    const engine::Bytes chunks = Chunks(static_cast<int>(state.range(0)));
    engine::Bytes buffer(state.range(1));
    for (auto _ : state) {
        // A stream that was read to its end yields nothing more, so each iteration starts anew,
        // and the set-up is part of its time.
        game::MemoryReader reader(chunks);
        game::LZ4Stream stream(reader, game::LZ4StreamMode::Decompress);
        while (stream.Read(buffer) > 0) benchmark::DoNotOptimize(buffer.data());
    }
    state.SetBytesProcessed(state.iterations() * plainSize);
}

BENCHMARK(PlainBlocks)->ArgName("block")->Arg(64 << 10)->Arg(1 << 20)->Unit(benchmark::kMillisecond);
// Four runs, each block size with each read size. A block of 64 KiB holds 16 reads of 4 KiB, while
// a read of 1 MiB is as long as 16 such blocks.
BENCHMARK(ChunkStream)
    ->ArgNames({"block", "read"})
    ->ArgsProduct({{64 << 10, 1 << 20}, {4 << 10, 1 << 20}})
    ->Unit(benchmark::kMillisecond);

}  // namespace
