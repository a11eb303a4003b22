#include "map/framework/scenery/MapWorldComponents.h"

#include "engine/scene/SceneObject.h"
#include "map/framework/MapRenderQueues.h"
#include "map/framework/camera/CameraConfig.h"

#include <fmt/format.h>

namespace game {
namespace {

template <class T>
const T& EntryFor(const Component& owner, const std::vector<T>& entries, int index) {
    if (index >= 0 && index < std::ssize(entries)) return entries[index];
    throw std::out_of_range(
        fmt::format("the scenery \"{}\" has no level of detail {}", owner.sceneObject->name, index));
}

}  // namespace

void MapWorld3DComponent::OnReinitialize() {
    constexpr int lakeQueue = 1150;
    if (!_renderers) {
        const auto found = sceneObject->AllBelow<engine::MeshRenderer>(true);
        _renderers.emplace(found.begin(), found.end());
    }
    for (const Weak<engine::MeshRenderer>& renderer : *_renderers) {
        engine::Material* material = renderer ? renderer->SharedMaterial() : nullptr;
        if (!material) continue;
        const bool isLake = material->shader && material->shader->name.find("ZIV/Lake") != std::string::npos;
        material->renderQueue = isLake ? lakeQueue : MAP_ENTITY_RENDERQUEUE::Mountain;
    }
}

void MapWorld3DComponent::OnUpdateCameraDistance(float, int level, float) {
    if (std::exchange(_level, level) == level) return;
    SceneObject* shown = level < maxLod - minLod ? EntryFor(*this, lods, level + minLod).Get() : nullptr;
    for (const Weak<SceneObject>& model : lods) {
        if (model) model->SetActive(model.Get() == shown);
    }
}

void MapWorld2DComponent::OnCreated() {
    for (Transform* child : transform->Children()) _children.push_back({child, child->LocalScale()});
}

void MapWorld2DComponent::OnUpdateCameraDistance(float, int level, float factor) {
    if (std::exchange(_level, level) != level) ShowLevel(level);
    if (level > CameraRunTime::MAP_VIEW_LEVEL_0) return;
    const float size = engine::Lerp(EntryFor(*this, lodScales, level), EntryFor(*this, lodScales, level + 1), factor);
    for (const Child& child : _children) {
        if (child.transform) child.transform->SetLocalScale(child.scale * size);
    }
}

void MapWorld2DComponent::ShowLevel(int level) {
    sceneObject->SetActive(minLod <= level && level <= maxLod);
    for (const LODInfo& detail : detailCtrl) {
        for (const Weak<engine::SpriteRenderer>& renderer : detail.renderers) {
            if (renderer) renderer->SetEnabled(detail.minLevel <= level && level <= detail.maxLevel);
        }
    }
}

}  // namespace game
