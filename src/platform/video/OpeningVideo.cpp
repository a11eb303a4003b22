#include "platform/video/OpeningVideo.h"

#include "config/ClientConfig.h"
#include "engine/device/Application.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/log/OutputLogger.h"

namespace game::openingVideo {

void Begin() {
    OutputLogger::Log("CG start play ->> cur version:" + engine::Application::version);
    ClientConfig::CG_PlayComplete = false;
}

void End() {
    ClientConfig::CG_PlayComplete = true;
    if (ClientConfig::Init_GuideComplete) ApplicationFacade::instance().SendNotification("ON_GUIDE_TRIGGER");
}

}  // namespace game::openingVideo
