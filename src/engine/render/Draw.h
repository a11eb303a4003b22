#pragma once

#include "engine/render/Camera.h"

#include <span>

namespace engine {

class Batch;
class Material;
class Mesh;
class Properties;
class Renderer;
class Sprite;

// One thing that a camera drew: a renderer, a batch, or the mesh of a call to Draw. What it points to keeps its memory
// as long as the list stands, but may have been destroyed since.
struct DrawItem {
    const Camera* camera = nullptr;
    const Renderer* renderer = nullptr;
    const Batch* batch = nullptr;
    const Mesh* mesh = nullptr;
    const Sprite* sprite = nullptr;
    const Material* material = nullptr;      // of several the first
    const Properties* properties = nullptr;  // of a call as they were then; they go before the material's
    std::span<const Matrix4> instances;      // in the place of the matrix
    Matrix4 toWorld;
    int layer = 0;
    int renderQueue = 0;
};

// What one camera drew or, without a camera, a copy from one texture to another.
struct DrawPass {
    const Camera* camera = nullptr;
    const RenderTexture* target = nullptr;  // else the screen
    bool once = false;                      // asked for by a call, so the next frame won't draw it again

    Rect viewport{0, 0, 1, 1};
    std::optional<Colour> clear = {};
    Matrix4 worldToClip = {};
    Quaternion rotation = {};
    size_t firstItem = 0, itemCount = 0;

    const Texture* source = nullptr;
    const Material* material = nullptr;
    int materialPass = 0;
};

struct DebugLine {
    Vector3 from, to;
    Colour colour;
    double shownUntil;  // by Clock::Now
};

// Drawing without a renderer, and the list of all that a frame drew.
class Draw {
public:
    static constexpr size_t instanceLimit = 1023;

    // Each of these counts for the next drawing, by every camera that shows the layer. They copy matrices and
    // properties into memory that is used again. Instances aren't culled; more than the limit throw.
    static void Mesh(const engine::Mesh& mesh, const Matrix4& toWorld, const Material* material, int layer,
                     const Properties& properties);
    static void Instanced(const engine::Mesh& mesh, const Material* material, std::span<const Matrix4> toWorld,
                          const Properties& properties, int layer = 0);
    static void Submit(const Ref<Batch>& batch);

    // Scaled to fit; without a target onto the screen. The material is recorded.
    static void Copy(const Texture& from, const RenderTexture* to, const Material* material = nullptr, int pass = 0);

    // Recorded. With 0 seconds it shows for this frame.
    static void Line(Vector3 from, Vector3 to, Colour colour, float seconds = 0);
    static std::span<const DebugLine> Lines();

    // The last frame, until the next is drawn. Cameras go by depth, each followed by its overlays. Their items go by
    // sorting layer (Default, Ground, Element, Effect, GameUI, UponGameUI, UI), sorting order, render queue, and from
    // far to near; of equals the older renderer comes first, then calls and batches in their order.
    static std::span<const DrawItem> Frame();
    static std::span<const DrawPass> Passes();
    static std::span<const RenderCommand> Commands();  // those of the cameras' features

    // For the engine's end.
    static void Clear();
};

}  // namespace engine
