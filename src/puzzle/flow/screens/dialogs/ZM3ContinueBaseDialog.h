#pragma once

#include "engine/canvas/CanvasText.h"
#include "engine/canvas/RectTransform.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/flow/screens/dialogs/ZGameDialogBase.h"

namespace game {

// Stands over a level that has run out. Once it has closed it asks the bus, by EraseTryEndGame, whether the play goes
// on, and passes the first answer to its callback.
class ZM3ContinueBaseDialog : public ZGameDialogBase {
public:
    using Answer = std::function<void(bool continuePlay)>;

    virtual void Init(ZEraseRuntimeData& runtime, Answer answer);
    void OnClose() override;
    void DoCallback(bool continuePlay);
    void OnPurchase() {}

    Ref<ZEraseRuntimeData> runtimeData;
    Answer callback;

    BOOST_DESCRIBE_CLASS(ZM3ContinueBaseDialog, (ZGameDialogBase),
                         (Init, DoCallback, OnPurchase, runtimeData, callback), (), ())
};

// That of a coin level, which shows what its coins are multiplied by.
class ZGameGoldLevelAddTimeDialog : public ZM3ContinueBaseDialog {
public:
    void Init(ZEraseRuntimeData& runtime, Answer answer) override;

    Weak<SceneObject> goldX1, goldX2, goldX3, plus, booster;
    Weak<engine::CanvasText> costGem;
    Weak<engine::RectTransform> boosterRoot;

    BOOST_DESCRIBE_CLASS(ZGameGoldLevelAddTimeDialog, (ZM3ContinueBaseDialog),
                         (goldX1, goldX2, goldX3, plus, booster, costGem, boosterRoot), (), ())
};

}  // namespace game
