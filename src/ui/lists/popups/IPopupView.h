#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Panel.h"
#include "foundation/Engine.h"
#include "foundation/IDisposable.h"

namespace game {

class BasePopupAnimation;

// A dialog as the popup stack sees it.
class IPopupView : public virtual IDisposable {
public:
    virtual int popupId() const = 0;  // no two views share one
    virtual std::string popupName() const = 0;
    virtual engine::Panel* mainPanel() const = 0;
    virtual std::vector<engine::Panel*> panels() const = 0;
    virtual SceneObject* sceneObject() const = 0;

    virtual bool maskInteractive() const = 0;
    virtual void set_maskInteractive(bool interactive) = 0;
    virtual std::function<void()> onMaskClick() const = 0;
    virtual void set_onMaskClick(std::function<void()> action) = 0;

    virtual void BeforeEnter() = 0;
    virtual void AfterEnter() = 0;
    virtual void BeforeExit() = 0;
    virtual void AfterExit() = 0;

    virtual BasePopupAnimation* popupAnimation() = 0;  // may be null

    BOOST_DESCRIBE_CLASS(IPopupView, (IDisposable),
                         (popupId, popupName, mainPanel, panels, sceneObject, maskInteractive, set_maskInteractive,
                          onMaskClick, set_onMaskClick, BeforeEnter, AfterEnter, BeforeExit, AfterExit, popupAnimation),
                         (), ())
};

}  // namespace game
