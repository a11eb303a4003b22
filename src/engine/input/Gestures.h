#pragma once

#include "engine/core/Event.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Positions are pixels from the bottom left, times unscaled seconds. That of two fingers tells of the older one, but
// its position lies between them.
struct Gesture {
    int finger = 0;
    int touchCount = 0;
    Weak<SceneObject> picked;  // what the finger came down on
    Weak<Camera> pickedCamera;
    bool isUiCamera = false;
    bool isOverUi = false;
    Vector2 startPosition;
    Vector2 position;
    Vector2 deltaPosition;  // since the last frame
    float actionTime = 0;   // since the finger came down
    float deltaTime = 0;
    float deltaPinch = 0;  // by how much the fingers closed or spread; never negative
};
BOOST_DESCRIBE_STRUCT(Gesture, (),
                      (finger, touchCount, picked, pickedCamera, isUiCamera, isOverUi, startPosition, position,
                       deltaPosition, actionTime, deltaTime, deltaPinch))

struct TouchCamera {
    Weak<Camera> camera;
    bool isUi = false;
};
BOOST_DESCRIBE_STRUCT(TouchCamera, (), (camera, isUi))

// Tells what the fingers do to the world. One that comes down on a widget or a canvas belongs to that, and is not
// reported. Each raise is guarded alone; raise an event yourself to send a gesture from code.
class Gestures {
public:
    // Every finger: touchStart, touchDown in each frame until it leaves, and last touchUp or cancel.
    static inline Event<const Gesture&> touchStart, touchDown, touchUp, cancel;

    // A finger alone that stays within the click distance: a tap when it leaves before the long tap starts.
    static inline Event<const Gesture&> tap, longTapStart;

    // One that goes further drags when it began on a picked object, else it swipes; drag and swipe come in each frame.
    // What has started also ends, at the latest when a second finger comes.
    static inline Event<const Gesture&> swipeStart, swipe, swipeEnd, dragStart, drag, dragEnd;

    // Two fingers: pinchIn (closing) or pinchOut, then pinch, in each frame in which their distance changes. When one
    // leaves, pinchEnd; or cancelTwoFingers where they never pinched.
    static inline Event<const Gesture&> pinch, pinchIn, pinchOut, pinchEnd, cancelTwoFingers;

    // The fingers that are down no longer count. For whoever goes on between the reports about them.
    static inline Event<> interrupted;

    // While disabled or suspended nothing else is reported. What that broke off is ended and cancelled afterwards.
    static inline bool enabled = true;
    static inline bool suspended = false;
    static inline bool pinchEnabled = true;
    static inline bool twistEnabled = true;  // stored only

    // An object is picked by its BoxCollider, through the first of these cameras that sees one; without any, through
    // the main camera.
    static inline std::vector<TouchCamera> cameras;
    static inline uint32_t pickableLayers = ~0u;

    static constexpr float longTapSeconds = 0.8f;
    static float ClickDistance();  // in pixels: 15 at 160 dpi

    static void Reset();  // forgets the fingers that are down: nothing ends or cancels what they do

    // For the frame loop.
    static void Recognise();
    static void Shutdown();  // also drops the handlers and settings

    BOOST_DESCRIBE_CLASS(Gestures, (),
                         (touchStart, touchDown, touchUp, cancel, tap, longTapStart, swipeStart, swipe, swipeEnd,
                          dragStart, drag, dragEnd, pinch, pinchIn, pinchOut, pinchEnd, cancelTwoFingers, interrupted,
                          enabled, suspended, pinchEnabled, twistEnabled, cameras, pickableLayers, ClickDistance,
                          Reset),
                         (), ())
};

// Lets a scene carry the gestures: it brings their cameras and layers, and once there is one they are reported only
// while it is active and enabled.
class GestureRoot : public Component {
public:
    std::vector<TouchCamera> cameras;
    uint32_t pickableLayers = ~0u;

protected:
    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(GestureRoot, (Component), (cameras, pickableLayers), (), ())
};

}  // namespace engine
