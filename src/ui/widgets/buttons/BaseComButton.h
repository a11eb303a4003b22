#pragma once

#include "foundation/IDisposable.h"
#include "resources/caches/ResourceReleaseFacade.h"
#include "ui/views/SkinHolder.h"
#include "ui/widgets/buttons/ComButtonStyle.h"

namespace game {

// The view of a button. It takes over the click of its object's WidgetListener, which keeps it alive until Dispose; so
// it is always made by MakeRef.
class BaseComButton : public IResourceUnit, public virtual IDisposable, public SkinHolder {
public:
    explicit BaseComButton(SceneObject& viewObj);
    static Ref<BaseComButton> Make(SceneObject& viewObj) { return MakeRef<BaseComButton>(viewObj); }

    void Dispose() override;
    virtual void SetColorStyle(ComButtonColor) {}

    std::string id() const override { return _sceneObject->name; }
    SceneObject* sceneObject() const { return _sceneObject; }

    std::function<void(SceneObject*)> onClick;

private:
    Weak<SceneObject> _sceneObject;

    BOOST_DESCRIBE_CLASS(BaseComButton, (IResourceUnit, IDisposable, SkinHolder),
                         (Make, Dispose, SetColorStyle, id, sceneObject, onClick), (), ())
};

}  // namespace game
