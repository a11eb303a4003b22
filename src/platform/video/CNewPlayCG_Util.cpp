#include "platform/video/CNewPlayCG_Util.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/NumberText.h"
#include "foundation/threading/Scheduler.h"
#include "foundation/threading/timers/RealTimer.h"
#include "platform/video/CGBIUtils.h"
#include "platform/video/OpeningVideo.h"

namespace game {

void CNewPlayCG_Util::NewPlayCG_Start() {
    openingVideo::Begin();
    Plugins::JovVideoPlayer::JovVideoPlayer::Instance().playVideoFromAsset("openning.mp4", MakeRef<CNewPlayCG_Util>());
    CGBIUtils::SendPlayStart();
    _startTime = RealTimer::elapsedSeconds();
}

void CNewPlayCG_Util::onPlayVideoFinish(const std::string& skip) {
    const auto finish = [skip] {
        NewPlayCG_EndCallBack();
        BI_CallBackAtion(skip, RealTimer::elapsedSeconds() - _startTime);
    };
    if (engine::MainThread::IsCurrent()) return finish();
    TaskScheduler::instance().ScheduleHigh(finish);
}

void CNewPlayCG_Util::NewPlayCG_EndCallBack() {
    OutputLogger::Log("CG complete play!!");
    openingVideo::End();
}

void CNewPlayCG_Util::BI_CallBackAtion(std::string_view skip, float playTime) {
    if (skip != "1") return CGBIUtils::SendPlayEnd();
    CGBIUtils::SendCGSkip(playTime);
    engine::Log::Info("onPlayVideoFinish:" + FormatNumber(playTime));
}

}  // namespace game
