#pragma once

#include "engine/scene/SceneObject.h"
#include "map/framework/core/MapElement.h"

namespace game::ZIV::Framework::Map {

// What shows a display record: a pooled scene object, bound while the record is in view. Main thread only.
class MapEntity : public virtual Object {
public:
    // Of a persistent entity. Out of view it follows one change of level, and no more until it is seen again.
    enum class CameraState { None, Visible, Disvisible, LodUpdated };
    BOOST_DESCRIBE_NESTED_ENUM(CameraState, None, Visible, Disvisible, LodUpdated)

    MapEntity();

    // For the map manager, in this order. Recycle also ends the updates and resets position and scale.
    void Reinitialize(MapDisplayData& record);
    void UpdateCameraDistance(float distance, int lod);
    void UpdateLod(int lastLod, int lod);
    void SetVisibleToCamera(bool visible, float distance, int lod);
    void Recycle();

    // OnUpdate in every frame, from the next pass on.
    void RequestUpdate();
    void UnrequestUpdate() { _isUpdating = false; }
    bool isUpdating() const { return _isUpdating; }

    std::string name() const { return sceneObject->name; }
    void set_name(std::string value) { sceneObject->name = std::move(value); }
    virtual Vector3 position() const { return transform->LocalPosition(); }
    virtual void set_position(Vector3 value) { transform->SetLocalPosition(value); }
    Vector3 scale() const { return transform->LocalScale(); }
    void set_scale(Vector3 value) { transform->SetLocalScale(value); }

    // Without ForceActive nothing makes it active.
    bool active() const { return sceneObject->ActiveSelf(); }
    void set_active(bool value) { sceneObject->SetActive(value && _forceActive); }
    bool ForceActive() const { return _forceActive; }
    void set_ForceActive(bool value);

    CameraState cameraState() const { return _cameraState; }

    virtual void OnCameraVisible(bool visible) { set_active(visible); }  // the framework never calls it
    virtual void PlayAnim(int /*animId*/) {}

    // A plain entity has no components.
    virtual IMapEntityComponent* GetComponent(uint8_t /*type*/) { return nullptr; }
    virtual void RefreshAllComponent() {}
    virtual void RefreshComponent(uint8_t /*type*/, const Value& /*customData*/) {}
    virtual void RecycleComponent(uint8_t /*type*/, bool /*remove*/) {}
    virtual void RecycleAllComponent(bool /*remove*/) {}

    Weak<SceneObject> sceneObject;  // the same for its whole life, unless a kind gives it up for good
    Weak<Transform> transform;

    // Of the record.
    int64_t identity = 0;
    int type = 0;
    engine::RectInt bounds;

    bool isOutsideRecyclable = true;  // else it is persistent: it stays until its element leaves the tree
    int SortOrder = 0;

protected:
    virtual void OnReinitialize(MapDisplayData& /*record*/) {}
    virtual void OnUpdateCameraDistance(float /*distance*/, int /*lod*/) {}
    virtual void OnUpdateLod(int /*lastLod*/, int /*lod*/) {}
    virtual void OnUpdate() {}
    virtual void OnRecycle() {}

private:
    friend class MapEntityPool;
    friend class MapManager;

    Value _context;  // keeps the record's element while it is shown
    int64_t _edition = 0;
    float _lastDistance = 0;
    int _lastLod = -1;
    CameraState _cameraState = CameraState::None;
    bool _forceActive = true;
    bool _isUpdating = false;
    bool _inUpdateList = false;
    bool _parked = false;

    BOOST_DESCRIBE_CLASS(MapEntity, (),
                         (Reinitialize, UpdateCameraDistance, UpdateLod, SetVisibleToCamera, Recycle, RequestUpdate,
                          UnrequestUpdate, isUpdating, name, set_name, position, set_position, scale, set_scale, active,
                          set_active, ForceActive, set_ForceActive, cameraState, OnCameraVisible, PlayAnim,
                          GetComponent, RefreshAllComponent, RefreshComponent, RecycleComponent, RecycleAllComponent,
                          sceneObject, transform, identity, type, bounds, isOutsideRecyclable, SortOrder),
                         (OnReinitialize, OnUpdateCameraDistance, OnUpdateLod, OnUpdate, OnRecycle), ())
};

}  // namespace game::ZIV::Framework::Map
