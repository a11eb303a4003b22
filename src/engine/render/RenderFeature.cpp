#include "engine/render/RenderFeature.h"

#include "engine/core/Log.h"
#include "engine/render/Draw.h"
#include "engine/scene/Layers.h"

namespace engine {

void Commands::DrawRenderers(RenderFilter filter, std::span<const std::string_view> shaderPasses, QueueKind sorting) {
    constexpr int lastOpaqueQueue = 2500;
    const auto count = std::count_if(_culled, _culled + _culledCount, [filter](const DrawItem& item) {
        const QueueKind kind = item.renderQueue <= lastOpaqueQueue ? QueueKind::Opaque : QueueKind::Transparent;
        return kind == filter.queues && Layers::InMask(filter.layers, item.layer);
    });
    _record.push_back({RenderCommand::Kind::DrawRenderers, &_camera, 0, shaderPasses, sorting, int(count)});
}

void RenderFeature::RunAll(Camera& camera, std::span<const DrawItem> culled, std::vector<RenderCommand>& record) {
    static std::vector<Ref<RenderPass>> queue;
    for (size_t i = 0; i < camera.features.size(); ++i) {
        const Ref<RenderFeature> feature = camera.features[i];
        if (!feature || !feature->active) continue;
        if (!std::exchange(feature->_created, true)) Guarded([&] { feature->Create(); });
        Guarded([&] { feature->AddPasses(camera, queue); });
    }
    std::erase_if(queue, [](const Ref<RenderPass>& pass) { return !pass; });

    Commands commands(camera, culled, record);
    for (const Enumerator& event : Enumerators<RenderPassEvent>()) {
        for (const Ref<RenderPass>& pass : queue) {
            if (pass->event != RenderPassEvent(event.value)) continue;
            Guarded([&] { pass->Configure(commands); });
            Guarded([&] { pass->Execute(commands); });
        }
    }
    for (const Ref<RenderPass>& pass : queue) Guarded([&] { pass->CleanUp(commands); });
    queue.clear();
}

}  // namespace engine
