#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"
#include "resources/IAsyncResourceRequest.h"

namespace game {

// Shows one instance of the template at `path`, which it loads asynchronously. Pose and visibility may be set before
// the instance is there. The owner calls Dispose when it is done; a holder that just goes cancels its load, and leaves
// its instance where it is. Main thread only.
class LocalAsyncTemplate : public IDisposable {
public:
    // A reset flag imposes the holder's value on the instance; without it the holder takes over the instance's. The
    // indicator is shown while a load runs.
    explicit LocalAsyncTemplate(Transform* parent = nullptr, std::string fallbackPath = {}, bool resetPosition = false,
                                bool resetRotation = false, bool resetScale = false, SceneObject* indicator = nullptr);
    static Ref<LocalAsyncTemplate> Create(Transform* parent, std::string fallbackPath, bool resetPosition,
                                          bool resetRotation, bool resetScale, SceneObject* indicator);
    ~LocalAsyncTemplate() override;

    // The old instance stays until the new one arrives; an empty path removes it. A failed load empties the path.
    const std::string& path() const { return _path; }
    void set_path(std::string path);

    Vector3 position() const { return _position.value; }
    Vector3 worldPosition() const { return _worldPosition.value; }
    Quaternion rotation() const { return _rotation.value; }
    Vector3 scale() const { return _scale.value; }
    bool visible() const { return _visible; }
    void set_position(Vector3 position);
    void set_worldPosition(Vector3 position);
    void set_rotation(Quaternion rotation);
    void set_scale(Vector3 scale);
    void set_visible(bool visible);

    SceneObject* templateObject() const { return _instance; }
    Transform* parent() const { return _parent; }
    const std::string& fallbackPath() const { return _fallbackPath; }

    // Leaves the indicator as it is.
    void Dispose() override;

    Weak<SceneObject> indicator;
    Event<> onLoadTemplateComplete;  // after each load, failed ones too

protected:
    virtual void OnSetPathComplete() {}
    virtual engine::EngineObject* AssetGetter() { return _instance; }
    virtual void AssetSetter(engine::EngineObject* asset);
    virtual void ClearInProgressLoading();
    virtual void ClearExistAsset();

    // The fallback is for a path that gives no request, not for a load that fails.
    virtual void PerformAsyncLoad(const std::string& path, const std::string& fallbackPath);
    virtual Ref<IAsyncResourceRequest> CreateRequest(const std::string& requestPath);
    virtual void BeforeDispose() {}
    virtual void DoDisposeAsset(engine::EngineObject* instance);

    Weak<Transform> _parent;
    std::string _path;

private:
    // One value of the instance's pose.
    template <class T, T (Transform::*get)() const, void (Transform::*set)(T)>
    struct Kept {
        void Set(T wanted, SceneObject* instance);
        void Settle(Transform& arrived);

        T value;
        bool imposed = false;
    };

    void OnLoadTemplateComplete();
    void ShowIndicator(bool shown) const;

    Weak<SceneObject> _instance;
    std::string _fallbackPath;
    Ref<IAsyncResourceRequest> _request;
    Kept<Vector3, &Transform::LocalPosition, &Transform::SetLocalPosition> _position;
    Kept<Vector3, &Transform::Position, &Transform::SetPosition> _worldPosition{};
    Kept<Quaternion, &Transform::LocalRotation, &Transform::SetLocalRotation> _rotation;
    Kept<Vector3, &Transform::LocalScale, &Transform::SetLocalScale> _scale;
    bool _visible = true;

    BOOST_DESCRIBE_CLASS(LocalAsyncTemplate, (IDisposable),
                         (Create, path, set_path, position, set_position, worldPosition, set_worldPosition, rotation,
                          set_rotation, scale, set_scale, visible, set_visible, templateObject, parent, fallbackPath,
                          indicator, onLoadTemplateComplete),
                         (), ())
};

}  // namespace game
