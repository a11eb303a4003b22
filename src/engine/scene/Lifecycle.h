#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// The scene's inner workings: who owns whom, and the callbacks that follow from making, moving, switching and ending.
//
// An object's place, among its parent's children or the world's roots, holds one count on it. What is destroyed is kept
// until the frame ends, so plain pointers stay good across callbacks; but any callback may change anything, so every
// step here looks at the state again before it acts. A change from another thread throws.
class Lifecycle {
public:
    // Trees are built outside the world, where nothing is called. Without a parent, the Ref is the only owner.
    static Ref<SceneObject> MakeObject(std::string name, SceneObject* parent = nullptr);
    static Ref<Component> MakeAnother(const Component& source);
    static void CopyPose(const Transform& from, Transform& to);  // to the bit
    static void Attach(SceneObject& object, Component& component);

    // Brings trees into the world, and to life together.
    static void Enter(std::span<const Ref<SceneObject>> trees, Transform* parent);

    static std::span<Transform* const> Roots();
    static std::vector<Transform*>& Siblings(const Transform& transform);
    static void CheckParent(const Transform* parent, std::string_view childName);
    static void Link(Transform& child, Transform* parent);

    static void FollowActivity(SceneObject& object);
    static void FollowActivity(Component& component);

    static void StopListening(Component& component);  // to the moves of its object

    static void KeepAcrossScenes(SceneObject& root) { root._keptAcrossScenes = true; }
    static void EndScene();  // destroys the roots that aren't kept
    static void EndWorld();

    static void DestroyLater(EngineObject& object, float afterSeconds);
    static void DestroyDue();
    static void DestroyNow(EngineObject& object);
    static void FreeDestroyed();
    static void Dismantle(SceneObject& object);  // when its memory goes

private:
    using Components = std::vector<Component*>;

    static void Tie(Component& component, SceneObject* object);
    static void ReplaceTransform(SceneObject& object, Transform& replacement);
    static void Unlink(Transform& child);
    static void UpdateActivity(SceneObject& object, Components& touched);
    static void Settle(std::span<Component* const> touched);
    static void CollectTree(SceneObject& root, std::vector<SceneObject*>& tree);
    static void End(SceneObject& root);
    static bool EndComponentsBelow(SceneObject& object);
    static bool End(Component& component);
    static void Bury(Component& component);
    static void Bury(EngineObject& object);
};

}  // namespace engine
