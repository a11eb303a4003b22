#include "ui/util/UITools.h"

#include "engine/canvas/RectTransform.h"
#include "engine/core/Random.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/scene/World.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/scene/Live.h"

#include <fmt/format.h>

namespace game {

using engine::ParticleSystem;
using engine::RectTransform;

void UITools::SetGameActive(SceneObject* obj, bool setActive) {
    if (!IsMissing(obj)) obj->SetActive(setActive);
}

void UITools::PutUnder(SceneObject& parent, SceneObject& child) {
    child.layer = parent.layer;
    child.transform->SetParent(parent.transform, engine::Keep::LocalPose);
    CommonUtil::ResetTransform(child.transform);
}

SceneObject* UITools::AddChild(SceneObject* parent, engine::EngineObject* source, bool isNeedClone) {
    Weak child = dynamic_cast<SceneObject*>(source);
    if (!child) return nullptr;
    // Copied into its place, so that it comes to life among its ancestors.
    if (isNeedClone) child = engine::World::Copy(*child, parent ? parent->transform.Get() : nullptr);
    if (parent && child) PutUnder(*parent, *child);
    SetGameActive(child, true);
    return child;
}

void UITools::ClearAllChild(Transform& parent, std::string_view exception) {
    for (const Transform* child : parent.Children()) {
        if (child->sceneObject->name != exception) engine::World::Destroy(child->sceneObject);
    }
}

void UITools::SetAllChildInActive(Transform& parent, std::string_view exception) {
    const auto children = parent.Children();
    for (const auto& child : std::vector<Weak<Transform>>(children.begin(), children.end())) {
        if (child && child->sceneObject->name != exception) child->sceneObject->SetActive(false);
    }
}

std::vector<Transform*> UITools::GetAllChild(const Transform& t) {
    return {t.Children().begin(), t.Children().end()};
}

std::string UITools::GetHierarchy(SceneObject* obj) {
    if (IsMissing(obj)) return {};
    std::string path = obj->name;
    for (const Transform* above = obj->transform->Parent(); above; above = above->Parent()) {
        path.insert(0, above->sceneObject->name + '\\');
    }
    return path;
}

std::string UITools::SecondsToHMS(int64_t seconds) {
    const auto twoDigits = [](int64_t number) { return fmt::format("{:0{}}", number, number < 0 ? 3 : 2); };
    return twoDigits(seconds / 3600 % 24) + ':' + twoDigits(seconds / 60 % 60) + ':' + twoDigits(seconds % 60);
}

int UITools::RandomRange(int min, int max) {
    if (min == max) return min;
    if (max < std::numeric_limits<int>::max()) return engine::Random::Int(min, max + 1);
    return min > std::numeric_limits<int>::min() ? engine::Random::Int(min - 1, max) + 1
                                                 : engine::Random::Int(min, max);
}

Vector2 UITools::roundVec2(Vector2 v) {
    return {std::rint(v.x), std::rint(v.y)};
}

void UITools::ReSetRectTrans(RectTransform& rect) {
    rect.SetOffsetMin({});
    rect.SetOffsetMax({});
}

void UITools::ResetRectTransSize(RectTransform* rect, float width, float height) {
    if (IsMissing(rect)) return;
    rect->SetAnchorMin({0.5f, 0.5f});
    rect->SetAnchorMax({0.5f, 0.5f});
    rect->SetSizeDelta({width, height});
}

void UITools::ResetRectTransScale(RectTransform* rect, float scale) {
    if (!IsMissing(rect)) ResetRectTransSize(rect, rect->SizeDelta().x * scale, rect->SizeDelta().y * scale);
}

void UITools::SetRotationOverTime(ParticleSystem& ps, float degrees) {
    ps.rotationOverTime = degrees * engine::DegreesToRadians;
}

void UITools::SetEmissionEnabled(ParticleSystem& ps, bool b) {
    ps.emissionEnabled = b;
}

void UITools::SetEmissionRateOverTime(ParticleSystem& ps, float value) {
    ps.emissionRate = value;
}

void UITools::SetStartDelay(ParticleSystem& ps, float value) {
    ps.startDelay = value;
}

void UITools::SetShapeScale(ParticleSystem& ps, Vector3 v) {
    ps.shapeScale = v;
}

void UITools::SimulateWithParams(ParticleSystem& ps, float t, bool withChildren, bool restart, bool) {
    ps.Simulate(t, withChildren, restart);
}

}  // namespace game
