#pragma once

#include "engine/assets/Texture.h"
#include "engine/scene/Component.h"

#include <optional>

namespace engine {

// Plays a video file. Its clock is real, and unscaled; no picture is decoded.
class VideoPlayer : public Component {
public:
    // It is prepared, and begins, one frame later if the file exists; otherwise never.
    void Play();
    void Stop();

    bool IsPrepared() const { return _beganAt.has_value(); }
    bool IsPlaying() const;
    double Time() const;

    std::string address;  // a path, or "file://…"
    Weak<RenderTexture> target;
    double length = 0;  // in seconds, since the file is not read for it; 0 is without end

protected:
    void OnFrame() override;
    void OnDisabled() override { Stop(); }

private:
    std::optional<int> _askedInFrame;
    std::optional<double> _beganAt;

    BOOST_DESCRIBE_CLASS(VideoPlayer, (Component), (Play, Stop, IsPrepared, IsPlaying, Time, address, target, length),
                         (), ())
};

}  // namespace engine
