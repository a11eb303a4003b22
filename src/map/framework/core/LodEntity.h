#pragma once

#include "collections/ILDictionary.h"
#include "map/framework/core/IMapEntityComponent.h"
#include "map/framework/core/MapEntity.h"

namespace game::ZIV::Framework::Map {

// One level of detail of an entity: components under a scene object of their own, shown over a range of camera levels.
// A component's callback may add and remove components. Main thread only.
class LodEntity : public Object {
public:
    // Moves or scales the level's transform with the camera.
    class ITransformer : public virtual Object {
    public:
        virtual void OnReinitialize(Transform& transform) = 0;
        virtual void OnUpdate(Transform& transform, float distance, int lod) = 0;
        virtual void OnRecycle(Transform& transform) = 0;

        BOOST_DESCRIBE_CLASS(ITransformer, (), (OnReinitialize, OnUpdate, OnRecycle), (), ())
    };

    LodEntity(int minLevel, int maxLevel, Ref<ITransformer> transformer = nullptr);
    static Ref<LodEntity> Make(int minLevel, int maxLevel, Ref<ITransformer> transformer = nullptr);

    void SetLevel(int minLevel, int maxLevel);  // both ends included

    // A second one of a type is left out, and the log says so.
    void AddComponent(IMapEntityComponent& component);
    IMapEntityComponent* GetComponent(uint8_t type) const { return _components[type].Get(); }

    // For its entity, in this order.
    void OnAttach(MapEntity& entity);
    void Reinitialize(MapDisplayData& record);
    void Appear(int lod, float distance);
    void UpdateCameraDistance(float distance, int lod);
    void Disppear();
    void Recycle();

    bool visible() const { return _visible; }
    void set_visible(bool value);

    // Shows or hides components by their canShow, with the custom data or else the display record. Unlike Appear, also
    // those without refreshOnEntityAppear.
    void RefreshAllComponent(float viewDistance, int lod, const Value& customData = {});
    void RefreshComponent(uint8_t type, float viewDistance, int lod, const Value& customData = {});

    void RecycleComponent(uint8_t type, bool remove);
    void RecycleAllComponent(bool remove);

    Weak<SceneObject> sceneObject;
    Weak<MapEntity> parent;
    int minimumLevel = 0, maximumLevel = 0;

protected:
    virtual void OnReinitialize(MapDisplayData& /*record*/) {}
    virtual void OnAppear(int /*lod*/, float /*distance*/) {}
    virtual void OnUpdateCameraDistance(float /*distance*/, int /*lod*/) {}
    virtual void OnDisppear() {}
    virtual void OnRecycle() {}

    Ref<MapDisplayData> _displayData;  // the last one
    float _curDistance = 0;
    int _curLod = 0;

private:
    struct View {
        float distance;
        int lod;
    };

    void ForEachComponent(const auto& visit);
    void Refresh(IMapEntityComponent& component, const Value& customData, std::optional<View> firstView);
    void RecycleOne(IMapEntityComponent& component);

    ILDictionary<uint8_t, Ref<IMapEntityComponent>> _components;
    const Ref<ITransformer> _transformer;
    bool _visible = false;

    BOOST_DESCRIBE_CLASS(LodEntity, (),
                         (Make, SetLevel, AddComponent, GetComponent, OnAttach, Reinitialize, Appear,
                          UpdateCameraDistance, Disppear, Recycle, visible, set_visible, RefreshAllComponent,
                          RefreshComponent, RecycleComponent, RecycleAllComponent, sceneObject, parent, minimumLevel,
                          maximumLevel),
                         (), ())
};

// An entity of several levels, of which it shows at most one: of those that cover the camera's level, the one that
// reaches highest. An override of a hook calls the one here.
class MapLodEntity : public MapEntity {
public:
    void AddLod(LodEntity& level);
    LodEntity* GetLod(int lod) const;

    // The first three reach the level that is shown, the other two all levels.
    IMapEntityComponent* GetComponent(uint8_t type) override;
    void RefreshAllComponent() override;
    void RefreshComponent(uint8_t type, const Value& customData) override;
    void RecycleComponent(uint8_t type, bool remove) override;
    void RecycleAllComponent(bool remove) override;

protected:
    void OnReinitialize(MapDisplayData& record) override;
    void OnUpdateCameraDistance(float distance, int lod) override;
    void OnUpdateLod(int lastLod, int lod) override;
    void OnRecycle() override;
    virtual void UpdateOnLodChange(int /*oldLod*/, int /*newLod*/) {}

    std::vector<Ref<LodEntity>> _lods;  // the highest maximum first
    LodEntity* _working = nullptr;
    float _curDistance = 0;
    int _curLod = 0;

private:
    void ForEachLod(const auto& visit);

    BOOST_DESCRIBE_CLASS(MapLodEntity, (MapEntity), (AddLod, GetLod),
                         (OnReinitialize, OnUpdateCameraDistance, OnUpdateLod, OnRecycle, UpdateOnLodChange), ())
};

}  // namespace game::ZIV::Framework::Map
