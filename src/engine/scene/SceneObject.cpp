/*
 * Adds components to an object, searches for them and sends them messages. Every search comes down
 * to First, which walks the object's own components and then, depending on the reach, its parents
 * or children; Every borrows that walk to collect all matches. Changes to the object's state are
 * handed on to Lifecycle, which runs the callbacks that follow.
 */
#include "engine/scene/SceneObject.h"

#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Lifecycle.h"

namespace engine {

SceneObject::~SceneObject() {
    Lifecycle::Dismantle(*this);
}

void SceneObject::SetActive(bool active) {
    _activeSelf = active;
    Lifecycle::FollowActivity(*this);
}

Component* SceneObject::Add(const TypeInfo& type) {
    return Attach(ComponentTypes::Make(type));
}

Component* SceneObject::Add(const TypeArgument& type) {
    return Attach(ComponentTypes::Make(type.name));
}

Component* SceneObject::Attach(Ref<Component> made) {
    if (!made) throw std::invalid_argument("there is no component to add to \"" + name + "\"");
    Lifecycle::Attach(*this, *made);
    return made.Get();
}

Component* SceneObject::Get(const TypeArgument& type) const {
    return First(Reach::Own, ComponentTypes::TestFor(type.name));
}

std::vector<Component*> SceneObject::All(const TypeArgument& type) const {
    return Every(Reach::Own, ComponentTypes::TestFor(type.name));
}

Component* SceneObject::FirstBelow(const TypeArgument& type, bool inactiveToo) const {
    return First(Below(inactiveToo), ComponentTypes::TestFor(type.name));
}

std::vector<Component*> SceneObject::AllBelow(const TypeArgument& type, bool inactiveToo) const {
    return Every(Below(inactiveToo), ComponentTypes::TestFor(type.name));
}

Component* SceneObject::Above(const TypeArgument& type) const {
    return First(Reach::Above, ComponentTypes::TestFor(type.name));
}

Component* SceneObject::First(Reach reach, const Test& test) const {
    // An inactive object hides its whole branch. In a template _activeInHierarchy is never set, so
    // the own flags count: with A off and its child B on, a search from A finds nothing, but one
    // from B finds B's components.
    if (reach == Reach::ActiveBelow && !(_inWorld ? _activeInHierarchy : _activeSelf)) return nullptr;
    for (const Ref<Component>& component : _components) {
        if (test(*component)) return component.Get();
    }

    if (reach == Reach::Own) return nullptr;
    if (reach == Reach::Above) return _transform->Parent() ? _transform->Parent()->_owner->First(reach, test) : nullptr;
    for (const Transform* child : _transform->Children()) {
        // A child's whole branch is searched before the next child, so a deep match under the
        // first child beats a shallow one under the second.
        if (Component* found = child->_owner->First(reach, test)) return found;
    }
    return nullptr;
}

std::vector<Component*> SceneObject::Every(Reach reach, const Test& test) const {
    std::vector<Component*> found;
    // This test always answers false, so First never stops early and passes every component within
    // reach, in its usual order.
    First(reach, [&](const Component& component) {
        if (test(component)) found.push_back(const_cast<Component*>(&component));
        return false;
    });
    return found;
}

bool SceneObject::Send(std::string_view method, const Value& argument) {
    return ComponentTypes::Send(*this, method, [&](const Shape&) { return argument; });
}

void SceneObject::SendUp(std::string_view method, const Value& argument) {
    // Fixed beforehand: a receiver may move or destroy what it is on.
    for (Transform* above : AllAbove<Transform>()) {
        // A call on an object further down may have cleared _owner; such an ancestor is skipped.
        if (above->_owner) above->_owner->Send(method, argument);
    }
}

}  // namespace engine
