/*
 * Draws triangles with a single OpenGL ES program into textures that have framebuffers. SetTarget
 * picks the framebuffer and viewport on which Clear and Draw then act; Draw has Bind set the holes
 * and the texture, whose copy SurfaceOf refreshes when its revision has changed. The program, both
 * buffers, the vertex layout and the blending are set once in the constructor and must stay bound.
 * ShowInWindow and ReadScreen take their picture from _screen, which SetTarget creates when it is
 * called without a texture.
 */
#include "engine/display/Gpu.h"

#include "engine/device/Screen.h"
#include "engine/display/Display.h"

#include <GLES3/gl3.h>

namespace engine {
namespace {

// Must equal the length of the array in the fragment program. Bind ignores further holes.
constexpr size_t holeLimit = 10;
constexpr float atlasMipLevels = 2;  // the padding between sprites lasts no further

constexpr const char* vertexProgram = R"(#version 300 es
layout(location = 0) in vec4 position;
layout(location = 1) in vec2 uvIn;
layout(location = 2) in vec4 colourIn;
layout(location = 3) in vec4 placesIn;
layout(location = 4) in vec2 shadeIn;
out vec2 uv, shade;
out vec4 colour, places;
void main() {
    gl_Position = position;
    uv = uvIn;
    colour = colourIn;
    places = placesIn;
    shade = shadeIn;
})";

// Inside gives 1 from 0 up to, but not including, the size, so areas that touch don't share
// pixels. A hidden pixel has all four channels multiplied by 0, which in premultiplied blending
// leaves the target as it was. The bias of -0.3 favours the sharper mipmap level.
constexpr const char* fragmentProgram = R"(#version 300 es
precision highp float;
uniform highp sampler2D picture;
uniform vec4 holes[10];
uniform int holeCount;
in vec2 uv, shade;
in vec4 colour, places;
out vec4 result;
float Inside(vec2 point, vec2 size) {
    vec2 inside = step(0.0, point) * (1.0 - step(size, point));
    return inside.x * inside.y;
}
void main() {
    result = texture(picture, uv, -0.3) * colour;
    result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.299, 0.587, 0.114))), shade.x) * (1.0 + 0.35 * shade.y);
    result *= Inside(places.xy, vec2(1.0));
    for (int i = 0; i < holeCount; ++i) result *= 1.0 - Inside(places.zw - holes[i].xy, holes[i].zw);
})";

GLuint MakeProgram() {
    const GLuint program = glCreateProgram();
    for (const auto& [kind, text] :
         {std::pair{GL_VERTEX_SHADER, vertexProgram}, {GL_FRAGMENT_SHADER, fragmentProgram}}) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
        glDeleteShader(shader);
    }
    // Compile errors are not asked for one by one: a shader that did not compile makes linking
    // fail too.
    glLinkProgram(program);
    GLint linked = GL_FALSE;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (linked) return program;

    char reason[512] = {};
    glGetProgramInfoLog(program, sizeof reason, nullptr, reason);
    glDeleteProgram(program);
    throw DisplayError(std::string("the driver refuses the display's program: ") + reason);
}

// The order of the entries gives the locations in the vertex program. The fourth reads inClip and
// local as one vec4, and the fifth grey and highlight as one vec2, so these members must stay
// adjacent. The offsets refer to the array buffer bound at this moment.
void DescribeVertices() {
    constexpr std::pair<int, size_t> attributes[] = {{4, offsetof(GpuVertex, position)},
                                                     {2, offsetof(GpuVertex, uv)},
                                                     {4, offsetof(GpuVertex, colour)},
                                                     {4, offsetof(GpuVertex, inClip)},
                                                     {2, offsetof(GpuVertex, grey)}};
    for (GLuint index = 0; const auto& [floats, offset] : attributes) {
        glVertexAttribPointer(index, floats, GL_FLOAT, GL_FALSE, sizeof(GpuVertex), reinterpret_cast<void*>(offset));
        glEnableVertexAttribArray(index++);
    }
}

void BindTexture(GLuint& texture) {
    if (!texture) glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
}

// Each pixel is the mean of four.
Image Halved(const Image& image) {
    Image half{std::max(image.width / 2, 1), std::max(image.height / 2, 1)};
    half.pixels.resize(size_t(half.width) * half.height);
    // Steps to the neighbours, 0 where a side is one pixel long, so that this pixel is counted
    // again instead of reading past the end. An odd last row or column is left out: a width of 5
    // gives 2.
    const size_t right = image.width > 1, up = image.height > 1 ? image.width : 0;
    Colour32* next = half.pixels.data();
    for (size_t y = 0; y < size_t(half.height); ++y) {
        const Colour32* from = &image.pixels[2 * y * image.width];
        for (int x = 0; x < half.width; ++x, from += 1 + right) {
            const auto mean = [&](uint8_t Colour32::*part) {
                // Adding 2 rounds to the nearest: 1, 2, 2 and 2 give 9 / 4, so 2.
                return uint8_t((from->*part + from[right].*part + from[up].*part + from[up + right].*part + 2) / 4);
            };
            *next++ = {mean(&Colour32::r), mean(&Colour32::g), mean(&Colour32::b), mean(&Colour32::a)};
        }
    }
    return half;
}

void SetSampling(bool smooth, bool mipMaps, bool tiled, bool repeats) {
    // A mipmap filter on a texture that has just level 0 would make it incomplete, and it would
    // sample as black.
    const GLint shrinking = !mipMaps ? GL_LINEAR : tiled ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR_MIPMAP_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smooth ? shrinking : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
    // At level 2 a pixel stands for 4 by 4 of the original. 1000 is OpenGL's default and sets no
    // limit in practice.
    glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_LOD, tiled ? 1000 : atlasMipLevels);
    for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        glTexParameteri(GL_TEXTURE_2D, axis, repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    }
}

}  // namespace

Gpu::Gpu() : _program(MakeProgram()) {
    glUseProgram(_program);
    _holes = glGetUniformLocation(_program, "holes");
    _holeCount = glGetUniformLocation(_program, "holeCount");
    glGenBuffers(2, _buffers);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    DescribeVertices();
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Rows of the one-byte glyph sheet are not padded, as the default alignment of 4 would expect.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
}

Gpu::~Gpu() {
    for (auto& [id, surface] : _surfaces) Drop(surface);
    Drop(_screen);
    Drop(_glyphs);
    glDeleteBuffers(2, _buffers);
    glDeleteProgram(_program);
}

Rect Gpu::SetTarget(const RenderTexture* target, Rect viewport) {
    _target = target;
    if (!target) MakeDrawable(_screen, {screen.width, screen.height});
    const Surface& surface = target ? SurfaceOf(*target) : _screen;
    const Vector2 size = surface.size.ToFloat();
    // Both edges are rounded and the size is their difference, so viewports that share an edge
    // meet without gap or overlap. The clamp keeps wild shares within four sides of the target.
    const auto pixel = [](float share, float side) { return Round(Clamp(share, -4, 4) * side); };
    const int x = pixel(viewport.x, size.x), width = std::max(pixel(viewport.XMax(), size.x) - x, 0);
    const int y = pixel(viewport.y, size.y), height = std::max(pixel(viewport.YMax(), size.y) - y, 0);

    glBindFramebuffer(GL_FRAMEBUFFER, surface.framebuffer);
    glViewport(x, y, width, height);
    // glClear ignores the viewport but obeys the scissor. The test is enabled each time because
    // ShowInWindow turns it off.
    glScissor(x, y, width, height);
    glEnable(GL_SCISSOR_TEST);
    return {float(x), float(y), float(width), float(height)};
}

void Gpu::Clear(Colour colour) {
    glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Gpu::Draw(const GpuState& state, std::span<const GpuVertex> vertices, std::span<const uint32_t> indices) {
    // Sampling the texture that is being drawn into is undefined in OpenGL, so such a draw is
    // skipped.
    if (indices.empty() || (_target && state.texture == _target)) return;
    Bind(state);
    // Both buffers are replaced whole, so indices count from the first vertex of this call.
    glBufferData(GL_ARRAY_BUFFER, vertices.size_bytes(), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size_bytes(), indices.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, indices.size(), GL_UNSIGNED_INT, nullptr);
}

void Gpu::SetGlyphSheet(int side, std::span<const uint8_t> coverage) {
    BindTexture(_glyphs.texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, side, side, 0, GL_RED, GL_UNSIGNED_BYTE, coverage.data());
    // A red-only texture reads as green 0, blue 0 and alpha 1. With red in all channels, the
    // coverage scales the whole premultiplied colour.
    for (const GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) {
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    }
    SetSampling(true, false, false, false);
}

void Gpu::ShowInWindow(Vector2Int size) {
    // The scissor would cut the blit as well. Framebuffer 0, the window's, stays bound for drawing
    // afterwards, so SetTarget must come before the next draw.
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _screen.framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, _screen.size.x, _screen.size.y, 0, 0, size.x, size.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

Image Gpu::ReadScreen() {
    Image image{_screen.size.x, _screen.size.y, Pixels(size_t(_screen.size.x) * _screen.size.y)};
    glBindFramebuffer(GL_FRAMEBUFFER, _screen.framebuffer);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    // The alpha left by blending means nothing for the finished picture.
    for (Colour32& pixel : image.pixels) pixel.a = 255;
    return image;
}

void Gpu::DropUnused() {
    // The OpenGL names must be deleted before their entries go, since a Surface does not free them
    // itself.
    for (auto& [id, surface] : _surfaces) {
        if (!surface.source) Drop(surface);
    }
    std::erase_if(_surfaces, [](const auto& entry) { return !entry.second.source; });
}

Gpu::Surface& Gpu::SurfaceOf(const Texture& texture) {
    Surface& surface = _surfaces[texture.Id()];
    if (!surface.texture) surface.source = &texture;
    if (const auto* pixels = dynamic_cast<const Texture2D*>(&texture)) {
        // The exchange stores the new revision while comparing the old one, so an unchanged
        // texture is not uploaded again.
        if (std::exchange(surface.revision, pixels->Revision()) != pixels->Revision()) Upload(surface, *pixels);
    } else {
        MakeDrawable(surface, {texture.Width(), texture.Height()});
    }
    return surface;
}

void Gpu::Upload(Surface& surface, const Texture2D& texture) {
    Pixels pixels = texture.GetPixels();
    for (Colour32& pixel : pixels) {
        // Adding 127 rounds to the nearest: 200 at alpha 127 gives 25527 / 255, so 100.
        // Multiplying before the levels are halved keeps the colour of transparent pixels from
        // bleeding into the smaller ones.
        const auto times = [alpha = pixel.a](uint8_t channel) { return uint8_t((channel * alpha + 127) / 255); };
        pixel = {times(pixel.r), times(pixel.g), times(pixel.b), pixel.a};
    }
    surface.size = {texture.Width(), texture.Height()};
    BindTexture(surface.texture);

    // Not by glGenerateMipmap: the software driver compiles programs for that at every start, for some 200 ms.
    Image level{surface.size.x, surface.size.y, std::move(pixels)};
    // The chain must reach 1 by 1 for the texture to be complete: 4 by 2, then 2 by 1, then 1 by
    // 1.
    for (int number = 0;; ++number, level = Halved(level)) {
        glTexImage2D(GL_TEXTURE_2D, number, GL_RGBA8, level.width, level.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     level.pixels.data());
        if (level.pixels.size() <= 1) break;
    }
}

// A new one is transparent.
void Gpu::MakeDrawable(Surface& surface, Vector2Int size) {
    // At the same size the contents stay, so a target keeps what was drawn earlier. Another size
    // starts empty again.
    if (surface.framebuffer && surface.size == size) return;
    surface.size = size;
    const Pixels empty(size_t(size.x) * size.y, Colour32{0, 0, 0, 0});
    BindTexture(surface.texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, empty.data());

    // Through the binding for reading, since a pass may be drawing.
    if (!surface.framebuffer) glGenFramebuffers(1, &surface.framebuffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, surface.framebuffer);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, surface.texture, 0);
}

// OpenGL ignores the name 0, so a surface without a framebuffer can be passed. The names are not
// reset, so the surface must not be used afterwards.
void Gpu::Drop(Surface& surface) {
    glDeleteFramebuffers(1, &surface.framebuffer);
    glDeleteTextures(1, &surface.texture);
}

void Gpu::Bind(const GpuState& state) {
    const size_t holeCount = state.holes ? std::min(state.holes->size(), holeLimit) : 0;
    // Set even when 0, because a uniform keeps its value from the previous draw.
    glUniform1i(_holeCount, holeCount);
    if (holeCount > 0) glUniform4fv(_holes, holeCount, &state.holes->front().x);
    if (state.glyphs) return BindTexture(_glyphs.texture);

    const Texture& texture = state.texture ? *state.texture : *Texture2D::White();
    Surface& surface = SurfaceOf(texture);
    // SurfaceOf binds nothing when the copy is current, and SetSampling acts on whatever is bound.
    BindTexture(surface.texture);
    // Sampling belongs to the texture object, and one texture may be drawn both tiled and not, so
    // it is set at each bind. Surfaces with a framebuffer have no mipmaps.
    SetSampling(texture.filter != FilterMode::Point, !surface.framebuffer, state.tiled,
                state.tiled && texture.wrap == WrapMode::Repeat);
}

}  // namespace engine
