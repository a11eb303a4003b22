#pragma once

#include "engine/display/Brush.h"
#include "engine/display/Typeface.h"

namespace engine {

// Turns the last frame's draw list into triangles, and hands those that share a texture to the Gpu together. There is
// no depth buffer: the list's order alone decides what covers what.
class Painter {
public:
    explicit Painter(const std::filesystem::path& font) : _typeface(font) {}

    // The screen, and the textures that it may show.
    void PaintFrame();

    // Only what was drawn into textures once, and won't be again.
    void PaintLasting();

    Gpu& TheGpu() { return _gpu; }

private:
    void PaintPass(const DrawPass& pass);
    void PaintCopy();
    void PaintItem(const DrawItem& item);
    size_t PaintInstances(std::span<const DrawItem> items);
    void PaintOverlay();

    void AddMesh(const Mesh& mesh, size_t submesh, const Brush& brush);
    void AddBatch(const Batch& batch, Brush brush);
    void AddText(const Batch& batch, const Brush& brush);
    void AddQuads(std::span<const Vertex> corners, const Brush& brush);
    void Use(const GpuState& state);
    void Flush();

    Typeface _typeface;
    Gpu _gpu;
    int _lastingPaintedInFrame = -1;

    DrawPass _pass;
    Rect _viewport;  // in pixels

    GpuState _state;
    std::vector<GpuVertex> _vertices;
    std::vector<uint32_t> _indices;
    Batch _scratch;
    std::vector<std::pair<float, const Matrix4*>> _instances;  // with their nearness
};

}  // namespace engine
