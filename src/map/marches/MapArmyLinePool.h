#pragma once

#include "engine/assets/Material.h"
#include "engine/assets/Mesh.h"
#include "map/framework/MapLayers.h"
#include "map/framework/pools/IBatchRenderContext.h"

namespace game {

// One route of a MapArmyLinePool.
class MapArmyLine : public Object {
public:
    int id = 0;  // its slot
    Vector2 startPos, endPos;
    Ref<engine::Mesh> mesh;
    Weak<engine::Material> material;
    float scrollDeta = 0;  // the shader's "_Step"
    bool active = true;

    // The scripts' own.
    Value data;
    Vector2 dir;
    int fieldId = 0;

private:
    friend class MapArmyLinePool;

    float _width = 0;  // before the camera's factor

    BOOST_DESCRIBE_CLASS(MapArmyLine, (),
                         (id, startPos, endPos, mesh, material, scrollDeta, active, data, dir, fieldId), (), ())
};

// Routes as flat quads without scene objects, whose texture repeats once for each width. It posts itself to the batch
// render manager, if there is one. Main thread only.
class MapArmyLinePool : public IBatchRenderContext {
public:
    // Between these distances of the camera, the widths grow between these factors.
    static inline float minimumScale = 0.1f, maximumScale = 1, minimumDistance = 5, maximumDistance = 30;
    static inline float lineWidth = 0.5f;  // of the last line allocated

    MapArmyLinePool();

    // After these two a line has its full width, until the camera's distance changes.
    Ref<MapArmyLine> AllocateAline(Vector2 startPos, Vector2 endPos, float width, engine::Material* material,
                                   int fieldId);
    void UpdateLineParam(MapArmyLine* line, Vector2 startPos, Vector2 endPos, float width);

    // The last live line takes its slot. One that isn't live here is ignored.
    void RecycleLine(MapArmyLine* line);

    int count() const { return _liveCount; }
    MapArmyLine* GetAt(int index) const { return index >= 0 && index < _liveCount ? _lines[index].Get() : nullptr; }

    // Whoever drives the pool passes on the camera manager's event.
    void OnViewDistanceChanged(float distance, int oldLevel, int level);
    void Dispose();

    bool active() const override { return lineActive && _lodActive; }
    bool supportGPUInstance() const override { return false; }
    void OnGPUInstanceRender() override;  // throws
    void OnNormalRender() override;

    int layer = Layers::FORCEGROUND;
    bool lineActive = true;

private:
    std::span<const Ref<MapArmyLine>> Live() const { return std::span(_lines).first(_liveCount); }

    std::vector<Ref<MapArmyLine>> _lines;  // the live ones first
    int _liveCount = 0;
    float _distance = 0;
    bool _lodActive = true;
    const int _stepId = engine::Shader::PropertyId("_Step");
    engine::Properties _properties;

    BOOST_DESCRIBE_CLASS(MapArmyLinePool, (IBatchRenderContext),
                         (minimumScale, maximumScale, minimumDistance, maximumDistance, lineWidth, AllocateAline,
                          UpdateLineParam, RecycleLine, count, GetAt, OnViewDistanceChanged, Dispose, layer,
                          lineActive),
                         (), ())
};

}  // namespace game
