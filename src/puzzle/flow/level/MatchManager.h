#pragma once

#include "engine/scene/World.h"
#include "foundation/components/ZBehaviourBase.h"
#include "puzzle/core/framework/ZGestureRecognizer2d.h"
#include "puzzle/flow/level/PuzzleMiniBattleInitData.h"

namespace game {

class ZEraseLogic;

// The way into the puzzle and out of it. A game has its own managers, dialogs and event bus, which all end with it, and
// so does whatever listens on that bus; only the pool of views stays. The caller learns the outcome by the callbacks of
// its start data, each of which may end the game and begin the next.
class MatchManager : public ZBehaviourBase {
public:
    using SceneLoaded = std::function<void(engine::Scene, engine::SceneLoadMode)>;

    // The one that was created or played on last; null without one.
    static MatchManager* Current() { return _current; }

    // While a game runs it only sets CanCtrl. `isPaTa` also switches the world's cameras off. When a template is
    // missing or the level can't be played it throws, and the game has ended.
    void PlayGame(PuzzleMiniBattleInitData& battleInitData, SceneLoaded loadedAction = {}, bool isPaTa = false);
    void Init();

    // The game's objects are there until the end of the frame, or until the next game begins. No callback is called.
    void ExitGame();

    // An instance below this object; with `autoDestroy` it ends with the game. Throws for a missing template.
    SceneObject& LoadMatchObj(std::string_view resPath, bool autoDestroy);
    static void InitObj(Transform* par, Transform& target);

    // While it is off the board takes no taps and drags.
    bool CanCtrl() const { return ZGestureRecognizer2d::CanCtrl; }
    void set_CanCtrl(bool can) { ZGestureRecognizer2d::CanCtrl = can; }

    bool isFighting = false;
    Ref<PuzzleMiniBattleInitData> BattleInitData;  // of the running game, or the last
    Weak<ZEraseLogic> EraseLogic;
    Weak<SceneObject> pool;

private:
    void OnCreated() override { _current = this; }

    static inline Weak<MatchManager> _current;

    std::vector<Weak<SceneObject>> _listMatchObj;
    std::vector<Weak<SceneObject>> _ending;
    SceneLoaded _loadedAction;
    int _interfaceHides = 0;

    BOOST_DESCRIBE_CLASS(MatchManager, (ZBehaviourBase),
                         (PlayGame, Init, ExitGame, LoadMatchObj, InitObj, CanCtrl, set_CanCtrl, isFighting,
                          BattleInitData, EraseLogic, pool),
                         (), ())
};

// Passes the end of a game, the wish to leave it and the purchase of a booster from the bus to the start data.
class EraseEvent : public ZBehaviourBase {
public:
    // They go to the start data of this moment, also after a restart with other data.
    void ListenOnFinish();

    BOOST_DESCRIBE_CLASS(EraseEvent, (ZBehaviourBase), (ListenOnFinish), (), ())
};

}  // namespace game
