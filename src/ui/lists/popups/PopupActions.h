#pragma once

#include "ui/lists/popups/PopupFacade.h"
#include "ui/root/MaskContext.h"

namespace game {

// Something that the popup manager does for each popup whose mode shares a bit with this one's.
class BasePopupAction : public Object {
public:
    explicit BasePopupAction(uint32_t popupMode = 0) : mode(popupMode) {}

    virtual void ExecuteBeforeShow(Transform* /*popupRoot*/, IPopupView*, PopupParam*) {}
    virtual void ExecuteAfterShow(Transform* /*popupRoot*/, IPopupView*, PopupParam*) {}
    virtual void ExecuteBeforeHide(Transform* /*popupRoot*/, IPopupView*, PopupParam*) {}
    virtual void ExecuteAfterHide(Transform* /*popupRoot*/, IPopupView*, PopupParam*) {}
    virtual void Refresh(IPopupView*, PopupParam*) {}

    uint32_t mode;
    Weak<IPopupFacade> popupManagerDelegate;

    BOOST_DESCRIBE_CLASS(BasePopupAction, (),
                         (ExecuteBeforeShow, ExecuteAfterShow, ExecuteBeforeHide, ExecuteAfterHide, Refresh, mode,
                          popupManagerDelegate),
                         (), ())
};

// Keeps one mask under the topmost of its popups, and parks it when the last has gone. A click or drag on it goes to
// that popup's onMaskClick, unless the popup's parameter is false; the mask closes nothing itself.
class AddMaskPopupAction : public BasePopupAction {
public:
    static constexpr int Z_MASK_INCREMENT = 5;

    // The template has a MaskContext whose rect is a panel, and whose click area is a child.
    explicit AddMaskPopupAction(uint32_t popupMode = 0, std::string maskPath = {})
        : BasePopupAction(popupMode), _maskPath(std::move(maskPath)) {}
    static Ref<AddMaskPopupAction> Make(uint32_t popupMode, std::string maskPath) {
        return MakeRef<AddMaskPopupAction>(popupMode, std::move(maskPath));
    }

    void ExecuteBeforeShow(Transform* popupRoot, IPopupView* view, PopupParam* popupParam) override;
    void ExecuteAfterHide(Transform* popupRoot, IPopupView* view, PopupParam* popupParam) override;
    void Refresh(IPopupView* view, PopupParam* popupParam) override;

    virtual int ZMaskIncrement() const { return Z_MASK_INCREMENT; }  // how far below its popup's depth it lies
    virtual std::string maskPanelName() const { return "MaskPanel"; }
    virtual void OnMaskFirstShow() {}
    virtual void OnMaskFinalHide() {}

private:
    struct MaskPanelBgContext {
        int popupId;
        Weak<IPopupView> view;
        int depth;
        bool clickHide;
    };

    void FetchMask(Transform& popupRoot);
    void ParkMask();
    void ServeTopmost() const;
    void TakeClicks(bool taken) const;

    std::string _maskPath;
    std::vector<MaskPanelBgContext> _depthList;  // by rising depth
    Weak<MaskContext> _context;
    Ref<ResourceToken> _token;  // while it is parked

    BOOST_DESCRIBE_CLASS(AddMaskPopupAction, (BasePopupAction),
                         (Z_MASK_INCREMENT, Make, ZMaskIncrement, maskPanelName, OnMaskFirstShow, OnMaskFinalHide), (),
                         ())
};

// Removes a popup so many seconds after it has opened as its parameter says.
class AutoHidePopupAction : public BasePopupAction {
public:
    explicit AutoHidePopupAction(uint32_t popupMode) : BasePopupAction(popupMode) {}
    static Ref<AutoHidePopupAction> Make(uint32_t popupMode) { return MakeRef<AutoHidePopupAction>(popupMode); }

    void ExecuteAfterShow(Transform* popupRoot, IPopupView* view, PopupParam* popupParam) override;
    void ExecuteAfterHide(Transform* popupRoot, IPopupView* view, PopupParam* popupParam) override;

    BOOST_DESCRIBE_CLASS(AutoHidePopupAction, (BasePopupAction), (Make), (), ())
};

}  // namespace game
