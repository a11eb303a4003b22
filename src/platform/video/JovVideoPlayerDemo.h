#pragma once

#include "engine/scene/Component.h"
#include "platform/video/JovVideoPlayer.h"

namespace game::Plugins::JovVideoPlayer {

// For a test scene: one button that plays a video, and one that copies a text.
class JovVideoPlayerDemo : public Component {
    void OnStarted() override;
    void OnGui() override;

    BOOST_DESCRIBE_CLASS(JovVideoPlayerDemo, (Component), (), (), ())
};

// Logs the video's end.
class JovVidePlayerAPIDemo : public JovVideoPlayerAPI {
public:
    void onPlayVideoFinish(const std::string& skip) override;
};

}  // namespace game::Plugins::JovVideoPlayer
