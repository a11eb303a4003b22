/*
 * Turns the cameras into passes and items of the open recording. Run refreshes the renderer list,
 * records each base camera with its overlays in order of depth, lets the list report what went out
 * of view, and only then turns the recordings. DrawNow takes the same path for one camera at any
 * other time, with the finished recording's batches. Both share one recorder, whose working lists
 * are overwritten by each pass, so a pass can't start inside another.
 */
#include "engine/render/frame/RenderLoop.h"

#include "engine/assets/Mesh.h"
#include "engine/core/Log.h"
#include "engine/core/Prefetch.h"
#include "engine/render/CullingGroup.h"
#include "engine/render/Lighting.h"
#include "engine/render/frame/DrawOrder.h"
#include "engine/render/frame/Frustum.h"
#include "engine/render/frame/Recording.h"
#include "engine/render/frame/RendererList.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

// Any callback may switch or destroy a camera, which keeps its memory until the frame ends.
class CameraRecorder {
public:
    void RecordAll() {
        // Works on a copy, since callbacks during recording may change the list of all cameras.
        _cameras.assign(Camera::All().begin(), Camera::All().end());
        std::erase_if(_cameras, IsOverlay);
        std::ranges::sort(_cameras, {}, [](const Camera* camera) {
            // A NaN depth counts as 0, because NaN would break the ordering that the sort relies
            // on. Equal depths fall back to the id, so the order is the same each frame.
            return std::pair(std::isnan(camera->depth) ? 0 : camera->depth, camera->Id());
        });
        for (Camera* camera : _cameras) {
            // Asked only now, not when the list was made: a callback of an earlier camera may have
            // disabled this one.
            if (camera->ActiveAndEnabled()) Record(*camera, Recording::Open().batches, false);
        }
    }

    void Record(Camera& camera, const std::vector<Ref<Batch>>& batches, bool once) {
        Recording& recording = Recording::Open();
        DrawPass pass{.target = recording.Keep(camera.target.Get()), .once = once};
        if (camera.clear == ClearKind::Sky || camera.clear == ClearKind::Colour) pass.clear = camera.background;
        RecordPass(camera, pass, batches);

        // Overlays go on top of what the base has drawn into the same target, so their passes must
        // not clear it.
        pass.clear.reset();
        // Goes by index and asks for the size each time, since callbacks may change the overlays
        // while the loop runs.
        for (size_t i = 0; i < camera.overlays.size(); ++i) {
            Camera* overlay = camera.overlays[i];
            if (overlay && overlay != &camera && overlay->ActiveAndEnabled()) RecordPass(*overlay, pass, batches);
        }
        if (camera.sceneObject) SceneLoop::TellImage(*camera.sceneObject, *_picture, *_result);
    }

    bool busy = false;

private:
    static bool IsOverlay(Camera* camera) {
        // A camera that lists itself is no overlay by that; Record skips such an entry as well.
        return std::ranges::any_of(Camera::All(), [camera](const Camera* base) {
            return base != camera && std::ranges::count(base->overlays, camera, &Weak<Camera>::Get) > 0;
        });
    }

    void RecordPass(Camera& camera, DrawPass pass, const std::vector<Ref<Batch>>& batches) {
        const Frustum frustum(camera);
        CullingGroup::CullAll(camera, frustum);
        RendererList::Cull(camera, frustum, _seen);
        // The callbacks in Cull may have destroyed the camera. Leaving here, before anything is
        // added, means that no half-made pass stays behind.
        if (camera.Destroyed()) return;

        Recording& recording = Recording::Open();
        pass.camera = recording.Keep(&camera);
        pass.viewport = camera.viewport;
        pass.worldToClip = camera.WorldToClip();
        pass.rotation = camera.transform->Rotation();
        // The pass owns a run of the shared item list: with 40 items before and 65 after
        // RecordItems, it starts at 40 and has 25. Nothing else may add items in between.
        pass.firstItem = recording.items.size();
        RecordItems(camera, frustum, batches);
        pass.itemCount = recording.items.size() - pass.firstItem;
        recording.passes.push_back(pass);
        RenderFeature::RunAll(camera, std::span(recording.items).subspan(pass.firstItem), recording.commands);
    }

    void RecordItems(const Camera& camera, const Frustum& frustum, const std::vector<Ref<Batch>>& batches) {
        Recording& recording = Recording::Open();
        _order.Begin(camera, recording);
        // A callback may have disabled some of these since they were found. Their pointers still
        // hold, because RendererList::Remove hands the renderer to the open recording.
        for (size_t i = 0; i < _seen.size(); ++i) {
            if (i + lookAhead < _seen.size()) Prefetch(_seen[i + lookAhead].renderer, sizeof(Renderer));
            _order.Add(*_seen[i].renderer, *_seen[i].object);
        }
        for (size_t i = 0; i < recording.CallCount(); ++i) {
            if (Layers::InMask(camera.layers, recording.CallAt(i).layer)) AddCall(recording.CallAt(i), frustum);
        }
        for (const Ref<Batch>& batch : batches) {
            if (Layers::InMask(camera.layers, batch->layer)) _order.Add(*batch);
        }
        _order.End();
    }

    void AddCall(const Recording::Call& call, const Frustum& frustum) {
        // The bounds come from the first matrix alone. They say nothing about where the other
        // instances are, so an instanced call is never culled, and its sorting position is that of
        // its first instance. A call needs at least one matrix.
        const Bounds bounds = TransformBounds(call.toWorld.front(), call.mesh->bounds);
        if (!call.instanced && !frustum.Touches(bounds)) return;
        // An instanced call passes all its matrices and an identity as its own; a plain one passes
        // an empty span and its only matrix. The item points into the call, which therefore has to
        // stay where it is until the recording is cleared.
        _order.Add({.mesh = call.mesh,
                    .material = call.material,
                    .properties = &call.properties,
                    .instances = std::span(call.toWorld).first(call.instanced ? call.toWorld.size() : 0),
                    .toWorld = call.instanced ? Matrix4() : call.toWorld.front(),
                    .layer = call.layer},
                   bounds.centre);
    }

    std::vector<Camera*> _cameras;
    std::vector<RendererList::Entry> _seen;
    DrawOrder _order;

    // Effects on a camera's picture are only recorded, so these have no pixels.
    Ref<RenderTexture> _picture = MakeRef<RenderTexture>(0, 0);
    Ref<RenderTexture> _result = MakeRef<RenderTexture>(0, 0);
};

void WithRecorder(const std::function<void(CameraRecorder&)>& work) {
    static CameraRecorder recorder;
    // Throws before touching anything, so the drawing that is under way keeps its lists and its
    // busy flag.
    if (std::exchange(recorder.busy, true)) throw std::logic_error("a camera can't draw while another does");
    Guarded([&] {
        RendererList::Refresh();
        work(recorder);
    });
    recorder.busy = false;
}

}  // namespace

void RenderLoop::Run() {
    WithRecorder([](CameraRecorder& recorder) {
        recorder.RecordAll();
        RendererList::EndFrame();
    });
    Recording::Turn();
}

void RenderLoop::DrawNow(Camera& camera) {
    // The open recording's batches may not be complete between frames, so those of the last
    // finished frame are used, while the pass itself goes into the open one.
    WithRecorder([&](CameraRecorder& recorder) { recorder.Record(camera, Recording::Finished().batches, true); });
}

void RenderLoop::Clear() {
    RendererList::Clear();
    Draw::Clear();
    Lighting::Clear();
    Shader::globals.Clear();
    Shader::globalKeywords.clear();
}

}  // namespace engine
