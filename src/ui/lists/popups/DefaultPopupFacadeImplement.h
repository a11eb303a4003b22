#pragma once

#include "ui/lists/popups/PopupActions.h"
#include "ui/lists/popups/PopupAnimations.h"
#include "ui/lists/popups/PopupFacade.h"

#include <deque>

namespace game {

// The popup manager. It gives each popup a depth above all others, runs the actions at each phase, and completes an
// opening or a close when its animation ends, or else a frame later. Main thread only.
//
// Views and actions may add and remove popups from any of their hooks. What they throw while a popup is shown or a
// close is completed is logged, and never holds the queue up.
class DefaultPopupFacadeImplement : public IPopupFacade {
public:
    using Actions = std::vector<Ref<BasePopupAction>>;

    DefaultPopupFacadeImplement(engine::Panel& popPanel, Actions actionList, uint32_t animatedModeFlag,
                                IUpdateFacade& updateFacade);
    static Ref<DefaultPopupFacadeImplement> Make(engine::Panel& popPanel, Actions actionList, uint32_t animatedModeFlag,
                                                 IUpdateFacade& updateFacade) {
        return MakeRef<DefaultPopupFacadeImplement>(popPanel, std::move(actionList), animatedModeFlag, updateFacade);
    }

    bool HasPopup(IPopupView& view, bool includeHiding = true) override;
    bool HasAnyPopup() override { return !_records.empty(); }
    int GetPopupCount() override { return static_cast<int>(_records.size()); }
    bool IsHiding(IPopupView* view) override;
    void ForceRemoveHidingPanel(IPopupView* view, bool withExitNotify) override;
    void AddPopup(IPopupView& view, uint32_t popupMode, PopupQueueMode queueMode = PopupQueueMode::NoQueue,
                  Ref<engine::Map> paramDic = nullptr) override;
    void AddPopup(Transform& parent, IPopupView& view, uint32_t popupMode, PopupQueueMode queueMode,
                  Ref<engine::Map> paramDic);
    void RemovePopup(IPopupView* view, bool removeNow = false) override;
    void RemoveAllPopup() override { RemoveAll(false); }
    void Clear() override { RemoveAll(true); }
    bool IsTopView(IPopupView* view) override;
    IPopupView* GetTopView() override;
    bool CloseTopView(IPopupView* except = nullptr) override;
    void RefreshPopupAction(IPopupView& view, uint32_t popupMode, Value actionParam) override;
    void SetViewAsTop(IPopupView* view) override;

    void StartAnimation(IPopupView& view, bool reverse, BasePopupAnimation::AnimationDelegate endDelegate,
                        PopupParam& popupParam, Value delegateParam) const;
    void LogPanelInfo(std::string_view functionName, IPopupView* view, const Value& param1, const Value& param2) const;

private:
    // With what scripts must not be able to change.
    struct Record : PopupParam {
        Ref<IPopupView> view;
        bool registered = true;
        bool onStack = false;  // it has been given its depth
        bool leaving = false;  // its BeforeExit is running
        float alpha = 1;       // of its panel, before it opened or when it began to leave: the greater
    };
    using Phase = void (BasePopupAction::*)(Transform*, IPopupView*, PopupParam*);
    using Completion = void (DefaultPopupFacadeImplement::*)(Record&);

    Ref<Record> Find(const IPopupView* view) const;
    Ref<Record> Top(bool atRest, const IPopupView* except = nullptr) const;
    Ref<BasePopupAnimation> AnimationOf(const Record& record) const;  // null unless its mode asks for one
    void Execute(Phase phase, Record& record) const;

    void Enqueue(Record& record);
    void Show(Record& record);
    void ShowNext();
    void Deal(Record& record);
    void CompleteOpen(Record& record);

    void Hide(Record& record, bool removeNow);
    void AnnounceExit(Record& record) const;
    void CompleteClose(Record& record);
    void Undeal(Record& record);
    void Unregister(Record& record);
    void RemoveAtOnce(Record& record);
    void RemoveAll(bool dispose);
    void ResetPopupDepth();

    void Animate(Record& record, bool reverse, Completion completion);
    void CompleteNextFrame(Record& record, Ref<ILimitUpdator> PopupParam::*handle, Completion completion);
    void Cancel(Ref<ILimitUpdator>& handle) const;

    const Weak<Transform> _popupRoot;
    const Actions _actionList;
    const uint32_t _animatedModeFlag;
    const Ref<IUpdateFacade> _updateFacade;

    std::vector<Ref<Record>> _records;  // in the order of adding
    std::deque<Ref<Record>> _popupQueue;
    Ref<Record> _currentPopup;
    std::vector<Record*> _cachedSortList;  // valid only inside ResetPopupDepth, which it spares allocating
    int _popupDepth = PopupConfig::INITIALIZE_POPUP_DEPTH;
    int _popupZ = PopupConfig::INITIALIZE_POPUP_Z;

    // clang-format off
    BOOST_DESCRIBE_CLASS(DefaultPopupFacadeImplement, (IPopupFacade),
                         (Make, (void (IPopupView&, uint32_t, PopupQueueMode, Ref<engine::Map>)) AddPopup,
                          (void (Transform&, IPopupView&, uint32_t, PopupQueueMode, Ref<engine::Map>)) AddPopup,
                          StartAnimation, LogPanelInfo),
                         (), ())
    // clang-format on
};

}  // namespace game
