#pragma once

#include "engine/assets/Material.h"
#include "engine/assets/Mesh.h"
#include "engine/core/math/Matrix4.h"
#include "foundation/Engine.h"

namespace game {

class GPUInstanceRendererGroup;

// One model whose figures are drawn by instancing, with the groups that draw them. Its animation is baked into the
// material's texture, a row for each frame. Main thread only.
class GPUInstanceRendererAsset : public engine::DataAsset {
public:
    struct AnimationInfo {
        std::string name;  // names must differ in more than their case
        float length = 0;
        float animStartV = 0, animEndV = 0;  // the rows of its first and last frame
        float transition = 0;                // seconds of the cross-fade into it
        bool isLoop = false;
        bool isDefault = false;

        BOOST_DESCRIBE_CLASS(AnimationInfo, (), (name, length, animStartV, animEndV, transition, isLoop, isDefault), (),
                             ())
    };

    GPUInstanceRendererAsset();
    ~GPUInstanceRendererAsset() override;

    // The last that has room, else a new one.
    GPUInstanceRendererGroup& GetUsableGroup();
    const std::vector<Ref<GPUInstanceRendererGroup>>& groups() const { return _groups; }
    int GroupCount() const { return static_cast<int>(_groups.size()); }

    // Each once a frame: the first moves the figures on; then all groups draw, and the empty ones count down.
    void UpdateFigures();
    void Render();

    // One group's draw, in this order.
    void Prepare();
    void SetFloatArray(std::string_view key, const std::vector<float>& values);
    void DrawInstance(const std::vector<engine::Matrix4>& matrices, int count) const;

    // Both dispose of groups, and run the UnloadHandler when none is left.
    void OnUpdaterCleaned(GPUInstanceRendererGroup& group);
    void Clear();

    Weak<engine::Material> material;
    Weak<engine::Mesh> mesh;
    Vector3 boundingCenter;  // of one figure at scale 1
    float boundingRadius = 0;
    std::vector<AnimationInfo> animationInfos;
    std::function<void()> UnloadHandler;

private:
    std::vector<Ref<GPUInstanceRendererGroup>> _groups;
    engine::Properties _materialBlock;
    std::vector<int> _filledArrays;  // in the block, since Prepare

    BOOST_DESCRIBE_CLASS(GPUInstanceRendererAsset, (engine::DataAsset),
                         (GetUsableGroup, groups, GroupCount, UpdateFigures, Render, Prepare, SetFloatArray,
                          DrawInstance, OnUpdaterCleaned, Clear, material, mesh, boundingCenter, boundingRadius,
                          animationInfos, UnloadHandler),
                         (), ())
};

using AnimationInfo = GPUInstanceRendererAsset::AnimationInfo;

}  // namespace game
