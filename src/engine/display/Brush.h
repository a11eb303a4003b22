#pragma once

#include "engine/display/Gpu.h"
#include "engine/render/Draw.h"
#include "engine/render/frame/Batch.h"

namespace engine {

// What a material, the properties that go before it, and a clip area do to vertices.
class Brush {
public:
    Brush(const Material* material, const Properties* properties);

    bool Drawn() const { return !_shader || _shader->drawn; }

    // With `facesCamera`, or where the shader says so, the rotation is the camera's.
    void Place(const Matrix4& toWorld, const DrawPass& pass, bool facesCamera = false);
    void ClipTo(Rect local);

    Vector4 ToClip(Vector3 local) const { return _toClip * Vector4{local.x, local.y, local.z, 1}; }
    const Matrix4& ToWorld() const { return _toWorld; }
    GpuVertex Apply(const Vertex& vertex) const;

    const Texture* texture = nullptr;
    const std::vector<Vector4>* holes = nullptr;
    Vector4 tiling{1, 1, 0, 0};

private:
    const Shader* _shader = nullptr;
    Colour _tint = Colour::White();
    bool _grey = false;
    Vector4 _clip{0.5f, 0.5f, 0, 0};  // offset and scale that take the area to 0 to 1
    bool _clipsInWorld = false;
    Matrix4 _toWorld, _toClip;
};

}  // namespace engine
