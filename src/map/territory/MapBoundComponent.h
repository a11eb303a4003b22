#pragma once

#include "collections/ILDictionary.h"
#include "engine/render/renderers/Renderer.h"
#include "map/territory/BoundMesh.h"

namespace game {

class Resource;

// From squares of territory to the border that the player sees: it clusters them, traces the outline of a cluster, and
// lays a band along that. Materials and scene objects belong to the main thread; the rest is free of state.
class MapBoundComponent : public BoundMesh {
public:
    using BoundPoint = game::BoundPoint;
    using BoundLine = game::BoundLine;
    using Material = engine::Material;

    static constexpr int LINE_MARERIAL_BLUE = 0, LINE_MARERIAL_WHITE = 1, LINE_MARERIAL_GREEN = 2,
                         LINE_MARERIAL_RED = 3;
    static constexpr int LINE_MARERIAL_BLUE_DOTTED = 4, LINE_MARERIAL_WHITE_DOTTED = 5, LINE_MARERIAL_GREEN_DOTTED = 6,
                         LINE_MARERIAL_RED_DOTTED = 7;
    static inline std::array<Weak<Material>, 8> LineMaterials;  // empty until they are loaded

    static void LoadMaterials();
    static void OnLoadResComplete(const std::vector<Ref<Resource>>& resources);
    static void InitMaterials(Material* blue, Material* white, Material* green, Material* red, Material* blueDotted,
                              Material* whiteDotted, Material* greenDotted, Material* redDotted);
    static void SetMaterial(engine::MeshRenderer& renderer, int lineMaterial);
    static Material* GetMaterial(int type, bool dotted);  // 1 blue, 2 green, 3 red, else white

    // Whether they overlap or share a side; corners that meet don't count.
    static bool IsIntersection(const BoundPoint& a, const BoundPoint& b);
    static bool IsIntersectArea(const BoundPoint& point, const std::optional<std::vector<BoundPoint>>& points);

    // The squares that hang together. Their order within a cluster decides which fort owns the border.
    static ILDictionary<int, std::vector<BoundPoint>> GetBoundPointListMap(const std::vector<BoundPoint>& points);

    static std::vector<BoundLoop> Calculate(const std::vector<BoundPoint>& points, Vector2Int anchor);

    // The border of a cluster, mirrored as the world is, or null without squares; and that of one square around the
    // object's origin. The caller places it. Corners are always built.
    static SceneObject* CreateBound(const std::optional<std::vector<BoundPoint>>& pointList, const BoundPoint& anchor,
                                    Material* material, bool hasCorner);
    static SceneObject* CreateBound(int r, Material* material, bool hasCorner);

private:
    // clang-format off
    BOOST_DESCRIBE_CLASS(MapBoundComponent, (BoundMesh),
                         (LINE_MARERIAL_BLUE, LINE_MARERIAL_WHITE, LINE_MARERIAL_GREEN, LINE_MARERIAL_RED,
                          LINE_MARERIAL_BLUE_DOTTED, LINE_MARERIAL_WHITE_DOTTED, LINE_MARERIAL_GREEN_DOTTED,
                          LINE_MARERIAL_RED_DOTTED, LineMaterials, LoadMaterials, OnLoadResComplete, InitMaterials,
                          SetMaterial, GetMaterial, IsIntersection, IsIntersectArea, GetBoundPointListMap, Calculate,
                          (SceneObject* (const std::optional<std::vector<BoundPoint>>&, const BoundPoint&, Material*, bool))
                              CreateBound,
                          (SceneObject* (int, Material*, bool)) CreateBound),
                         (), ())
    // clang-format on
};

}  // namespace game
