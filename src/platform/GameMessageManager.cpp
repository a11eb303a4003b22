#include "platform/GameMessageManager.h"

#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "engine/time/Timer.h"
#include "engine/web/WebRequest.h"
#include "net/game/NetFacade.h"
#include "platform/video/CNewPlayCG_Util.h"

namespace game {

void GameMessageManager::OnInit() {
    engine::WebRequest::validator = nullptr;

    NetFacade& net = NetFacade::instance();
    net.onSocketErrorEvent = std::bind_front(DataCountUtils::SetErrorEvent, DataCountUtils::TAG_SOCKET);
    net.onSocketBILogEvent = std::bind_front(DataCountUtils::SetInfoEvent, DataCountUtils::TAG_SOCKET);
}

void GameMessageManager::OnPaused(bool paused) {
    if (!paused) return CNewPlayCG_Util::OnResume();
    ClientConfig::payHandler().Cancel();
    CNewPlayCG_Util::OnPause();
}

}  // namespace game
