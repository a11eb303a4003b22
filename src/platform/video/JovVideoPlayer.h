#pragma once

#include "collections/Singleton.h"
#include "foundation/Engine.h"

namespace game::Plugins::JovVideoPlayer {

// Hears the end of a video, on the Android side's thread.
class JovVideoPlayerAPI : public virtual Object {
public:
    // "1" when the viewer skipped it.
    virtual void onPlayVideoFinish(const std::string& skip) = 0;

    BOOST_DESCRIBE_CLASS(JovVideoPlayerAPI, (), (onPlayVideoFinish), (), ())
};

// Has the Android side play a video over the whole screen. Its failures reach the caller. Main thread only.
class JovVideoPlayer : public Object, public Singleton<JovVideoPlayer> {
public:
    static constexpr std::string_view VIDEO_PLAYER_CLASS_NAME = "com.nirl.video.player.VideoPlayerManager";

    // The Android side holds `api`, which may be null.
    void playVideoFromRaw(std::string_view rawName, Ref<JovVideoPlayerAPI> api);
    void playVideoFromAsset(std::string_view videoName, Ref<JovVideoPlayerAPI> api);
    void playVideo(std::string_view videoPath, Ref<JovVideoPlayerAPI> api);

    void onPause();
    void onResume();
    void copyToClipboard(std::string_view text);

    BOOST_DESCRIBE_CLASS(JovVideoPlayer, (Singleton<JovVideoPlayer>),
                         (playVideoFromRaw, playVideoFromAsset, playVideo, onPause, onResume, copyToClipboard), (), ())
};

}  // namespace game::Plugins::JovVideoPlayer
