#pragma once

#include "foundation/IDisposable.h"
#include "resources/caches/ResourceReleaseFacade.h"
#include "ui/views/SkinUser.h"

namespace game {

// The logic of one instance of a template. Its owner binds it right after the copy is made, and disposes of it before
// that is destroyed. The skin holds its view, so a view is always made by MakeRef.
//
// No constructor reaches an override of Replace: a class that has one is made without arguments, and then bound.
class BaseScriptView : public IResourceUnit, public virtual IDisposable, public SkinUser {
public:
    BaseScriptView() = default;
    explicit BaseScriptView(SceneObject& viewObj) { SetObjectAndViewSkin(viewObj); }
    static Ref<BaseScriptView> Make(SceneObject& viewObj) { return MakeRef<BaseScriptView>(viewObj); }

    virtual void Replace(SceneObject& viewObj) { SetObjectAndViewSkin(viewObj); }
    void SetObjectAndViewSkin(SceneObject& viewObj);
    void Dispose() override;  // forgets object and skin, and leaves them as they are

    SceneObject* sceneObject() const { return _sceneObject; }
    std::string id() const override;  // the object's name

private:
    Weak<SceneObject> _sceneObject;

    BOOST_DESCRIBE_CLASS(BaseScriptView, (IResourceUnit, IDisposable, SkinUser),
                         (Make, Replace, SetObjectAndViewSkin, Dispose, sceneObject, id), (), ())
};

}  // namespace game
