#pragma once

#include <cstdint>
#include <vector>

namespace engine {

class Camera;
class Frustum;
class Renderer;
class SceneObject;

// The enabled renderers, with their world bounds side by side: culling reads nothing else of one that is out of view
// and hasn't changed. For the folder's own use.
class RendererList {
public:
    struct Entry {
        Renderer* renderer;
        SceneObject* object;
    };

    static void Add(Renderer& renderer);
    static void Remove(Renderer& renderer);
    static void MarkChanged(Renderer& renderer);

    // Brings the bounds and sorting groups of those that changed up to date.
    static void Refresh();

    // Finds those that the camera sees, then calls OnVisible and OnBeforeDraw. The callbacks may disable them.
    static void Cull(Camera& camera, const Frustum& frustum, std::vector<Entry>& seen);

    // After the last camera: OnInvisible.
    static void EndFrame();
    static void Clear();
};

}  // namespace engine
