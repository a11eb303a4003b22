/*
 * Draws the borders of territory as scene objects with a band mesh and a shared material.
 * GetBoundPointListMap sorts squares into clusters that touch; CreateBound takes the squares of
 * one border, has Calculate trace their outline into loops and BoundMesh turn these into a mesh.
 * The materials sit in LineMaterials by slot, filled by LoadMaterials through OnLoadResComplete or
 * directly by InitMaterials, and have to be there before GetMaterial can hand them out.
 */
#include "map/territory/MapBoundComponent.h"

#include "engine/scene/World.h"
#include "map/framework/MapLayers.h"
#include "map/territory/OutlineTracer.h"
#include "resources/loaders/MultipleLoads.h"

#include <boost/unordered/unordered_flat_map.hpp>

namespace game {
namespace {

// Slots run blue, white, green, red and then the same four dotted, so slot 6 is Green_Dotted.
// InitMaterials keeps this order.
std::string BoundMaterialPath(size_t slot) {
    constexpr std::string_view colours[] = {"Blue", "White", "Green", "Red"};
    return fmt::format("Materials/WorldMap/Mat_Bound_Line_{}{}", colours[slot % 4], slot < 4 ? "" : "_Dotted");
}

SceneObject* CreateBoundObject(const std::vector<BoundLoop>& loops, engine::Material* material) {
    // Built first, as it throws for a loop that lacks a line, and nothing has been added to the
    // scene by then.
    const Ref<engine::Mesh> mesh = BoundMesh::CreateLineMeshWithCorner(loops);
    SceneObject* border = engine::World::Create();
    border->layer = Layers::TERRAIN;
    auto* holder = border->Add<engine::MeshHolder>();
    holder->mesh = mesh;
    holder->OwnMesh();
    border->Add<engine::MeshRenderer>()->SetSharedMaterial(material);
    return border;
}

class SquareClusters {
public:
    void Begin(const BoundPoint& square) { Put(square, _nextKey++); }

    void Join(const BoundPoint& a, const BoundPoint& b) {
        if (!_keys.contains(a.index)) _keys.contains(b.index) ? Put(a, _keys[b.index]) : Begin(a);
        const int key = _keys[a.index];
        if (!_keys.contains(b.index)) return Put(b, key);
        const int otherKey = _keys[b.index];
        if (otherKey == key) return;
        // The whole cluster of `b` moves to the key of `a`, so the keys can have gaps. The loop
        // runs over a copy because Put changes `lists`.
        for (const BoundPoint& square : std::vector(lists[otherKey])) Put(square, key);
        lists.Remove(otherKey);
    }

    ILDictionary<int, std::vector<BoundPoint>> lists;

private:
    void Put(const BoundPoint& square, int key) {
        lists.GetOrAdd(key).push_back(square);
        _keys[square.index] = key;
    }

    boost::unordered_flat_map<int, int> _keys;  // by a square's index
    int _nextKey = 0;
};

}  // namespace

void MapBoundComponent::LoadMaterials() {
    std::vector<MultipleAsyncResLoadRequest::LoadResource> wanted;
    for (const int slot :
         {LINE_MARERIAL_RED, LINE_MARERIAL_GREEN, LINE_MARERIAL_BLUE, LINE_MARERIAL_WHITE, LINE_MARERIAL_RED_DOTTED,
          LINE_MARERIAL_GREEN_DOTTED, LINE_MARERIAL_BLUE_DOTTED, LINE_MARERIAL_WHITE_DOTTED}) {
        wanted.push_back({BoundMaterialPath(slot), ResourceType::Material});
    }
    MakeRef<MultipleAsyncResLoadRequest>()->LoadAsync(wanted, OnLoadResComplete);
}

void MapBoundComponent::OnLoadResComplete(const std::vector<Ref<Resource>>& resources) {
    // A material that fails to load thus leaves its slot null instead of keeping the former one.
    LineMaterials = {};
    for (const Ref<Resource>& resource : resources) {
        auto* material = resource ? dynamic_cast<Material*>(resource->Asset.Get()) : nullptr;
        if (!material) continue;
        material->renderQueue = MAP_ENTITY_RENDERQUEUE::Map_Bound;
        for (size_t slot = 0; slot < LineMaterials.size(); ++slot) {
            if (resource->Name == BoundMaterialPath(slot)) LineMaterials[slot] = material;
        }
    }
}

void MapBoundComponent::InitMaterials(Material* blue, Material* white, Material* green, Material* red,
                                      Material* blueDotted, Material* whiteDotted, Material* greenDotted,
                                      Material* redDotted) {
    LineMaterials = {blue, white, green, red, blueDotted, whiteDotted, greenDotted, redDotted};
}

void MapBoundComponent::SetMaterial(engine::MeshRenderer& renderer, int lineMaterial) {
    if (lineMaterial < 0 || lineMaterial >= std::ssize(LineMaterials)) {
        throw std::out_of_range(fmt::format("there is no border material {}", lineMaterial));
    }
    Material* material = LineMaterials[lineMaterial];
    renderer.SetSharedMaterial(material);
    // InitMaterials stores materials without setting their queue, so it is set here; a null slot
    // is passed on to the renderer.
    if (material) material->renderQueue = MAP_ENTITY_RENDERQUEUE::Map_Bound;
}

engine::Material* MapBoundComponent::GetMaterial(int type, bool dotted) {
    const int solid = type == 1   ? LINE_MARERIAL_BLUE
                      : type == 2 ? LINE_MARERIAL_GREEN
                      : type == 3 ? LINE_MARERIAL_RED
                                  : LINE_MARERIAL_WHITE;
    // The dotted slots repeat the solid ones in order, so one offset serves all colours: in
    // InitMaterials' order green is 2 and the dotted ones begin at 4, which makes dotted green 6.
    return LineMaterials[solid + (dotted ? LINE_MARERIAL_BLUE_DOTTED : 0)];
}

bool MapBoundComponent::IsIntersection(const BoundPoint& a, const BoundPoint& b) {
    // The distance at which two squares lie edge to edge. With r of 1 and 2 it is 4: centres (4,
    // 3) apart still share an edge, while (4, 4) apart touch only at a corner, which doesn't
    // count.
    const int64_t reach = int64_t{a.r} + b.r + 1;
    const int64_t dx = std::abs(int64_t{a.x} - b.x), dy = std::abs(int64_t{a.y} - b.y);
    return dx <= reach && dy <= reach && (dx != reach || dy != reach);
}

bool MapBoundComponent::IsIntersectArea(const BoundPoint& point, const std::optional<std::vector<BoundPoint>>& points) {
    return points &&
           std::ranges::any_of(*points, [&](const BoundPoint& other) { return IsIntersection(point, other); });
}

ILDictionary<int, std::vector<BoundPoint>> MapBoundComponent::GetBoundPointListMap(
    const std::vector<BoundPoint>& points) {
    SquareClusters clusters;
    for (const BoundPoint& a : points) {
        bool placed = false;
        for (const BoundPoint& b : points) {
            if (a.index == b.index || !IsIntersection(a, b)) continue;
            clusters.Join(a, b);
            placed = true;
        }
        // IsIntersection is symmetric, so a square that an earlier one pulled in meets that one
        // again above and counts as placed. Squares are told apart by index alone, so each needs
        // its own.
        if (!placed) clusters.Begin(a);
    }
    return std::move(clusters.lists);
}

std::vector<BoundLoop> MapBoundComponent::Calculate(const std::vector<BoundPoint>& points, Vector2Int anchor) {
    return OutlineTracer(points).Trace(anchor);
}

SceneObject* MapBoundComponent::CreateBound(const std::optional<std::vector<BoundPoint>>& pointList,
                                            const BoundPoint& anchor, Material* material, bool) {
    if (!pointList || pointList->empty()) return nullptr;
    SceneObject* border = CreateBoundObject(Calculate(*pointList, {anchor.x, anchor.y}), material);
    // Right steps by -1 in x; half a turn about y maps x to -x and so undoes that mirroring.
    border->transform->SetLocalRotation(Quaternion::Euler(0, 180, 0));
    return border;
}

SceneObject* MapBoundComponent::CreateBound(int r, Material* material, bool) {
    const auto half = static_cast<float>(r);
    // Four clockwise turns, starting with Right. For r = 2 the band's outer edge spans x from -3
    // to 2 and y from -2 to 3, five cells each way. For r = 0 the lines have no direction and the
    // mesh stays empty.
    const Vector3 corners[] = {{half, half}, {-half, half}, {-half, -half}, {half, -half}};
    BoundLoop loop;
    for (int i = 0; i < 4; ++i) loop.push_back(MakeRef<BoundLine>(corners[i], corners[(i + 1) % 4]));
    return CreateBoundObject({loop}, material);
}

}  // namespace game
