#include "engine/media/VideoPlayer.h"

#include "engine/time/Clock.h"

#include <filesystem>

namespace engine {

void VideoPlayer::Play() {
    if (IsPlaying() || _askedInFrame || !ActiveAndEnabled()) return;
    _beganAt.reset();
    _askedInFrame = Clock::Frame();
}

void VideoPlayer::Stop() {
    _askedInFrame.reset();
    _beganAt.reset();
}

bool VideoPlayer::IsPlaying() const {
    return _beganAt && (length <= 0 || !Clock::Reached(Time(), length));
}

double VideoPlayer::Time() const {
    const double passed = _beganAt ? Clock::UnscaledNow() - *_beganAt : 0;
    return length > 0 ? std::min(passed, length) : passed;
}

void VideoPlayer::OnFrame() {
    if (!_askedInFrame || _askedInFrame == Clock::Frame()) return;
    _askedInFrame.reset();

    constexpr std::string_view scheme = "file://";
    std::error_code ignored;
    const std::string file = address.substr(address.starts_with(scheme) ? scheme.size() : 0);
    if (std::filesystem::is_regular_file(file, ignored)) _beganAt = Clock::UnscaledNow();
}

}  // namespace engine
