#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"
#include "foundation/scene/Live.h"

namespace game {

// Small operations on scene objects that take single floats, so that no vector has to cross from a script.
//
// A target that is null or destroyed is a std::invalid_argument, unless said otherwise. Main thread only.
class TransformHelper {
public:
    using Target = engine::EngineObject*;  // a transform, or a scene object for its transform
    using Text = std::string_view;

    static float GetLocalPositionX(Target target);
    static float GetLocalPositionY(Target target);
    static void SetLocalPositionX(Target target, float value);
    static void SetLocalPositionY(Target target, float value);
    static void AddLocalPositionX(Target target, float value);
    static void AddLocalPositionY(Target target, float value);
    static void SetLocalScale(Target target, float x, float y, float z);
    static void SetPosition(SceneObject* object, float x, float y, float z);

    // These do nothing for a missing target. Where it isn't said, the pose is the world's.
    static void SetPosition(Transform* transform, float x, float y, float z);
    static void SetPosition(Target target, float x, float y, float z, bool isLocal);
    static void SetPosition(Transform* transform, Transform* like, bool isLocal);
    static void SetLocalEulerAngles(Transform* transform, float x, float y, float z);
    static void SetEulerAngles(Transform* transform, float x, float y, float z);
    static void SetRotation(SceneObject* object, float x, float y, float z, bool isLocal);  // Euler angles
    static void SetRotation(Transform* transform, float x, float y, float z, float w);      // a quaternion
    static void SetRotation(Transform* transform, float x, float y, float z, float w, bool isLocal);
    static void SetPositionAndRotation(Transform* transform, float x, float y, float z, float rotationX,
                                       float rotationY, float rotationZ, float rotationW);

    // The target must have a rectangle. In the last two, a coordinate of -1 keeps what is there.
    static void SetAnchoredPosition(Target target, float x, float y);
    static void AddAnchoredPosition(Target target, float dx, float dy);
    static void SetPivot(Target target, float x, float y);
    static void SetSizeDelta(Target target, float x, float y);

    // Null when the child or component isn't there. An empty path is the transform itself, which may then be missing.
    static SceneObject* GetChild(SceneObject* object, Text path);
    static std::vector<Transform*> GetAllChild(SceneObject* object);
    static Component* FindComponent(Transform* transform, Text path, Text typeName);
    template <class T>
    static T* FindComponent(Transform* transform, Text path) {
        const SceneObject* found = ObjectAt(transform, path);
        return found ? found->Get<T>() : nullptr;
    }

    // An unknown type throws; a missing child gives null.
    static Component* GetOrAddComponent(SceneObject* object, Text typeName);
    static Component* GetOrAddComponent(SceneObject* object, Text path, Text typeName);
    template <class T>
    static T* GetOrCreateComponent(SceneObject* object) {
        return Live(object).GetOrAdd<T>();
    }
    static Component* GetOrCreateComponent(const engine::TypeArgument& type, SceneObject* object) {
        return GetOrAddComponent(object, type.name);
    }
    static Component* GetOrCreateComponent(SceneObject* object, Text typeName) {
        return GetOrAddComponent(object, typeName);
    }

    // SetLayer goes down, but leaves out every subtree whose root is on the layer already. By name, the object itself
    // is never left out, and an unknown name gives the layer -1.
    static void SetLayerSelf(SceneObject* object, int layer);
    static void SetLayer(SceneObject* object, int layer);
    static void SetLayerByName(SceneObject* object, Text name);

    // Among the listed types, or null. The engine's may have "engine." in front.
    static const engine::TypeInfo* GetType(Text typeName);
    static const engine::TypeInfo* GetEngineType(Text typeName);

    static bool IsNull(engine::EngineObject* object) { return IsMissing(object); }

private:
    static SceneObject* ObjectAt(Transform* transform, Text path);

    // clang-format off
    BOOST_DESCRIBE_CLASS(TransformHelper, (),
        (GetLocalPositionX, GetLocalPositionY, SetLocalPositionX, SetLocalPositionY, AddLocalPositionX,
         AddLocalPositionY, SetLocalScale, SetLocalEulerAngles, SetEulerAngles, SetPositionAndRotation,
         SetAnchoredPosition, AddAnchoredPosition, SetPivot, SetSizeDelta, GetChild, GetAllChild, SetLayerSelf,
         SetLayer, SetLayerByName, IsNull, GetType, GetEngineType,
         (void(SceneObject*, float, float, float)) SetPosition,
         (void(Transform*, float, float, float)) SetPosition,
         (void(Target, float, float, float, bool)) SetPosition,
         (void(Transform*, Transform*, bool)) SetPosition,
         (void(SceneObject*, float, float, float, bool)) SetRotation,
         (void(Transform*, float, float, float, float)) SetRotation,
         (void(Transform*, float, float, float, float, bool)) SetRotation,
         (Component*(Transform*, Text, Text)) FindComponent,
         (Component*(const engine::TypeArgument&, SceneObject*)) GetOrCreateComponent,
         (Component*(SceneObject*, Text)) GetOrCreateComponent,
         (Component*(SceneObject*, Text)) GetOrAddComponent,
         (Component*(SceneObject*, Text, Text)) GetOrAddComponent), (), ())
    // clang-format on
};

}  // namespace game
