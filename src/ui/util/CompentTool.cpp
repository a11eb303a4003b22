#include "ui/util/CompentTool.h"

#include "engine/assets/Assets.h"
#include "engine/canvas/SkeletonGraphic.h"
#include "engine/scene/World.h"

namespace game {

std::vector<Transform*> CompentTool::FindChilrens(const Transform& parent, std::string_view name) {
    std::vector<Transform*> found;
    std::ranges::copy_if(parent.Children(), std::back_inserter(found),
                         [name](const Transform* child) { return child->sceneObject->name == name; });
    return found;
}

Component* CompentTool::GetCompent(const engine::TypeArgument& type, SceneObject& object) {
    Component* found = object.Get(type.name);
    return found ? found : object.Add(type.name);
}

Component* CompentTool::FindCompentBySilingParent(const engine::TypeArgument& type, const Transform& transform, int) {
    return FindUpward(transform, [&](const SceneObject& object) { return object.Get(type.name); });
}

Component* CompentTool::FindUpward(const Transform& from, const std::function<Component*(const SceneObject&)>& find) {
    if (Component* own = find(*from.sceneObject); own || !from.Parent()) return own;
    for (const Transform* sibling : from.Parent()->Children().first(from.SiblingIndex())) {
        if (Component* found = find(*sibling->sceneObject)) return found;
    }
    return FindUpward(*from.Parent(), find);
}

SceneObject* SkeletonUtils::CreateSkeleton(engine::Texture& texture, engine::TextAsset*,
                                           const engine::TextAsset& skeletonDataFile, engine::Material* graphicMat,
                                           engine::Material*) {
    const auto data = engine::SkeletonData::Parse(skeletonDataFile.Text());
    SceneObject* object = engine::World::Create(texture.name);
    auto* graphic = object->Add<engine::SkeletonGraphic>();
    graphic->texture = &texture;
    graphic->material = graphicMat;
    graphic->Skeleton().data = data;
    graphic->Skeleton().Initialise(/*overwrite=*/true);
    return object;
}

engine::Material* SkeletonUtils::CreateMat(engine::Shader& shader) {
    auto* material = engine::Assets::Make<engine::Material>(&shader);
    if (material->Has(engine::Shader::PropertyId("_StraightAlphaInput"))) {
        material->SetFloat("_StraightAlphaInput", 1);
    } else {
        material->SetKeyword("_ALPHAPREMULTIPLY_ON", false);
    }
    return material;
}

}  // namespace game
