#include "platform/video/JovVideoPlayer.h"

#include "platform/android/AndroidCall.h"
#include "platform/video/NativeCallbackProxyImpl.h"

namespace game::Plugins::JovVideoPlayer {
namespace {

constexpr std::string_view player = JovVideoPlayer::VIDEO_PLAYER_CLASS_NAME;

void Play(std::string_view method, std::string_view video, Ref<JovVideoPlayerAPI> api) {
    android::Call(player, method, engine::Android::Activity(), video, NativeCallbackProxyImpl::Make(std::move(api)));
}

}  // namespace

void JovVideoPlayer::playVideoFromRaw(std::string_view rawName, Ref<JovVideoPlayerAPI> api) {
    Play("playVideoFromRaw", rawName, std::move(api));
}

void JovVideoPlayer::playVideoFromAsset(std::string_view videoName, Ref<JovVideoPlayerAPI> api) {
    Play("playVideoFromAssets", videoName, std::move(api));
}

void JovVideoPlayer::playVideo(std::string_view videoPath, Ref<JovVideoPlayerAPI> api) {
    Play("playVideo", videoPath, std::move(api));
}

void JovVideoPlayer::onPause() {
    android::Call(player, "onPause");
}

void JovVideoPlayer::onResume() {
    android::Call(player, "onResume");
}

void JovVideoPlayer::copyToClipboard(std::string_view text) {
    android::Call(player, "copyToClipboard", engine::Android::Activity(), text);
}

}  // namespace game::Plugins::JovVideoPlayer
