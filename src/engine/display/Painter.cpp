/*
 * Replays the recorded draw list pass by pass as triangles. PaintPass sets the target, the pass
 * and the viewport that the brushes and the text then read, and sends each item to AddMesh,
 * AddBatch or AddQuads, which pile transformed vertices and indices into shared buffers. These
 * buffers belong to one GpuState: Use empties them when the state changes, so it has to come
 * before the vertices it is meant for. Flush draws what is left at the end of a pass, before the
 * target changes.
 */
#include "engine/display/Painter.h"

#include "engine/device/Screen.h"
#include "engine/display/Typesetter.h"
#include "engine/render/Gui.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/time/Clock.h"

namespace engine {
namespace {

constexpr Rect wholePicture{0, 0, 1, 1};
constexpr Colour32 plainWhite{255, 255, 255, 255};

// A pass marked once but aimed at the screen doesn't count, so it is painted with the ordinary
// passes.
bool IsLasting(const DrawPass& pass) {
    return pass.once && pass.target;
}

// The 0.001 of slack forgives rounding: a uv of 1.0005 is still inside, 1.002 is beyond. Any
// tiling but the identity counts without a look at the vertices.
bool ReachesBeyondTexture(std::span<const Vertex> vertices, Vector4 tiling) {
    const auto beyond = [](const Vertex& vertex) {
        return std::max(std::abs(vertex.uv.x - 0.5f), std::abs(vertex.uv.y - 0.5f)) > 0.501f;
    };
    return tiling != Vector4{1, 1, 0, 0} || std::ranges::any_of(vertices, beyond);
}

// Between two samples of a copy that blurs, as a share of its source.
Vector2 BlurStep(const DrawPass& pass) {
    static const int parameter = Shader::PropertyId("_Parameter");
    // A zero step tells PaintCopy to make a plain copy.
    if (pass.materialPass == 0 || !pass.material || !pass.material->values.Contains(parameter)) return {};
    const float spread = pass.material->values.Get<Vector4>(parameter).x;
    // Odd material passes blur along the height, even ones along the width. A spread of 2 in pass
    // 1, on a source 100 pixels high, gives a step of {0, 0.02}.
    const bool upwards = pass.materialPass % 2 == 1;
    return upwards ? Vector2{0, spread / float(pass.source->Height())}
                   : Vector2{spread / float(pass.source->Width()), 0};
}

// The lines of a Gui item from its top, in pixels from the screen's bottom.
void AddGuiItem(Batch& batch, const GuiItem& item) {
    // Gui areas count from the top: on a screen 1000 high, an item at y 100 with height 50 has its
    // lower edge at 850.
    const Rect area{item.area.x, screen.height - item.area.YMax(), item.area.width, item.area.height};
    // The batch is reused from item to item, so the texture is set even when there is none.
    batch.texture = item.style.background;
    if (batch.texture) batch.AddQuad(area, wholePicture, plainWhite);
    batch.AddLines(item.text, ToColour32(item.style.colour),
                   {.origin = {area.x, area.YMax(), 0},
                    .width = area.width,
                    .size = float(item.style.fontSize),
                    .rim = TextRim::Shadow});
}

}  // namespace

void Painter::PaintFrame() {
    // These textures come before everything else, because the other passes may show them.
    PaintLasting();
    _gpu.SetTarget(nullptr, wholePicture);
    _gpu.Clear(Colour::Black());

    // Textures first: a camera of any depth may show them.
    for (const bool intoTexture : {true, false}) {
        for (const DrawPass& pass : Draw::Passes()) {
            // Each pass that isn't lasting matches exactly one of the two rounds, and keeps its
            // place in the list within it.
            if (!IsLasting(pass) && (pass.target != nullptr) == intoTexture) PaintPass(pass);
        }
    }
    PaintOverlay();
}

void Painter::PaintLasting() {
    // The exchange records this frame and yields the one before, so a second call in the same
    // frame does nothing, whether it comes from PaintFrame or from outside.
    if (std::exchange(_lastingPaintedInFrame, Clock::Frame()) == Clock::Frame()) return;
    for (const DrawPass& pass : Draw::Passes()) {
        if (IsLasting(pass)) PaintPass(pass);
    }
    _gpu.DropUnused();
}

void Painter::PaintPass(const DrawPass& pass) {
    // A pass that would copy from an empty texture or from its own target is left out whole, its
    // items included.
    if (pass.source && (pass.source->Width() == 0 || pass.source == pass.target)) return;
    _pass = pass;
    _viewport = _gpu.SetTarget(pass.target, pass.viewport);
    if (_viewport.width == 0 || _viewport.height == 0) return;
    if (pass.clear) _gpu.Clear(*pass.clear);
    if (pass.source) PaintCopy();

    for (auto items = Draw::Frame().subspan(pass.firstItem, pass.itemCount); !items.empty();) {
        // An item with instances may take several of its followers along. PaintInstances counts at
        // least the item it starts with, so the loop moves on.
        if (items.front().instances.empty()) {
            PaintItem(items.front());
            items = items.subspan(1);
        } else {
            items = items.subspan(PaintInstances(items));
        }
    }
    Flush();
}

void Painter::PaintCopy() {
    _gpu.Clear(Colour::Clear());
    _scratch.Clear();
    const Rect target{-1, -1, 2, 2};
    if (const Vector2 step = BlurStep(_pass); step == Vector2()) {
        _scratch.AddQuad(target, wholePicture, plainWhite);
    } else {
        // Each sample lies over those before it with its share of their common weight, which gives the mean of all.
        constexpr int weights[] = {1, 6, 15, 20, 15, 6, 1};
        int sum = 0;
        for (int i = 0; i < 7; ++i) {
            sum += weights[i];
            // The seven samples lie from -3 to 3 steps around the pixel itself.
            const Vector2 shift = step * float(i - 3);
            // The alphas come to 255, 218, 173, 121, 67, 24 and 3. The middle sample starts with
            // 20/42 and keeps 42/57, 57/63 and 63/64 of that under the later ones, which leaves
            // 20/64, its share of the whole.
            _scratch.AddQuad(target, {shift.x, shift.y, 1, 1}, {255, 255, 255, uint8_t(255 * weights[i] / sum)});
        }
    }
    Use({.texture = _pass.source});
    AddQuads(_scratch.vertices, Brush(nullptr, nullptr));
}

void Painter::PaintItem(const DrawItem& item) {
    const Renderer* renderer = item.renderer;
    // The list was recorded earlier, so a renderer may have been destroyed since.
    if (renderer && renderer->Destroyed()) return;
    const auto brushWith = [&](const Material* material) {
        Brush brush(material, item.properties);
        brush.Place(item.toWorld, _pass, renderer && renderer->facesCamera);
        return brush;
    };
    // A ready batch goes before a mesh, and a mesh before what the renderer fills in itself. An
    // item with neither batch nor mesh must therefore have a renderer.
    if (item.batch) return AddBatch(*item.batch, brushWith(item.material));

    if (item.mesh) {
        if (item.material) AddMesh(*item.mesh, 0, brushWith(item.material));
        // The item's own material paints submesh 0, so the renderer's list is read from 1. A null
        // material leaves its submesh out.
        for (size_t i = 1; renderer && i < renderer->sharedMaterials.size(); ++i) {
            if (const Material* material = renderer->sharedMaterials[i]) AddMesh(*item.mesh, i, brushWith(material));
        }
        return;
    }

    Brush brush = brushWith(item.material);
    if (item.sprite) brush.tiling = {1, 1, 0, 0};  // it would show its neighbours in the atlas
    _scratch.Clear();
    _scratch.texture = nullptr;
    // The transposed matrix turns the view direction into one in local space that measures the
    // same depth, even under scaling: with x doubled, a view along x becomes {2, 0, 0}, and a
    // point at local x 3 has depth 6 either way.
    renderer->Fill(_scratch, brush.ToWorld().Transposed().TransformVector(_pass.rotation * Vector3::Forward()));
    AddBatch(_scratch, brush);
}

// A crowd comes as several calls in a row; its figures cover each other only if all are sorted together.
size_t Painter::PaintInstances(std::span<const DrawItem> items) {
    const DrawItem& first = items.front();
    const Vector3 backward = _pass.rotation * Vector3::Back();
    size_t count = 0;
    _instances.clear();
    for (const DrawItem& item : items) {
        // The first item always passes, so the count is at least 1. The properties aren't
        // compared: those of the first item serve the whole row.
        if (item.instances.empty() || item.mesh != first.mesh || item.material != first.material) break;
        for (const Matrix4& matrix : item.instances) {
            // With the camera at the origin, figures 5 and 2 units ahead get -5 and -2, so
            // ascending order paints the farther one first. The camera's position would shift all
            // values alike and is left out.
            const float nearness = Dot(matrix.columns[3].XYZ(), backward);
            // A NaN has no place in an order and would break the sort.
            if (std::isfinite(nearness)) _instances.emplace_back(nearness, &matrix);
        }
        ++count;
    }
    // Figures at equal depth keep the order of the list.
    std::ranges::stable_sort(_instances, {}, &std::pair<float, const Matrix4*>::first);

    Brush brush(first.material, first.properties);
    for (const auto& [nearness, matrix] : _instances) {
        brush.Place(*matrix, _pass);
        if (first.material) AddMesh(*first.mesh, 0, brush);
    }
    return count;
}

// The developers' overlay, and the notch, which hides whatever strays out of the safe area.
void Painter::PaintOverlay() {
    _viewport = _gpu.SetTarget(nullptr, wholePicture);
    const Vector2 size = _viewport.Size();
    Brush brush(nullptr, nullptr);
    // Turns pixels into the range from -1 to 1: on a screen 1000 wide, x 250 becomes -0.5.
    brush.Place(Matrix4::Compose({-1, -1, 0}, {}, {2 / size.x, 2 / size.y, 1}), {});
    for (const GuiItem& item : Gui::Items()) {
        _scratch.Clear();
        AddGuiItem(_scratch, item);
        AddBatch(_scratch, brush);
    }

    _scratch.Clear();
    _scratch.texture = nullptr;
    const float top = screen.safeArea.YMax();
    // With a screen of 1000 by 2000 and a safe area that ends at 1900, this covers x 300 to 700
    // and y 1900 to 2000.
    if (top < size.y) _scratch.AddQuad(Rect::FromMinMax({size.x * 0.3f, top}, {size.x * 0.7f, size.y}), {}, Colour32());
    AddBatch(_scratch, brush);
    Flush();
}

void Painter::AddMesh(const Mesh& mesh, size_t submesh, const Brush& brush) {
    if (!brush.Drawn() || submesh >= mesh.submeshes.size()) return;
    Use({.texture = brush.texture, .tiled = true, .holes = brush.holes});
    // Read after Use, which may have emptied the buffer. The indices of the mesh count from here.
    const size_t first = _vertices.size(), count = mesh.vertices.size();
    for (size_t i = 0; i < count; ++i) {
        _vertices.push_back(brush.Apply({mesh.vertices[i], i < mesh.uvs.size() ? mesh.uvs[i] : Vector2(),
                                         i < mesh.colours.size() ? ToColour32(mesh.colours[i]) : plainWhite}));
    }
    const std::vector<int>& corners = mesh.submeshes[submesh];
    for (size_t i = 0; i + 3 <= corners.size(); i += 3) {
        const auto triangle = std::span(corners).subspan(i, 3);
        // The cast makes a negative corner huge, so one comparison catches both ends. The triangle
        // is dropped and the rest of the mesh stays.
        if (std::ranges::any_of(triangle, [count](int corner) { return size_t(corner) >= count; })) continue;
        for (const int corner : triangle) _indices.push_back(first + corner);
    }
}

void Painter::AddBatch(const Batch& batch, Brush brush) {
    if (!brush.Drawn()) return;
    if (batch.clip) brush.ClipTo(*batch.clip);
    if (!batch.vertices.empty()) {
        Use({.texture = batch.texture ? batch.texture.Get() : brush.texture,
             .tiled = ReachesBeyondTexture(batch.vertices, brush.tiling),
             .holes = brush.holes});
        AddQuads(batch.vertices, brush);
    }
    // The material's tiling is meant for its own texture and would move the text's uvs on the
    // glyph sheet.
    brush.tiling = {1, 1, 0, 0};
    if (!batch.runs.empty()) AddText(batch, brush);
}

void Painter::AddText(const Batch& batch, const Brush& brush) {
    Use({.glyphs = true, .holes = brush.holes});
    const auto toPixels = [&](Vector3 local) {
        const Vector4 clip = brush.ToClip(local);
        // From clip space to pixels of the viewport: 0.5 on a width of 800 gives 1.5 * 400 = 600.
        return Scale(Vector2{clip.x / clip.w + 1, clip.y / clip.w + 1}, _viewport.Size() / 2);
    };
    // Pictures use another texture than the glyphs. Gathered here, they cost one change of state
    // for the batch, and lie over its text.
    std::vector<Vertex> pictures;
    const auto addPicture = [&](std::span<const Vertex> corners) {
        pictures.insert(pictures.end(), corners.begin(), corners.end());
    };
    const Typesetter::Output output{.toPixels = toPixels,
                                    .addQuad = [&](std::span<const Vertex> corners) { AddQuads(corners, brush); },
                                    .addPicture = addPicture,
                                    .flush = [this] { Flush(); }};
    for (const TextRun& run : batch.runs) {
        // A run that reaches past the glyphs is skipped, since subspan must stay within them.
        if (size_t(run.first) + run.count > batch.glyphs.size()) continue;
        Typesetter::Set(_typeface, run, std::span(batch.glyphs).subspan(run.first, run.count), output);
    }
    if (pictures.empty()) return;
    Use({.texture = batch.texture, .holes = brush.holes});
    AddQuads(pictures, brush);
}

void Painter::AddQuads(std::span<const Vertex> corners, const Brush& brush) {
    for (; corners.size() >= 4; corners = corners.subspan(4)) {
        // The indices go first, while the size of the buffer is still the number of the quad's
        // first corner.
        for (const int corner : {0, 1, 2, 2, 3, 0}) _indices.push_back(_vertices.size() + corner);
        for (const Vertex& corner : corners.first(4)) _vertices.push_back(brush.Apply(corner));
    }
}

void Painter::Use(const GpuState& state) {
    if (state != _state) Flush();
    _state = state;
}

void Painter::Flush() {
    // The order of the test matters: a flush without glyphs leaves the mark standing, so the sheet
    // is still sent before the next glyphs are drawn.
    if (_state.glyphs && std::exchange(_typeface.sheetChanged, false)) {
        _gpu.SetGlyphSheet(Typeface::sheetSide, _typeface.Sheet());
    }
    _gpu.Draw(_state, _vertices, _indices);
    _vertices.clear();
    _indices.clear();
}

}  // namespace engine
