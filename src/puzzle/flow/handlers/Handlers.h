#pragma once

// What each action of m3_msg does. For the rules' source files only.

#include "puzzle/flow/rules/BoardTerms.h"
#include "puzzle/flow/rules/ZEraseFlow.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"

namespace game {

// A message that has reached its piece. The handler reads the board, and writes what is to happen into the response.
struct ZMsgHit {
    ZEraseElement& piece;
    const ZEraseMsg& msg;
    ZEraseFlow& flow;
    ZEraseMsgResponse& rsp;

    ZEraseMap& map = flow.eraseMap();
    ZPredefinedAnim& anim = flow.prefinedAnim();
    ZCoordinate at = piece.coordinate();
};
using ZMsgAction = void (*)(const ZMsgHit&);

// Null where there is none. The group's handler is that of the action "default".
ZMsgAction FindGroupHandler(ZElementGroup group);
ZMsgAction FindActionHandler(std::string_view action);

namespace handlers {

// SpecialHandlers.cpp

inline constexpr std::string_view PLANE_EFFECT = "fx_cross_extra";

void Normal(const ZMsgHit& hit);
void Line_H(const ZMsgHit& hit);
void Line_V(const ZMsgHit& hit);
void Bomb(const ZMsgHit& hit);
void Color_Erase(const ZMsgHit& hit);
void Square_Erase(const ZMsgHit& hit);
void MatchBomb(const ZMsgHit& hit);
void EnergyBomb(const ZMsgHit& hit);

// What a plane has carried goes off, and the piece there stays for the blast.
void SquareLineH(const ZMsgHit& hit);
void SquareLineV(const ZMsgHit& hit);
void SquareBomb(const ZMsgHit& hit);

// The piece is part of a match whose centre becomes that special.
void GenByPattern(const ZMsgHit& hit, ZElementName special);
void GenBombWithoutScore(const ZMsgHit& hit);
void TurnSpecial(const ZMsgHit& hit);
void MagicTurn(const ZMsgHit& hit, ZElementName special);
void MagicTurnLineErase(const ZMsgHit& hit);

// Erases the colour special, and sends its rays to the colour of `target`.
void FireRays(ZEraseElement& magic, ZEraseElement& target, bool hasJam, ZEraseFlow& flow, ZEraseMsgResponse& rsp);

// Sweeps the piece's row and column with rockets of its colour.
void FireCross(const ZMsgHit& hit, bool hasJam, bool removeView);

// ObstacleHandlers.cpp

// The groups that lose a level with each hit, and go with their last.
bool WearsDown(ZElementGroup group);
void WearDown(const ZMsgHit& hit);

void Sand(const ZMsgHit& hit);
void SafeBox(const ZMsgHit& hit);
void Shell(const ZMsgHit& hit);
void ColorBox(const ZMsgHit& hit);
void ColorBoxWithoutColor(const ZMsgHit& hit);
void Loggers(const ZMsgHit& hit);
void RopeHead(const ZMsgHit& hit);
void RopeHeadWithoutColor(const ZMsgHit& hit);
void GenJam(const ZMsgHit& hit);
void GenSpreadSand(const ZMsgHit& hit);
void GenGardenSand(const ZMsgHit& hit);

// GiverHandlers.cpp

void BreadMachine(const ZMsgHit& hit);
void MouseHole(const ZMsgHit& hit);
void Dish(const ZMsgHit& hit);
void RainBowCake(const ZMsgHit& hit);
void RainBowCakeWithoutColor(const ZMsgHit& hit);
void GiftBox(const ZMsgHit& hit);
void CollectionGen(const ZMsgHit& hit);
void BubbleMachine(const ZMsgHit& hit);
void UniversalGen(const ZMsgHit& hit);
void UniversalFlyToTarget(const ZMsgHit& hit);
void UniversalGenCreateElement(const ZMsgHit& hit);

}  // namespace handlers
}  // namespace game
