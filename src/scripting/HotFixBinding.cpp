/*
 * Prepares script domains for the game's native types. Init does it once for the shared domain of
 * HotFixFacade, logging each step; OfferAll does the same registrations for a domain given by the
 * caller.
 */
#include "scripting/HotFixBinding.h"

#include "foundation/log/OutputLogger.h"
#include "foundation/scripting/HotFixFacade.h"
#include "net/game/Reports.h"
#include "scripting/GameTypes.h"
#include "scripting/ScriptJson.h"

#include <fmt/format.h>

#include <utility>

namespace game {
namespace {

void LogStep(std::string_view step) {
    OutputLogger::Log(fmt::format("HotFixBinding {}", step));
}

void BindListedTypes(engine::Domain& domain) {
    constexpr std::string_view name = "ListedTypes";
    LogStep(name);
    try {
        domain.AddListedTypes();
        AddGameTypes();
    } catch (const std::exception& failure) {
        // The failure is logged in both logs and goes no further, so Init still reaches its last
        // step. In OfferAll the same calls are unguarded and throw to the caller.
        const std::string text =
            fmt::format("HotFixBinding {} Failed:{}", name, Communication::MessageAndTrace(failure));
        OutputLogger::Log(text);
        engine::Log::Error(text);
    }
}

}  // namespace

void HotFixBinding::Init() {
    // The flag is set before the work, so a call made during it, or after a throw, returns at
    // once.
    if (std::exchange(_isBind, true)) return;
    engine::Domain& domain = HotFixFacade::Instance().appdomain;

    LogStep("RegisterDelegate");
    RegisterDelegate(domain);
    LogStep("CrossBindingAdapter");
    CrossBindingAdapter(domain);
    LogStep("RegisterJson");
    Json::Register(domain);
    LogStep("RegisterValueTypeBinder");  // vectors, colours, rectangles and matrices are values in every domain
    HotFixRegisterRedirectMethod::OnInit(domain);
    BindListedTypes(domain);
    LogStep("Finish");
}

// Has no flag and leaves the domain's log as it is, so it can serve one domain after another.
void HotFixBinding::OfferAll(engine::Domain& domain) {
    RegisterDelegate(domain);
    CrossBindingAdapter(domain);
    Json::Register(domain);
    domain.AddListedTypes();
    AddGameTypes();
}

void HotFixRegisterRedirectMethod::OnInit(engine::Domain& domain) {
    domain.RedirectLog(DebugLog);
}

void HotFixRegisterRedirectMethod::DebugLog(const engine::Value& message) {
    // A message of none becomes an empty first line, with the script's stack trace below it.
    const std::string text = message.IsNone() ? "" : engine::Domain::TextOf(message);
    engine::Log::Info(text + '\n' + engine::Domain::StackTrace());
}

}  // namespace game
