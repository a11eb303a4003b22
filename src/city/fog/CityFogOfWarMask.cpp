/*
 * Covers the city with a sheet of fog and opens it by lowering the alpha of the mesh's vertices.
 * Initialize takes the sheet from a template or generates it, and keeps a copy of the untouched
 * colours for ClearColor. Points that stand still are worked into the vertex colours when they are
 * added, removed or refreshed, while moving ones are only gathered into an array by
 * ProcessingBuffer. Dispose gives back the sheets and materials, after which Initialize may run
 * again.
 */
#include "city/fog/CityFogOfWarMask.h"

#include "city/fog/FogObjects.h"
#include "city/grid/CityUtils.h"
#include "engine/scene/World.h"
#include "foundation/scene/Live.h"
#include "foundation/scene/ShaderValue.h"
#include "map/framework/camera/CameraComponents.h"
#include "map/framework/pools/SceneObjectPool.h"

namespace game {
namespace {

// At this limit in both directions the grid has 1025 by 1025 vertices, about a million, so an int
// can index them.
constexpr int mostMaskSegments = 1024;

// A white square round the origin, whose texture coordinates are world units.
Ref<engine::Mesh> MakeFogGrid(int columns, int rows, float side) {
    const auto mesh = MakeRef<engine::Mesh>();
    std::vector<int> triangles;
    for (int row = 0; row <= rows; ++row) {
        for (int column = 0; column <= columns; ++column) {
            const Vector2 place{side / columns * column, side / rows * row};
            // Vertices run row by row with columns + 1 to a row, an order that RefreshMeshColor
            // relies on. With 2 columns, vertex 4 has 7 above it, and its cell becomes the
            // triangles 7, 5, 4 and 7, 8, 5, which wind the same way.
            const int here = std::ssize(mesh->vertices), above = here + columns + 1;
            mesh->vertices.push_back({place.x - side / 2, place.y - side / 2, 0});
            mesh->uvs.push_back(place);
            // The last row and column only close the cells before them and start none of their
            // own.
            if (row == rows || column == columns) continue;
            triangles.insert(triangles.end(), {above, here + 1, here, above, above + 1, here + 1});
        }
    }
    mesh->colours.assign(mesh->vertices.size(), Colour::White());
    mesh->SetTriangles(std::move(triangles));
    mesh->RecalculateNormals();
    mesh->RecalculateBounds();
    return mesh;
}

SceneObject* MakeFogSheet(std::string name, engine::Mesh& mesh) {
    SceneObject* sheet = SceneObjectPool::instance().Get();
    mesh.name = sheet->name = std::move(name);
    sheet->Add<engine::MeshHolder>()->mesh = &mesh;
    sheet->Add<engine::MeshRenderer>();
    sheet->SetActive(true);
    return sheet;
}

void RecycleFogSheet(SceneObject* sheet) {
    if (!sheet) return;
    // The components go at once, and the layer is put back, because the pool may hand this object
    // to someone who knows nothing of fog; MakeFogSheet adds new ones each time.
    engine::World::DestroyNow(sheet->Get<engine::MeshRenderer>());
    engine::World::DestroyNow(sheet->Get<engine::MeshHolder>());
    sheet->layer = 0;
    SceneObjectPool::instance().Recycle(sheet);
}

engine::Renderer* RendererOfSheet(const SceneObject* sheet) {
    return sheet ? sheet->Get<engine::Renderer>() : nullptr;
}

}  // namespace

Ref<CityFogOfWarData> CityFogOfWarData::GenerateData(float range, float density, Transform* followed, bool isDinamic) {
    // The centre and cirleRange are not set here; a point that stands still needs them before it
    // is added with a refresh.
    const auto point = MakeRef<CityFogOfWarData>();
    point->squareRange = range;
    point->blurDensity = density;
    point->trans = followed;
    point->isDynamic = isDinamic;
    return point;
}

CityFogOfWarMask::CityFogOfWarMask() : _width(CityConst::CityRealWidth) {
    // The hook belongs to the mask that was made last. It holds that mask weakly and returns false
    // when the mask is gone or not initialized.
    CameraAdjust::refreshCityFog = [self = Weak(this)](float range, float blur, float circleRange) {
        if (!self || !self->initialized()) return false;
        self->RefreshMeshColorAll(true, true, range, blur, circleRange, true);
        return true;
    };
}

void CityFogOfWarMask::Initialize(int widthSegCount, int heightSegCount, std::string_view borderPath,
                                  std::string_view vertMat, std::string_view fragMat, std::string_view tplPath,
                                  bool useTemplate, bool useFragment) {
    // A second call is ignored until Dispose. Bad counts throw before any member has changed.
    if (_initialized) return;
    if (std::min(widthSegCount, heightSegCount) < 1 || std::max(widthSegCount, heightSegCount) > mostMaskSegments) {
        throw std::out_of_range(fmt::format("a fog mask can't have {} by {} cells", widthSegCount, heightSegCount));
    }
    _widthSegments = widthSegCount;
    _usingTemplate = useTemplate;
    // With a template, widthSegCount must still match the template's mesh, because
    // RefreshMeshColor computes vertex indices from it.
    useTemplate ? TakeFromTemplate(tplPath) : Generate(heightSegCount);
    _originalColours = _mesh->colours;
    _initialized = true;

    _mask->transform->SetLocalPosition(Vector3{_posValue.x, _posValue.y, _zValue});
    _mask->transform->SetAngles({0, 180, 45});
    // set_isVisible acts only on a change, so a visibility chosen before the sheets existed has to
    // be applied here.
    SetLayer(_isVisible ? 0 : FogLayer(false));
    // The material is returned as a lease and kept in a member until Dispose, as the sheets go on
    // using it.
    const auto dress = [](const SceneObject* sheet, std::string_view path) {
        AssetLease material(ResourceFacade::instance().LoadMaterial(path));
        if (auto* renderer = RendererOfSheet(sheet)) renderer->SetSharedMaterial(material);
        return material;
    };
    _maskMaterial = dress(_mask, useFragment ? fragMat : vertMat);
    _borderMaterial = dress(_border, borderPath);
}

void CityFogOfWarMask::TakeFromTemplate(std::string_view path) {
    SceneObject* instance = ResourceFacade::instance().LoadTemplate(path);
    auto* holder = instance ? instance->Get<engine::MeshHolder>() : nullptr;
    if (!holder || !holder->mesh) {
        // The instance is given back before the throw, since no member holds it yet.
        ResourceFacade::instance().Unload(instance);
        throw std::invalid_argument(fmt::format("the template \"{}\" has no mesh for the fog", path));
    }
    _mask = instance;
    _mesh = holder->OwnMesh();
    // The border is optional; the methods that change layer or colour skip a missing one.
    const Transform* border = instance->transform->Find("Border");
    _border = border ? &*border->sceneObject : nullptr;
}

void CityFogOfWarMask::Generate(int heightSegments) {
    _mesh = MakeFogGrid(_widthSegments, heightSegments, _width);
    _mask = MakeFogSheet("CityFogOfWar", *_mesh);

    // The border is five widths across in 20 cells, so a cell is a quarter of the width. Clearing
    // vertices 9 to 11 round the centre at 10 leaves a hole half a width across. It fades to full
    // fog at vertices 8 and 12, half a width from the centre, which is just where the mask ends.
    constexpr int cells = 20;
    _borderMesh = MakeFogGrid(cells, cells, 5 * _width);
    for (int row = 9; row <= 11; ++row) {
        for (int column = 9; column <= 11; ++column) _borderMesh->colours[row * (cells + 1) + column].a = 0;
    }
    _border = MakeFogSheet("Border", *_borderMesh);
    _border->transform->SetParent(_mask->transform, engine::Keep::LocalPose);
}

void CityFogOfWarMask::Dispose() {
    _initialized = false;
    _points.clear();
    _mesh = _borderMesh = nullptr;
    _maskMaterial = {};
    _borderMaterial = {};
    // The members are cleared before the sheets are given back, so nothing here refers to a sheet
    // that is already in the pool.
    const Weak<SceneObject> mask = std::exchange(_mask, nullptr), border = std::exchange(_border, nullptr);
    // The template's border is a child of the mask and goes with it. Generated sheets are returned
    // one by one, the child before its parent.
    if (_usingTemplate) return ResourceFacade::instance().Unload(mask);
    RecycleFogSheet(border);
    RecycleFogSheet(mask);
}

void CityFogOfWarMask::set_posValue(Vector3 position) {
    if (position == _posValue) return;
    _posValue = position;
    if (_mask) _mask->transform->SetLocalPosition(position);
}

void CityFogOfWarMask::set_ZValue(float z) {
    if (std::exchange(_zValue, z) == z || !_mask) return;
    const Vector3 position = _mask->transform->LocalPosition();
    _mask->transform->SetLocalPosition({position.x, position.y, z});
}

void CityFogOfWarMask::set_alpha(float value) {
    if (std::exchange(_alpha, value) != value) SetColor(Colour::White().WithAlpha(value));
}

void CityFogOfWarMask::set_isVisible(bool shown) {
    if (std::exchange(_isVisible, shown) != shown) SetLayer(FogLayer(shown));
}

void CityFogOfWarMask::SetLayer(int layer) const {
    for (SceneObject* sheet : {_mask.Get(), _border.Get()}) {
        if (sheet) sheet->layer = layer;
    }
}

// This colour goes to the materials and leaves the vertex colours alone, so fading the whole fog
// doesn't disturb the openings made by the points.
void CityFogOfWarMask::SetColor(Colour colour) const {
    SetShaderValue(RendererOfSheet(_mask), "_Color", colour);
    SetShaderValue(RendererOfSheet(_border), "_Color", colour);
}

void CityFogOfWarMask::AddData(CityFogOfWarData* data, bool refreshColor) {
    // A moving point without anything to follow has no place, so it is refused. Moving points
    // don't touch the vertex colours; ProcessingBuffer reads them.
    if (!data || (data->isDynamic && !data->trans)) return;
    if (!std::ranges::count(_points, Ref(data))) _points.emplace_back(data);
    if (refreshColor && !data->isDynamic) RefreshMeshColor(data, true);
}

void CityFogOfWarMask::RemoveData(CityFogOfWarData* data, bool refreshColor) {
    if (!data) return;
    // The list may hold the last reference to the point, and it is still read after the erase.
    const Ref<CityFogOfWarData> point(data);
    std::erase(_points, point);
    if (refreshColor && !data->isDynamic) RefreshMeshColor(data, false);
}

// Lowers or raises the alpha in a square round the point: fully in the core, then fading over the
// band. With cells of 1 unit, a squareRange of 2.5 and a cirleRange of 3, the core is 2 and the
// band 3. A vertex 4 away is 2 beyond the core, so its share is 1/3 and it gets 1/9 of the
// density.
void CityFogOfWarMask::RefreshMeshColor(const CityFogOfWarData* data, bool add) {
    if (!_mesh || !data) return;
    const int64_t last = _widthSegments;  // of the rows too
    const int64_t core = engine::Floor(data->squareRange / (_width / last)), band = engine::Truncate(data->cirleRange);
    // The sums are made in 64 bits, so a far centre or a long reach can't overflow before the
    // loops cut them to the grid.
    const int64_t centreX = data->centerX, centreY = data->centerY, reach = core + band;
    for (int64_t row = std::max<int64_t>(0, centreY - reach); row <= std::min(last, centreY + reach); ++row) {
        for (int64_t column = std::max<int64_t>(0, centreX - reach); column <= std::min(last, centreX + reach);
             ++column) {
            const int64_t vertex = column + (last + 1) * row;
            if (vertex >= std::ssize(_mesh->colours)) return;
            // The greater of the two distances counts, so the rings are square. With a band of 0
            // the loops end at the core, and the division by the band is never reached.
            const int64_t beyond = std::max(std::abs(column - centreX), std::abs(row - centreY)) - core;
            const float share = beyond <= 0 ? 1 : 1 - static_cast<float>(beyond) / band;
            const float amount = data->blurDensity * share * share;
            Colour& colour = _mesh->colours[vertex];
            // Clamping drops the excess where points overlap. Two of 0.8 take an alpha of 1 to 0.2
            // and then 0, and removing one gives 0.8, where a rebuild gives 0.2.
            // RefreshMeshColorAll with resetColor starts from the original colours.
            colour = data->rgb.WithAlpha(engine::Clamp01(colour.a + (add ? -amount : amount)));
        }
    }
}

void CityFogOfWarMask::RefreshMeshColorAll(bool add, bool resetColor, float range, float blur, float cirleRange,
                                           bool debugMode) {
    if (!_initialized) return;
    // Without the reset, the amounts are added on top of those already in the colours. In debug
    // mode the new values are written into the points themselves and stay there afterwards.
    if (resetColor) ClearColor();
    for (const Ref<CityFogOfWarData>& point : _points) {
        if (point->isDynamic) continue;
        if (debugMode) {
            point->blurDensity = blur;
            point->squareRange = range;
            point->cirleRange = cirleRange;
        }
        RefreshMeshColor(point.Get(), add);
    }
}

void CityFogOfWarMask::ClearColor() {
    if (_mesh) _mesh->colours = _originalColours;
}

void CityFogOfWarMask::ProcessingBuffer() {
    if (!isActive) return;
    size_t count = 0;
    for (const Ref<CityFogOfWarData>& point : _points) {
        // The followed object may have gone since the point was added, so it is tested again.
        // Points that no longer fit in the array are left out.
        if (!point->isDynamic || !point->trans || count == _packed.size()) continue;
        const Vector3 place = point->trans->Position();
        _packed[count++] = {place.x, place.y, point->blurDensity, point->squareRange};
    }
}

Vector3 CityFogOfWarMask::GetCityPivotPos(int cityGridX, int cityGridY) {
    return CityUtils::GetCityPivotPos(cityGridX, cityGridY);
}

Vector2Int CityFogOfWarMask::WorldPostoCityGridPos(Vector3 worldPos, int cityGridX, int cityGridY) {
    // The offset from the city's pivot is projected on the city's own axes, which turns a world
    // position into a local one for the grid lookup.
    const Vector3 fromPivot = worldPos + cityBasePosOffset - GetCityPivotPos(cityGridX, cityGridY);
    return CityUtils::CityLocalPosToGridPos(Dot(fromPivot, CityConst::upVector),
                                            Dot(fromPivot, CityConst::rightVector));
}

Vector2Int CityFogOfWarMask::WorldPostoGridPos(Vector3 pivotPos, Vector3 worldPos, float scale) const {
    // The distance along each axis is counted in steps of scale and rounded to the nearest: 2.6
    // units at a scale of 1 is cell 3. The scale must not be 0.
    const auto along = [&](Vector3 axis) { return engine::Round(Dot(worldPos - pivotPos, axis) / scale); };
    return {along(CityConst::rightVector), along(CityConst::upVector)};
}

void CityFogOfWarMask::SetCityXY(int x, int y) {
    selfCityX = x;
    selfCityY = y;
}

}  // namespace game
