#include "map/units/instancing/GPUInstanceRendererGroup.h"

#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/time/Clock.h"
#include "map/units/instancing/GPUInstanceRendererGroupUpdater.h"

#include <fmt/format.h>

namespace game {
namespace {

constexpr double emptyGroupLifetime = 30;

}  // namespace

void GPUInstanceRendererGroup::ArrayData::OnCapacityIncreased(int newCapacity) {
    if (std::ssize(array) < newCapacity) array.resize(newCapacity);
}

void GPUInstanceRendererGroup::ArrayData::SyncData() const {
    if (rendererAsset) rendererAsset->SetFloatArray(key, array);
}

GPUInstanceRendererGroup::GPUInstanceRendererGroup(GPUInstanceRendererAsset& asset)
    : _rendererAsset(&asset),
      _cullingGroup(MakeRef<engine::CullingGroup>(
          engine::Camera::Main(), [this](int cullingIdx, bool visible) { CullingStateChanged(cullingIdx, visible); })) {
    for (const char* key : {"_Vertical_0", "_Vertical_1", "_SampleLerp"}) AddArray(key);
}

GPUInstanceRendererGroup::~GPUInstanceRendererGroup() = default;

GPUInstanceRendererGroup::ArrayData& GPUInstanceRendererGroup::AddArray(std::string arrayKey) {
    const int capacity = std::max(LEN_INCREASE_GAP, arrayLength());
    return *_arrays.emplace_back(MakeRef<ArrayData>(std::move(arrayKey), _rendererAsset, capacity));
}

bool GPUInstanceRendererGroup::Add(Updater* updater) {
    if (!updater || updater->rendererGroup() || IsFull() || !_cullingGroup) return false;
    if (dataCount() == arrayLength()) Grow();

    const int cullingIdx = GetCullingIdx(), dataIdx = dataCount();
    _cullingGroup->count = std::max(_cullingGroup->count, cullingIdx + 1);
    _byCullingSlot[cullingIdx] = updater;
    _byDataSlot.emplace_back(updater);
    _emptyFor.reset();
    updater->OnAdded(*this, dataIdx, cullingIdx);
    return true;
}

void GPUInstanceRendererGroup::Remove(Updater* updater) {
    if (!updater || AtCullingSlot(updater->_cullingIdx) != updater) return;
    const int cullingIdx = updater->_cullingIdx;
    _cullingGroup->spheres[cullingIdx] = {INVISIBLE_POSITION, -1};
    _cullingGroup->Forget(cullingIdx);  // else a figure that takes the slot in this frame would never hear "visible"
    if (cullingIdx >= cullingGroupCount()) --_cullingGroup->count;
    _byCullingSlot[cullingIdx] = nullptr;
    _unusedCullingQueue.push_back(cullingIdx);

    SetVisible(*updater, false);
    SwapDataIdx(updater->_dataIdx, dataCount() - 1);
    updater->OnRemoved();
    _byDataSlot.pop_back();
    if (_byDataSlot.empty()) _emptyFor = 0;
}

void GPUInstanceRendererGroup::UpdateBoundingSpherePosition(int cullingIdx, Vector3 worldPosition, float radius) {
    if (AtCullingSlot(cullingIdx)) {
        _cullingGroup->spheres[cullingIdx] = {worldPosition, radius};
    } else if (arrayLength() > 0) {
        engine::Log::Error(fmt::format("尝试更新包围盒失败，找不到这个包围盒索引{}", cullingIdx));
    }
}

void GPUInstanceRendererGroup::SetData(int dataIdx, const engine::Matrix4& toWorld, float vertical0, float vertical1,
                                       float sampleLerp) {
    if (size_t(dataIdx) >= _byDataSlot.size()) return;
    _worldMatrix[dataIdx] = toWorld;
    _arrays[0]->set_opIndex(dataIdx, vertical0);
    _arrays[1]->set_opIndex(dataIdx, vertical1);
    _arrays[2]->set_opIndex(dataIdx, sampleLerp);
}

void GPUInstanceRendererGroup::Render() const {
    if (_cullingGroup && !_cullingGroup->camera) _cullingGroup->camera = engine::Camera::Main();  // as in a new scene
    if (!_rendererAsset || _visibleCount == 0) return;
    _rendererAsset->Prepare();
    for (const Ref<ArrayData>& array : _arrays) array->SyncData();
    _rendererAsset->DrawInstance(_worldMatrix, _visibleCount);
}

void GPUInstanceRendererGroup::UpdateRemoveTimer(float deltaTime) {
    if (!_emptyFor || !_rendererAsset) return;
    *_emptyFor += deltaTime;
    if (engine::Clock::Reached(*_emptyFor, emptyGroupLifetime)) _rendererAsset->OnUpdaterCleaned(*this);
}

void GPUInstanceRendererGroup::Dispose() {
    _cullingGroup = nullptr;
    _worldMatrix.clear();
    _arrays.clear();
    _byCullingSlot.clear();
    _byDataSlot.clear();
    _unusedCullingQueue.clear();
    _visibleCount = 0;
}

bool GPUInstanceRendererGroup::SwapDataIdx(int idx_a, int idx_b) {
    if (idx_a == idx_b || size_t(idx_a) >= _byDataSlot.size() || size_t(idx_b) >= _byDataSlot.size()) return false;
    std::swap(_byDataSlot[idx_a], _byDataSlot[idx_b]);
    _byDataSlot[idx_a]->_dataIdx = idx_a;
    _byDataSlot[idx_b]->_dataIdx = idx_b;
    return true;
}

GPUInstanceRendererGroupUpdater* GPUInstanceRendererGroup::AtCullingSlot(int cullingIdx) const {
    return size_t(cullingIdx) < _byCullingSlot.size() ? _byCullingSlot[cullingIdx] : nullptr;
}

int GPUInstanceRendererGroup::GetCullingIdx() {
    if (_unusedCullingQueue.empty()) return dataCount();
    const int oldest = _unusedCullingQueue.front();
    _unusedCullingQueue.pop_front();
    return oldest;
}

void GPUInstanceRendererGroup::Grow() {
    const int length = std::min(arrayLength() + LEN_INCREASE_GAP, MAX_COUNT);
    _worldMatrix.resize(length);
    _byCullingSlot.resize(length);
    _cullingGroup->spheres.resize(length);
    for (const Ref<ArrayData>& array : _arrays) array->OnCapacityIncreased(length);
}

// Either way the figure changes places with the one at the border between the visible and the others.
void GPUInstanceRendererGroup::SetVisible(Updater& updater, bool visible) {
    if (std::exchange(updater._instanceVisible, visible) == visible) return;
    SwapDataIdx(updater._dataIdx, visible ? _visibleCount++ : --_visibleCount);
}

void GPUInstanceRendererGroup::CullingStateChanged(int cullingIdx, bool visible) {
    if (Updater* updater = AtCullingSlot(cullingIdx)) SetVisible(*updater, visible);
}

}  // namespace game
