#pragma once

#include "engine/core/math/Matrix4.h"
#include "engine/render/renderers/Renderer.h"
#include "foundation/Engine.h"

namespace game {

// Before each drawing, gives a renderer the material for its distance from the main camera: the first whose distance it
// is within, else the last. That takes two materials at least, and one more than distances.
class MaterialLODSkinned : public Component {
public:
    Weak<engine::Renderer> meshRenderer;
    std::vector<float> lodDistances;
    std::vector<Weak<engine::Material>> lodMaterials;

protected:
    void OnBeforeDraw(engine::Camera&) override;

private:
    static inline Weak<engine::Camera> _camera;

    BOOST_DESCRIBE_CLASS(MaterialLODSkinned, (Component), (meshRenderer, lodDistances, lodMaterials), (), ())
};

class CustomSkinnedMeshInfo : public engine::DataAsset {
public:
    std::vector<engine::Matrix4> bindPoses;  // of each skinned bone
    int boneCount = 0;
    Quaternion rootRotation;
    Vector3 rootPosition;

    BOOST_DESCRIBE_CLASS(CustomSkinnedMeshInfo, (engine::DataAsset), (bindPoses, boneCount, rootRotation, rootPosition),
                         (), ())
};

struct BoneInfo {
    int boneIndex = 0;  // among the skinned bones; below 0 for one that only carries others
    int hierarchyIndex = 0;
    int hierarchyParentIndex = 0;  // below 0 for a root
    Weak<Transform> bone;
};
BOOST_DESCRIBE_STRUCT(BoneInfo, (), (boneIndex, hierarchyIndex, hierarchyParentIndex, bone))

// Before each drawing, also bends its object's own copy of the mesh to a few bones. A vertex follows two of them: its
// tangent is (bone, weight, bone, weight). A bone with an index that doesn't fit is passed over, and leaves its share
// of a vertex at rest.
class CustomSkinnedMeshRenderer : public MaterialLODSkinned {
public:
    static constexpr int MAX_BONE_NUM = 61;

    std::vector<BoneInfo> bones;  // parents before their children
    Ref<CustomSkinnedMeshInfo> info;
    std::string curState;  // kept for its owner

protected:
    void OnCreated() override;
    void OnBeforeDraw(engine::Camera& camera) override;

private:
    void PoseBones();
    void BendMesh() const;

    engine::Matrix4 _rootMatrix;
    std::vector<engine::Matrix4> _matrices;
    Weak<engine::Mesh> _mesh;
    std::vector<Vector3> _restPositions;

    BOOST_DESCRIBE_CLASS(CustomSkinnedMeshRenderer, (MaterialLODSkinned), (MAX_BONE_NUM, bones, info, curState), (), ())
};

}  // namespace game
