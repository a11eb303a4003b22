#pragma once

#include "puzzle/core/framework/ZLogicBase.h"
#include "puzzle/events/LevelEvents.h"

namespace game {

// What goes with the end of a level: the music, the reports, the festival's currency, and the answer to
// EraseTryEndGame.
class ZEraseGameLogic : public ZLogicBase {
public:
    using VideoAnswer = std::function<void(bool watched, int reward)>;

    // There are no videos, so it answers at once that none was watched.
    static void TryWatchVide(ZEraseRuntimeData&, const VideoAnswer& answer);

protected:
    void registerEvents() override;

private:
    void OnFinish(const GameEvents::EraseGameFinish& finish);
    void OnFailed();
    void OfferContinue(const GameEvents::EraseTryEndGame& question);
    void PauseMusic(bool pause);

    bool _isUnlimitEnergy = false;

    BOOST_DESCRIBE_CLASS(ZEraseGameLogic, (ZLogicBase), (TryWatchVide), (), (_isUnlimitEnergy))
};

}  // namespace game
