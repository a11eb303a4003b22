#pragma once

#include "engine/assets/Texture.h"
#include "engine/core/math/Rect.h"

#include <map>
#include <span>

namespace engine {

struct GpuVertex {
    Vector4 position;  // in clip space
    Vector2 uv;
    Vector4 colour;  // premultiplied; without alpha it adds
    Vector2 inClip;  // shown from 0 to 1
    Vector2 local;   // for the holes
    float grey = 0;
    float highlight = 0;
};

// What triangles must share to be drawn together.
struct GpuState {
    const Texture* texture = nullptr;             // none is white
    bool glyphs = false;                          // the glyph sheet in its place
    bool tiled = false;                           // no atlas: it may repeat, and be seen from very far
    const std::vector<Vector4>* holes = nullptr;  // x, y, width, height

    friend bool operator==(const GpuState&, const GpuState&) = default;
};

// All that speaks OpenGL: one program, the copies of textures, and a framebuffer that stands for the screen. Colours
// are premultiplied throughout. It needs a current context for as long as it lives.
class Gpu {
public:
    Gpu();  // throws DisplayError
    Gpu(const Gpu&) = delete;
    ~Gpu();

    // Without a texture, the screen. Gives the viewport in pixels, which is empty where nothing can be drawn.
    Rect SetTarget(const RenderTexture* target, Rect viewport);
    void Clear(Colour colour);
    void Draw(const GpuState& state, std::span<const GpuVertex> vertices, std::span<const uint32_t> indices);
    void SetGlyphSheet(int side, std::span<const uint8_t> coverage);

    void ShowInWindow(Vector2Int size);
    Image ReadScreen();

    // The copies of textures that are gone.
    void DropUnused();

private:
    struct Surface {
        unsigned texture = 0;
        unsigned framebuffer = 0;
        Vector2Int size;
        int revision = -1;
        Weak<const Texture> source;
    };

    Surface& SurfaceOf(const Texture& texture);
    static void Upload(Surface& surface, const Texture2D& texture);
    static void MakeDrawable(Surface& surface, Vector2Int size);
    static void Drop(Surface& surface);
    void Bind(const GpuState& state);

    unsigned _program = 0;
    unsigned _buffers[2] = {};
    int _holes = 0, _holeCount = 0;  // uniforms
    Surface _screen, _glyphs;
    std::map<int32_t, Surface> _surfaces;  // by the texture's id
    const RenderTexture* _target = nullptr;
};

}  // namespace engine
