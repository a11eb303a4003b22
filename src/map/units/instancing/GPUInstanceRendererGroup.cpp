#include "map/units/instancing/GPUInstanceRendererGroup.h"

#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/time/Clock.h"
#include "map/units/instancing/GPUInstanceRendererGroupUpdater.h"

#include <fmt/format.h>

namespace game {
namespace {

constexpr double emptyGroupLifetime = 30;

// In the world; the scale is that along its x. Without its matrix, which only the figures in view need.
std::pair<Vector3, float> PlaceAndScale(const Transform& transform) {
    const float scale = std::abs(transform.LocalScale().x);
    if (!transform.Parent()) return {transform.LocalPosition(), scale};
    const engine::Matrix4& parent = transform.Parent()->LocalToWorld();
    const Vector3 right = parent.TransformVector(transform.LocalRotation() * Vector3::Right());
    return {parent.TransformPoint(transform.LocalPosition()), right.Length() * scale};
}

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

    const int cullingIdx = GetCullingIdx();
    _cullingGroup->count = std::max(_cullingGroup->count, cullingIdx + 1);
    _updaters[cullingIdx] = updater;
    _figures[cullingIdx].dataIdx = dataCount();
    _cullingSlots.push_back(cullingIdx);
    _emptyFor.reset();
    updater->OnAdded(*this, cullingIdx);
    if (const GPUInstanceRendererAsset* asset = _rendererAsset) UpdateFigure(cullingIdx, *asset, 0);
    return true;
}

void GPUInstanceRendererGroup::Remove(Updater* updater) {
    const int cullingIdx = updater ? updater->cullingIdx() : -1;
    if (!FigureAt(cullingIdx) || _updaters[cullingIdx] != updater) return;
    _cullingGroup->spheres[cullingIdx] = {INVISIBLE_POSITION, -1};
    _cullingGroup->Forget(cullingIdx);  // else a figure that takes the slot in this frame would never hear "visible"
    if (cullingIdx >= cullingGroupCount()) --_cullingGroup->count;
    _unusedCullingQueue.push_back(cullingIdx);

    SetVisible(_figures[cullingIdx], false);
    SwapDataIdx(_figures[cullingIdx].dataIdx, dataCount() - 1);
    _cullingSlots.pop_back();
    _figures[cullingIdx] = {};
    _updaters[cullingIdx] = nullptr;
    updater->OnRemoved();
    if (_cullingSlots.empty()) _emptyFor = 0;
}

GPUInstanceRendererGroup::Figure* GPUInstanceRendererGroup::FigureAt(int cullingIdx) {
    if (size_t(cullingIdx) >= _figures.size() || _figures[cullingIdx].dataIdx < 0) return nullptr;
    return &_figures[cullingIdx];
}

// By place: what a clip's end sets off may add and remove figures, and dispose of the group.
void GPUInstanceRendererGroup::UpdateFigures(float seconds) {
    const Ref<GPUInstanceRendererGroup> self(this);
    const Ref<GPUInstanceRendererAsset> asset(_rendererAsset);
    for (int slot = 0; asset && slot < std::ssize(_figures); ++slot) {
        const AnimationInfo* finished = FigureAt(slot) ? UpdateFigure(slot, *asset, seconds) : nullptr;
        if (finished) _updaters[slot]->TellFinished(finished->name);
    }
}

const AnimationInfo* GPUInstanceRendererGroup::UpdateFigure(int cullingIdx, const GPUInstanceRendererAsset& asset,
                                                            float seconds) {
    Figure& figure = _figures[cullingIdx];
    if (!figure.transform) figure.transform = _updaters[cullingIdx]->transform.Get();  // it may have been replaced
    const Transform* transform = figure.transform;
    if (!transform) return nullptr;
    const auto [place, scale] = PlaceAndScale(*transform);
    UpdateBoundingSpherePosition(cullingIdx, place + asset.boundingCenter * scale, asset.boundingRadius * scale);
    figure.unplayed += seconds * figure.rate;
    if (!figure.visible && !figure.animatesUnseen) return nullptr;

    const AnimationInfo* finished = nullptr;
    const float passed = figure.clock.HasClip() ? std::exchange(figure.unplayed, 0.0f) : 0;
    if (passed > 0) figure.pose = figure.clock.Advance(asset.animationInfos, passed, &finished);
    _worldMatrix[figure.dataIdx] = transform->LocalToWorld();
    _arrays[0]->set_opIndex(figure.dataIdx, figure.pose.vertical0);
    _arrays[1]->set_opIndex(figure.dataIdx, figure.pose.vertical1);
    _arrays[2]->set_opIndex(figure.dataIdx, figure.pose.lerp);
    return finished;
}

void GPUInstanceRendererGroup::UpdateBoundingSpherePosition(int cullingIdx, Vector3 worldPosition, float radius) {
    if (FigureAt(cullingIdx)) {
        _cullingGroup->spheres[cullingIdx] = {worldPosition, radius};
    } else if (arrayLength() > 0) {
        engine::Log::Error(fmt::format("尝试更新包围盒失败，找不到这个包围盒索引{}", cullingIdx));
    }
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
    _cullingSlots.clear();
    _figures.clear();
    _updaters.clear();
    _unusedCullingQueue.clear();
    _visibleCount = 0;
}

bool GPUInstanceRendererGroup::SwapDataIdx(int idx_a, int idx_b) {
    if (idx_a == idx_b || size_t(idx_a) >= _cullingSlots.size() || size_t(idx_b) >= _cullingSlots.size()) return false;
    std::swap(_cullingSlots[idx_a], _cullingSlots[idx_b]);
    _figures[_cullingSlots[idx_a]].dataIdx = idx_a;
    _figures[_cullingSlots[idx_b]].dataIdx = idx_b;
    return true;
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
    _figures.resize(length);
    _updaters.resize(length);
    _cullingGroup->spheres.resize(length);
    for (const Ref<ArrayData>& array : _arrays) array->OnCapacityIncreased(length);
}

// Either way the figure changes places with the one at the border between the visible and the others.
void GPUInstanceRendererGroup::SetVisible(Figure& figure, bool visible) {
    if (std::exchange(figure.visible, visible) == visible) return;
    SwapDataIdx(figure.dataIdx, visible ? _visibleCount++ : --_visibleCount);
}

void GPUInstanceRendererGroup::CullingStateChanged(int cullingIdx, bool visible) {
    if (Figure* figure = FigureAt(cullingIdx)) SetVisible(*figure, visible);
}

}  // namespace game
