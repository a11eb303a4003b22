#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(SceneLoadMode, Single, Additive)

struct Scene {
    std::string name;
};
BOOST_DESCRIBE_STRUCT(Scene, (), (name))

// Makes, finds and destroys the scene's objects, and owns them: everyone else holds them by Weak.
class World {
public:
    // Active, without parent, in the identity pose, on layer 0.
    static SceneObject* Create(std::string name = "Object");

    // A deep copy of a template or an object, named source + "(Clone)", with the source's local pose under the parent.
    // Described fields are copied, callbacks and events aren't; references into the copied tree point into the copy.
    static SceneObject* Copy(const SceneObject& source, Transform* parent = nullptr);

    // Of an object with all below it, a component or an asset; a transform only goes with its object. Until the end of
    // the frame it is alive for everyone, and counted among the children. Delays are scaled, and the earliest wins.
    static void Destroy(EngineObject* object, float afterSeconds = 0);
    static void DestroyNow(EngineObject* object);

    // Active objects only. "A" is the first of that name in hierarchy order, "A/B" one whose chain of parents ends so,
    // "/A" a root.
    static SceneObject* Find(std::string_view nameOrPath);

    // The oldest on an active object.
    template <class T>
    static T* FindFirst() {
        return dynamic_cast<T*>(FindOldest(IsOf<T>));
    }

    // In hierarchy order. Valid until they change.
    static std::span<Transform* const> Roots();

    // Counts only while the object is a root.
    static void KeepAcrossScenes(SceneObject& object);

    // Loads a ".scene" file of the asset store, inside the call; Single first destroys the roots that aren't kept.
    // For a missing or damaged file it throws and changes nothing.
    static void Load(std::string_view scene, SceneLoadMode mode = SceneLoadMode::Single);
    static inline Event<Scene, SceneLoadMode> sceneLoaded;

    // Send to the first active object of that name, with the text turned into the parameter's kind: text, int32, float
    // or bool. A missing receiver is a warning. Any thread; from others it arrives early in the next frame.
    static void Call(std::string_view object, std::string_view method, std::string_view text = {});

private:
    static Component* FindOldest(bool (*test)(const Component&));

    BOOST_DESCRIBE_CLASS(World, (),
                         (Create, Copy, Destroy, DestroyNow, Find, Roots, KeepAcrossScenes, Load, sceneLoaded, Call),
                         (), ())
};

}  // namespace engine
