#pragma once

#include "puzzle/view/anim/AnimStage.h"

#include <array>
#include <span>

namespace game {

class ZEraseCurtainElement;
class ZEraseFlow;
struct ZEraseMsg;

// Builds what is seen of each event on the board, after the rules have changed the model. It is the rules' only way to
// the views. Delays are seconds; counts of ticks are whole numbers. What a builder gives stands still until it is
// played; what it starts beside that runs at once, and the player doesn't wait for it.
//
// While isEmptyAnim is set, builders give nothing and flights take no time. So it is without a board view.
class ZPredefinedAnim : public AnimStage {
public:
    using Cells = std::span<const ZCoordinate>;
    using Ticks = std::span<const int>;

    explicit ZPredefinedAnim(ZEraseMapBoard* board = nullptr);
    ~ZPredefinedAnim() override;

    void Close() override;

    // Erasing, changing and combining: EraseAnims.cpp

    ZPredefinedAnim& AppendCommonErase(ZEraseElement& element, engine::Sequence& steps);
    ZPredefinedAnim& AppendEraseFx(ZEraseElement& element, engine::Sequence* steps = nullptr);  // else at once

    EraseAnim NormalErase(ZEraseElement& element, float delay, bool isPatternMatch, int combo);
    EraseAnim CoinErase(ZEraseElement& element, bool isBonusMode);
    EraseAnim NoEffectErase(ZEraseElement& element, bool immediate);
    EraseAnim EraseElement(ZEraseElement& element, float delay);
    EraseAnim EraseWithFx(ZEraseElement& element, std::string_view effect, std::string_view sound, float delay);
    Ref<engine::Sequence> EraseElementTween(ZEraseElement& element, float delay);
    EraseAnims EraseWithCfg(ZEraseElement& element, float delay);
    EraseAnims EraseWithCfgWithoutAnim(ZEraseElement& element);
    EraseAnims FlyTargetAndEraseWithFx(ZEraseElement& element, float eraseDelay);

    Ref<engine::Sequence> ModifyElementTween(ZEraseElement& old, ZEraseElement& made, float delay, std::string effect,
                                             std::string sound, std::string animation, bool onLowerLayers);
    EraseAnims DecreaseLayerModify(ZEraseElement& old, ZEraseElement& made, float seconds);
    EraseAnims ModifyWithFx(ZEraseElement& old, ZEraseElement& made, std::string effect, float delay,
                            std::string sound);
    EraseAnims ModifyWithCfg(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims ModifyColorBox(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims JewelryBoxClose(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims ModifyRopeHead(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims ModifySpreadSandJar(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims ModifyBooster(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims ModifyDirectly(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims MagicTurnElement(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims PlayUniversalAnim(ZEraseElement& generator);
    EraseAnim NormalModifyCollect(ZEraseElement& old);

    EraseAnims CombieToSpecial(ZEraseElement& element, const ZEraseMsg& match, float delay);
    EraseAnims CombieErase(ZEraseElement& element, uint32_t groupId);
    EraseAnims CombieTurn(ZEraseElement& special, float delay);

    // Bombs and colour specials, and how they shove the pieces around them: BlastAnims.cpp

    void PushCell(ZCoordinate cell, Vector2 force, float delay);
    void BombAreaPush(ZCoordinate center, int range, float force, float speed, float delay);
    void LinePush(ZCoordinate start, ZDirection direction, int length, float speed, int range, float force, float delay,
                  bool includeStart);

    EraseAnims BombErase(ZEraseElement& bomb, Cells blasted);
    EraseAnims SuperBombErase(ZEraseElement& center, ZEraseElement& other, Cells blasted);
    EraseAnim SmallCrossErase(ZEraseElement& square);
    EraseAnim SquareErase(ZEraseElement& square);
    EraseAnim Square3x3Erase(ZEraseElement& square);
    EraseAnims FullScreenErase(ZEraseElement& from, ZEraseElement& to);
    EraseAnims MagicErase(ZEraseElement& center, ZEraseElement& magic, Cells targets, Ticks delays, Ticks rayTimes,
                          int exploreTime, int color);

    // Rockets: LineAnims.cpp. An end is where one stops, far outside the board when nothing is in its way.

    // The left and right ends of three rows, then the lower and upper ends of three columns.
    using ThreeLineEdges = std::array<std::array<int, 3>, 4>;

    EraseAnim RocketLineH(ZCoordinate center, ZCoordinate left, ZCoordinate right, float delay, int color);
    EraseAnim RocketLineV(ZCoordinate center, ZCoordinate up, ZCoordinate down, float delay, int color);
    EraseAnims LineHErase(ZEraseElement& element, ZCoordinate left, ZCoordinate right, int color, bool removeView,
                          bool hasBomb, std::string_view effect);
    EraseAnims LineVErase(ZEraseElement& element, ZCoordinate up, ZCoordinate down, int color, bool removeView,
                          bool hasBomb, std::string_view effect);
    EraseAnims LineCross(ZEraseElement& from, ZEraseElement& to, ZCoordinate left, ZCoordinate right, ZCoordinate up,
                         ZCoordinate down);
    EraseAnims ThreeLineErase(ZEraseElement& center, ZEraseElement& other, const ThreeLineEdges& edges,
                              std::string_view animation);

    EraseAnim RocketLineHProp(ZCoordinate center, ZCoordinate right, float delay);
    EraseAnim RocketLineVProp(ZCoordinate center, ZCoordinate up, float delay);
    EraseAnims LineHPropErase(ZCoordinate cell, ZCoordinate right);
    EraseAnims LineVPropErase(ZCoordinate cell, ZCoordinate up);

    // Planes, and the boosters that come from the display: PlaneAnims.cpp

    // `index` is the launch slot of one of three planes, else -1; `flying` is a plane that turns to a new target. It
    // does so when its cell is empty half way, if the flow has another for it; that one is then hit too.
    EraseAnim FlyPlane(ZEraseElement& square, std::string_view effect, ZCoordinate target, ZEraseFlow& flow,
                       int segments, int index, SceneObject* flying);
    void SquareFly(ZEraseElement& square, std::string_view effect, ZCoordinate target, ZEraseFlow& flow, float seconds,
                   int index, SceneObject* flying);
    void DoFly(ZEraseElement& square, ZCoordinate target, ZEraseFlow& flow, Vector3 from, float seconds, int index,
               SceneObject& plane);
    static Vector3 SquareFlyCurve(Vector2 start, Vector2 end);  // the control point

    EraseAnim FlyTarget(ZEraseElement& from, ZEraseElement& to, std::string_view animation, ZCoordinate target,
                        ZEraseFlow& flow);
    EraseAnim Hammer(ZCoordinate cell, float seconds);

    struct Strike {
        EraseAnim anim;
        float duration = 0;  // until it hits

        BOOST_DESCRIBE_CLASS(Strike, (), (anim, duration), (), ())
    };
    Strike EnergySpade(ZEraseFlow& flow, ZCoordinate cell);

    // Flights: FlightAnims.cpp

    // To the counter of the piece's target, which rises when it arrives. `start` is in the world; zero is the cell.
    EraseAnim FlyToTarget(ZEraseElement& element, bool removeOldView, float delay);
    EraseAnim FlyToTarget(ZEraseElement& element, bool removeOldView, Vector3 start, float delay);
    EraseAnim FlyToTarget(ZEraseElement& element, bool removeOldView, Vector3 start, std::string_view effect);
    EraseAnim FlyToTargetWidget(ZEraseElement& element, bool removeOldView, Vector3 start, float delay);
    EraseAnim Collection1FlyToTarget(ZEraseElement& element, bool removeOldView, Vector3 start, float delay);
    EraseAnim Collection1Collect(ZEraseElement& element, float delay, bool isPatternMatch, int combo);
    EraseAnim FlyToCurrency(ZEraseElement& element);
    EraseAnim PlayFlyToTarget(ZEraseElement& medicalKit);
    EraseAnim BreadCollect(ZEraseElement& machine);

    EraseAnims BonusModeTurnSpecial(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnim PlayShineToPosition(ZEraseElement& element, float delay);

    // Across the board. The rules keep the cell that it flies to blocked for that long.
    struct Flight {
        EraseAnim anim;
        int segments = 0;

        BOOST_DESCRIBE_CLASS(Flight, (), (anim, segments), (), ())
    };
    Flight CollectionGen(ZEraseElement& generator, ZCoordinate target, ZElementName item);
    Flight GiftBox(ZEraseElement& box, ZCoordinate target, ZElementName item);
    Flight FlyToTargetPoint(ZEraseElement& generator, ZCoordinate target, ZElementName item);
    Flight CurtainFlyAnim(ZEraseElement& element, Vector3 end, ZElementName item);

    // CurtainFlyAnim to where the curtain's view takes pieces in; nothing if it has no view.
    EraseAnim FlyToCurtain(ZEraseElement& element, ZEraseCurtainElement& curtain);

    // Gives the seconds until the bubbles arrive. Without targets the machine only shows its count. A target is null
    // where its cell has no object.
    float BubbleMachineErase(ZEraseElement& machine, ZEraseMap& map, std::span<ZEraseElement* const> targets);

    // Obstacles and new pieces: ObstacleAnims.cpp

    EraseAnims SandErase(ZEraseElement& sand);
    EraseAnims SandLevelDown(ZEraseElement& old, ZEraseElement& made, float delay);
    EraseAnims SpreadSandErase(ZEraseElement& sand);
    EraseAnims SpreadSandJarErase(ZEraseElement& jar, Cells sanded);
    EraseAnims GenSpreadSand(ZEraseElement& made, float delay);
    EraseAnims GardenGenSpreadSand(ZEraseElement& made, float delay);
    EraseAnims GenJam(ZEraseElement& made, float delay);
    EraseAnims SimpleGen(ZEraseElement& made, float delay);
    EraseAnim DropGen(ZEraseElement& made);
    EraseAnims DishErase(ZEraseElement& dish, float delay);
    EraseAnims RainBowErase(ZEraseElement& cake, int color, bool isErased);
    EraseAnim GetAnimName(ZEraseElement& cake);  // the last puff of one that is eaten up
    EraseAnim Iceberg(ZEraseElement& iceberg, ZCoordinate frozen);
    EraseAnim FlapActive(ZEraseElement& flap, bool active);
    EraseAnim MouseHoleUpdate(ZEraseElement& hole);
    EraseAnim MouseCollect(ZEraseElement& hole);
    EraseAnim IncreaseEnergy(ZEraseElement& bomb, float delay);
    EraseAnims RopeShake(ZEraseElement& rope, int ropeIndex, float delay);
    EraseAnims RopeErase(ZEraseElement&, float) { return {}; }
    EraseAnims ConveyerMove(ZEraseElement& element);

    // The box's view plays the clip at once; the unit shows the effect, if one is named, at its cell.
    EraseAnim SafeBoxHit(ZEraseElement& box, std::string_view clip, std::string_view effect);

    // The effect at its cell, at once and beside the player.
    void LoggersHit(ZEraseElement& loggers, std::string_view effect);

    // Gives its view back to the pool, whatever isEmptyAnim says.
    static void ReleaseCurtainView(ZEraseCurtainElement& curtain);

    // The player's moves, shuffles, and the coming and going of a page: SwapAnims.cpp

    EraseAnim Swap(ZEraseElement& element, bool isFrom, bool checkEnd);
    EraseAnim SwapEffect(ZEraseElement& element, bool horizontal);
    EraseAnim SpecialSwapEffect(ZCoordinate from, ZCoordinate to);
    void ShowTapEffect(ZCoordinate cell, bool canSwap);  // frames the cell if it waits for a second tap
    void HideTapEffect();
    void PlayElementTap(ZCoordinate cell);
    EraseAnim Shuffle(ZEraseElement& element);
    EraseAnim ShuffleFx();
    EraseAnim Appearance(ZEraseElement& element, float delay);
    EraseAnim Disappear(ZEraseElementView& view, float duration);

    // If the piece has a plain view, its icon takes the drawing order of the piece's layer.
    static void ChangeRootIconLayer(ZEraseElement& element);

    // Hints: HintAnims.cpp. One stays until it is hidden, and no other shows meanwhile.

    EraseAnim HintNormal(Cells cells, ZCoordinate from, ZCoordinate to);
    EraseAnim HintMerge(Cells cells, ZCoordinate from, ZCoordinate to) { return HintNormal(cells, from, to); }
    EraseAnim HintSpecial(Cells cells, ZCoordinate from, ZCoordinate to);
    void ShowHintLineRender(Cells cells);
    void HideHint();
    static std::vector<Vector3> GeneRoundedBorder(const std::vector<Vector3>& closedOutline);

private:
    static constexpr std::string_view nudgeId = "puzzle_hint_nudge";

    EraseAnims Combine(ZEraseElement& piece, uint32_t groupId, Ref<engine::Sequence> steps);

    uint32_t _combieGroupId = 0;
    uint32_t _combieCount = 0;

    Ref<engine::Sequence> _hintSeq;
    std::vector<Weak<SceneObject>> _flashCells;
    Weak<SceneObject> _fxSpecialHint, _hintBorder, _tapEffect;

    // clang-format off
    BOOST_DESCRIBE_CLASS(
        ZPredefinedAnim, (AnimStage),
        (AppendCommonErase, AppendEraseFx, NormalErase, CoinErase, NoEffectErase, EraseElement, EraseWithFx,
         EraseElementTween, EraseWithCfg, EraseWithCfgWithoutAnim, FlyTargetAndEraseWithFx, ModifyElementTween,
         DecreaseLayerModify, ModifyWithFx, ModifyWithCfg, ModifyColorBox, JewelryBoxClose, ModifyRopeHead,
         ModifySpreadSandJar, ModifyBooster, ModifyDirectly, MagicTurnElement, PlayUniversalAnim, NormalModifyCollect,
         CombieToSpecial, CombieErase, CombieTurn, PushCell, BombAreaPush, LinePush, BombErase, SuperBombErase,
         SmallCrossErase, SquareErase, Square3x3Erase, FullScreenErase, MagicErase, RocketLineH, RocketLineV,
         LineHErase, LineVErase, LineCross, ThreeLineErase, RocketLineHProp, RocketLineVProp, LineHPropErase,
         LineVPropErase, FlyPlane, SquareFly, DoFly, SquareFlyCurve, FlyTarget, Hammer, EnergySpade,
         (EraseAnim(ZEraseElement&, bool, float)) FlyToTarget,
         (EraseAnim(ZEraseElement&, bool, Vector3, float)) FlyToTarget,
         (EraseAnim(ZEraseElement&, bool, Vector3, std::string_view)) FlyToTarget,
         FlyToTargetWidget, Collection1FlyToTarget, Collection1Collect, FlyToCurrency, PlayFlyToTarget, BreadCollect,
         BonusModeTurnSpecial, PlayShineToPosition, CollectionGen, GiftBox, FlyToTargetPoint, CurtainFlyAnim,
         BubbleMachineErase, SandErase, SandLevelDown, SpreadSandErase, SpreadSandJarErase, GenSpreadSand,
         GardenGenSpreadSand, GenJam, SimpleGen, DropGen, DishErase, RainBowErase, GetAnimName, Iceberg, FlapActive,
         MouseHoleUpdate, MouseCollect, IncreaseEnergy, RopeShake, RopeErase, ConveyerMove, Swap, SwapEffect,
         SpecialSwapEffect, ShowTapEffect, HideTapEffect, PlayElementTap, Shuffle, ShuffleFx, Appearance, Disappear,
         HintNormal, HintMerge, HintSpecial, ShowHintLineRender, HideHint, GeneRoundedBorder),
        (), ())
    // clang-format on
};

}  // namespace game
