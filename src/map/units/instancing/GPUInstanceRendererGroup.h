#pragma once

#include "engine/render/CullingGroup.h"
#include "map/units/instancing/BakedClipClock.h"

#include <deque>

namespace game {

class GPUInstanceRendererGroupUpdater;

// Figures of one asset that one instanced call draws. Main thread only.
//
// A figure has a culling slot, for its sphere and its clock, which it keeps; and a data slot, for its matrix and
// floats, which changes: data slots are dense, and those of the figures that the main camera sees come first. What a
// data slot holds doesn't move with it, since it is written in every frame.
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

    // All that a frame reads and writes of one figure. They lie side by side, so that thousands cost little.
    struct Figure {
        Weak<const Transform> transform;
        float rate = 0;      // of its clock
        float unplayed = 0;  // seconds by which that is behind; they pile up out of view
        int dataIdx = -1;    // -1 in a free slot
        bool visible = false;
        bool animatesUnseen = false;
        BakedPose pose;
        BakedClipClock clock;
    };

    explicit GPUInstanceRendererGroup(GPUInstanceRendererAsset& asset);
    ~GPUInstanceRendererGroup() override;

    ArrayData& AddArray(std::string arrayKey);

    // False when the group is full or disposed, and for a figure that is in a group.
    bool Add(Updater* updater);
    void Remove(Updater* updater);  // of others than its own, nothing
    bool IsFull() const { return dataCount() >= MAX_COUNT; }

    Figure* FigureAt(int cullingIdx);  // null for a free slot; valid until one is added

    // For its asset, in every frame: moves the figures and their clips on, and tells those whose clip is at its end.
    void UpdateFigures(float seconds);
    void UpdateBoundingSpherePosition(int cullingIdx, Vector3 worldPosition, float radius);
    void Render() const;

    // A group that has been empty for 30 s asks to be cleaned.
    void UpdateRemoveTimer(float deltaTime);
    void Dispose();

    // False unless they are the slots of two figures.
    bool SwapDataIdx(int idx_a, int idx_b);

    int dataCount() const { return static_cast<int>(_cullingSlots.size()); }
    int visibleCount() const { return _visibleCount; }
    int arrayLength() const { return static_cast<int>(_worldMatrix.size()); }
    int cullingGroupCount() const { return _cullingGroup ? _cullingGroup->count - 1 : 0; }  // the highest tested slot

private:
    int GetCullingIdx();
    void Grow();
    const AnimationInfo* UpdateFigure(int cullingIdx, const GPUInstanceRendererAsset& asset, float seconds);
    void SetVisible(Figure& figure, bool visible);
    void CullingStateChanged(int cullingIdx, bool visible);

    Weak<GPUInstanceRendererAsset> _rendererAsset;
    Ref<engine::CullingGroup> _cullingGroup;  // has the spheres; null once disposed
    std::vector<engine::Matrix4> _worldMatrix;
    std::vector<Ref<ArrayData>> _arrays;  // begin with the three of a pose
    std::vector<int> _cullingSlots;       // by data slot
    std::vector<Figure> _figures;         // these two by culling slot
    std::vector<Updater*> _updaters;      // each leaves before it ends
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
