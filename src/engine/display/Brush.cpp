/*
 * Turns the engine's vertices into those the GPU code draws. The constructor reads the shader
 * properties, Place sets the matrices, and ClipTo may replace the clip range that came from the
 * properties; Apply then combines all of it for each vertex, so it comes last.
 */
#include "engine/display/Brush.h"

namespace engine {
namespace {

// Looked up by name once, when the first brush is made, and shared by all brushes.
struct DrawnProperties {
    int texture = Shader::PropertyId("_MainTex");
    int tiling = Shader::PropertyId("_MainTex_ST");
    int step = Shader::PropertyId("_Step");
    int colour = Shader::PropertyId("_Color");
    int tint = Shader::PropertyId("_TintColor");
    int alpha = Shader::PropertyId("_Alpha");
    int strength = Shader::PropertyId("_ColorStrength");
    int grey = Shader::PropertyId("_GrayEffect");
    int clip = Shader::PropertyId("_ClipRange0");
    int holes = Shader::PropertyId("_RectArr");
};

// A mirrored thing stays mirrored.
Matrix4 Facing(const Matrix4& matrix, Quaternion rotation) {
    const Vector3 x = matrix.columns[0].XYZ(), y = matrix.columns[1].XYZ(), z = matrix.columns[2].XYZ();
    // In a mirrored matrix the cross product of x and y points against z, and that sign goes to
    // the x scale. With scales -2, 1, 1 the product is -2, so x stays -2.
    return Matrix4::Compose(matrix.columns[3].XYZ(), rotation,
                            {x.Length() * Sign(Dot(Cross(x, y), z)), y.Length(), z.Length()});
}

}  // namespace

Brush::Brush(const Material* material, const Properties* properties)
    : _shader(material ? material->shader.Get() : nullptr) {
    static const DrawnProperties ids;
    // The choice is made for each id, so properties that hold just a tint leave the rest to the
    // material.
    const auto holderOf = [&](int id) -> const Properties* {
        if (properties && properties->Contains(id)) return properties;
        return material && material->values.Contains(id) ? &material->values : nullptr;
    };
    const auto read = [&]<class T>(int id, T otherwise) {
        const Properties* holder = holderOf(id);
        return holder ? holder->Get<T>(id) : otherwise;
    };

    texture = read(ids.texture, static_cast<Texture*>(nullptr));
    tiling = read(ids.tiling, tiling);
    // Only the fraction of the step counts: 2.25 lowers the offset by 0.25.
    tiling.w -= std::fmod(read(ids.step, 0.0f), 1.0f);
    const float strength = read(ids.strength, 1.0f);
    // _tint is still white here, so a colour that is not set changes nothing.
    _tint =
        read(ids.colour, _tint) * read(ids.tint, _tint) * Colour{strength, strength, strength, read(ids.alpha, 1.0f)};
    _grey = read(ids.grey, 0) != 0;
    // Without a scale the range counts as unset, and the default puts every vertex at 0.5, which
    // is inside.
    if (const Vector4 range = read(ids.clip, Vector4()); range.z != 0 || range.w != 0) {
        _clip = range;
        _clipsInWorld = true;
    }
    // Borrowed, not copied, so the list must outlive the brush's use. It is null when the value is
    // of another type.
    if (const Properties* holder = holderOf(ids.holes))
        holes = std::get_if<std::vector<Vector4>>(holder->Find(ids.holes));
}

void Brush::Place(const Matrix4& toWorld, const DrawPass& pass, bool facesCamera) {
    _toWorld = facesCamera || (_shader && _shader->facesCamera) ? Facing(toWorld, pass.rotation) : toWorld;
    _toClip = pass.worldToClip * _toWorld;
}

void Brush::ClipTo(Rect local) {
    _clipsInWorld = false;
    // An empty area puts every vertex at -1, outside 0 to 1, so nothing shows.
    _clip = {-1, -1, 0, 0};
    if (local.width <= 0 || local.height <= 0) return;
    // For x 100 and width 200, the offset is -0.5 and the scale 0.005, which takes a local x of
    // 200 to 0.5.
    _clip = {-local.x / local.width, -local.y / local.height, 1 / local.width, 1 / local.height};
}

GpuVertex Brush::Apply(const Vertex& vertex) const {
    const Colour colour = ToColour(vertex.colour) * _tint;
    const float alpha = Clamp01(colour.a);
    const Vector3 clipped = _clipsInWorld ? _toWorld.TransformPoint(vertex.position) : vertex.position;
    // An additive shader sends alpha 0, so that blending takes nothing away from what lies
    // beneath.
    return {.position = ToClip(vertex.position),
            .uv = {vertex.uv.x * tiling.x + tiling.z, vertex.uv.y * tiling.y + tiling.w},
            .colour = {colour.r * alpha, colour.g * alpha, colour.b * alpha, _shader && _shader->additive ? 0 : alpha},
            .inClip = {clipped.x * _clip.z + _clip.x, clipped.y * _clip.w + _clip.y},
            .local = vertex.position.XY(),
            .grey = float(_grey || vertex.shade == Shade::Grey),
            .highlight = float(vertex.shade == Shade::Highlight)};
}

}  // namespace engine
