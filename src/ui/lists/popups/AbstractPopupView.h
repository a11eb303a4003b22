#pragma once

#include "collections/ResetAtEnd.h"
#include "resources/caches/ResourceReleaseFacade.h"
#include "ui/lists/popups/PopupAnimations.h"
#include "ui/views/SkinUser.h"

namespace game {

// The logic of a dialog, on an instance of a template whose root has a ScriptViewSkin and a panel. Each of its four
// moments raises the event first, and then calls the Do… hook. It can be added again once it has closed.
class AbstractPopupView : public IPopupView, public SkinUser {
public:
    AbstractPopupView() = default;
    explicit AbstractPopupView(SceneObject& viewObj);
    static Ref<AbstractPopupView> Make(SceneObject& viewObj) { return MakeRef<AbstractPopupView>(viewObj); }

    int popupId() const final { return _popupId; }
    std::string popupName() const final { return _popupName; }
    engine::Panel* mainPanel() const final;
    std::vector<engine::Panel*> panels() const final;  // those that it had when it was first asked
    SceneObject* sceneObject() const final { return _sceneObject; }

    bool maskInteractive() const final { return _maskInteractive; }
    void set_maskInteractive(bool interactive) final { _maskInteractive = interactive; }
    std::function<void()> onMaskClick() const final { return _onMaskClick; }
    void set_onMaskClick(std::function<void()> action) final { _onMaskClick = std::move(action); }

    BasePopupAnimation* popupAnimation() override { return nullptr; }
    void Dispose() override;  // releases the object

    void BeforeEnter() override { Announce(beforeEnter, &AbstractPopupView::DoBeforeEnter); }
    void AfterEnter() final { Announce(afterEnter, &AbstractPopupView::DoAfterEnter); }
    void BeforeExit() override { Announce(beforeExit, &AbstractPopupView::DoBeforeExit); }
    void AfterExit() final { Announce(afterExit, &AbstractPopupView::DoAfterExit); }

    Event<> beforeEnter, afterEnter, beforeExit, afterExit;

protected:
    virtual void DoBeforeEnter() {}
    virtual void DoAfterEnter() {}
    virtual void DoBeforeExit() {}
    virtual void DoAfterExit() {}

private:
    void Announce(const Event<>& event, void (AbstractPopupView::*hook)());

    static inline int _popupIdCounter = 0;
    static inline const ResetAtEnd _reset{_popupIdCounter};

    Weak<SceneObject> _sceneObject;
    mutable std::vector<Weak<engine::Panel>> _panels;
    int _popupId = 0;
    std::string _popupName;
    bool _maskInteractive = true;
    std::function<void()> _onMaskClick;

    BOOST_DESCRIBE_CLASS(AbstractPopupView, (IPopupView, SkinUser),
                         (Make, beforeEnter, afterEnter, beforeExit, afterExit),
                         (DoBeforeEnter, DoAfterEnter, DoBeforeExit, DoAfterExit), ())
};

// The usual dialog: it shrinks in and vanishes at once, and its part "returnBtn" has the return sound.
class BaseGamePopupView : public AbstractPopupView, public IResourceUnit {
public:
    BaseGamePopupView() = default;
    explicit BaseGamePopupView(SceneObject& viewObj, std::string_view returnBtnClickAudioId = {});
    static Ref<BaseGamePopupView> Make(SceneObject& viewObj, std::string_view returnBtnClickAudioId = {}) {
        return MakeRef<BaseGamePopupView>(viewObj, returnBtnClickAudioId);
    }

    BasePopupAnimation* popupAnimation() override;
    std::string id() const final;  // the object's name
    bool IsActive() const { return sceneObject() && sceneObject()->ActiveInHierarchy(); }

    static inline std::string returnAudio;  // unless the constructor is given another
    Weak<SceneObject> returnBtn;

private:
    Ref<BasePopupAnimation> _popupAnimation;

    BOOST_DESCRIBE_CLASS(BaseGamePopupView, (AbstractPopupView, IResourceUnit),
                         (Make, IsActive, returnAudio, returnBtn), (), ())
};

}  // namespace game
