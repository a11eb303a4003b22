#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace engine {
class RectTransform;
}

namespace game {

class ZGameEventComponent;

// The base of the puzzle's components: it connects them to the typed event bus.
class ZBehaviourBase : public Component {
public:
    // The object's event component, added on first use. What listens through it ends with the object.
    ZGameEventComponent& GetEventComp();

    // Adds a component to the same object.
    template <class T>
    T* Create() {
        return sceneObject->Add<T>();
    }

private:
    Weak<ZGameEventComponent> _eventComp;

    BOOST_DESCRIBE_CLASS(ZBehaviourBase, (Component), (), (), ())
};

// Adds small services for clips, console lines and buttons.
class ZComponentBase : public ZBehaviourBase {
public:
    // Null for an object without a rectangle.
    engine::RectTransform* rectTransfrom() const;

    // Plays a clip of the object's ClipPlayer alone, calls back when it is over, and returns its length. Without such a
    // clip it calls back at once and returns 0.
    float PlayAnimation(std::string_view clipName, std::function<void()> callback = {});
    void StopAllAnimation();

protected:
    static void ZLog(std::string_view message);
    static void ZError(std::string_view message);

    // Sends a DebugSetValue.
    void DEBUG_INFO(std::string key, std::string value);

    // Makes each button from `root` down call the method that is named like its object: a public, described one without
    // parameters of this component's listed class. Inactive objects are skipped with all below them.
    void BindBtns(const Transform& root);

private:
    BOOST_DESCRIBE_CLASS(ZComponentBase, (ZBehaviourBase), (PlayAnimation, StopAllAnimation), (), ())
};

}  // namespace game
