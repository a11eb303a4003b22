#pragma once

#include "engine/core/math/Rect.h"
#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// Shows the frame rate, measured in real time.
class ShowFPS : public Component {
public:
    float updateInterval = 0.5f;  // seconds between two measurements

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnGui() override;

private:
    double _lastInterval = 0;
    int _frames = 0;  // since then
    float _currFPS = 0;

    BOOST_DESCRIBE_CLASS(ShowFPS, (Component), (updateInterval), (), ())
};

// Shows the map's level of detail and the camera's scale, which scripts keep up to date.
class Whosyourdaddy : public Component {
public:
    static inline Weak<Whosyourdaddy> instance;  // taken by one that is created while there is none

    engine::Rect rect{0.37f, 0.13f, 0.5f, 0.04f};  // in fractions of the screen; read at the start
    int curLod = 0;
    float curCamScale = 0;

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnGui() override;

private:
    engine::Rect _rectInPixel;

    BOOST_DESCRIBE_CLASS(Whosyourdaddy, (Component), (instance, rect, curLod, curCamScale), (), ())
};

}  // namespace game
