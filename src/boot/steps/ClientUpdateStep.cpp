#include "boot/steps/ClientUpdateStep.h"

#include "boot/LaunchReport.h"
#include "boot/LaunchRun.h"
#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/PlatformManager.h"
#include "engine/device/Application.h"
#include "foundation/log/OutputLogger.h"

#include <fmt/format.h>

namespace game {

void ClientUpdateStep::Enter(LaunchRun& run) {
    const std::string version = ClientConfig::appVersion();  // which also sets its number
    if (PlatformManager::IsReleasePackage() && ClientConfig::appVersionNum < ClientConfig::minVersionNum) {
        OutputLogger::Log(
            fmt::format("appVersion:{} minVersion:{}", ClientConfig::appVersionNum, ClientConfig::minVersionNum));
        run.ShowTip(Language::GetContent("public3309"), OnVersionUpgradeConfirm, false);
        return LaunchReport::Stopped(LaunchStage::AppVersion, version + " is too old");
    }
    OutputLogger::Log(PlatformManager::IsReleasePackage() ? "Client Force Update Finish"
                                                          : "No Release!Client Force Update Finish");
    LaunchReport::Done(LaunchStage::AppVersion, version);
    run.GoOn();
}

void ClientUpdateStep::OnVersionUpgradeConfirm() {
    if (!ClientConfig::appURL.empty()) engine::Application::OpenUrl(ClientConfig::appURL);
}

}  // namespace game
