/*
 * Picks a material by camera distance, then bends a mesh to its bones on the CPU before each
 * drawing. OnCreated sizes the matrices and keeps a copy of the resting vertices. Each drawing
 * then turns the bones' local transforms into matrices, parents first, and blends every vertex it
 * can from two of them.
 */
#include "ui/lists/animation/CustomSkinnedMeshRenderer.h"

#include "engine/render/Camera.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace game {

using engine::Matrix4;

void MaterialLODSkinned::OnBeforeDraw(engine::Camera&) {
    if (!meshRenderer || lodDistances.empty() || lodMaterials.size() != lodDistances.size() + 1) return;
    if (!_camera) _camera = engine::Camera::Main();
    if (!_camera) return;
    const float squared = (transform->Position() - _camera->transform->Position()).SquaredLength();
    // Comparing squares saves a root. With distances 10 and 20, a distance of 15 gives 225, which
    // is not below 100 but is below 400, so the second material is used. No match gives the end
    // index, which is the last material.
    const auto level =
        std::ranges::find_if(lodDistances, [&](float distance) { return squared < distance * distance; });
    meshRenderer->SetSharedMaterial(lodMaterials[level - lodDistances.begin()]);
}

void CustomSkinnedMeshRenderer::OnCreated() {
    sceneObject->layer = engine::Layers::Find("NeedShadow");
    if (!info) return;
    _matrices.resize(engine::Clamp(info->boneCount, 0, int(info->bindPoses.size())));
    _rootMatrix = Matrix4::Compose(info->rootRotation * info->rootPosition, info->rootRotation, Vector3::One());
    if (auto* holder = sceneObject->Get<engine::MeshHolder>()) _mesh = holder->OwnMesh();
    // BendMesh overwrites the mesh's vertices, so it must start from this copy each time, or the
    // bends would add up.
    if (_mesh) _restPositions = _mesh->vertices;

    static Weak<engine::Shader> shader;
    if (!shader) shader = engine::Shader::Find("ZIV/Diffuse/Animation/Outline");
    engine::Material* material = meshRenderer ? meshRenderer->SharedMaterial() : nullptr;
    if (material && shader) material->shader = shader;
}

void CustomSkinnedMeshRenderer::OnBeforeDraw(engine::Camera& camera) {
    if (!info || !meshRenderer) return;
    MaterialLODSkinned::OnBeforeDraw(camera);
    PoseBones();
    if (_mesh) BendMesh();
}

void CustomSkinnedMeshRenderer::PoseBones() {
    // Working space shared by all instances and not cleared between them. A child listed before
    // its parent would read a pose left by an earlier call.
    static std::array<Matrix4, MAX_BONE_NUM> posed;
    const size_t skinned = std::min(_matrices.size(), info->bindPoses.size());
    for (const BoneInfo& entry : std::span(bones).first(std::min(bones.size(), posed.size()))) {
        const Transform* bone = entry.bone;
        // The cast turns a negative index into a huge one, so one comparison covers both ends of
        // the range.
        if (!bone || size_t(entry.hierarchyIndex) >= posed.size() || entry.hierarchyParentIndex >= MAX_BONE_NUM)
            continue;
        const Matrix4& parent = entry.hierarchyParentIndex < 0 ? _rootMatrix : posed[entry.hierarchyParentIndex];
        Matrix4& pose = posed[entry.hierarchyIndex];
        pose = parent * Matrix4::Compose(bone->LocalPosition(), bone->LocalRotation(), bone->LocalScale());
        // The bind pose takes a resting vertex into the bone's space, and the pose carries it to
        // where the bone is now. A bone with a negative boneIndex fails the test, but its pose is
        // still there for its children.
        if (size_t(entry.boneIndex) < skinned) _matrices[entry.boneIndex] = pose * info->bindPoses[entry.boneIndex];
    }
}

void CustomSkinnedMeshRenderer::BendMesh() const {
    const auto moved = [this](Vector3 rest, float bone) {
        const size_t index = engine::Truncate(bone);
        return index < _matrices.size() ? _matrices[index].TransformPoint(rest) : rest;
    };
    engine::Mesh& mesh = *_mesh;
    const size_t count = std::min({_restPositions.size(), mesh.vertices.size(), mesh.tangents.size()});
    for (size_t i = 0; i < count; ++i) {
        // A tangent of (3, 0.75, 5, 0.25) takes three quarters of the position from bone 3 and one
        // quarter from bone 5. The weights aren't normalised here, so they have to add up to 1
        // already.
        const Vector4 weights = mesh.tangents[i];
        mesh.vertices[i] =
            moved(_restPositions[i], weights.x) * weights.y + moved(_restPositions[i], weights.z) * weights.w;
    }
}

}  // namespace game
