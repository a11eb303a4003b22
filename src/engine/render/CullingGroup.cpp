#include "engine/render/CullingGroup.h"

#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/frame/Frustum.h"

namespace engine {
namespace {

std::vector<Weak<CullingGroup>> cullingGroups;

}  // namespace

CullingGroup::CullingGroup(Camera* target, Listener onChanged) : camera(target), _onChanged(std::move(onChanged)) {
    cullingGroups.emplace_back(this);
}

void CullingGroup::CullAll(const Camera& camera, const Frustum& frustum) {
    std::erase(cullingGroups, static_cast<CullingGroup*>(nullptr));
    for (size_t i = 0, known = cullingGroups.size(); i < known; ++i) {
        const Ref<CullingGroup> group = cullingGroups[i].Get();
        if (group && group->camera.Get() == &camera) group->Cull(frustum);
    }
}

// The listener may change the spheres, or let go of the group: then the caller is its last holder.
void CullingGroup::Cull(const Frustum& frustum) {
    const auto tested = [this] { return std::min<size_t>(std::max(count, 0), spheres.size()); };
    _visible.resize(tested());
    for (size_t i = 0, end = _visible.size(); i < end; ++i) {
        const bool visible = frustum.Touches(spheres[i].centre, spheres[i].radius);
        if (_visible[i] == visible) continue;
        _visible[i] = visible;
        if (!_onChanged) continue;
        Guarded([&] { _onChanged(int(i), visible); });
        if (Holders() == 1) return;
        end = std::min(_visible.size(), tested());
    }
}

}  // namespace engine
