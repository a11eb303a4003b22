#pragma once

#include "engine/render/renderers/SpriteRenderer.h"
#include "foundation/Engine.h"

namespace game {

// On the root of a scenery template: fits it to the camera. A list that is too short for a level throws.
class MapWorldEntityComponent : public Component {
public:
    virtual void OnReinitialize() {}

    // `factor` is how far the camera has come from the start of its level to the next; 0 on the world map.
    virtual void OnUpdateCameraDistance(float /*distance*/, int /*level*/, float /*factor*/) {}
    void OnRecycle() {}

    uint8_t minLod = 0, maxLod = 0;

private:
    BOOST_DESCRIBE_CLASS(MapWorldEntityComponent, (Component),
                         (OnReinitialize, OnUpdateCameraDistance, OnRecycle, minLod, maxLod), (), ())
};

// Shows the model lods[level + minLod], while that index is below maxLod.
class MapWorld3DComponent : public MapWorldEntityComponent {
public:
    void OnReinitialize() override;  // gives the shared materials their render queues
    void OnUpdateCameraDistance(float distance, int level, float factor) override;

    std::vector<Weak<SceneObject>> lods;

private:
    int _level = -1;
    std::optional<std::vector<Weak<engine::MeshRenderer>>> _renderers;

    BOOST_DESCRIBE_CLASS(MapWorld3DComponent, (MapWorldEntityComponent), (lods), (), ())
};

// Is active from minLod to maxLod, and scales its children with the camera.
class MapWorld2DComponent : public MapWorldEntityComponent {
public:
    struct LODInfo {
        int minLevel = 0, maxLevel = 0;
        std::vector<Weak<engine::SpriteRenderer>> renderers;

        BOOST_DESCRIBE_CLASS(LODInfo, (), (minLevel, maxLevel, renderers), (), ())
    };

    void OnUpdateCameraDistance(float distance, int level, float factor) override;

    std::vector<float> lodScales;     // for the levels 0 to 6; further out the children keep their size
    std::vector<LODInfo> detailCtrl;  // renderers that show at some levels only

private:
    struct Child {
        Weak<Transform> transform;
        Vector3 scale;  // at first
    };

    void OnCreated() override;
    void ShowLevel(int level);

    int _level = 0;
    std::vector<Child> _children;

    BOOST_DESCRIBE_CLASS(MapWorld2DComponent, (MapWorldEntityComponent), (lodScales, detailCtrl), (), ())
};

}  // namespace game
