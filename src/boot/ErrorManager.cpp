#include "boot/ErrorManager.h"

#include "boot/LaunchReport.h"
#include "boot/PreLoadView.h"
#include "foundation/log/OutputLogger.h"

#include <fmt/format.h>

namespace game::ZIV::EXCEPTION {

void ErrorManager::ShowErrorCode(std::string_view text, std::function<void()> retry) {
    OutputLogger::Log(fmt::format("ErrorManager - {}", text));
    SendLaunchEvent("ShowErrorCodeUI", {{"error", text}});
    PreLoadView::SetTip(std::string(text), std::move(retry), true);
}

void ErrorManager::ShowTip(std::string_view text, std::function<void()> action, bool hide) {
    OutputLogger::Log(fmt::format("ErrorManager - ShowTip:{}", text));
    PreLoadView::SetTip(std::string(text), std::move(action), hide);
}

}  // namespace game::ZIV::EXCEPTION
