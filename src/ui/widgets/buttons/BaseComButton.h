#pragma once

#include "foundation/IDisposable.h"
#include "resources/caches/ResourceReleaseFacade.h"
#include "ui/views/ScriptViewSkin.h"
#include "ui/widgets/buttons/ComButtonStyle.h"

namespace game {

// The view of a button. It takes over the click of its object's WidgetListener, which keeps it alive until Dispose; so
// it is always made by MakeRef.
class BaseComButton : public IResourceUnit, public virtual IDisposable {
public:
    explicit BaseComButton(SceneObject& viewObj);
    static Ref<BaseComButton> Make(SceneObject& viewObj) { return MakeRef<BaseComButton>(viewObj); }

    void Dispose() override;
    virtual void SetColorStyle(ComButtonColor) {}

    std::string id() const override { return _sceneObject->name; }
    SceneObject* sceneObject() const { return _sceneObject; }

    std::function<void(SceneObject*)> onClick;

protected:
    // Null without a skin, and for a part of another kind.
    template <class T>
    T* Part(std::string_view propName, int predicateIndex = 0) const {
        return _viewSkin ? _viewSkin->Part<T>(propName, predicateIndex) : nullptr;
    }

    Weak<ScriptViewSkin> _viewSkin;

private:
    Weak<SceneObject> _sceneObject;

    BOOST_DESCRIBE_CLASS(BaseComButton, (IResourceUnit, IDisposable),
                         (Make, Dispose, SetColorStyle, id, sceneObject, onClick), (_viewSkin), ())
};

}  // namespace game
