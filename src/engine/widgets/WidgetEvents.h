#pragma once

#include "engine/core/Event.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// One finger on the widgets, from its press to its release. Positions are pixels from the bottom left.
struct WidgetTouch {
    int finger = 0;
    Vector2 position;
    Vector2 delta;       // since the last frame
    Vector2 totalDelta;  // since the press
    Weak<SceneObject> pressed;
    Weak<Camera> camera;  // through which it was pressed
    bool dragging = false;
};
BOOST_DESCRIBE_STRUCT(WidgetTouch, (), (finger, position, delta, totalDelta, pressed, dragging))

BOOST_DEFINE_ENUM_CLASS(ControlScheme, Mouse, Touch, Controller)

// Stands on a UI camera, and turns touches into calls on the objects that the camera shows.
//
// The topmost collider under a finger gets its touch: by panel, then by the depth of its widget, as they are drawn.
// What is clipped away or faded out isn't hit. Every component of the object that has a described method of that name
// is called, in this order:
//
//     OnSelect(true), OnPress(true)
//     OnDragStart(), then OnDrag(Vector2) with each move     once it has gone beyond the distance of a click
//     OnDragEnd(), OnPress(false)
//     OnClick()                                              if it never dragged, and ends on the same object
//
// OnHover(bool) and OnScroll(float) go to the object under the mouse, OnKey(Key) to the selected one.
class WidgetEvents : public Component {
public:
    // Null outside the calls above.
    static inline WidgetTouch* currentTouch = nullptr;
    static std::optional<WidgetTouch> CurrentTouch();  // for scripts

    // These stay as the last event left them; before the first, the camera is the first that was enabled.
    static inline Weak<Camera> currentCamera;
    static inline Ray currentRay;
    static inline Vector3 lastWorldPoint;  // where the last press or release met a collider
    static inline Key currentKey = Key::None;
    static inline ControlScheme scheme = ControlScheme::Touch;

    static WidgetEvents* Current();  // that of currentCamera, enabled or not
    static WidgetEvents* ForLayer(int layer);

    // What a touch at that pixel would press.
    static SceneObject* ObjectAt(Vector2 pixel);

    // A change sends OnSelect(false) to the old object, then OnSelect(true) to the new. Either may be null. A press
    // selects what it hits, or nothing.
    static SceneObject* Selected() { return _selected; }
    static void Select(SceneObject* object);

    static inline Event<SceneObject*> onAnyClick;  // before the object itself hears of it

    // For the frame loop.
    static void Dispatch();
    static void Reset();

    std::array<Key, 2> submitKeys{Key::Return, Key::KeypadEnter};
    std::array<Key, 2> cancelKeys{Key::Escape, Key::None};
    bool handlesNavigation = true;  // it sends Tab and the arrows too

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Target {
        SceneObject* object = nullptr;
        Camera* camera = nullptr;
        Vector3 point;
    };

    static Target TargetAt(Vector2 pixel);
    static void Follow(const Touch& touch);
    static void Drag(WidgetTouch& touch);
    static void Release(WidgetTouch& touch, const SceneObject* over);
    static void FollowMouse();
    static void SendKeys();

    static inline std::vector<WidgetEvents*> _all;
    static inline std::vector<WidgetTouch> _touches;
    static inline Weak<SceneObject> _selected;
    static inline Weak<SceneObject> _hovered;
    static inline Vector2 _mouse;

    BOOST_DESCRIBE_CLASS(WidgetEvents, (Component),
                         (CurrentTouch, currentCamera, lastWorldPoint, currentKey, scheme, Current, ForLayer, ObjectAt,
                          Selected, Select, onAnyClick, submitKeys, cancelKeys, handlesNavigation),
                         (), ())
};

}  // namespace engine
