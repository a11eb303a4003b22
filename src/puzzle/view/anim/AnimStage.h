#pragma once

#include "puzzle/core/board/ZCoordinate.h"
#include "puzzle/view/anim/IEraseAnim.h"
#include "puzzle/view/anim/IGameDisplay.h"

#include <map>
#include <string_view>

namespace engine {
class Sequence;
}

namespace game {

class ZAnimationPlayer;
class ZEraseElement;
class ZEraseElementView;
class ZEraseMap;
class ZEraseMapBoard;
class ZEraseRuntimeData;
enum class ZElementName : uint32_t;

namespace FrameAnim {
class WindAnimPlayer;
}

// What all builders of ZPredefinedAnim share: the board with its display and goal, sequences and effects that end with
// the board, the views of pieces, and the count of what flies to the display. Of all this, only `After` and the making
// and releasing of views heed isEmptyAnim.
class AnimStage : public Object {
public:
    using Action = std::function<void()>;
    using FxBegin = std::function<void(SceneObject& effect)>;
    using FxFinish = std::function<void(SceneObject* effect)>;  // null when somebody has destroyed it
    using WindBegin = std::function<void(FrameAnim::WindAnimPlayer& wind)>;

    ~AnimStage() override;

    // Without a display nothing flies to it, and every target counts as still wanted.
    void Init(IGameDisplay* display, ZEraseRuntimeData& runtime);
    void SetCurrentMap(ZEraseMap& map);

    // Before the board goes: ends all that was begun here, gives every effect back, and lets go of the board. Any
    // callback from here may be the cause.
    virtual void Close();

    ZEraseMapBoard* mapBoard() const { return _mapBoard; }
    ZEraseMapBoard& Board() const { return *_mapBoard; }  // throws without one
    ZAnimationPlayer* player() const;
    IGameDisplay* gameUI() const { return _gameUI; }
    ZEraseRuntimeData* runtimeData() const { return _runtimeData.Get(); }
    ZEraseMap* eraseMap() const { return _eraseMap.Get(); }

    bool isEmptyAnim;
    bool IsHeadless() const { return isEmptyAnim || !_mapBoard; }

    // Time

    // The sequence ends with the board and holds this stage until then, so its callbacks may refer to it.
    Ref<engine::Sequence> Begin();
    // A unit of a wait and a callback; nothing while headless.
    EraseAnim After(float seconds, Action action);
    void TweenDelay(Action callback, float seconds);

    // Effects

    // Shows a pooled effect on the board, or at the origin of a parent, and gives it back. Without `autoRecycle` it is
    // the caller's, who puts it back into the pool; the board ends what still hangs on it. It never finishes in the
    // frame in which it begins; one of duration 0 stays until its particles have run out. An empty object stands in for
    // a missing template, so the callbacks always come. What they throw goes no further.
    void FxWithDuration(std::string_view name, ZCoordinate cell, float duration, float delay = 0, FxBegin begin = {},
                        FxFinish finish = {}, Transform* parent = nullptr, bool reGet = false, bool autoRecycle = true);
    void FxWithDuration(std::string_view name, Vector2 position, float duration, float delay = 0, FxBegin begin = {},
                        FxFinish finish = {}, Transform* parent = nullptr, bool reGet = false, bool autoRecycle = true);
    // At the cell's lower edge.
    void FxWithDurationCurtain(std::string_view name, ZCoordinate cell, float duration, float delay = 0,
                               FxBegin begin = {}, FxFinish finish = {}, Transform* parent = nullptr,
                               bool autoRecycle = true);
    void FrameAnimWithDuration(std::string_view name, ZCoordinate cell, float duration, float delay, WindBegin begin,
                               FxFinish finish = {}, Transform* parent = nullptr);
    // Two specials circle each other at the cell of the first.
    void Whirl(ZEraseElement& first, ZEraseElement& second, std::string_view animation, float seconds, float delay,
               WindBegin begin, FxFinish finish = {}, Action loaded = {});
    void FlashCellGround(ZCoordinate cell, float delay = 0);

    // For an effect without a set time: on the board, and there must be one, until GiveBack, or at the latest Close.
    SceneObject& Lend(std::string_view name, Vector2 position) {
        return Lend(name, position, nullptr, Source::Effects);
    }
    void LendLater(float delay, std::string_view name, Vector2 position, FxBegin begin, Transform* parent = nullptr);
    void GiveBack(SceneObject* effect);

    static void PlayAudio(std::string_view name);  // for the puzzle's player and the game's; no name is no sound
    static void SendSound(std::string_view name);  // for the puzzle's player alone

    // Views

    ZEraseElementView* CreateElementView(ZEraseElement& element);  // null for a piece that has left the board
    void ReleaseElementView(ZEraseElement& element);
    void ReplaceView(ZEraseElement& old, ZEraseElement& made);
    static void PlayAnimToAllUnderLayer(ZEraseElement& top, std::string_view animation);
    static void KillHintBounce(Transform* nudged);

    // The display and the goal

    bool NeedCollectTarget(ZElementName kind) const;
    bool NeedFlyTarget(ZElementName kind) const;
    bool IsGoal(ZLvTarget target) const;
    // The pieces that have left the board for that target, and haven't reached its counter yet.
    int InFlight(ZLvTarget target) const;
    // For the moment in which the piece reaches its counter. It is in flight until this was called or dropped.
    Action ArrivalOf(ZEraseElement& piece);
    void AppendIncreaseTarget(ZEraseElement& element, engine::Sequence* steps);
    EraseAnim CountIfGoal(ZLvTarget target);
    static void IncreaseTargetDisplay(ZLvTarget target);
    static void SyncTargetNeedDisplay(ZLvTarget target);
    static void IncreaseCurrencyDisplay(ZEraseElement& element);
    Vector3 AnchorOnBoard(IGameDisplay::Anchor anchor) const;
    static Vector2 GetUIPos(Vector3 world);  // in pixels from the middle of the screen

protected:
    explicit AnimStage(ZEraseMapBoard* board);

private:
    enum class Source { Effects, NewEffect, Winds, StandIn };
    struct Loan {
        Weak<SceneObject> object;
        std::string name;
        Source source;
    };
    struct Arrival;

    void DelayCall(float seconds, Action action);
    SceneObject& Lend(std::string_view name, Vector2 position, Transform* parent, Source source);
    static void Start(SceneObject& effect, const FxBegin& begin);
    void ShowFor(float duration, float delay, std::function<Weak<SceneObject>()> show, FxFinish finish,
                 bool autoRecycle);

    Weak<ZEraseMapBoard> _mapBoard;
    Weak<IGameDisplay> _gameUI;
    Ref<ZEraseRuntimeData> _runtimeData;
    Ref<ZEraseMap> _eraseMap;
    std::map<int32_t, Loan> _loans;  // by the id of the object
    std::vector<Weak<Arrival>> _arrivals;

    // clang-format off
    BOOST_DESCRIBE_CLASS(
        AnimStage, (),
        (Init, SetCurrentMap, mapBoard, player, gameUI, runtimeData, eraseMap, isEmptyAnim,
         (void(std::string_view, ZCoordinate, float, float, FxBegin, FxFinish, Transform*, bool, bool)) FxWithDuration,
         (void(std::string_view, Vector2, float, float, FxBegin, FxFinish, Transform*, bool, bool)) FxWithDuration,
         FxWithDurationCurtain, FrameAnimWithDuration, FlashCellGround, TweenDelay, PlayAudio, CreateElementView,
         ReleaseElementView, PlayAnimToAllUnderLayer, KillHintBounce, NeedCollectTarget, NeedFlyTarget, InFlight,
         AppendIncreaseTarget, IncreaseTargetDisplay, SyncTargetNeedDisplay, IncreaseCurrencyDisplay, GetUIPos),
        (), ())
    // clang-format on
};

}  // namespace game
