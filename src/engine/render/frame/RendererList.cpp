/*
 * Keeps enabled renderers and their world bounds in two parallel arrays, with each renderer
 * knowing its own index as _place, or -1 when it isn't listed. Changes are only noted as they
 * come; Refresh works them out once before the cameras cull. Cull then marks what it sees with the
 * frame number, and EndFrame compares that mark to find what has gone out of view.
 */
#include "engine/render/frame/RendererList.h"

#include "engine/core/Prefetch.h"
#include "engine/render/frame/Frustum.h"
#include "engine/render/frame/Recording.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"

namespace engine {
namespace {

// A renderer that leaves is kept by the open recording, so the last two lists may let go of it a frame later.
struct RendererLists {
    std::vector<Bounds> bounds;
    std::vector<RendererList::Entry> entries;  // in the same order
    std::vector<Renderer*> changed;
    std::vector<Renderer*> watched;  // for becoming invisible
} renderers;

// Most objects have only their transform and the renderer, and nobody who could listen.
bool HasListeners(const SceneObject& object) {
    return object.Components().size() > 2;
}

}  // namespace

void RendererList::Add(Renderer& renderer) {
    if (renderer._place >= 0) return;
    renderer._place = int(renderers.entries.size());
    renderers.entries.push_back({&renderer, renderer.sceneObject});
    // A placeholder that keeps both arrays equally long until Refresh fills it in. The place must
    // be set before BoundsChanged, which ignores a renderer without one.
    renderers.bounds.emplace_back();
    renderer.BoundsChanged();
}

void RendererList::Remove(Renderer& renderer) {
    const int place = renderer._place;
    if (place < 0) return;
    SceneObject& object = *renderers.entries[place].object;
    // The last entry fills the gap, so removal takes constant time but changes the order. When the
    // renderer is itself the last, it gets its own place back here and loses it below.
    renderers.entries.back().renderer->_place = place;
    renderers.entries[place] = renderers.entries.back();
    renderers.bounds[place] = renderers.bounds.back();
    renderers.entries.pop_back();
    renderers.bounds.pop_back();
    renderer._place = -1;

    Recording::Open().Keep(&renderer);
    if (std::exchange(renderer._visible, false)) SceneLoop::TellVisible(object, false);
}

void RendererList::MarkChanged(Renderer& renderer) {
    // Renderer::BoundsChanged checks this flag first, which keeps a renderer from being listed
    // twice.
    renderer._changed = true;
    renderers.changed.push_back(&renderer);
}

void RendererList::Refresh() {
    std::vector<Renderer*>& changed = renderers.changed;
    size_t ahead = lookAhead;
    std::erase_if(changed, [&](Renderer* renderer) {
        if (ahead < changed.size()) Prefetch(changed[ahead], sizeof(Renderer));
        // Reads through the renderer that was prefetched two steps earlier, so that following its
        // pointer needn't wait for memory.
        if (ahead < changed.size() + 2) Prefetch(changed[ahead - 2]->transform.Get(), sizeof(Transform));
        ++ahead;
        const bool enabled = renderer->_place >= 0;
        if (enabled) {
            renderer->transform->LocalToWorld();  // so that OnMoved comes again
            renderers.bounds[renderer->_place] = renderer->InWorld(renderer->CullingBounds());
            renderer->_group = SortingGroup::AtOrAbove(renderer->transform);
        }
        // One whose changes go unnoticed stays listed and is worked out anew each time. A disabled
        // one is dropped with its flag cleared, so that it can be listed again once it is enabled.
        renderer->_changed = enabled && renderer->BoundsChangeUnnoticed();
        return !renderer->_changed;
    });
}

void RendererList::Cull(Camera& camera, const Frustum& frustum, std::vector<Entry>& seen) {
    seen.clear();
    for (size_t place = 0; place < renderers.bounds.size(); ++place) {
        if (frustum.Touches(renderers.bounds[place])) seen.push_back(renderers.entries[place]);
    }
    std::erase_if(seen, [&](const Entry& entry) { return !Layers::InMask(camera.layers, entry.object->layer); });

    const int frame = Clock::Frame();
    for (const auto [renderer, object] : seen) {
        // An earlier callback in this loop has disabled it, and Remove has already told its object
        // if it was visible.
        if (renderer->_place < 0) continue;
        renderer->_seenInFrame = frame;
        if (!std::exchange(renderer->_watched, true)) renderers.watched.push_back(renderer);
        if (!std::exchange(renderer->_visible, true) && HasListeners(*object)) SceneLoop::TellVisible(*object, true);
        if (HasListeners(*object)) SceneLoop::TellBeforeDraw(*object, camera);
    }
}

void RendererList::EndFrame() {
    const int frame = Clock::Frame();
    std::erase_if(renderers.watched, [frame](Renderer* renderer) {
        // One seen in frame 7 but by no camera in frame 8 is told at the end of frame 8. If Remove
        // has cleared _visible meanwhile, it only leaves the list.
        if (renderer->_visible && renderer->_seenInFrame == frame) return false;
        renderer->_watched = false;
        if (std::exchange(renderer->_visible, false)) SceneLoop::TellVisible(*renderer->sceneObject, false);
        return true;
    });
}

void RendererList::Clear() {
    renderers = {};
}

}  // namespace engine
