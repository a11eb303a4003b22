#include "engine/scene/Routine.h"
#include "engine/script/Domain.h"
#include "scripting/GameTypes.h"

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

// With a script that names none of the game's types and members, and one that names all.
void StartUp(benchmark::State& state) {
    game::AddGameTypes();
    std::string words;
    for (const TypeInfo* type : state.range(0) ? Types::All() : std::vector<const TypeInfo*>()) {
        words += fmt::format("{} ", type->SimpleName());
        for (const FieldInfo& field : type->Fields()) words += fmt::format("{} ", field.name);
        for (const MethodInfo& method : type->Methods()) words += fmt::format("{} ", method.name);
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

}  // namespace
