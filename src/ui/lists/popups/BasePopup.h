#pragma once

#include "foundation/events/CallIfSet.h"
#include "ui/util/Parts.h"

namespace game {

// The frame of a dialog: a title, a close button and a return button. Its template wires the two clicks.
class BasePopup : public Component {
public:
    // Without a return action that button is hidden.
    void InitPopup(std::string_view title, std::function<void()> btnClose, std::function<void()> btnReturn = {}) {
        SetPartText(LabTitle, title);
        BtnCloseAction = std::move(btnClose);
        ShowPart(BtnReturn, btnReturn != nullptr);
        if (BtnReturn && btnReturn) BtnReturnAction = std::move(btnReturn);
    }

    void BtnCloseClick() const { CallIfSet(BtnCloseAction); }
    void BtnReturnClick() const { CallIfSet(BtnReturnAction); }

    Weak<engine::Label> LabTitle;
    Weak<Transform> BtnReturn;
    std::function<void()> BtnCloseAction, BtnReturnAction;

    BOOST_DESCRIBE_CLASS(BasePopup, (Component),
                         (InitPopup, BtnCloseClick, BtnReturnClick, LabTitle, BtnReturn, BtnCloseAction,
                          BtnReturnAction),
                         (), ())
};

}  // namespace game
