#include "boot/BootTypes.h"
#include "engine/core/io/Files.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/routines/Routine.h"
#include "engine/script/Domain.h"
#include "engine/text/Text.h"
#include "scripting/GameTypes.h"
#include "scripting/HotFixBinding.h"

#include <angelscript.h>
#include <benchmark/benchmark.h>
#include <fmt/format.h>

namespace {

using namespace engine;

constexpr const char* counter = "namespace Counter { int total; void Add(int number) { total += number; } }";

void MethodCall(benchmark::State& state) {
    Domain domain;
    domain.AddSource("Counter.as", counter);
    domain.Compile();
    const Method add = domain.FindClass("Counter")->FindStatic("Add", 1);
    for (auto _ : state) add.Call(nullptr, {1});
}
BENCHMARK(MethodCall);

// The peer: the same call with nothing around it.
void BareCallWithKeptContext(benchmark::State& state) {
    AngelScript::asIScriptEngine* engine = AngelScript::asCreateScriptEngine();
    engine->SetEngineProperty(AngelScript::asEP_BUILD_WITHOUT_LINE_CUES, true);
    engine->SetEngineProperty(AngelScript::asEP_AUTO_GARBAGE_COLLECT, false);
    AngelScript::asIScriptModule* module = engine->GetModule("bare", AngelScript::asGM_ALWAYS_CREATE);
    module->AddScriptSection("Counter.as", counter);
    module->Build();
    AngelScript::asIScriptFunction* add = module->GetFunctionByIndex(0);
    AngelScript::asIScriptContext* context = engine->CreateContext();
    for (auto _ : state) {
        context->Prepare(add);
        context->SetArgDWord(0, 1);
        if (context->Execute() != AngelScript::asEXECUTION_FINISHED) state.SkipWithError("the call failed");
    }
    context->Release();
    engine->ShutDownAndRelease();
}
BENCHMARK(BareCallWithKeptContext);

void VirtualCallIntoOverride(benchmark::State& state) {
    Domain domain;
    domain.AddSource("Walk.as", "class Walk : Base::Steps { bool Advance() override { return true; } }");
    domain.Compile();
    const Ref<Steps> steps = RefCast<Steps>(domain.Make("Walk"));
    for (auto _ : state) benchmark::DoNotOptimize(steps->Advance());
}
BENCHMARK(VirtualCallIntoOverride);

void ThousandCallsIntoNativeCode(benchmark::State& state) {
    Domain domain;
    domain.AddSource("Loop.as", "void Loop() { Steps steps; for (int i = 0; i < 1000; ++i) steps.Advance(); }");
    domain.Compile();
    const Method loop = domain.FindClass("")->FindStatic("Loop", 0);
    for (auto _ : state) loop.Call(nullptr);
}
BENCHMARK(ThousandCallsIntoNativeCode)->Unit(benchmark::kMicrosecond);

struct Ledger : Object {
    std::unordered_map<int, int> entries;
    BOOST_DESCRIBE_CLASS(Ledger, (), (entries), (), ())
};

// The size of the container must not show.
void ThousandLookUpsInANativeMap(benchmark::State& state) {
    const auto ledger = MakeRef<Ledger>();
    const int size = static_cast<int>(state.range(0));
    for (int key = 0; key < size; ++key) ledger->entries[key] = key;
    Domain domain;
    domain.AddType<Ledger>();
    domain.AddSource("Sum.as", R"(int Sum(Ledger@ ledger, int size) {
        int sum = 0;
        for (int i = 0; i < 1000; ++i) sum += int(ledger.entries[i * 7919 % size]);
        return sum;
    })");
    domain.Compile();
    const Method sum = domain.FindClass("")->FindStatic("Sum", 2);
    for (auto _ : state) sum.Call(nullptr, {ledger, size});
}
BENCHMARK(ThousandLookUpsInANativeMap)->Arg(10)->Arg(10'000)->Unit(benchmark::kMicrosecond);

// A frame's end, with so many objects that could be in cycles: those that live on must hardly show.
void CollectGarbage(benchmark::State& state) {
    Domain domain;
    domain.AddSource("Nodes.as", R"(
        class Node { Node@ next; }
        array<Node@> nodes;
        void Add(int count) { for (int i = 0; i < count; ++i) nodes.insertLast(Node()); }
        void Ring() { for (int i = 0; i < 100; ++i) { Node node; @node.next = node; } })");
    domain.Compile();
    domain.FindClass("")->FindStatic("Add", 1).Call(nullptr, {static_cast<int>(state.range(0))});
    const Method ring = domain.FindClass("")->FindStatic("Ring", 0);
    Domain::CollectCyclesSoon();
    for (int frame = 0; frame < 100; ++frame) Domain::CollectGarbage();
    for (auto _ : state) {
        ring.Call(nullptr);
        Domain::CollectGarbage();
    }
}
BENCHMARK(CollectGarbage)->Arg(1'000)->Arg(100'000)->Unit(benchmark::kMicrosecond);

// Ten times the items must take ten times as long.
void FillAndEmpty(benchmark::State& state, const char* statements) {
    Domain domain;
    domain.AddSource("Fill.as", fmt::format("void Fill(int size) {{ {} }}", statements));
    domain.Compile();
    const Method fill = domain.FindClass("")->FindStatic("Fill", 1);
    for (auto _ : state) fill.Call(nullptr, {static_cast<int>(state.range(0))});
}
BENCHMARK_CAPTURE(FillAndEmpty, Array, "array<int> a; for (int i = 0; i < size; ++i) a.insertLast(i);")
    ->Arg(5'000)
    ->Arg(50'000)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FillAndEmpty, Map,
                  "Map m; for (int i = 0; i < size; ++i) m[i] = i; while (m.Count() > 0) m.Remove(m.Key(0));")
    ->Arg(2'000)
    ->Arg(20'000)
    ->Unit(benchmark::kMillisecond);

// With a script that names none of the game's types and members, and one that names all.
void StartUp(benchmark::State& state) {
    game::AddGameTypes();
    std::string words;
    for (const TypeInfo* type : state.range(0) ? Types::All() : std::vector<const TypeInfo*>()) {
        const std::string name = ReplaceAll(type->Name(), ".", "::");
        words += fmt::format("{} ", name);
        for (const FieldInfo& field : type->Fields()) words += fmt::format("{0}::{1}.{1} ", name, field.name);
        for (const MethodInfo& method : type->Methods()) words += fmt::format("{0}::{1}.{1} ", name, method.name);
    }
    for (auto _ : state) {
        Domain domain;
        domain.AddListedTypes();
        domain.AddSource("Names.as", fmt::format("{} mixin class Unused {{ void F() {{ {} }} }}", counter, words));
        domain.Compile();
    }
    state.counters["types"] = static_cast<double>(Types::All().size());
}
BENCHMARK(StartUp)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// What a launch waits for: all scripts of the sample, with all that the game offers them. The second time with the code
// that an earlier launch has kept.
void CompileTheSample(benchmark::State& state) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    const Bytes package = ReadFile(program.parent_path() / "../content/scripts.zip").value();
    const auto compile = [&](Domain& domain, ByteSpan code) {
        game::HotFixBinding::OfferAll(domain);
        game::AddBootTypes();
        domain.Load(package);
        domain.Compile(code);
    };
    Domain first;
    compile(first, {});
    const Bytes code = state.range(0) ? first.Code() : Bytes();
    for (auto _ : state) {
        Domain domain;
        compile(domain, code);
    }
}
BENCHMARK(CompileTheSample)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
