#pragma once

#include "engine/render/renderers/ParticleSystem.h"
#include "engine/widgets/Label.h"
#include "puzzle/core/board/ZCoordinate.h"
#include "puzzle/flow/screens/dialogs/ZGameDialogBase.h"

namespace game {

class ZEraseMapController;

// Stands over the board of a level that is won, and collects the coins of its bonus run, which a tap may skip.
class ZM3GameSuccessDialog : public ZGameDialogBase {
public:
    ZM3GameSuccessDialog() { _isIgnoreMask = true; }

    // `goOn` follows in the next frame; during a festival once the display has handed its currency over.
    void Init(ZEraseMapController& level, Action goOn);

    // Each closes it, and calls back once. The first multiplies the coins of a coin level before.
    void Finish(Action callback);
    void CloseWithSkip(Action callback);
    void CloseAndCallback();

    void OnTapContinue();  // skips the bonus run of a tower's level

    void SyncCoin();
    void SyncFestivalCurrency();
    void FlyCoinAndSync(ZCoordinate cell);
    void FlyFestivalCurrencyAndSync(SceneObject* icon, Vector3 start, float destroyDelay);

    // The three icons are copied for each flight.
    Weak<SceneObject> flyIcon, flyFestivalCurrencyIcon, baseFlyFestivalCurrencyIcon;
    Weak<SceneObject> coinObj, TapContinue;
    Weak<engine::Label> coinLabel, festivalCurrencyLabel;
    Weak<Transform> flyCurrencyTrans;
    Weak<engine::ParticleSystem> collectCoinEffect, collectFestivalCurrencyEffect;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { _tapped.End(); }
    void OnStarted() override;

    bool IsMultiplied() const;
    Vector3 PositionOf(ZCoordinate cell) const;
    void Earn(int coins, ZCoordinate cell);
    void Fly(const SceneObject& icon, Vector3 start, Vector3 end, float stays, Action arrived);
    engine::Routine HandFestivalOver(Action goOn);
    engine::Routine MultiplyCoins();

    Weak<ZEraseMapController> _mapController;
    Action _callback;
    Subscription _tapped;
    std::vector<Weak<SceneObject>> _flyingIcons;

    int _exploreCoin = 0;  // of the bonus run
    int64_t _totalCoin = 0;
    int _baseFestivalCurrency = 0;
    int _exploreFestivalCurrency = -1;  // the first to arrive is what the display hands over
    bool _skipTapped = false, _canSkip = false, _initAnimFinished = false;

    BOOST_DESCRIBE_CLASS(ZM3GameSuccessDialog, (ZGameDialogBase),
                         (Init, Finish, CloseWithSkip, CloseAndCallback, OnTapContinue, SyncCoin, SyncFestivalCurrency,
                          FlyCoinAndSync, FlyFestivalCurrencyAndSync, flyIcon, flyFestivalCurrencyIcon,
                          baseFlyFestivalCurrencyIcon, coinObj, TapContinue, coinLabel, festivalCurrencyLabel,
                          flyCurrencyTrans, collectCoinEffect, collectFestivalCurrencyEffect),
                         (), ())
};

}  // namespace game
