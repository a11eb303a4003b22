#include "engine/script/Domain.h"

#include "engine/core/io/Zip.h"
#include "engine/core/types/TypeArgument.h"
#include "engine/script/Adaptor.h"
#include "engine/script/SceneAdaptors.h"
#include "engine/script/machine/Program.h"
#include "engine/script/machine/Reference.h"
#include "engine/script/machine/library/Library.h"

#include <fmt/format.h>

namespace engine {
namespace {

constexpr size_t packageLimit = size_t(256) << 20;  // of all text together

std::vector<script::Source> ReadPackage(ByteSpan package) {
    const ZipReader zip(ToBytes(package));
    std::vector<script::Source> sources;
    size_t room = packageLimit;
    for (size_t i = 0; i < zip.Names().size(); ++i) {
        if (!zip.Names()[i].ends_with(".as")) continue;
        sources.push_back({zip.Names()[i], std::string(AsText(zip.Read(i, room)))});
        room -= sources.back().text.size();
    }
    // Variables get their first values in this order, which must not hang on who made the archive.
    std::ranges::stable_sort(sources, {}, &script::Source::name);
    return sources;
}

// Of the youngest domain that has the class.
Ref<Object> MakeScripted(std::string_view className) {
    const auto programs = script::Program::Running();
    for (auto program = programs.rbegin(); program != programs.rend(); ++program) {
        if (const ScriptClass* type = (*program)->FindClass(className)) return script::Program::Make(*type, {});
    }
    return nullptr;
}

bool IsScripted(const Object& object, std::string_view className) {
    const ScriptClass* type = Domain::ClassOf(object);
    return type && type->IsA(className);
}

// Null when there is no code, or it is of no use.
std::unique_ptr<script::Program> LoadProgram(const script::Offer& offer, ByteSpan code) {
    if (code.empty()) return nullptr;
    try {
        return std::make_unique<script::Program>(offer, code);
    } catch (const std::runtime_error& failure) {
        Log::Warning(fmt::format("The scripts are compiled anew: {}", failure.what()));
        return nullptr;
    }
}

}  // namespace

Domain::Domain() : _offer(std::make_unique<script::Offer>()) {
    TypeArgument::foreign = {MakeScripted, IsScripted};
    AddSceneBases(*this);
}

Domain::~Domain() = default;

script::Offer& Domain::OpenOffer() {
    if (Compiled()) throw std::logic_error("the scripts are compiled already");
    return *_offer;
}

void Domain::AddListedTypes() {
    OpenOffer().listedTypes = true;
}

void Domain::Add(const TypeInfo& type) {
    OpenOffer().types.push_back(&type);
}

void Domain::Add(const Shape& enumeration) {
    OpenOffer().enumerations.push_back(&enumeration);
}

void Domain::AddBase(script::NativeBase base) {
    auto& bases = OpenOffer().bases;
    if (std::ranges::count(bases, base.type, &script::NativeBase::type) > 0) {
        throw std::logic_error(fmt::format("{} has an adaptor already", base.type->Name()));
    }
    Add(*base.type);
    bases.push_back(std::move(base));
}

void Domain::AddDictionary(std::string_view name, const Shape& shape, std::shared_ptr<void> (*make)()) {
    OpenOffer().dictionary = {&shape, make};
    OpenOffer().dictionaryName = fmt::format("::{}", name);
}

void Domain::AddCallback(std::string_view name, const Shape& callback) {
    OpenOffer().callbacks.push_back({script::WithPoints(name), &callback});
}

void Domain::RedirectLog(std::function<void(const Value&)> write) {
    OpenOffer().log = std::move(write);
}

void Domain::Load(ByteSpan package) {
    script::Offer& offer = OpenOffer();
    try {
        auto sources = ReadPackage(package);
        if (sources.empty()) throw ScriptError("the script package has no .as file");
        offer.sources = std::move(sources);
    } catch (const ZipError& error) {
        throw ScriptError(fmt::format("the script package is damaged: {}", error.what()));
    }
}

void Domain::AddSource(std::string fileName, std::string text) {
    OpenOffer().sources.push_back({std::move(fileName), std::move(text)});
}

std::string Domain::Reference(std::string_view word, std::string_view headers) {
    return script::WriteReference(OpenOffer(), word, headers);
}

bool Domain::Compile(ByteSpan code, const std::function<void()>& beforeStart) {
    // It is there while its variables get their values, since native code that they call may ask for classes.
    _program = LoadProgram(OpenOffer(), code);
    const bool loaded = Compiled();
    if (!loaded) _program = std::make_unique<script::Program>(*_offer);
    try {
        if (beforeStart) beforeStart();
        _program->Start();
    } catch (...) {
        _program.reset();
        throw;
    }
    _offer.reset();
    return loaded;
}

Bytes Domain::Code() const {
    if (!Compiled()) throw std::logic_error("the scripts aren't compiled");
    return _program->Code();
}

const ScriptClass* Domain::FindClass(std::string_view fullName) const {
    return _program ? _program->FindClass(fullName) : nullptr;
}

Ref<Object> Domain::Make(std::string_view className, std::span<const Value> arguments) {
    const ScriptClass* type = FindClass(className);
    if (!type) throw ScriptError(fmt::format("there is no script class {}", className));
    return script::Program::Make(*type, arguments);
}

const ScriptClass* Domain::ClassOf(const Object& object) {
    const auto* link = dynamic_cast<const ScriptLink*>(&object);
    return link ? link->Class() : nullptr;
}

std::string Domain::TextOf(const Value& value) {
    return script::TextOf(value);
}

std::string Domain::StackTrace() {
    return script::Machine::StackTrace();
}

void Domain::StopScripts() {
    script::Machine::StopAll();
}

void Domain::CollectGarbage() {
    for (script::Program* program : script::Program::Running()) program->TheMachine().CollectGarbage();
}

void Domain::CollectCyclesSoon() {
    for (script::Program* program : script::Program::Running()) program->TheMachine().CollectCyclesSoon();
}

}  // namespace engine
