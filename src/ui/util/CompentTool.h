#pragma once

#include "engine/assets/Material.h"
#include "engine/core/types/TypeArgument.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

// Finds children and components.
class CompentTool {
public:
    static std::vector<Transform*> FindChilrens(const Transform& parent, std::string_view name);  // the direct ones

    // The object's own, added if need be.
    template <class T>
    static T* GetCompent(SceneObject& object) {
        return object.GetOrAdd<T>();
    }
    static Component* GetCompent(const engine::TypeArgument& type, SceneObject& object);

    // Its own, else the first on an earlier sibling, else the same from its parent on.
    template <class T>
    static T* FindCompentBySilingParent(const Transform& transform, int /*index*/ = 0) {
        return static_cast<T*>(FindUpward(transform, [](const SceneObject& object) { return object.Get<T>(); }));
    }
    static Component* FindCompentBySilingParent(const engine::TypeArgument& type, const Transform& transform,
                                                int /*index*/ = 0);

private:
    static Component* FindUpward(const Transform& from, const std::function<Component*(const SceneObject&)>& find);

    BOOST_DESCRIBE_CLASS(CompentTool, (),
                         (FindChilrens, (Component * (const engine::TypeArgument&, SceneObject&)) GetCompent,
                          (Component * (const engine::TypeArgument&, const Transform&, int)) FindCompentBySilingParent),
                         (), ())
};

// Makes a skeleton for a canvas from raw files.
class SkeletonUtils {
public:
    // A new object, named after the texture. The engine's skeletons have no atlas: one shows as its texture.
    static SceneObject* CreateSkeleton(engine::Texture& texture, engine::TextAsset* /*atlasTextAsset*/,
                                       const engine::TextAsset& skeletonDataFile, engine::Material* graphicMat,
                                       engine::Material* /*atlasMat*/);

    // One that reads its texture's alpha as straight, not premultiplied. The store owns it.
    static engine::Material* CreateMat(engine::Shader& shader);

    BOOST_DESCRIBE_CLASS(SkeletonUtils, (), (CreateSkeleton, CreateMat), (), ())
};

}  // namespace game
