#pragma once

#include "collections/Singleton.h"
#include "engine/render/renderers/Renderer.h"
#include "foundation/Engine.h"
#include "resources/AssetLease.h"

namespace game {

// A place where the mask thins: fully in a square, and less and less over a band round it.
class CityFogOfWarData : public Object {
public:
    // The caller goes on to set centre and band.
    static Ref<CityFogOfWarData> GenerateData(float range, float density, Transform* followed, bool isDinamic);

    // Scripts call these; a point ends with its last holder.
    static void Recycle(CityFogOfWarData*) {}
    static void Dispose() {}

    const int64_t ID = _curId++;
    int centerX = 0, centerY = 0;  // a vertex of the mask
    float blurDensity = 0;         // the opacity that it takes away
    float squareRange = 0;         // half the square's side, in world units
    float cirleRange = 0;          // the band's width, in whole steps of the mask
    Colour rgb = Colour::White();

    bool isDynamic = false;  // it follows the transform, and isn't painted
    Weak<Transform> trans;

private:
    static inline int64_t _curId = 0;

    BOOST_DESCRIBE_CLASS(CityFogOfWarData, (),
                         (GenerateData, Recycle, Dispose, ID, centerX, centerY, blurDensity, squareRange, cirleRange,
                          rgb, isDynamic, trans),
                         (), ())
};

// The fog over the whole city: a grid whose vertex colours hold its opacity, within a frame of fog five times as wide.
// Columns follow tile x, and rows tile y. Main thread only.
class CityFogOfWarMask : public Object, public Singleton<CityFogOfWarMask> {
public:
    static constexpr size_t MostDynamicPoints = 100;

    static CityFogOfWarMask& instance() { return Instance(); }

    // Once, until Dispose. A template brings its own meshes, the frame as its child "Border".
    void Initialize(int widthSegCount, int heightSegCount, std::string_view borderPath, std::string_view vertMat,
                    std::string_view fragMat, std::string_view tplPath, bool useTemplate, bool useFragment);
    bool initialized() const { return _initialized; }
    SceneObject* fogSceneObject() const { return _mask; }
    void Dispose();

    // ---- Place and look. Each acts only on a change.

    Vector3 posValue() const { return _posValue; }
    void set_posValue(Vector3 position);
    float ZValue() const { return _zValue; }
    void set_ZValue(float z);
    float alpha() const { return _alpha; }
    void set_alpha(float value);
    bool isVisible() const { return _isVisible; }
    void set_isVisible(bool shown);
    void SetColor(Colour colour) const;

    // ---- Points. One that is known is kept once, but painted as often as that is asked for.

    void AddData(CityFogOfWarData* data, bool refreshColor);
    void RemoveData(CityFogOfWarData* data, bool refreshColor);
    void RefreshMeshColor(const CityFogOfWarData* data, bool add);

    // Paints all static points. The debug mode first gives each the three values.
    void RefreshMeshColorAll(bool add, bool resetColor, float range, float blur, float cirleRange, bool debugMode);
    void DelayRefreshColor() { RefreshMeshColorAll(true, false, 1, 1, 1, false); }
    void ClearColor();

    // While it is active: packs the first dynamic points as (x, y, density, range). No material reads them.
    void ProcessingBuffer();
    const std::array<Vector4, MostDynamicPoints>& PackedPoints() const { return _packed; }
    void SetAreas(const std::vector<Vector4>&) {}
    float CalcAlpha(float, float, float, float blur, float, float) const { return blur; }

    // ---- Conversions

    static inline Vector3 cityBasePosOffset;
    static Vector3 GetCityPivotPos(int cityGridX, int cityGridY);
    static Vector2Int WorldPostoCityGridPos(Vector3 worldPos, int cityGridX, int cityGridY);
    Vector2Int WorldPostoGridPos(Vector3 pivotPos, Vector3 worldPos, float scale) const;  // the nearest step
    void SetCityXY(int x, int y);

    bool isActive = false;
    int selfCityX = 0, selfCityY = 0;

private:
    friend Singleton;

    CityFogOfWarMask();

    void TakeFromTemplate(std::string_view path);
    void Generate(int heightSegments);
    void SetLayer(int layer) const;

    const float _width;
    int _widthSegments = 1;
    bool _initialized = false, _usingTemplate = false;
    Weak<SceneObject> _mask, _border;
    AssetLease<engine::Material> _maskMaterial, _borderMaterial;
    Ref<engine::Mesh> _mesh, _borderMesh;
    std::vector<Colour> _originalColours;

    Vector3 _posValue;
    float _zValue = 0, _alpha = 1;
    bool _isVisible = false;

    std::vector<Ref<CityFogOfWarData>> _points;
    std::array<Vector4, MostDynamicPoints> _packed;

    BOOST_DESCRIBE_CLASS(CityFogOfWarMask, (),
                         (instance, Initialize, initialized, fogSceneObject, Dispose, posValue, set_posValue, ZValue,
                          set_ZValue, alpha, set_alpha, isVisible, set_isVisible, SetColor, AddData, RemoveData,
                          RefreshMeshColor, RefreshMeshColorAll, DelayRefreshColor, ClearColor, ProcessingBuffer,
                          SetAreas, CalcAlpha, cityBasePosOffset, GetCityPivotPos, WorldPostoCityGridPos,
                          WorldPostoGridPos, SetCityXY, isActive, selfCityX, selfCityY),
                         (), ())
};

}  // namespace game
