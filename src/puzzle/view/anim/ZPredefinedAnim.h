#pragma once

#include "foundation/Engine.h"
#include "puzzle/core/board/ZCoordinate.h"
#include "puzzle/view/anim/IEraseAnim.h"

#include <array>
#include <span>
#include <string_view>

namespace game {

class ZEraseCurtainElement;
class ZEraseElement;
class ZEraseElementView;
class ZEraseFlow;
class ZEraseMap;
class ZEraseMapBoard;
class ZEraseRuntimeData;
struct ZEraseMsg;
enum class ZElementName : uint32_t;

// Builds what is seen of each event on the board, after the rules have changed the model. It is the rules' only way to
// the views. Delays are seconds; counts of ticks are whole numbers.
//
// While isEmptyAnim is set, builders give nothing and flights take no time. A library without a board view is so from
// the start.
class ZPredefinedAnim : public Object {
public:
    using Cells = std::span<const ZCoordinate>;
    using Ticks = std::span<const int>;

    ZPredefinedAnim();
    explicit ZPredefinedAnim(ZEraseMapBoard&) : ZPredefinedAnim() {}
    ~ZPredefinedAnim() override;

    void Init(ZEraseRuntimeData& runtime);
    void SetCurrentMap(ZEraseMap& map);

    ZEraseRuntimeData* runtimeData() const { return _runtimeData.Get(); }
    ZEraseMap* eraseMap() const { return _eraseMap.Get(); }

    bool isEmptyAnim = true;

    // Not yet: what the views and the controller ask for.
    void FxWithDuration(const std::string& /*effect*/, ZCoordinate, float /*seconds*/, float /*delay*/,
                        std::nullptr_t /*onBegin*/ = {}, std::nullptr_t /*onFinish*/ = {}, Transform* /*parent*/ = {}) {
    }
    void FxWithDurationCurtain(const std::string& /*effect*/, ZCoordinate, float /*seconds*/, float /*delay*/) {}
    EraseAnim Appearance(ZEraseElement&, float /*delay*/) { return {}; }
    EraseAnim Disappear(ZEraseElementView&, float /*seconds*/) { return {}; }

    // Erasing, changing and combining: EraseAnims.cpp

    EraseAnim NormalErase(ZEraseElement& element, float delay, bool isPatternMatch, int combo);
    EraseAnim CoinErase(ZEraseElement& element, bool isBonusMode);
    EraseAnim NoEffectErase(ZEraseElement& element, bool immediate);
    EraseAnim EraseElement(ZEraseElement& element, float delay);
    EraseAnim EraseWithFx(ZEraseElement& element, std::string_view effect, std::string_view sound, float delay);
    EraseAnims EraseWithCfg(ZEraseElement& element, float delay);
    EraseAnims EraseWithCfgWithoutAnim(ZEraseElement& element);
    EraseAnims FlyTargetAndEraseWithFx(ZEraseElement& element, float eraseDelay);

    EraseAnims ModifyWithCfg(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims ModifyColorBox(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims JewelryBoxClose(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims ModifyRopeHead(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims ModifySpreadSandJar(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims ModifyBooster(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims ModifyDirectly(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims SandLevelDown(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims MagicTurnElement(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims PlayUniversalAnim(ZEraseElement& generator);
    EraseAnim NormalModifyCollect(ZEraseElement& old);

    EraseAnims CombieToSpecial(ZEraseElement& element, const ZEraseMsg& match, float delay);
    EraseAnims CombieErase(ZEraseElement& element, uint32_t groupId);
    EraseAnims CombieTurn(ZEraseElement& special, float delay);

    // Specials going off: BlastAnims.cpp

    // The left and right ends of three rows, then the lower and upper ends of three columns.
    using ThreeLineEdges = std::array<std::array<int, 3>, 4>;

    EraseAnims BombErase(ZEraseElement& bomb, Cells blasted);
    EraseAnims SuperBombErase(ZEraseElement& center, ZEraseElement& other, Cells blasted);
    EraseAnim SmallCrossErase(ZEraseElement& square);
    EraseAnims LineHErase(ZEraseElement& element, ZCoordinate left, ZCoordinate right, int color, bool removeView,
                          bool hasBomb, std::string_view effect);
    EraseAnims LineVErase(ZEraseElement& element, ZCoordinate up, ZCoordinate down, int color, bool removeView,
                          bool hasBomb, std::string_view effect);
    EraseAnims LineCross(ZEraseElement& from, ZEraseElement& to, ZCoordinate left, ZCoordinate right, ZCoordinate up,
                         ZCoordinate down);
    EraseAnims ThreeLineErase(ZEraseElement& center, ZEraseElement& other, const ThreeLineEdges& edges,
                              std::string_view animation);
    EraseAnims FullScreenErase(ZEraseElement& from, ZEraseElement& to);
    EraseAnims MagicErase(ZEraseElement& center, ZEraseElement& magic, Cells targets, Ticks delays, Ticks rayTimes,
                          int exploreTime, int color);

    // Planes and boosters: PlaneAnims.cpp

    // `index` is the launch slot of one of three planes, else -1; `flying` is a plane that turns to a new target.
    EraseAnim FlyPlane(ZEraseElement& square, std::string_view effect, ZCoordinate target, ZEraseFlow& flow,
                       int segments, int index, SceneObject* flying);
    EraseAnim FlyTarget(ZEraseElement& from, ZEraseElement& to, std::string_view animation, ZCoordinate target,
                        ZEraseFlow& flow);
    EraseAnim Hammer(ZCoordinate cell, float seconds);
    EraseAnims LineHPropErase(ZCoordinate cell, ZCoordinate right);
    EraseAnims LineVPropErase(ZCoordinate cell, ZCoordinate up);

    // Flights: FlightAnims.cpp

    // The rules keep the cell that it flies to blocked for that long.
    struct Flight {
        EraseAnim anim;
        int segments = 0;

        BOOST_DESCRIBE_CLASS(Flight, (), (anim, segments), (), ())
    };
    Flight CollectionGen(ZEraseElement& generator, ZCoordinate target, ZElementName item);
    Flight GiftBox(ZEraseElement& box, ZCoordinate target, ZElementName item);
    Flight FlyToTargetPoint(ZEraseElement& generator, ZCoordinate target, ZElementName item);

    // CurtainFlyAnim to where the curtain's view takes pieces in; nothing if it has no view.
    EraseAnim FlyToCurtain(ZEraseElement& element, ZEraseCurtainElement& curtain);

    // Gives the seconds until the bubbles arrive. Without targets the machine only shows its count. A target is null
    // where its cell has no object.
    float BubbleMachineErase(ZEraseElement& machine, ZEraseMap& map, std::span<ZEraseElement* const> targets);

    EraseAnim FlyToCurrency(ZEraseElement& element);
    EraseAnim Collection1Collect(ZEraseElement& element, float delay, bool isPatternMatch, int combo);
    EraseAnim PlayFlyToTarget(ZEraseElement& medicalKit);
    EraseAnim BreadCollect(ZEraseElement& machine);
    EraseAnims BonusModeTurnSpecial(ZEraseElement& old, ZEraseElement& made, float delay);

    // Obstacles and new pieces: ObstacleAnims.cpp

    EraseAnims SandErase(ZEraseElement& sand);
    EraseAnims SpreadSandErase(ZEraseElement& sand);
    EraseAnims SpreadSandJarErase(ZEraseElement& jar, Cells sanded);
    EraseAnims GenSpreadSand(ZEraseElement& made, float delay);
    EraseAnims GardenGenSpreadSand(ZEraseElement& made, float delay);
    EraseAnims GenJam(ZEraseElement& made, float delay);
    EraseAnims SimpleGen(ZEraseElement& made, float delay);
    EraseAnim DropGen(ZEraseElement& made);
    EraseAnims DishErase(ZEraseElement& dish, float delay);
    EraseAnims RainBowErase(ZEraseElement& cake, int color, bool isErased);
    EraseAnim Iceberg(ZEraseElement& iceberg, ZCoordinate frozen);
    EraseAnim FlapActive(ZEraseElement& flap, bool active);
    EraseAnim MouseHoleUpdate(ZEraseElement& hole);
    EraseAnim MouseCollect(ZEraseElement& hole);
    EraseAnim IncreaseEnergy(ZEraseElement& bomb, float delay);
    EraseAnims RopeShake(ZEraseElement& rope, int ropeIndex, float delay);

    // The box's view plays the clip at once; the unit shows the effect, if one is named, at its cell.
    EraseAnim SafeBoxHit(ZEraseElement& box, std::string_view clip, std::string_view effect);

    // The effect at its cell, at once and beside the player.
    void LoggersHit(ZEraseElement& loggers, std::string_view effect);

    // Gives its view back to the pool, whatever isEmptyAnim says.
    void ReleaseCurtainView(ZEraseCurtainElement& curtain);

    // The player's moves, hints and shuffles: SwapAnims.cpp

    EraseAnim Swap(ZEraseElement& element, bool isFrom, bool checkEnd);
    EraseAnim SwapEffect(ZEraseElement& element, bool horizontal);
    EraseAnim SpecialSwapEffect(ZCoordinate from, ZCoordinate to);
    EraseAnim HintNormal(Cells cells, ZCoordinate from, ZCoordinate to);
    EraseAnim HintMerge(Cells cells, ZCoordinate from, ZCoordinate to);
    EraseAnim HintSpecial(Cells cells, ZCoordinate from, ZCoordinate to);
    void HideHint();
    void ShowTapEffect(ZCoordinate cell, bool canSwap);
    void HideTapEffect();
    EraseAnim Shuffle(ZEraseElement& element);
    EraseAnim ShuffleFx();

    // If the piece has a plain view, its icon takes the drawing order of the piece's layer.
    void ChangeRootIconLayer(ZEraseElement& element);

private:
    Ref<ZEraseRuntimeData> _runtimeData;
    Ref<ZEraseMap> _eraseMap;

    BOOST_DESCRIBE_CLASS(ZPredefinedAnim, (), (Init, SetCurrentMap, runtimeData, eraseMap, isEmptyAnim), (), ())
};

}  // namespace game
