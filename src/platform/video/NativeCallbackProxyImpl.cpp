#include "platform/video/NativeCallbackProxyImpl.h"

#include <fmt/format.h>

namespace game::Plugins::JovVideoPlayer {
namespace {

// Each takes one text, and gives nothing.
constexpr std::pair<std::string_view, void (JovGameCallFun::*)(const std::string&) const> exported[] = {
    {"onPlayVideoFinish", &JovGameCallFun::onPlayVideoFinish},
};

void Dispatch(const JovGameCallFun& target, std::string_view method, std::span<const Value> arguments) {
    if ((method != "callVoidFun" && method != "callStringFun") || arguments.empty() || arguments.size() > 2) {
        throw engine::AndroidError(fmt::format("{} has no method {} with {} parameters",
                                               NativeCallbackProxyImpl::interfaceName, method, arguments.size()));
    }
    const auto function = android::ResultOf<std::string>(arguments[0]);
    const bool hasParam = arguments.size() == 2;
    for (const auto& [name, call] : exported) {
        if (hasParam && name == function) return (target.*call)(android::ResultOf<std::string>(arguments[1]));
    }
    const char* missing = hasParam && method == "callStringFun" ? "method" : "function";
    engine::Log::Info(fmt::format("NativeCallbackProxyImpl {} not found {}:{}", method, missing, function));
}

}  // namespace

void JovGameCallFun::onPlayVideoFinish(const std::string& skip) const {
    engine::Log::Info("JovGameCallFun onPlayVideoFinish skip: " + skip);
    if (videoPlayerApi) videoPlayerApi->onPlayVideoFinish(skip);
}

android::Handle NativeCallbackProxyImpl::Make(Ref<JovVideoPlayerAPI> api) {
    const JovGameCallFun target{std::move(api)};
    return engine::Android::Proxy(interfaceName, [target](std::string_view method, std::span<const Value> arguments) {
        Dispatch(target, method, arguments);
        return Value();
    });
}

}  // namespace game::Plugins::JovVideoPlayer
