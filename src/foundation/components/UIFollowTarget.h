#pragma once

#include "engine/render/Camera.h"
#include "foundation/Engine.h"

namespace game {

// Keeps a UI object over a point of the world, at whole units, and hides its children while that is off the screen.
// Without a target or one of the cameras it disables itself.
class UIFollowTarget : public Component {
public:
    // The UI's root fills it: gives a follower the scene's camera and the UI's.
    static inline void (*useRootCameras)(UIFollowTarget&) = nullptr;

    void ForceUpdate();  // now, instead of after this frame's updates

    bool visible() const { return _visible; }
    void SetVisible(bool shown);

    Weak<Transform> target;
    Weak<engine::Camera> gameCamera, uiCamera;  // unless told, those that draw the target's and the own layer
    bool disableIfInvisible = true;             // else it hides only when the target is inactive or behind the camera
    bool updatePositionInvisible = false;
    int offsetX = 0, offsetY = 0;

protected:
    virtual void OnUpdate(bool /*isVisible*/) {}

private:
    void OnStarted() override { Begin(); }
    void OnAfterFrame() override { Follow(); }
    void Begin();
    void Follow();

    bool _visible = false;
    bool _begun = false;

    BOOST_DESCRIBE_CLASS(UIFollowTarget, (Component),
                         (ForceUpdate, visible, SetVisible, target, gameCamera, uiCamera, disableIfInvisible,
                          updatePositionInvisible, offsetX, offsetY),
                         (), ())
};

}  // namespace game
