// Loading a table file of the third generation against inflating it, its memory against that of the records, and a
// look-up by id against a flat hash map. The file has 242 tables, 300,000 rows and some 100 MB of cells.

#include "config/files/ConfigFormatterV2.h"
#include "config/records/RecordTable.h"
#include "config/records/loading/TableLoad.h"
#include "foundation/io/codecs/Deflate.h"
#include "foundation/io/codecs/Md5.h"

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <zlib.h>

#include <fstream>
#include <random>

namespace game {
namespace {

constexpr int tableCount = 242;
constexpr int rowsPerTable = 1240;

struct Wide : MetaBase<Wide> {
    std::string t0, t1, t2, t3, t4, t5, t6, t7, t8, t9, t10, t11, t12, t13, t14, t15, t16, t17, t18, t19, t20, t21, t22,
        t23;
    int n0, n1, n2, n3, n4, n5, n6, n7, n8, n9, n10, n11, n12, n13, n14, n15, n16, n17, n18, n19, n20, n21, n22, n23,
        n24, n25, n26, n27, n28, n29, n30, n31, n32, n33, n34, n35, n36, n37, n38, n39, n40, n41, n42, n43, n44, n45,
        n46, n47, n48, n49, n50, n51, n52, n53, n54, n55, sn;
    float f0, f1, f2, f3, f4, f5, f6, f7, f8, f9, f10, f11;
};
DESCRIBE_RECORD(Wide,
                (t0, t1, t2, t3, t4, t5, t6, t7, t8, t9, t10, t11, t12, t13, t14, t15, t16, t17, t18, t19, t20, t21,
                 t22, t23, n0, n1, n2, n3, n4, n5, n6, n7, n8, n9, n10, n11, n12, n13, n14, n15, n16, n17, n18, n19,
                 n20, n21, n22, n23, n24, n25, n26, n27, n28, n29, n30, n31, n32, n33, n34, n35, n36, n37, n38, n39,
                 n40, n41, n42, n43, n44, n45, n46, n47, n48, n49, n50, n51, n52, n53, n54, n55, f0, f1, f2, f3, f4, f5,
                 f6, f7, f8, f9, f10, f11, sn),
                ())

int IdOf(int row) {
    return 10'000 + 7 * row;
}

// Like real tables: many rows share a text, some texts are long, numbers are small, and a tenth of the cells is empty.
std::string CellOf(char kind, std::mt19937& random) {
    if (random() % 10 == 0) return kind == 't' ? "" : "0";
    if (kind == 'n') return std::to_string(1 + random() % (random() % 4 ? 10 : 5000));
    if (kind == 'f') return fmt::format("{}.5", random() % 100);
    return fmt::format("{}_{}", random() % 4 ? "icon" : "Serialized/HeroHead/portrait", random() % 2000);
}

TextTable MakeTable() {
    std::mt19937 random;
    TextTable rows = {{"id"}};
    for (const ColumnField& column : ColumnsOf<Wide>()) {
        if (column.name != std::string_view("sn")) rows[0].emplace_back(column.name);
    }
    for (int row = 0; row < rowsPerTable; ++row) {
        TextRow cells = {std::to_string(IdOf(row))};
        for (const auto& column : std::span(rows[0]).subspan(1)) cells.push_back(CellOf(column->front(), random));
        rows.push_back(std::move(cells));
    }
    return rows;
}

std::string NameOf(int table) {
    return fmt::format("T{:03}", table);
}

// One table under all the names: it is far larger than gzip's window, so the copies gain nothing from each other.
Bytes MakeFile() {
    const Bytes one = ConfigFormatterV2::Inflate(WriteTableFile({{NameOf(0), MakeTable()}}, TableGeneration::Third));
    engine::ByteReader reader(one);
    table_format::ReadTexts(reader);
    engine::ByteWriter payload;
    payload.WriteBytes(std::span(one).first(reader.Position()));
    payload.Write<int32_t>(tableCount);
    reader.Skip(4);
    const auto length = reader.Read<int32_t>();
    const std::string_view className = reader.ReadText();
    reader.ReadText();
    for (int table = 0; table < tableCount; ++table) {
        payload.Write<int32_t>(length);
        payload.WriteText(className);
        payload.WriteText(NameOf(table));
        payload.WriteBytes(reader.Rest());
    }

    engine::ByteWriter file;
    file.WriteBytes(engine::AsBytes(table_format::thirdMagic));
    file.Write<int32_t>(payload.Size());
    file.WriteBytes(Deflate(DeflateFormat::Gzip, payload.Written()));
    return file.Take();
}

const Bytes& File() {
    static const Bytes file = MakeFile();
    return file;
}

// All tables have the one class, but each its own records; those of the first are the ones that Wide::Get finds.
void Load() {
    static Staged<LoadedRecords> loads[tableCount];
    std::vector<TableRegistry::Entry> tables;
    for (int table = 0; table < tableCount; ++table) {
        RecordClass recordClass = RecordClass::Of<Wide>();
        if (table > 0) recordClass.loads = &loads[table];
        tables.push_back({NameOf(table), "Wide", std::make_shared<RecordTable>(recordClass)});
    }
    LoadTableFile(File(), TableGeneration::Third, tables);
}

// "VmRSS:" is the process's memory now, "VmHWM:" its peak.
double Megabytes(std::string_view figure) {
    std::ifstream status("/proc/self/status");
    std::string word;
    while (status >> word && word != figure) {
    }
    double kilobytes = 0;
    status >> kilobytes;
    return kilobytes / 1024;
}

void InflateWithZlibAlone(benchmark::State& state) {
    engine::ByteReader reader(File());
    reader.Skip(table_format::thirdMagic.size());
    const auto size = reader.Read<uint32_t>();
    for (auto _ : state) {
        const auto payload = std::make_unique_for_overwrite<Bytef[]>(size);
        z_stream stream = {.next_in = reinterpret_cast<Bytef*>(const_cast<std::byte*>(reader.Rest().data())),
                           .avail_in = static_cast<uInt>(reader.Remaining()),
                           .next_out = payload.get(),
                           .avail_out = size};
        inflateInit2(&stream, MAX_WBITS + 16);
        if (inflate(&stream, Z_FINISH) != Z_STREAM_END) state.SkipWithError("zlib failed");
        inflateEnd(&stream);
    }
    state.counters["file MB"] = File().size() / 1e6;
    state.counters["payload MB"] = size / 1e6;
}

// The peak includes the file.
void LoadAllRecords(benchmark::State& state) {
    const double file = File().size() / 1048576.0;
    malloc_trim(0);
    std::ofstream("/proc/self/clear_refs") << 5;  // forgets the peak so far
    const double before = Megabytes("VmRSS:");
    for (auto _ : state) Load();
    const double records = Megabytes("VmRSS:") - before;
    state.counters["records MB"] = records;
    state.counters["peak/records"] = (Megabytes("VmHWM:") - before + file) / records;
}

// The game does this before a load, to know a file again.
void DigestTheFile(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Md5::Of(File()));
}

template <class Find>
void LookUp(benchmark::State& state, Find find) {
    std::mt19937 random;
    std::vector<int> ids(1 << 14);
    for (int& id : ids) id = IdOf(random() % rowsPerTable);
    while (state.KeepRunningBatch(ids.size())) {
        for (const int id : ids) benchmark::DoNotOptimize(find(id));
    }
}

void GetById(benchmark::State& state) {
    if (Wide::array().empty()) Load();
    LookUp(state, [](int id) { return Wide::Get(id); });
}

void FindInFlatMap(benchmark::State& state) {
    boost::unordered_flat_map<int, const Wide*> map;
    for (int row = 0; row < rowsPerTable; ++row) map[IdOf(row)] = nullptr;
    LookUp(state, [&](int id) {
        const auto found = map.find(id);
        return found == map.end() ? nullptr : found->second;
    });
}

// Records are never freed, so there are only a few loads.
BENCHMARK(InflateWithZlibAlone)->Unit(benchmark::kMillisecond)->Iterations(1)->Repetitions(3);
BENCHMARK(LoadAllRecords)->Unit(benchmark::kMillisecond)->Iterations(1)->Repetitions(3);
BENCHMARK(DigestTheFile)->Unit(benchmark::kMillisecond);
BENCHMARK(GetById);
BENCHMARK(FindInFlatMap);

}  // namespace
}  // namespace game
