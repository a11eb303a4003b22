#pragma once

#include "map/framework/core/LodEntity.h"
#include "map/views/ViewGuide.h"
#include "ui/views/BaseScriptView.h"

namespace game {

// The view that a component of an entity drives: a bar, a bubble, an effect. Scripts derive from it. It may have no
// view object; then the steps that need one are left out, but for AddFollowTarget.
class EntityComponentView : public BaseScriptView {
public:
    // ---- For its component, in this order

    void BindSkin(SceneObject* viewObj, LodEntity* lodEntity);
    virtual void AfterBindSkin();  // puts the object at the origin of GetViewRoot
    virtual void OnLoadComplete() {}

    // The node that it shows. Another than before calls OnDataChange.
    void SetDisplayDate(MapElement* displayData);

    virtual void OnAppear();
    virtual void Refresh() {}
    virtual void OnUpdateCameraDistance(LodEntity& /*entity*/, float /*distance*/, int /*lod*/) {}
    virtual void OnDisappear();  // also removes the guide
    void Dispose() final;        // the object is left to its owner

    // ---- For scripts

    // Pins it on the screen over a new anchor below the parent. With an anchor already, nothing.
    void AddFollowTarget(Transform* targetParent, std::string targetName);
    virtual void ResetFollowTarget();

    // An effect that points at it, at that widget depth. A second call only moves it.
    virtual void AddGuide(Vector3 offset, int depth, const std::string& assetPath);
    virtual void RemoveGuide() { _guide.Remove(); }

    Transform* viewRoot() const { return _viewRoot; }

    Weak<Transform> uiFollowTarget;
    bool onGuide = false;  // the scripts' own; binding and disposal clear it

protected:
    virtual Transform* GetViewRoot() { return nullptr; }
    virtual void OnDataChange() {}
    virtual void BeforeViewDispose() {}

    Weak<MapElement> _data;
    Weak<LodEntity> _lodEntity;
    Weak<Transform> _viewRoot;
    Weak<SceneObject> _guideEffectContainer;  // the view object, unless a subclass names another

private:
    ViewGuide _guide;

    BOOST_DESCRIBE_CLASS(
        EntityComponentView, (BaseScriptView),
        (BindSkin, AfterBindSkin, OnLoadComplete, SetDisplayDate, OnAppear, Refresh, OnUpdateCameraDistance,
         OnDisappear, AddFollowTarget, ResetFollowTarget, AddGuide, RemoveGuide, viewRoot, uiFollowTarget, onGuide),
        (GetViewRoot, OnDataChange, BeforeViewDispose, _data, _lodEntity, _viewRoot, _guideEffectContainer), ())
};

// Describes a view to make for an entity's HUD.
class UIComponentContext : public Object {
public:
    // One that was recycled, as new, or a new one. Recycle each only once.
    static Ref<UIComponentContext> Allcocate();
    static void Recycle(UIComponentContext* context);

    Vector3 offset;
    Value viewData;
    std::string viewPath;
    std::string targetName = "followTarget";
    bool inCity = true;
    Weak<Transform> uifollowParent;

private:
    BOOST_DESCRIBE_CLASS(UIComponentContext, (),
                         (Allcocate, Recycle, offset, viewData, viewPath, targetName, inCity, uifollowParent), (), ())
};

}  // namespace game
