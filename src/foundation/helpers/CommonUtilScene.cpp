#include "engine/assets/Assets.h"
#include "engine/assets/Mesh.h"
#include "engine/core/Log.h"
#include "engine/scene/ScenePath.h"
#include "engine/scene/World.h"
#include "engine/widgets/WidgetEvents.h"
#include "foundation/components/UIFollowTarget.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/scene/Live.h"

namespace game {

using engine::Keep;

void CommonUtil::ResetTransform(Transform* t) {
    if (IsMissing(t)) return;
    t->SetLocalPosition({});
    t->SetLocalRotation({});
    t->SetLocalScale(Vector3::One());
}

void CommonUtil::SetParentToCurrentPosition(Transform* t, Transform* parent) {
    Live(parent).SetParent(Live(t).Parent(), Keep::WorldPose);
    parent->SetLocalPosition(t->LocalPosition());
    parent->SetLocalRotation(t->LocalRotation());
    parent->SetLocalScale(t->LocalScale());
    t->SetParent(parent, Keep::WorldPose);
}

Component* CommonUtil::FindInParent(Text typeName, SceneObject* go) {
    return Live(go).Above(typeName);
}

SceneObject* CommonUtil::GetChildByName(SceneObject* container, Text name, bool recursive) {
    const Transform* found = GetChildByName(Live(container).transform, name, recursive);
    return found ? found->sceneObject.Get() : nullptr;
}

Transform* CommonUtil::GetChildByName(Transform* container, Text name, bool recursive) {
    for (Transform* child : Live(container).Children()) {
        if (child->sceneObject->name == name) return child;
        if (Transform* below = recursive ? GetChildByName(child, name, true) : nullptr) return below;
    }
    return nullptr;
}

std::string CommonUtil::GetSceneObjectFullPath(SceneObject* go) {
    return engine::PathOf(Live(go));
}

void CommonUtil::SetSceneObjectLayer(SceneObject* go, int layer) {
    Live(go).layer = layer;
    for (Transform* child : go->transform->Children()) SetSceneObjectLayer(child->sceneObject, layer);
}

void CommonUtil::ClearChildren(Transform* container) {
    if (IsMissing(container)) return;

    // A child that leaves an inactive container comes to life, and its callbacks may change the rest.
    const std::vector<Weak<Transform>> children(container->Children().rbegin(), container->Children().rend());
    for (const Weak<Transform>& child : children) {
        if (!child || child->Parent() != container) continue;
        const Weak<SceneObject> object = child->sceneObject;
        child->SetParent(nullptr, Keep::WorldPose);
        engine::World::Destroy(object);
    }
}

UIFollowTarget* CommonUtil::AddFollowComponent(SceneObject& viewObject, Transform* anchor, SceneObject* parent,
                                               engine::Camera* camera3D) {
    if (!anchor) engine::Log::Info("Error! " + viewObject.name + (parent ? parent->name : ""));
    if (parent) {
        viewObject.layer = parent->layer;
        viewObject.transform->SetParent(parent->transform, engine::Keep::LocalPose);
        ResetTransform(viewObject.transform);
    }
    const Weak follower = viewObject.GetOrAdd<UIFollowTarget>();
    if (anchor) {
        follower->target = anchor;
        follower->SetEnabled(true);
    }
    if (UIFollowTarget::useRootCameras) UIFollowTarget::useRootCameras(*follower);
    if (camera3D) follower->gameCamera = camera3D;
    return follower;
}

bool CommonUtil::LogIsNull(engine::EngineObject* obj, Text /*name*/) {
    return IsMissing(obj);
}

engine::Mesh* CommonUtil::CreateXYPlaneMesh(float halfW, float halfH, std::optional<std::vector<Vector3>> verts,
                                            std::optional<std::vector<Vector2>> uvs,
                                            std::optional<std::vector<int>> triangles, bool needNormals) {
    const std::vector<Vector3> quad = {{halfW, -halfH, 0}, {halfW, halfH, 0}, {-halfW, halfH, 0}, {-halfW, -halfH, 0}};
    const auto mesh = MakeRef<engine::Mesh>();
    mesh->name = "ScriptedMesh";
    mesh->vertices = std::move(verts).value_or(quad);
    mesh->uvs = std::move(uvs).value_or(std::vector(DEFAULT_UVS.begin(), DEFAULT_UVS.end()));
    mesh->SetTriangles(std::move(triangles).value_or(std::vector(DEFAULT_TRIANGLES.begin(), DEFAULT_TRIANGLES.end())));
    mesh->RecalculateBounds();
    if (needNormals) mesh->RecalculateNormals();
    engine::Assets::Adopt(mesh);
    return mesh.Get();
}

Vector3 CommonUtil::GetTouchWorldPos() {
    using engine::WidgetEvents;
    if (!WidgetEvents::currentTouch) throw std::logic_error("no touch is being handled");
    return Live(WidgetEvents::currentCamera.Get()).ToWorld(engine::ToVector3(WidgetEvents::currentTouch->position, 0));
}

}  // namespace game
