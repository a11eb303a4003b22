#include "platform/video/JovVideoPlayerDemo.h"

#include "engine/core/Log.h"
#include "engine/render/Gui.h"

namespace game::Plugins::JovVideoPlayer {

void JovVideoPlayerDemo::OnStarted() {
    engine::Log::Info("JovVideoPlayerDemo start");
}

void JovVideoPlayerDemo::OnGui() {
    const engine::GuiStyle style{.fontSize = 40};
    if (engine::Gui::Button({100, 100, 200, 100}, "播放视频", style)) {
        JovVideoPlayer::Instance().playVideoFromAsset("splash_video.mp4", MakeRef<JovVidePlayerAPIDemo>());
    }
    if (engine::Gui::Button({300, 100, 200, 100}, "复制", style)) JovVideoPlayer::Instance().copyToClipboard("hahaha1");
}

void JovVidePlayerAPIDemo::onPlayVideoFinish(const std::string& skip) {
    engine::Log::Info("JovVidePlayerAPIDemo onPlayVideoFinish skip: " + skip);
}

}  // namespace game::Plugins::JovVideoPlayer
