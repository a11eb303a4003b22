#include "play/Show.h"

#include "engine/device/Application.h"
#include "engine/script/Domain.h"
#include "engine/time/Clock.h"
#include "foundation/scripting/HotFixFacade.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "foundation/text/Parse.h"
#include "play/ConsoleView.h"

#include <fmt/format.h>

namespace play {
namespace {

using engine::Value;
using game::HotFixUtilHelper;

constexpr double settlingSeconds = 120;  // of the game's time

const engine::ScriptClass* FindScriptClass(const std::string& name) {
    return game::HotFixFacade::Instance().appdomain.FindClass(name);
}

engine::Method OpenerOf(const std::string& view) {
    const engine::ScriptClass* scripts = FindScriptClass("Views." + view);
    return scripts ? scripts->FindStatic("Open", 0) : engine::Method();
}

// "no-fog" is noFog.
std::string VariableOf(std::string_view option) {
    std::string name;
    for (char before = 0; const char letter : option) {
        if (letter != '-') name += before == '-' ? char(std::toupper(static_cast<unsigned char>(letter))) : letter;
        before = letter;
    }
    return name;
}

template <class T>
Value OptionAs(const ViewOption& option, std::string_view needed) {
    const std::optional<T> value = option.value ? game::TryParse<T>(*option.value) : std::nullopt;
    if (!value) throw UsageError(fmt::format("--{} needs {}", option.name, needed));
    return *value;
}

}  // namespace

void Show::Frame(bool scriptsEntered) {
    if (_begun || (_view.empty() && !_seen)) ++_frames;
    if (scriptsEntered && !std::exchange(_prepared, true)) Prepare();
    if (_prepared && !_begun && HotFixUtilHelper::InvokeMethod("Show", "IsReady").As<bool>()) {
        _begun = true;
        _begunAt = engine::Clock::UnscaledNow();
        if (!_view.empty()) OpenerOf(_view).Call(nullptr);
        return;
    }
    if (_begun && !_complete && HotFixUtilHelper::InvokeMethod("Show", "IsComplete").As<bool>()) {
        _complete = true;
        _console.ViewIsComplete(_view);
    }
    if (IsOver()) {
        engine::Application::Quit();
    }
}

void Show::CheckEnd() const {
    if (!_options.view.empty() && !_begun) throw std::runtime_error(fmt::format("the view {} was not opened", _view));
    if (_begun && AwaitsSettling() && !HotFixUtilHelper::InvokeMethod("Show", "HasSettled").As<bool>()) {
        throw std::runtime_error(fmt::format("the view {} has not settled; the picture shows how far it came", _view));
    }
}

void Show::Prepare() {
    if (_view.empty() && _seen) _view = HotFixUtilHelper::GetField<std::string>("Show", "firstView");
    if (!_view.empty() && !OpenerOf(_view)) {
        const std::string known = Options::Views();
        throw UsageError(fmt::format("there is no view \"{}\"{}{}", _view, known.empty() ? "" : ", only ", known));
    }
    for (const ViewOption& option : _options.viewOptions) SetOption(option);
}

void Show::SetOption(const ViewOption& option) const {
    const engine::ScriptClass* all = FindScriptClass("Views." + _view + ".Options");
    const engine::StaticField variable = all ? all->FindField(VariableOf(option.name)) : engine::StaticField();
    if (!variable) throw UsageError(fmt::format("the view {} has no option --{}", _view, option.name));

    const Value before = variable.Get();
    if (before.If<bool>()) return variable.Set(option.value ? OptionAs<bool>(option, "true or false") : Value(true));
    if (before.If<int32_t>()) return variable.Set(OptionAs<int32_t>(option, "a whole number"));
    if (before.If<float>()) return variable.Set(OptionAs<float>(option, "a number"));
    variable.Set(OptionAs<std::string>(option, "a value"));
}

bool Show::IsOver() const {
    if (_options.frames) return _frames >= *_options.frames;
    if (!_begun || !AwaitsSettling()) return false;
    return HotFixUtilHelper::InvokeMethod("Show", "HasSettled").As<bool>() ||
           engine::Clock::UnscaledNow() - _begunAt > settlingSeconds;
}

}  // namespace play
