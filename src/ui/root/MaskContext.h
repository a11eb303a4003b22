#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/widgets/WidgetRect.h"
#include "resources/caches/ResourceReleaseFacade.h"
#include "ui/lists/popups/IPopupView.h"

namespace game {

// On the root of the dark panel that lies under the topmost popup: names its parts, and keeps it just behind that
// popup.
class MaskContext : public Component, public IResourceUnit {
public:
    std::string id() const final { return resId; }

    void FollowZ() const {
        if (!syncZView) return;
        const Vector3 position = transform->LocalPosition();
        transform->SetLocalPosition({position.x, position.y, syncZView->LocalPosition().z + 1});
    }

    Weak<engine::WidgetRect> rect;
    Weak<SceneObject> clickArea;
    Weak<IPopupView> view;      // that it serves
    Weak<Transform> syncZView;  // whose local z it follows
    std::string resId;          // the path of its template

protected:
    void OnAfterFrame() override { FollowZ(); }

private:
    BOOST_DESCRIBE_CLASS(MaskContext, (Component, IResourceUnit), (rect, clickArea, view, syncZView, resId), (), ())
};

}  // namespace game
