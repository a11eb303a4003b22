#pragma once

#include "engine/core/types/TypeArgument.h"
#include "engine/scene/Transform.h"

namespace engine {

class TypeInfo;

template <class T>
bool IsOf(const Component& component) {
    if constexpr (std::is_base_of_v<T, Component>) {
        return true;
    } else {
        return dynamic_cast<const T*>(&component) != nullptr;
    }
}

// A named node of the scene, with a transform and any other components. World makes, finds and destroys them.
//
// Searches take a component's class, a base class or an interface; those by name also the classes of scripts.
class SceneObject final : public EngineObject {
public:
    SceneObject(const SceneObject&) = delete;
    ~SceneObject() override;

    // The object's own flag; it is active in the hierarchy when that of every ancestor is set too.
    void SetActive(bool active);
    bool ActiveSelf() const { return _activeSelf; }
    bool ActiveInHierarchy() const { return _activeInHierarchy; }

    // A template and its parts aren't in the world: they are never active, and only there to be copied.
    bool IsTemplate() const { return !_inWorld; }

    // On an active object OnCreated and OnEnabled run inside the call. Throws for a type that is unknown or no
    // component, and on a destroyed object.
    template <std::derived_from<Component> T>
    T* Add();
    Component* Add(const TypeInfo& type);
    Component* Add(const TypeArgument& type);
    Component* Attach(Ref<Component> made);  // one that is on no object yet

    // The transform first, then in the order of adding. Valid until one is added or destroyed.
    std::span<const Ref<Component>> Components() const { return _components; }

    template <class T>
    T* Get() const {
        return dynamic_cast<T*>(First(Reach::Own, IsOf<T>));
    }
    template <class T>
    std::vector<T*> All() const {
        return CastAll<T>(Every(Reach::Own, IsOf<T>));
    }
    template <std::derived_from<Component> T>
    T* GetOrAdd() {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }

    // Itself first, then depth first in the order of the children. In a template the own flags decide what is active.
    template <class T>
    T* FirstBelow(bool inactiveToo = false) const {
        return dynamic_cast<T*>(First(Below(inactiveToo), IsOf<T>));
    }
    template <class T>
    std::vector<T*> AllBelow(bool inactiveToo = false) const {
        return CastAll<T>(Every(Below(inactiveToo), IsOf<T>));
    }

    // Itself first, then the nearest; active or not.
    template <class T>
    T* Above() const {
        return dynamic_cast<T*>(First(Reach::Above, IsOf<T>));
    }
    template <class T>
    std::vector<T*> AllAbove() const {
        return CastAll<T>(Every(Reach::Above, IsOf<T>));
    }

    Component* Get(const TypeArgument& type) const;
    std::vector<Component*> All(const TypeArgument& type) const;
    Component* FirstBelow(const TypeArgument& type, bool inactiveToo = false) const;
    std::vector<Component*> AllBelow(const TypeArgument& type, bool inactiveToo = false) const;
    Component* Above(const TypeArgument& type) const;

    // Calls the method, guarded, on each component that has it with no or one parameter. Returns whether any had.
    bool Send(std::string_view method, const Value& argument = {});
    void SendUp(std::string_view method, const Value& argument = {});  // on itself, then on every ancestor

    SceneTie<Transform> transform;  // null once destroyed
    int layer = 0;                  // neither this nor the tag touches the children
    std::string tag;

private:
    friend class Lifecycle;

    enum class Reach { Own, ActiveBelow, Below, Above };
    using Test = std::function<bool(const Component&)>;

    SceneObject() = default;

    static Reach Below(bool inactiveToo) { return inactiveToo ? Reach::Below : Reach::ActiveBelow; }
    Component* First(Reach reach, const Test& test) const;
    std::vector<Component*> Every(Reach reach, const Test& test) const;

    template <class T>
    static std::vector<T*> CastAll(const std::vector<Component*>& components) {
        std::vector<T*> cast;
        for (Component* component : components) cast.push_back(dynamic_cast<T*>(component));
        return cast;
    }

    std::vector<Ref<Component>> _components;
    Transform* _transform = nullptr;  // stays when the object is destroyed
    bool _activeSelf = true;
    bool _activeInHierarchy = false;
    bool _inWorld = false;
    bool _ending = false;
    bool _keptAcrossScenes = false;

    BOOST_DESCRIBE_CLASS(SceneObject, (EngineObject),
                         (transform, layer, tag, SetActive, ActiveSelf, ActiveInHierarchy,
                          (Component * (const TypeArgument&)) Add, Attach,
                          (Component * (const TypeArgument&) const) Get,
                          (std::vector<Component*>(const TypeArgument&) const)All,
                          (Component * (const TypeArgument&, bool) const) FirstBelow,
                          (std::vector<Component*>(const TypeArgument&, bool) const)AllBelow,
                          (Component * (const TypeArgument&) const) Above, Send, SendUp),
                         (), ())
};

template <std::derived_from<Component> T>
T* SceneObject::Add() {
    const auto make = []() -> Ref<Component> { return MakeRef<T>(); };
    const Ref<Component> made = make();
    made->_makeAnother = make;
    return static_cast<T*>(Attach(made));
}

}  // namespace engine
