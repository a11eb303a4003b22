#include "foundation/device/debug/Overlays.h"

#include "engine/device/Screen.h"
#include "engine/render/Gui.h"
#include "foundation/text/Format.h"
#include "foundation/threading/timers/RealTimer.h"

namespace game {

void ShowFPS::OnStarted() {
    _lastInterval = RealTimer::elapsedSeconds();
    _frames = 0;
}

void ShowFPS::OnFrame() {
    ++_frames;
    const double now = RealTimer::elapsedSeconds();
    if (now <= _lastInterval + updateInterval) return;
    _currFPS = static_cast<float>(_frames / (now - _lastInterval));
    _lastInterval = now;
    _frames = 0;
}

void ShowFPS::OnGui() {
    constexpr engine::Rect topLeft{0, 0, 200, 24};
    engine::Gui::Label(topLeft, Format("  FPS: {0:F2}", _currFPS));
}

void Whosyourdaddy::OnCreated() {
    if (!instance) instance = this;
}

void Whosyourdaddy::OnStarted() {
    const auto width = static_cast<float>(engine::screen.width), height = static_cast<float>(engine::screen.height);
    _rectInPixel = {rect.x * width, rect.y * height, rect.width * width, rect.height * height};
}

void Whosyourdaddy::OnGui() {
    const engine::GuiStyle style{.fontSize = 30};
    constexpr float lineHeight = 50;

    engine::Rect area = _rectInPixel;
    engine::Gui::Label(area, Format("DebugInfo Lod: {0}", curLod), style);
    area.y += lineHeight;
    engine::Gui::Label(area, Format("CameraScale: {0}", curCamScale), style);
}

}  // namespace game
