#include "map/units/instancing/GPUInstanceRendererAsset.h"

#include "engine/render/Draw.h"
#include "engine/time/Clock.h"
#include "map/units/instancing/GPUInstanceRendererGroup.h"

#include <fmt/format.h>

namespace game {

GPUInstanceRendererAsset::GPUInstanceRendererAsset() = default;
GPUInstanceRendererAsset::~GPUInstanceRendererAsset() = default;

GPUInstanceRendererGroup& GPUInstanceRendererAsset::GetUsableGroup() {
    const auto found = std::find_if(_groups.rbegin(), _groups.rend(), [](auto& group) { return !group->IsFull(); });
    return found != _groups.rend() ? **found : *_groups.emplace_back(MakeRef<GPUInstanceRendererGroup>(*this));
}

void GPUInstanceRendererAsset::UpdateFigures() {
    const Ref<GPUInstanceRendererAsset> self(this);
    for (size_t i = 0; i < _groups.size(); ++i) _groups[i]->UpdateFigures(engine::Clock::Delta());
}

void GPUInstanceRendererAsset::Render() {
    const Ref<GPUInstanceRendererAsset> self(this);
    for (const auto& group : _groups) group->Render();

    // A group that goes takes only itself off the list, and the handler runs when the list is empty.
    for (size_t i = _groups.size(); i-- > 0;) _groups[i]->UpdateRemoveTimer(engine::Clock::Delta());
}

// The arrays are emptied instead of dropped, so that the next group fills the same memory.
void GPUInstanceRendererAsset::Prepare() {
    for (const int id : _filledArrays) _materialBlock.SetFloats(id, {});
    _filledArrays.clear();
}

void GPUInstanceRendererAsset::SetFloatArray(std::string_view key, const std::vector<float>& values) {
    _materialBlock.SetFloats(_filledArrays.emplace_back(engine::Shader::PropertyId(key)), values);
}

void GPUInstanceRendererAsset::DrawInstance(const std::vector<engine::Matrix4>& matrices, int count) const {
    if (count < 0 || count > std::ssize(matrices)) {
        throw std::out_of_range(fmt::format("{} matrices are not {} instances", matrices.size(), count));
    }
    if (mesh) engine::Draw::Instanced(*mesh, material, std::span(matrices).first(count), _materialBlock);
}

void GPUInstanceRendererAsset::OnUpdaterCleaned(GPUInstanceRendererGroup& group) {
    const Ref<GPUInstanceRendererGroup> leaving(&group);
    group.Dispose();
    std::erase(_groups, leaving);
    if (_groups.empty()) Clear();
}

void GPUInstanceRendererAsset::Clear() {
    for (const auto& group : std::exchange(_groups, {})) group->Dispose();
    if (const std::function<void()> unload = UnloadHandler) unload();
}

}  // namespace game
