#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

// A list or page view, as far as it is scrolled by touches on other objects.
class DragReceiver : public virtual Object {
public:
    virtual void OnPress(SceneObject* go, bool pressed) = 0;
    virtual void OnDragStart(SceneObject* go) = 0;
    virtual void OnDrag(SceneObject* go, Vector2 delta) = 0;
    virtual void OnDragEnd(SceneObject* go) = 0;

protected:
    void ListenTo(SceneObject& area);  // in the place of the area before

    // A touch on the receiver's own object also calls its methods by name, without a sender. Those calls don't count.
    static bool IsCalledByName(const Component& receiver, const SceneObject* go);

private:
    std::array<Subscription, 4> _touches;

    BOOST_DESCRIBE_CLASS(DragReceiver, (), (OnPress, OnDragStart, OnDrag, OnDragEnd), (), ())
};

// Passes the touches on its object to a receiver: the one that is set, else the nearest above, which it looks for again
// when it is enabled and after each release.
class DragForwarder : public Component {
public:
    void OnPress(bool pressed);
    void OnDragStart();
    void OnDrag(Vector2 delta);
    void OnDragEnd();

protected:
    virtual DragReceiver* Receiver() const = 0;
    virtual void SetReceiver(DragReceiver* receiver) = 0;
    virtual DragReceiver* Nearest() const = 0;

    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void FindReceiver();
    Ref<DragReceiver> Listening() const { return ActiveAndEnabled() ? Receiver() : nullptr; }

    Weak<DragReceiver> _ofGesture;
    bool _foundByItself = false;
    bool _hasStarted = false;
    bool _pressed = false;

    BOOST_DESCRIBE_CLASS(DragForwarder, (Component), (OnPress, OnDragStart, OnDrag, OnDragEnd), (), ())
};

}  // namespace game
