#pragma once

#include "collections/ILDictionary.h"
#include "map/framework/core/MapEntity.h"

namespace game::ZIV::Framework::Map {

// The entities of one display type that are in use, by identity, under one root below the city's. An entity's callback
// may add and remove entities. Main thread only.
class MapEntityCollection : public Object {
public:
    explicit MapEntityCollection(int type);
    static Ref<MapEntityCollection> Make(int type) { return MakeRef<MapEntityCollection>(type); }

    // Of all at once.
    bool visible() { return Root().ActiveSelf(); }
    void set_visible(bool value) { Root().SetActive(value); }

    void Add(MapEntity& entity);  // throws for an identity that is there
    bool Exists(int64_t id) const { return _entities.ContainsKey(id); }
    MapEntity* Get(int64_t id) const { return _entities[id].Get(); }
    int Count() const { return _entities.Count(); }

    // The entity is left without parent.
    bool Remove(int64_t id) { return Take(id) != nullptr; }
    Ref<MapEntity> Take(int64_t id);

    // Those in view hear of a distance that has changed. Of the others the persistent ones are told, and the rest
    // appended to `removes`.
    void UpdateViewport(float distance, int lod, const VisibleQueue& visibilities,
                        std::vector<Ref<MapEntity>>& removes);
    void UpdateCameraDistance(float distance, int lod, const VisibleQueue& visibilities);

    // A level that falls reaches only those in view.
    void UpdateLod(int last, int lod, const VisibleQueue& visibilities);

    // Gives all to the pool; without one they are only let go.
    void Clear(MapEntityPool* pool);

private:
    void ForEach(const auto& visit);
    SceneObject& Root();

    const int _type;
    ILDictionary<int64_t, Ref<MapEntity>> _entities;
    float _lastDistance = 0;
    Weak<SceneObject> _root;

    BOOST_DESCRIBE_CLASS(MapEntityCollection, (),
                         (Make, visible, set_visible, Add, Exists, Get, Count, Remove, Take, UpdateViewport,
                          UpdateCameraDistance, UpdateLod, Clear),
                         (), ())
};

// The member's name, or else the number.
std::string DisplayTypeName(int type);

}  // namespace game::ZIV::Framework::Map
