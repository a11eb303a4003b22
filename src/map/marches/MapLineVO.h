#pragma once

#include "map/marches/RouteStore.h"

namespace engine {
class Material;
}

namespace game {

class MeshResourceSetPack;
class Resource;

// The straight route that is drawn under a march or a horde. Main thread only.
class MapLineVO : public RouteElement {
public:
    static inline int globalIndex = 0;

    MapLineVO() : RouteElement(MapObjectDisplayType::ARYM_LINE, globalIndex) {}

    // Listeners still see the old style.
    void UpdateFrom(std::string lineId, int fromX, int fromY, int toX, int toY, int style);

    // After a change of `start` or `end`. With `fixPos` both move a little inward. A line that touches the player's
    // city is seen from further out.
    void UpdatePos(bool fixPos);
    void UpdateQuadTreePositon();

    Vector3 start, end;
    int lineStyle = 0;                                      // which of the store's materials
    float speed = 0;                                        // its user's own
    std::function<void()> onPositionChange, onStyleChange;  // its entity's

private:
    BOOST_DESCRIBE_CLASS(MapLineVO, (RouteElement),
                         (globalIndex, UpdateFrom, UpdatePos, UpdateQuadTreePositon, start, end, lineStyle, speed,
                          onPositionChange),
                         (), ())
};

// All lines, and a material for each style, whose pattern grows with the camera's distance.
class MapLineVOContent : public RouteStore<MapLineVO>, public Singleton<MapLineVOContent> {
public:
    static MapLineVOContent& instance() { return Instance(); }
    ~MapLineVOContent() override;

    void LoadLineMaterial();
    engine::Material* GetMaterial(int index) const;  // null until they are there, and for an unknown style
    Event<> onMaterialsLoaded;

    void UpdateViewport(engine::RectInt viewport, float distance, int lod) override;

    Weak<MeshResourceSetPack> lineMatPack;

private:
    friend Singleton;

    MapLineVOContent();

    void OnPackLoaded(Resource& resource);

    std::vector<Ref<engine::Material>> _lineMats;

    BOOST_DESCRIBE_CLASS(MapLineVOContent, (RouteStore<MapLineVO>),
                         (instance, LoadLineMaterial, GetMaterial, lineMatPack), (), ())
};

}  // namespace game
