#pragma once

#include "map/framework/pools/InstanceLease.h"

namespace game {

// Keeps a few clouds below the camera while it is over the world map. They stay where they were made: a new one comes
// when the camera has left the others, and those far behind go. Main thread only.
class MapCloudManager : public Object, public Singleton<MapCloudManager> {
public:
    // The camera's distances from which on the middle and the far kind are wanted.
    static constexpr float Cloud1Distance = 50, Cloud2Distance = 120;

    class MapCloud : public Object {
    public:
        static Ref<MapCloud> Create() { return MakeRef<MapCloud>(); }

        void Initilize(Vector3 place, int level, float distance, Vector3 camera);
        void Recycle() { _instance.End(); }

        Vector3 position() const { return _position; }
        void set_position(Vector3 place);
        SceneObject* go() const { return _instance.Get(); }

        int lod = 0;
        uint8_t type = 0;        // near, middle, far
        Vector3 cameraPosition;  // when it was made; the two distances count from there
        float recycleDistance = 30, createDistance = 20;

    private:
        Vector3 _position;
        InstanceLease _instance;

        BOOST_DESCRIBE_CLASS(MapCloud, (),
                             (Create, Initilize, Recycle, position, set_position, go, lod, type, cameraPosition,
                              recycleDistance, createDistance),
                             (), ())
    };

    static MapCloudManager& instance() { return Instance(); }

    // In between, Update runs each frame. The first cloud of a run waits for a second.
    void Initialize();
    void Dispose();

    void Update();
    void Recycle();  // all clouds

    void SetCenterWorldPos(float distance, int lod, Vector3 camera);  // where the next one goes
    void CreateCloud(int lod, float distance, Vector3 camera);

    const std::vector<Ref<MapCloud>>& cloudList() const { return _clouds; }
    Transform* root();

    Vector3 centerWorldPos;

private:
    friend Singleton;

    MapCloudManager() = default;

    bool CrossedThreshold(float distance) const;
    bool DropFarClouds(float distance, Vector3 camera);

    std::vector<Ref<MapCloud>> _clouds;
    Weak<Transform> _root;
    Subscription _frames;
    float _secondsOverMap = 0;
    float _lastDistance = 0;

    BOOST_DESCRIBE_CLASS(MapCloudManager, (),
                         (Cloud1Distance, Cloud2Distance, instance, Initialize, Dispose, Update, Recycle,
                          SetCenterWorldPos, CreateCloud, cloudList, root, centerWorldPos),
                         (), ())
};

}  // namespace game
