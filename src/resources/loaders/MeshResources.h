#pragma once

#include "engine/render/renderers/Renderer.h"
#include "foundation/Engine.h"

// Meshes and materials that many renderers share are kept apart from them, and put back at run time.

namespace game {

// Gives the renderers below it their materials and meshes back when it starts.
class MeshRendererResourceCollector : public Component {
public:
    // For authoring: moves them from the renderers into the lists.
    void CollectResource();

    std::vector<Weak<engine::MeshRenderer>> renderers;
    std::vector<int> materialIndexArr;  // one for each renderer
    std::vector<int> meshIndexArr;
    std::vector<Weak<engine::Material>> materials;
    std::vector<Weak<engine::Mesh>> meshes;

protected:
    void OnStarted() override;

private:
    BOOST_DESCRIBE_CLASS(MeshRendererResourceCollector, (Component),
                         (CollectResource, renderers, materialIndexArr, meshIndexArr, materials, meshes), (), ())
};

class MeshResourcePack : public engine::DataAsset {
public:
    Weak<engine::Material> mat;
    Weak<engine::Mesh> mesh;

private:
    BOOST_DESCRIBE_CLASS(MeshResourcePack, (engine::DataAsset), (mat, mesh), (), ())
};

// Loads each group's pack and gives it to the group's renderers; then it disables itself. The packs stay loaded for
// good, since the renderers may outlast it.
class MeshResourcePackLoader : public Component {
public:
    struct PackGroup {
        std::vector<Weak<engine::MeshRenderer>> renderers;
        std::string resPackPath;

        BOOST_DESCRIBE_CLASS(PackGroup, (), (renderers, resPackPath), (), ())
    };

    // All groups that are left. One whose path gives no pack is passed over.
    void LoadNextResource();

    std::vector<PackGroup> packGroups;

protected:
    void OnStarted() override;
    void OnFrame() override { LoadNextResource(); }

private:
    size_t _currentIndex = 0;

    BOOST_DESCRIBE_CLASS(MeshResourcePackLoader, (Component), (LoadNextResource, packGroups), (), ())
};

// What terrain, fog and map lines are drawn with.
class MeshResourceSetPack : public engine::DataAsset {
public:
    std::vector<Weak<engine::Mesh>> meshes;
    std::vector<Weak<engine::Material>> materials;
    std::vector<float> terrainHeight;
    std::vector<Weak<engine::Shader>> shaders;

private:
    BOOST_DESCRIBE_CLASS(MeshResourceSetPack, (engine::DataAsset), (meshes, materials, terrainHeight, shaders), (), ())
};

}  // namespace game
