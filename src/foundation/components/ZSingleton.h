#pragma once

#include "foundation/components/ZBehaviourBase.h"

#include <typeinfo>
#include <vector>

namespace game {

// The objects that end with a puzzle game: the hosts of its singletons, and of its logic components.
class ZSingletonManager {
public:
    static void Add(SceneObject* host);

    // As World::Destroy does: they are there until the end of the frame.
    static void Destroy();

    static inline std::vector<Weak<SceneObject>> Singletons;
};

namespace ZSingleton {

// Knows which component of one class is the instance.
class Slot {
public:
    // A component under construction can't tell whether it is a part of a template, so it only applies.
    void Apply(Component& newcomer);

    // The newest applicant that has entered the world. Null when that one is destroyed.
    Component* Current(const std::type_info& type);

    Component& CurrentOrNew(const std::type_info& type, void (*addTo)(SceneObject&));

private:
    Weak<Component> _instance;
    std::vector<Weak<Component>> _applicants;
};

// The base of a puzzle component of which there is one: `class Foo : public ZSingleton::Singleton<Foo>`. The newest
// Foo in the world is the instance, however it came there; one that replaces a live one is logged. Main thread only.
template <class T>
class Singleton : public ZComponentBase {
public:
    Singleton() { _slot.Apply(*this); }

    // When there is none it is made on an object of its own, which ZSingletonManager records.
    static T& Instance() {
        return static_cast<T&>(_slot.CurrentOrNew(typeid(T), [](SceneObject& host) { host.Add<T>(); }));
    }

    // For code that runs while the scene is taken down, and must not make one.
    static bool HasInstance() { return _slot.Current(typeid(T)) != nullptr; }

protected:
    // Logs a duplicate now rather than at the next use.
    void OnCreated() override { HasInstance(); }

private:
    static inline Slot _slot;

    BOOST_DESCRIBE_CLASS(Singleton, (ZComponentBase), (Instance), (), ())
};

}  // namespace ZSingleton
}  // namespace game
