#include "engine/scene/Lifecycle.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/DestroyedObjects.h"
#include "engine/scene/ForeignComponent.h"
#include "engine/scene/SceneLoop.h"
#include "engine/time/Clock.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <unordered_map>

namespace engine {
namespace {

struct State {
    std::unordered_map<const TypeInfo*, std::vector<const FieldInfo*>> callbacks;  // of the classes that have ended
    std::vector<Transform*> roots;
    std::multimap<double, Weak<EngineObject>> doomed;  // by due time
    std::vector<Ref<EngineObject>> destroyed;
    bool closed = false;  // nothing comes to life any more
};

// Never destroyed: static objects may point into the scene to the very end.
State& TheState() {
    static State& state = *new State;
    return state;
}

void CheckThread() {
    MainThread::Require("changes the scene");
}

// Those who listen may hold the component in turn, as a screen's view does with its buttons.
void DropHandlers(const Component& component) {
    const TypeInfo& type = TypeOf(static_cast<const Object&>(component));
    const auto [known, isNew] = TheState().callbacks.try_emplace(&type);
    if (isNew) {
        for (const FieldInfo& field : type.Fields()) {
            const ShapeKind kind = field.shape->kind;
            const bool calls = kind == ShapeKind::Event || (kind == ShapeKind::Callback && field.Writable());
            if (calls && !field.isStatic) known->second.push_back(&field);
        }
    }
    const std::vector<const FieldInfo*>& callbacks = known->second;
    void* const self = callbacks.empty() ? nullptr : type.AddressOf(component);
    for (const FieldInfo* field : callbacks) {
        void* const variable = type.Address(self, *field);
        if (field->shape->kind == ShapeKind::Event) {
            *static_cast<detail::HandlerList*>(variable) = {};  // which is all that an Event holds; a raise goes on
        } else {
            field->shape->write(variable, {});
        }
    }
}

}  // namespace

Ref<SceneObject> Lifecycle::MakeObject(std::string name, SceneObject* parent) {
    const auto object = Ref<SceneObject>::Adopt(new SceneObject);
    const auto transform = MakeRef<Transform>();
    object->name = std::move(name);
    object->_transform = transform.Get();
    object->transform.Set(transform.Get());
    object->_components.push_back(transform);
    Tie(*transform, object.Get());
    if (parent) Link(*transform, parent->_transform);
    return object;
}

Ref<Component> Lifecycle::MakeAnother(const Component& source) {
    if (source._makeAnother) {
        Ref<Component> made = source._makeAnother();
        made->_makeAnother = source._makeAnother;
        return made;
    }
    if (const auto* foreign = dynamic_cast<const ForeignComponent*>(&source)) {
        return ComponentTypes::Make(foreign->ClassName());
    }
    if (const TypeInfo* type = Types::Find(typeid(source))) return ComponentTypes::Make(*type);
    throw std::logic_error(fmt::format("{} is not listed, so it can't be copied", NameOf(typeid(source))));
}

void Lifecycle::CopyPose(const Transform& from, Transform& to) {
    to._position = from._position;
    to._rotation = from._rotation;
    to._scale = from._scale;
    to.MarkMoved();
}

void Lifecycle::Attach(SceneObject& object, Component& component) {
    CheckThread();
    if (object.Destroyed()) throw std::logic_error(fmt::format("\"{}\" is destroyed", object.name));
    if (component._owner || component.Destroyed()) {
        throw std::invalid_argument(fmt::format("the component for \"{}\" was on an object before", object.name));
    }

    if (auto* transform = dynamic_cast<Transform*>(&component)) {
        ReplaceTransform(object, *transform);
    } else {
        object._components.emplace_back(&component);
    }
    Tie(component, &object);
    component._nextListener = std::exchange(object._transform->_listeners, &component);
    Settle(std::array{&component});
}

void Lifecycle::StopListening(Component& component) {
    Component** link = &component._owner->_transform->_listeners;
    while (*link && *link != &component) link = &(*link)->_nextListener;
    if (*link) *link = component._nextListener;
}

void Lifecycle::Tie(Component& component, SceneObject* object) {
    if (!object && component._owner) StopListening(component);
    component._owner = object;
    component.sceneObject.Set(object);
    component.transform.Set(object ? object->_transform : nullptr);
}

void Lifecycle::ReplaceTransform(SceneObject& object, Transform& replacement) {
    Transform& plain = *object._transform;
    if (typeid(plain) != typeid(Transform) || typeid(replacement) == typeid(Transform) || object._ending) {
        throw std::invalid_argument(fmt::format("\"{}\" has a transform already", object.name));
    }

    plain.MarkMoved();  // the replacement starts stale, and so must all below it
    std::ranges::replace(Siblings(plain), &plain, &replacement);
    CopyPose(plain, replacement);
    replacement._parent = std::exchange(plain._parent, nullptr);
    replacement._children = std::exchange(plain._children, {});
    replacement._listeners = std::exchange(plain._listeners, nullptr);
    for (Transform* child : replacement._children) child->_parent = &replacement;

    Bury(plain);
    object._components.front() = &replacement;
    object._transform = &replacement;
    object.transform.Set(&replacement);
    for (const Ref<Component>& component : object._components) Tie(*component, &object);
    End(plain);
}

void Lifecycle::Enter(std::span<const Ref<SceneObject>> trees, Transform* parent) {
    CheckThread();
    Components touched;
    for (const Ref<SceneObject>& root : trees) {
        Link(*root->_transform, parent);
        std::vector<SceneObject*> tree;
        CollectTree(*root, tree);
        for (SceneObject* object : tree) object->_inWorld = true;
        UpdateActivity(*root, touched);
    }
    Settle(touched);
}

std::span<Transform* const> Lifecycle::Roots() {
    return TheState().roots;
}

std::vector<Transform*>& Lifecycle::Siblings(const Transform& transform) {
    return transform._parent ? transform._parent->_children : TheState().roots;
}

void Lifecycle::CheckParent(const Transform* parent, std::string_view childName) {
    CheckThread();
    if (!parent || (parent->_owner && parent->_owner->_inWorld)) return;
    throw std::invalid_argument(fmt::format("the parent for \"{}\" is destroyed or a template", childName));
}

void Lifecycle::Link(Transform& child, Transform* parent) {
    child._owner->AddRef();
    Unlink(child);
    child._parent = parent;
    Siblings(child).push_back(&child);
    child.MarkMoved();
}

void Lifecycle::Unlink(Transform& child) {
    if (!child._parent && !child._owner->_inWorld) return;

    // From the back, where an object that was just made stands.
    std::vector<Transform*>& siblings = Siblings(child);
    siblings.erase(std::find(siblings.rbegin(), siblings.rend(), &child).base() - 1);
    child._parent = nullptr;
    child._owner->Release();
}

void Lifecycle::FollowActivity(SceneObject& object) {
    CheckThread();
    Components touched;
    UpdateActivity(object, touched);
    Settle(touched);
}

// Sets all flags first, so that every callback sees the whole change.
void Lifecycle::UpdateActivity(SceneObject& object, Components& touched) {
    const Transform* parent = object._transform->_parent;
    const bool active =
        object._inWorld && object._activeSelf && !object._ending && (!parent || parent->_owner->_activeInHierarchy);
    if (std::exchange(object._activeInHierarchy, active) == active) return;

    for (const Ref<Component>& component : object._components) touched.push_back(component.Get());
    for (Transform* child : object._transform->_children) UpdateActivity(*child->_owner, touched);
}

void Lifecycle::Settle(std::span<Component* const> touched) {
    const auto isActive = [](const Component* component) {
        return component->_owner && component->_owner->_activeInHierarchy;
    };
    for (Component* component : touched) {
        if (!isActive(component)) component->StopRoutines();
    }
    for (Component* component : touched) {
        if (component->_life != Component::Life::Made || !isActive(component) || TheState().closed) continue;
        component->_life = Component::Life::Creating;
        Guarded([component] { component->OnCreated(); });
        if (component->_life == Component::Life::Creating) component->_life = Component::Life::Created;
    }
    for (Component* component : touched) FollowActivity(*component);
}

void Lifecycle::FollowActivity(Component& component) {
    const bool live = component._life == Component::Life::Created && component.ActiveAndEnabled();
    if (std::exchange(component._live, live) == live) return;

    SceneLoop::Follow(component);
    Guarded([&] { live ? component.OnEnabled() : component.OnDisabled(); });
}

void Lifecycle::EndScene() {
    std::vector<SceneObject*> leaving;
    for (const Transform* root : Roots()) {
        if (!root->_owner->_keptAcrossScenes) leaving.push_back(root->_owner);
    }
    for (SceneObject* object : leaving) {
        if (!object->_transform->_parent && !object->_keptAcrossScenes) End(*object);
    }
}

void Lifecycle::EndWorld() {
    // What is destroyed may make new objects, as singletons do when they are asked for. That must not go on for ever.
    constexpr int roundsWithCallbacks = 8;

    State& state = TheState();
    for (int round = 0; !state.roots.empty() || !state.destroyed.empty(); ++round) {
        state.closed = round >= roundsWithCallbacks;
        for (const Transform* root : state.roots) root->_owner->_keptAcrossScenes = false;
        EndScene();
        FreeDestroyed();
    }
    state = {};
}

void Lifecycle::DestroyLater(EngineObject& object, float afterSeconds) {
    CheckThread();
    TheState().doomed.emplace(Clock::Now() + std::max(0.0f, afterSeconds), &object);
}

void Lifecycle::DestroyDue() {
    auto& doomed = TheState().doomed;
    while (!doomed.empty() && Clock::Reached(Clock::Now(), doomed.begin()->first)) {
        if (EngineObject* object = doomed.extract(doomed.begin()).mapped()) DestroyNow(*object);
    }
}

void Lifecycle::DestroyNow(EngineObject& object) {
    CheckThread();
    if (object.Destroyed()) return;
    if (auto* sceneObject = dynamic_cast<SceneObject*>(&object)) return End(*sceneObject);

    auto* component = dynamic_cast<Component*>(&object);
    if (!component) {
        Assets::Unload(&object);
        return Bury(object);
    }

    // When the callbacks destroyed the whole object, they buried the component with it.
    if (!End(*component) || component->Destroyed()) return;
    SceneObject* owner = component->_owner;
    Bury(*component);
    if (owner) std::erase(owner->_components, component);
}

void Lifecycle::CollectTree(SceneObject& root, std::vector<SceneObject*>& tree) {
    tree.push_back(&root);
    for (Transform* child : root._transform->_children) CollectTree(*child->_owner, tree);
}

void Lifecycle::End(SceneObject& root) {
    if (std::exchange(root._ending, true)) return;
    FollowActivity(root);

    // Again until all are told: callbacks may rescue children, and may bring new ones.
    while (EndComponentsBelow(root)) {
    }
    if (root.Destroyed()) return;

    std::vector<SceneObject*> tree;
    CollectTree(root, tree);
    for (SceneObject* object : tree) Bury(*object);
    for (auto object = tree.rbegin(); object != tree.rend(); ++object) {
        Unlink(*(*object)->_transform);
        for (const Ref<Component>& component : (*object)->_components) Bury(*component);
        (*object)->_components.resize(1);
    }
}

bool Lifecycle::EndComponentsBelow(SceneObject& object) {
    object._ending = true;
    bool any = false;
    for (size_t i = 0; i < object._components.size(); ++i) any |= End(*object._components[i]);

    const std::vector<Transform*> children = object._transform->_children;
    for (const Transform* child : children) {
        if (child->_parent == object._transform) any |= EndComponentsBelow(*child->_owner);
    }
    return any;
}

// Returns false when it is ending already.
bool Lifecycle::End(Component& component) {
    const Component::Life before = std::exchange(component._life, Component::Life::Ending);
    if (before == Component::Life::Ending) return false;

    component.StopRoutines();
    FollowActivity(component);
    SceneLoop::Forget(component);
    if (before != Component::Life::Made) Guarded([&] { component.OnDestroyed(); });
    DropHandlers(component);
    return true;
}

void Lifecycle::Bury(Component& component) {
    Tie(component, nullptr);
    Bury(static_cast<EngineObject&>(component));
}

void Lifecycle::Bury(EngineObject& object) {
    object.MarkDestroyed();
    TheState().destroyed.emplace_back(&object);
}

void Lifecycle::FreeDestroyed() {
    // Taken out first, since listeners and destructors may destroy more.
    auto& destroyed = TheState().destroyed;
    while (!destroyed.empty()) {
        const auto gone = std::exchange(destroyed, {});
        Guarded([&gone] { objectsDestroyed.Raise(gone); });
    }
}

// Only a template still has children and components here. Somebody may hold on to some of them.
void Lifecycle::Dismantle(SceneObject& object) {
    if (!object._transform) return;
    while (!object._transform->_children.empty()) Unlink(*object._transform->_children.back());
    for (const Ref<Component>& component : object._components) Tie(*component, nullptr);
}

}  // namespace engine
