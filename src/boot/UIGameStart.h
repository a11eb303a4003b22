#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasText.h"
#include "foundation/Engine.h"

namespace game {

// The screen of the first seconds. It shows only its message, through a camera of its own.
class UIGameStart : public Component {
public:
    static UIGameStart* Instance() { return _instance; }

    void OnDestroy();  // closes it

    Weak<engine::RawImage> bg1;
    Weak<SceneObject> hideNode;
    Weak<engine::CanvasSlider> slider;
    Weak<engine::CanvasText> progress, msgText;

private:
    void OnCreated() override { _instance = this; }
    void OnStarted() override;
    void OnDestroyed() override { OnDestroy(); }

    static inline Weak<UIGameStart> _instance;

    BOOST_DESCRIBE_CLASS(UIGameStart, (Component), (Instance, OnDestroy, bg1, hideNode, slider, progress, msgText), (),
                         ())
};

}  // namespace game
