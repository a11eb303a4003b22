#pragma once

#include "engine/canvas/PointerHandler.h"

#include <optional>

namespace engine {

class Camera;
class RectTransform;

// Lets touches reach the graphics of the Canvas beside it.
class Raycaster : public Component {
public:
    std::vector<SceneObject*> Hits(const PointerData& data) const;  // front to back

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(Raycaster, (Component), (Hits), (), ())
};

// Where touches meet the canvases. One that a widget has taken doesn't.
class Pointer {
public:
    // The objects of the graphics that catch a touch there, front to back, over all raycasters.
    static std::vector<SceneObject*> Hits(const PointerData& data);

    // To that object alone; gives whether it handles the event. The object may be null.
    static bool Execute(SceneObject* object, PointerEventKind event, const PointerData& data);

    // To the nearest that handles it, from the object upward; gives that one, or null.
    static SceneObject* ExecuteUp(SceneObject* object, PointerEventKind event, const PointerData& data);

    // Where the screen point lies on the rectangle's plane, inside it or not; nothing when the camera doesn't look at
    // that plane there. Without a camera, world units are pixels.
    static std::optional<Vector2> ScreenToLocal(const RectTransform& rect, Vector2 point, const Camera* camera);
    static bool Contains(const RectTransform& rect, Vector2 point, const Camera* camera);

    static inline int dragThreshold = 10;  // pixels

    // For the frame loop.
    static void Dispatch();
    static void Reset();

    BOOST_DESCRIBE_CLASS(Pointer, (), (Hits, Execute, ExecuteUp, ScreenToLocal, Contains, dragThreshold), (), ())
};

}  // namespace engine
