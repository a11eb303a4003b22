#include "boot/LaunchReport.h"

#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "foundation/log/OutputLogger.h"

namespace game {

void LaunchReport::Done(LaunchStage stage, std::string detail) {
    onNote.Raise({LaunchNote::Kind::Done, stage, std::move(detail)});
}

void LaunchReport::Trouble(LaunchStage stage, std::string detail) {
    onNote.Raise({LaunchNote::Kind::Trouble, stage, std::move(detail)});
}

void LaunchReport::Stopped(LaunchStage stage, std::string detail) {
    onNote.Raise({LaunchNote::Kind::Stopped, stage, std::move(detail)});
}

void SendLaunchEvent(std::string_view name, std::initializer_list<std::pair<const char*, Value>> parameters) {
    const Ref<engine::Map> all = ClientConfig::GetPhoneBaseInfo();
    for (const auto& [key, value] : parameters) all->Set(key, value);
    DataCountUtils::SetEvent(name, all);
}

void LogLoadingStep(std::string_view text) {
    OutputLogger::Log(std::string("[Loading Step] : ").append(text));
}

}  // namespace game
