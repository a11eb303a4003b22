#include "support/Scripts.h"

#include "engine/core/io/Zip.h"

namespace support {

engine::Bytes ScriptPackage(const std::map<std::string, std::string>& files) {
    engine::ZipWriter zip;
    for (const auto& [name, text] : files) zip.Add(name, engine::AsBytes(text));
    return zip.Finish();
}

void CompileScript(engine::Domain& domain, std::string text) {
    domain.AddSource("Check.as", R"(void Check(bool holds) { if (!holds) throw("a check failed"); })");
    domain.AddSource("Test.as", std::move(text));
    domain.Compile();
}

engine::Value CallScript(const engine::Domain& domain, std::string_view name, std::vector<engine::Value> arguments) {
    const size_t point = name.rfind('.');
    const engine::ScriptClass* type = domain.FindClass(point == name.npos ? "" : name.substr(0, point));
    const auto method = type ? type->FindStatic(name.substr(point + 1), std::ssize(arguments)) : engine::Method();
    if (!method) throw std::logic_error("there is no script function " + std::string(name));
    return method.Call(nullptr, arguments);
}

std::string FailureOf(const std::function<void()>& call) {
    try {
        call();
    } catch (const engine::TracedError& error) {
        return error.what() + ("\n" + error.StackTrace());
    } catch (const std::exception& error) {
        return error.what();
    }
    return {};
}

}  // namespace support
