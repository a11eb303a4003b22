#include "engine/script/machine/translation/Translation.h"

#include "engine/core/io/ByteReader.h"
#include "engine/script/machine/Binder.h"
#include "engine/script/machine/Inside.h"
#include "engine/script/machine/translation/Checks.h"
#include "engine/script/machine/translation/FirstValues.h"
#include "engine/script/machine/translation/ProcessCopy.h"

#include <fmt/format.h>

#include <ranges>

namespace engine::script {
namespace {

constexpr size_t mostErrors = 100;

enum class News : uint8_t { Warning, Error, Code };

void TellOf(News kind, ByteSpan content) {
    ByteWriter writer;
    writer.Write<News>(kind);
    writer.Write7Bit(content.size());
    ProcessCopy::Tell(writer.Written());
    ProcessCopy::Tell(content);
}

// The sources as the compiler reads them, one behind the other, so that a single number tells a place in them.
class Texts {
public:
    Texts(const asIScriptEngine& engine, const Shorthand& shorthand, std::span<const Source> sources) {
        for (const auto& [name, written] : sources) {
            const std::string text = shorthand.WrittenOut(engine, written);
            _files.push_back({name.c_str(), _all.size(), text.size()});
            _all += text;
            _all += '\0';
        }
    }

    void AddTo(asIScriptModule& module) const {
        for (const File& file : _files) module.AddScriptSection(file.name, &_all[file.start], file.size);
    }

    // Wherever else that text lies, it is of no interest.
    void Reach(const char* text) const {
        const auto place = static_cast<size_t>(text - _all.data());
        if (place < _all.size()) ProcessCopy::Reach(place);
    }

    std::string Describe(size_t place) const {
        const File& file = *std::prev(std::ranges::upper_bound(_files, place, {}, &File::start));
        return fmt::format("{}:{}", file.name, std::count(&_all[file.start], &_all[place], '\n') + 1);
    }

private:
    struct File {
        const char* name;
        size_t start, size;
    };

    std::string _all;
    std::vector<File> _files;
};

const Texts* beingCompiled = nullptr;

// Ids are given in the order of the text, but anew to code that is loaded. Overrides stand in their base's place.
std::vector<asUINT> MethodsAsDeclared(const asITypeInfo& type) {
    std::map<int, asUINT> declared;
    for (asUINT i = 0; i < type.GetMethodCount(); ++i) {
        const asIScriptFunction& body = *type.GetMethodByIndex(i, false);
        if (body.GetObjectType() == &type) declared[body.GetId()] = i;
    }
    const auto places = std::views::values(declared);
    return {places.begin(), places.end()};
}

class CodeWriter final : public asIBinaryStream {
public:
    explicit CodeWriter(ByteWriter& writer) : _writer(writer) {}
    int Write(const void* data, asUINT size) override {
        _writer.WriteBytes({static_cast<const std::byte*>(data), size});
        return asSUCCESS;
    }
    int Read(void*, asUINT) override { return asNOT_SUPPORTED; }

private:
    ByteWriter& _writer;
};

Bytes CodeOf(const asIScriptModule& module, const std::string& bases) {
    ByteWriter writer;
    writer.WriteText(bases);
    writer.Write7Bit(module.GetObjectTypeCount());
    for (asUINT i = 0; i < module.GetObjectTypeCount(); ++i) {
        const std::vector<asUINT> order = MethodsAsDeclared(*module.GetObjectTypeByIndex(i));
        writer.Write7Bit(order.size());
        for (const asUINT place : order) writer.Write7Bit(place);
    }
    CodeWriter stream(writer);
    module.SaveByteCode(&stream);  // of text without any declaration it writes nothing
    return writer.Take();
}

void Compile(Machine& machine, asIScriptModule& module, const Binder& binder, const std::string& bases,
             const Texts& texts) {
    const auto warn = [](const std::string& line) { TellOf(News::Warning, AsBytes(line)); };
    const auto complain = [](const std::string& line) { TellOf(News::Error, AsBytes(line)); };
    machine.TellMessages([&](const std::string& line, bool isWarning) { isWarning ? warn(line) : complain(line); });
    module.AddScriptSection("Base", bases.c_str());
    texts.AddTo(module);
    beingCompiled = &texts;
    asOnText = [](const char* text) { beingCompiled->Reach(text); };
    if (module.Build() < 0 || FindHiddenVariables(module, complain)) return;
    OrderFirstValues(module);
    FindPartialCopies(module, warn);
    FindUnheardOverrides(module, binder, warn);
    TellOf(News::Code, CodeOf(module, bases));
}

}  // namespace

Bytes Translate(Machine& machine, asIScriptModule& module, const Binder& binder, const std::string& bases,
                std::span<const Source> sources) {
    const Texts texts(machine.Engine(), binder.Shorthands(), sources);
    const auto compile = [&] { Compile(machine, module, binder, bases, texts); };
    ProcessCopy::Outcome outcome = ProcessCopy::Do(compile);
    // A lock that another thread held just then is never opened in the copy. That happens hardly ever, and not twice.
    if (outcome.end == ProcessCopy::End::Stuck) outcome = ProcessCopy::Do(compile);
    // Without a copy, it was all done here.
    asOnText = nullptr;
    machine.TellMessages({});

    std::vector<std::string> warnings, errors;
    for (ByteReader reader(outcome.told); !reader.AtEnd();) {
        const News kind = reader.Read<News>();
        const std::string_view content = reader.ReadText();
        if (kind == News::Code) {
            for (const std::string& warning : warnings) Log::Warning(warning);
            return ToBytes(content);
        }
        (kind == News::Warning ? warnings : errors).emplace_back(content);
    }
    // It may have stumbled over an error that it has told.
    if (errors.empty()) {
        throw ScriptError(fmt::format("{}: the compiler {} here, or at something above it in the same function.",
                                      texts.Describe(outcome.place),
                                      outcome.end == ProcessCopy::End::Stuck ? "hangs" : "fails"));
    }
    if (errors.size() > mostErrors) errors.resize(mostErrors);
    throw ScriptTextError(fmt::format("{}", fmt::join(errors, "\n")));
}

}  // namespace engine::script
