#include "scripting/adapters/PopupAdapters.h"

#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "scripting/adapters/Adapter.h"
#include "ui/lists/popups/AbstractPopupView.h"
#include "ui/lists/popups/PopupActions.h"

namespace game {
namespace {

// clang-format off
template <class View>
class PopupViewAdapterOf : public Adaptor<View> {
public:
    using Adaptor<View>::Adaptor;

private:
    BasePopupAnimation* popupAnimation() override { return this->Override("popupAnimation", [&] { return View::popupAnimation(); }); }
    void Dispose() override { this->Override("Dispose", [&] { View::Dispose(); }); }
    void BeforeEnter() override { this->Override("BeforeEnter", [&] { View::BeforeEnter(); }); }
    void BeforeExit() override { this->Override("BeforeExit", [&] { View::BeforeExit(); }); }
    void DoBeforeEnter() override { this->Override("DoBeforeEnter", [] {}); }
    void DoAfterEnter() override { this->Override("DoAfterEnter", [] {}); }
    void DoBeforeExit() override { this->Override("DoBeforeExit", [] {}); }
    void DoAfterExit() override { this->Override("DoAfterExit", [] {}); }
};

template <class Action>
class PopupActionAdapterOf : public Adaptor<Action> {
public:
    using Adaptor<Action>::Adaptor;

private:
    void ExecuteBeforeShow(Transform* root, IPopupView* view, PopupParam* record) override {
        this->Override("ExecuteBeforeShow", [&] { Action::ExecuteBeforeShow(root, view, record); }, root, view, record);
    }
    void ExecuteAfterShow(Transform* root, IPopupView* view, PopupParam* record) override {
        this->Override("ExecuteAfterShow", [] {}, root, view, record);
    }
    void ExecuteAfterHide(Transform* root, IPopupView* view, PopupParam* record) override {
        this->Override("ExecuteAfterHide", [&] { Action::ExecuteAfterHide(root, view, record); }, root, view, record);
    }
    void Refresh(IPopupView* view, PopupParam* record) override {
        this->Override("Refresh", [&] { Action::Refresh(view, record); }, view, record);
    }
};

class BasePopupActionAdapter : public PopupActionAdapterOf<BasePopupAction> {
public:
    using PopupActionAdapterOf::PopupActionAdapterOf;

private:
    void ExecuteBeforeHide(Transform* root, IPopupView* view, PopupParam* record) override {
        Override("ExecuteBeforeHide", [] {}, root, view, record);
    }
};

class AddMaskPopupActionAdapter : public PopupActionAdapterOf<AddMaskPopupAction> {
public:
    using PopupActionAdapterOf::PopupActionAdapterOf;

private:
    int ZMaskIncrement() const override { return Override(Own("ZMaskIncrement"), [] { return Z_MASK_INCREMENT; }); }
    std::string maskPanelName() const override {
        return Override(Own("maskPanelName"), [&] { return AddMaskPopupAction::maskPanelName(); });
    }
    void OnMaskFirstShow() override { Override("OnMaskFirstShow", [] {}); }
    void OnMaskFinalHide() override { Override("OnMaskFinalHide", [] {}); }
};
// clang-format on

}  // namespace

void AddPopupAdapters(engine::Domain& domain) {
    domain.AddBase<AbstractPopupView, PopupViewAdapterOf<AbstractPopupView>, void(), void(SceneObject&)>();
    domain.AddBase<BaseGamePopupView, PopupViewAdapterOf<BaseGamePopupView>, void(), void(SceneObject&),
                   void(SceneObject&, std::string)>();
    domain.AddBase<BasePopupAction, BasePopupActionAdapter, void(), void(uint32_t)>();
    domain.AddBase<AddMaskPopupAction, AddMaskPopupActionAdapter, void(), void(uint32_t, std::string)>();
}

}  // namespace game
