#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class ScrollView;

// After each drag, springs the scroll view above so that one of its object's children lies in the middle: the one that
// the momentum would have brought nearest.
class CenterOnChild : public Component {
public:
    void Recenter();
    void CenterOn(Transform* child, bool notify = true);  // null: on nothing, and it stays where it is
    SceneObject* Centered() const { return _centered; }

    float springStrength = 8;
    Event<SceneObject*> onCenter;  // when it sets out
    Event<> onFinished;            // when it has arrived

protected:
    void OnStarted() override;

private:
    Vector3 WayToMiddle(const ScrollView& view, const Transform& child) const;

    Weak<SceneObject> _centered;

    BOOST_DESCRIBE_CLASS(CenterOnChild, (Component),
                         (Recenter, CenterOn, Centered, springStrength, onCenter, onFinished), (), ())
};

}  // namespace engine
