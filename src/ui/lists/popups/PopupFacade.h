#pragma once

#include "collections/ResetAtEnd.h"
#include "ui/lists/popups/PopupParam.h"

namespace game {

// The stack of dialogs, and the queue of those that wait for the current one.
class IPopupFacade : public virtual Object {
public:
    // These count a popup from its adding until its close is complete. Without `includeHiding`, one whose closing
    // animation plays is left out.
    virtual bool HasPopup(IPopupView& view, bool includeHiding = true) = 0;
    virtual bool HasAnyPopup() = 0;
    virtual int GetPopupCount() = 0;

    // Ends a close at once, so that the view can be added again. The queue waits for the next close.
    virtual bool IsHiding(IPopupView* view) = 0;
    virtual void ForceRemoveHidingPanel(IPopupView* view, bool withExitNotify) = 0;

    // The mode's bits choose the actions, and whether it is animated. Adding twice, and removing what wasn't added,
    // are a std::invalid_argument. `removeNow` skips the animation: the close then takes one frame.
    virtual void AddPopup(IPopupView& view, uint32_t popupMode, PopupQueueMode queueMode = PopupQueueMode::NoQueue,
                          Ref<engine::Map> paramDic = nullptr) = 0;
    virtual void RemovePopup(IPopupView* view, bool removeNow = false) = 0;

    // At once. Clear disposes of the views too.
    virtual void RemoveAllPopup() = 0;
    virtual void Clear() = 0;

    // GetTopView passes over what is closing, the other two also over what is still opening. CloseTopView does what a
    // click on the mask would, if the view has that, and else removes it.
    virtual bool IsTopView(IPopupView* view) = 0;
    virtual IPopupView* GetTopView() = 0;
    virtual bool CloseTopView(IPopupView* except = nullptr) = 0;

    virtual void RefreshPopupAction(IPopupView& view, uint32_t popupMode, Value actionParam) = 0;
    virtual void SetViewAsTop(IPopupView* view) = 0;

    BOOST_DESCRIBE_CLASS(IPopupFacade, (),
                         (HasPopup, HasAnyPopup, GetPopupCount, IsHiding, ForceRemoveHidingPanel, AddPopup, RemovePopup,
                          RemoveAllPopup, Clear, IsTopView, GetTopView, CloseTopView, RefreshPopupAction, SetViewAsTop),
                         (), ())
};

// Where everybody finds the stack that the scripts have installed.
class PopupFacade {
public:
    static IPopupFacade* instance() { return _impl.Get(); }  // null before the first
    static void SetPopupImplement(Ref<IPopupFacade> impl) { _impl = std::move(impl); }

private:
    static inline Ref<IPopupFacade> _impl;
    static inline const ResetAtEnd _reset{_impl};

    BOOST_DESCRIBE_CLASS(PopupFacade, (), (instance, SetPopupImplement), (), ())
};

}  // namespace game
