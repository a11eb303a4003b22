#pragma once

#include "engine/render/CullingGroup.h"
#include "map/units/instancing/GPUInstanceRendererAsset.h"

#include <deque>

namespace game {

class GPUInstanceRendererGroupUpdater;

// Figures of one asset that one instanced call draws. Main thread only.
//
// A figure has a culling slot, for its sphere, which it keeps; and a data slot, for its matrix and floats, which
// changes: data slots are dense, and those of the figures that the main camera sees come first. What a slot holds
// doesn't move with it, since each figure writes its own in every frame.
class GPUInstanceRendererGroup : public Object {
public:
    using Updater = GPUInstanceRendererGroupUpdater;

    static constexpr int MAX_COUNT = 1023, LEN_INCREASE_GAP = 256;
    static constexpr Vector3 INVISIBLE_POSITION{0, 999999, 0};

    // A float for each data slot, which the shader gets under the key.
    struct ArrayData : Object {
        ArrayData(std::string name, GPUInstanceRendererAsset* asset, int capacity)
            : key(std::move(name)), rendererAsset(asset), array(capacity) {}

        void OnCapacityIncreased(int newCapacity);
        void SyncData() const;

        // Outside the array: 0, and nothing.
        float get_opIndex(int index) const { return size_t(index) < array.size() ? array[index] : 0; }
        void set_opIndex(int index, float value) {
            if (size_t(index) < array.size()) array[index] = value;
        }

        const std::string key;
        const Weak<GPUInstanceRendererAsset> rendererAsset;
        std::vector<float> array;

        BOOST_DESCRIBE_CLASS(ArrayData, (), (SyncData, get_opIndex, set_opIndex, key, rendererAsset, array), (), ())
    };

    explicit GPUInstanceRendererGroup(GPUInstanceRendererAsset& asset);
    ~GPUInstanceRendererGroup() override;

    ArrayData& AddArray(std::string arrayKey);

    // False when the group is full or disposed, and for a figure that is in a group.
    bool Add(Updater* updater);
    void Remove(Updater* updater);  // of others than its own, nothing
    bool IsFull() const { return dataCount() >= MAX_COUNT; }

    // For its figures, in every frame.
    void UpdateBoundingSpherePosition(int cullingIdx, Vector3 worldPosition, float radius);
    void SetData(int dataIdx, const engine::Matrix4& toWorld, float vertical0, float vertical1, float sampleLerp);

    // For its asset. A group that has been empty for 30 s asks to be cleaned.
    void Render() const;
    void UpdateRemoveTimer(float deltaTime);
    void Dispose();

    // False unless they are the slots of two figures.
    bool SwapDataIdx(int idx_a, int idx_b);

    int dataCount() const { return static_cast<int>(_byDataSlot.size()); }
    int visibleCount() const { return _visibleCount; }
    int arrayLength() const { return static_cast<int>(_worldMatrix.size()); }
    int cullingGroupCount() const { return _cullingGroup ? _cullingGroup->count - 1 : 0; }  // the highest tested slot

private:
    Updater* AtCullingSlot(int cullingIdx) const;
    int GetCullingIdx();
    void Grow();
    void SetVisible(Updater& updater, bool visible);
    void CullingStateChanged(int cullingIdx, bool visible);

    Weak<GPUInstanceRendererAsset> _rendererAsset;
    Ref<engine::CullingGroup> _cullingGroup;  // has the spheres; null once disposed
    std::vector<engine::Matrix4> _worldMatrix;
    std::vector<Ref<ArrayData>> _arrays;  // begin with the three of SetData
    std::vector<Ref<Updater>> _byDataSlot;
    std::vector<Updater*> _byCullingSlot;
    std::deque<int> _unusedCullingQueue;
    int _visibleCount = 0;
    std::optional<double> _emptyFor;  // seconds since the last figure left

    BOOST_DESCRIBE_CLASS(GPUInstanceRendererGroup, (),
                         (MAX_COUNT, LEN_INCREASE_GAP, INVISIBLE_POSITION, AddArray, Add, Remove, IsFull,
                          UpdateBoundingSpherePosition, Render, UpdateRemoveTimer, Dispose, SwapDataIdx, dataCount,
                          visibleCount, arrayLength, cullingGroupCount),
                         (), ())
};

}  // namespace game
