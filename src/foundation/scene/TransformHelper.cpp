#include "foundation/scene/TransformHelper.h"

#include "engine/canvas/RectTransform.h"
#include "engine/scene/Layers.h"

#include <boost/core/demangle.hpp>

namespace game {
namespace {

using engine::RectTransform;

Transform& TransformOf(engine::EngineObject* target) {
    if (auto* transform = dynamic_cast<Transform*>(&Live(target))) return *transform;
    if (auto* object = dynamic_cast<SceneObject*>(target)) return *object->transform;
    throw std::invalid_argument("a " + engine::NameOf(typeid(*target)) + " is no transform or scene object");
}

RectTransform& RectOf(engine::EngineObject* target) {
    Transform& transform = TransformOf(target);
    if (auto* rect = dynamic_cast<RectTransform*>(&transform)) return *rect;
    throw std::invalid_argument(transform.sceneObject->name + " has no rectangle");
}

void SetLocalAxis(Transform& transform, float Vector3::*axis, float value) {
    Vector3 position = transform.LocalPosition();
    position.*axis = value;
    transform.SetLocalPosition(position);
}

void Place(Transform& transform, Vector3 position, bool isLocal) {
    isLocal ? transform.SetLocalPosition(position) : transform.SetPosition(position);
}

void Turn(engine::EngineObject* target, Quaternion rotation, bool isLocal) {
    if (IsMissing(target)) return;
    Transform& transform = TransformOf(target);
    isLocal ? transform.SetLocalRotation(rotation) : transform.SetRotation(rotation);
}

Vector2 KeepingMinusOne(float x, float y, Vector2 current) {
    return {x == -1 ? current.x : x, y == -1 ? current.y : y};
}

void SetLayerFrom(SceneObject& object, int layer) {
    object.layer = layer;
    for (Transform* child : object.transform->Children()) TransformHelper::SetLayer(child->sceneObject, layer);
}

}  // namespace

float TransformHelper::GetLocalPositionX(Target target) {
    return TransformOf(target).LocalPosition().x;
}

float TransformHelper::GetLocalPositionY(Target target) {
    return TransformOf(target).LocalPosition().y;
}

void TransformHelper::SetLocalPositionX(Target target, float value) {
    SetLocalAxis(TransformOf(target), &Vector3::x, value);
}

void TransformHelper::SetLocalPositionY(Target target, float value) {
    SetLocalAxis(TransformOf(target), &Vector3::y, value);
}

void TransformHelper::AddLocalPositionX(Target target, float value) {
    SetLocalPositionX(target, GetLocalPositionX(target) + value);
}

void TransformHelper::AddLocalPositionY(Target target, float value) {
    SetLocalPositionY(target, GetLocalPositionY(target) + value);
}

void TransformHelper::SetLocalScale(Target target, float x, float y, float z) {
    TransformOf(target).SetLocalScale({x, y, z});
}

void TransformHelper::SetPosition(SceneObject* object, float x, float y, float z) {
    TransformOf(object).SetPosition({x, y, z});
}

void TransformHelper::SetPosition(Transform* transform, float x, float y, float z) {
    SetPosition(transform, x, y, z, false);
}

void TransformHelper::SetPosition(Target target, float x, float y, float z, bool isLocal) {
    if (!IsMissing(target)) Place(TransformOf(target), {x, y, z}, isLocal);
}

void TransformHelper::SetPosition(Transform* transform, Transform* like, bool isLocal) {
    if (!IsMissing(transform)) Place(*transform, isLocal ? Live(like).LocalPosition() : Live(like).Position(), isLocal);
}

void TransformHelper::SetLocalEulerAngles(Transform* transform, float x, float y, float z) {
    Turn(transform, Quaternion::Euler({x, y, z}), true);
}

void TransformHelper::SetEulerAngles(Transform* transform, float x, float y, float z) {
    Turn(transform, Quaternion::Euler({x, y, z}), false);
}

void TransformHelper::SetRotation(SceneObject* object, float x, float y, float z, bool isLocal) {
    Turn(object, Quaternion::Euler({x, y, z}), isLocal);
}

void TransformHelper::SetRotation(Transform* transform, float x, float y, float z, float w) {
    Turn(transform, {x, y, z, w}, false);
}

void TransformHelper::SetRotation(Transform* transform, float x, float y, float z, float w, bool isLocal) {
    Turn(transform, {x, y, z, w}, isLocal);
}

void TransformHelper::SetPositionAndRotation(Transform* transform, float x, float y, float z, float rotationX,
                                             float rotationY, float rotationZ, float rotationW) {
    SetPosition(transform, x, y, z);
    SetRotation(transform, rotationX, rotationY, rotationZ, rotationW);
}

void TransformHelper::SetAnchoredPosition(Target target, float x, float y) {
    RectOf(target).SetAnchoredPosition({x, y});
}

void TransformHelper::AddAnchoredPosition(Target target, float dx, float dy) {
    RectTransform& rect = RectOf(target);
    rect.SetAnchoredPosition(rect.AnchoredPosition() + Vector2{dx, dy});
}

void TransformHelper::SetPivot(Target target, float x, float y) {
    RectTransform& rect = RectOf(target);
    rect.SetPivot(KeepingMinusOne(x, y, rect.Pivot()));
}

void TransformHelper::SetSizeDelta(Target target, float x, float y) {
    RectTransform& rect = RectOf(target);
    rect.SetSizeDelta(KeepingMinusOne(x, y, rect.SizeDelta()));
}

SceneObject* TransformHelper::GetChild(SceneObject* object, Text path) {
    return ObjectAt(&TransformOf(object), path);
}

std::vector<Transform*> TransformHelper::GetAllChild(SceneObject* object) {
    const auto children = TransformOf(object).Children();
    return {children.begin(), children.end()};
}

Component* TransformHelper::FindComponent(Transform* transform, Text path, Text typeName) {
    const SceneObject* found = ObjectAt(transform, path);
    return found ? found->Get(typeName) : nullptr;
}

Component* TransformHelper::GetOrAddComponent(SceneObject* object, Text typeName) {
    const engine::TypeInfo* native = GetType(typeName);
    const Text name = native ? native->Name() : typeName;  // else it may be a script's class
    Component* found = Live(object).Get(name);
    return found ? found : object->Add(name);
}

Component* TransformHelper::GetOrAddComponent(SceneObject* object, Text path, Text typeName) {
    SceneObject* child = GetChild(object, path);
    return child ? GetOrAddComponent(child, typeName) : nullptr;
}

void TransformHelper::SetLayerSelf(SceneObject* object, int layer) {
    Live(object).layer = layer;
}

void TransformHelper::SetLayer(SceneObject* object, int layer) {
    if (Live(object).layer != layer) SetLayerFrom(*object, layer);
}

void TransformHelper::SetLayerByName(SceneObject* object, Text name) {
    SetLayerFrom(Live(object), engine::Layers::Find(name));
}

// No two listed types share a name, so none of the engine's can hide one of the game's.
const engine::TypeInfo* TransformHelper::GetType(Text typeName) {
    const engine::TypeInfo* type = engine::Types::Find(typeName);
    return type ? type : GetEngineType(typeName);
}

const engine::TypeInfo* TransformHelper::GetEngineType(Text typeName) {
    constexpr Text prefix = "engine.";
    if (typeName.starts_with(prefix)) typeName.remove_prefix(prefix.size());
    const engine::TypeInfo* type = engine::Types::Find(typeName);
    return type && boost::core::demangle(type->Own().id->name()).starts_with("engine::") ? type : nullptr;
}

SceneObject* TransformHelper::ObjectAt(Transform* transform, Text path) {
    if (path.empty() && IsMissing(transform)) return nullptr;
    const Transform* found = Live(transform).Find(path);
    return found ? found->sceneObject.Get() : nullptr;
}

}  // namespace game
