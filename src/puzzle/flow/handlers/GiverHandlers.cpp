// The pieces that give something when they are hit: to the goal, or to the board.

#include "puzzle/core/level/LevelContext.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/flow/handlers/Handlers.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"

namespace game::handlers {
namespace {

void StrikeColor(const ZMsgHit& hit, ZEraseTowelElement& cake, int color) {
    if (color < 1 || std::ranges::count(cake.towelList, color) == 0) return;
    const bool isEaten = cake.Calc(color);
    if (isEaten) hit.rsp.Erase(cake);
    hit.rsp.Target(ZElementName::TOWEL).Animate(hit.anim.RainBowErase(cake, color, isEaten));
}

// The level's preset cell, once, or else what the search finds.
ZCoordinate DropCell(const ZMsgHit& hit, decltype(ZMapPickeUtil::GiftBoxDrop) search) {
    const ZCoordinate preset = std::exchange(hit.flow.collectionGen, ZCoordinate::invalid);
    return preset != ZCoordinate::invalid ? preset : search(hit.map, hit.at, hit.rsp.GetUnstableCoodinats());
}

// When an item that is thrown shows in its cell, and how long that cell waits for it.
struct Arrival {
    float seconds;
    int block;
};

Arrival Throw(const ZMsgHit& hit, const ZPredefinedAnim::Flight& flight) {
    hit.rsp.Erase(hit.piece).BlockCell(hit.at, Timing().Collection_Min_Block_Seg).Animate(flight.anim);
    return {static_cast<float>(std::max(0, flight.segments - 8)) * Timing().SecPerSeg(),
            flight.segments > 0 ? flight.segments + Timing().GiftBox_Delay : 0};
}

ZElementName CollectionOf(ZElementName generator) {
    switch (generator) {
        case ZElementName::COLLECTION1_GEN1: return ZElementName::COLLECTION1;
        case ZElementName::COLLECTION2_GEN1: return ZElementName::COLLECTION2;
        case ZElementName::COLLECTION3_GEN1: return ZElementName::COLLECTION3;
        default: return ZElementName::NONE;
    }
}

bool CanGenerateBubble(ZEraseMap& map, ZCoordinate at) {
    return map.GetElement(at, ZElementLayer::OBJECT) != nullptr;
}

}  // namespace

void BreadMachine(const ZMsgHit& hit) {
    hit.rsp.Target(ZElementName::BREAD).Animate(hit.anim.BreadCollect(hit.piece));
}

void MouseHole(const ZMsgHit& hit) {
    using enum ZEraseMouseHoleElement::HoleState;
    auto* hole = dynamic_cast<ZEraseMouseHoleElement*>(&hit.piece);
    if (!hole || hole->holeState != MOUSE) return;
    hole->SetHoleState(WAIT);
    hit.rsp.Target(ZElementName::MOUSE).Animate(hit.anim.MouseHoleUpdate(*hole)).Animate(hit.anim.MouseCollect(*hole));
}

void Dish(const ZMsgHit& hit) {
    constexpr auto planes = ZEraseElement::CommonIntKey::SQUARE;
    auto* dish = dynamic_cast<ZEraseDishElement*>(&hit.piece);
    if (!dish || dish->dishCount < 1) return;
    hit.rsp.Target(ZElementName::PLANT);
    if (--dish->dishCount > 0) {
        dish->SetCommonValue(planes, std::min(dish->dishCount, dish->GetCommonValue(planes)));
        hit.rsp.Animate(hit.anim.DishErase(*dish, 0));
        return;
    }
    hit.rsp.Erase(*dish).Animate(hit.anim.EraseWithFx(*dish, "fx_iron_gate_1", "", 2));
    hit.anim.DishErase(*dish, 0);  // only for what it does at once: it hides the last plate, and has it counted
}

void RainBowCake(const ZMsgHit& hit) {
    if (hit.msg.color == 0) return RainBowCakeWithoutColor(hit);
    if (auto* cake = dynamic_cast<ZEraseTowelElement*>(&hit.piece)) StrikeColor(hit, *cake, hit.msg.color);
}

void RainBowCakeWithoutColor(const ZMsgHit& hit) {
    auto* cake = dynamic_cast<ZEraseTowelElement*>(&hit.piece);
    if (!cake) return;
    const auto first = std::ranges::find_if(cake->towelList, [](int color) { return color != -1; });
    if (first != cake->towelList.end()) StrikeColor(hit, *cake, *first);
}

void GiftBox(const ZMsgHit& hit) {
    if (hit.piece.name() > ZElementName::GIFT_BOX1) {
        hit.rsp.Modify(hit.piece, LevelBelow(hit.piece.name()));
        return;
    }
    const ZCoordinate target = DropCell(hit, ZMapPickeUtil::GiftBoxDrop);
    const ZElementName item = hit.map.creator().GiftBoxDrop();
    const auto* row = ZTableManager::Instance().GetM3ElementByID(item);
    if (!row) throw ZTableException(fmt::format("m3_element has no row for the gift {}", engine::EnumName(item)));
    if (target == ZCoordinate::invalid) {
        hit.rsp.Modify(hit.piece, item);
        return;
    }

    const Arrival arrival = Throw(hit, hit.anim.GiftBox(hit.piece, target, item));
    const auto spare = [group = hit.msg.group_id](ZEraseElement& made) { made.HandleMsg(group); };
    hit.rsp.BlockCell(target, arrival.block);
    if (ZEraseElement* there = hit.map.GetElement(target, row->Layer)) {
        hit.rsp.Modify(*there, item, arrival.seconds, {}, spare);
    } else {
        hit.rsp.Gen(target, item, arrival.seconds, {}, {}, spare);
    }
}

void CollectionGen(const ZMsgHit& hit) {
    if (hit.piece.level() > 1) {
        hit.rsp.Modify(hit.piece, LevelBelow(hit.piece.name()));
        return;
    }
    const ZCoordinate target = DropCell(hit, ZMapPickeUtil::CollectionGen);
    const ZElementName item = CollectionOf(hit.piece.name());
    if (target == ZCoordinate::invalid) {
        hit.rsp.Modify(hit.piece, item);
        return;
    }

    const Arrival arrival = Throw(hit, hit.anim.CollectionGen(hit.piece, target, item));
    if (ZEraseElement* there = hit.map.GetElement(target, ZElementLayer::OBJECT)) {
        hit.rsp.BlockCell(target, arrival.block)
            .Modify(*there, item, arrival.seconds, &ZPredefinedAnim::ModifyDirectly);
    } else {
        hit.rsp.Gen(target, item, arrival.seconds);
    }
}

void BubbleMachine(const ZMsgHit& hit) {
    constexpr auto countdown = ZEraseElement::CommonIntKey::LEVEL;
    if (const int left = hit.piece.GetCommonValue(countdown); left > 1) {
        hit.piece.SetCommonValue(countdown, left - 1);
        hit.anim.BubbleMachineErase(hit.piece, hit.map, {});
        return;
    }
    hit.piece.SetCommonValue(countdown, hit.piece.level());
    std::vector<ZCoordinate> cells = hit.flow.runtime().GetAndFinishIntroCell();
    if (cells.empty()) cells = ZMapPickeUtil::GenBubble(hit.map);
    if (cells.empty()) return;

    std::vector<ZEraseElement*> targets;
    for (ZCoordinate at : cells) targets.push_back(hit.map.GetElement(at, ZElementLayer::OBJECT));
    const float delay = hit.anim.BubbleMachineErase(hit.piece, hit.map, targets);
    for (ZCoordinate at : cells) hit.rsp.Gen(at, ZElementName::BUBBLE, delay, CanGenerateBubble);
}

void UniversalGen(const ZMsgHit& hit) {
    auto* generator = dynamic_cast<ZEraseUniversalGenElement*>(&hit.piece);
    if (!generator || generator->name() > ZElementName::UNIVERSALGEN3) return;
    const auto& registered = LevelContext::Instance().page().universalGenDict[hit.at];
    if (registered && registered->genCountLimit == 0) return;

    hit.rsp.Modify(*generator, LevelAbove(generator->name()));
    if (generator->name() != ZElementName::UNIVERSALGEN3 || generator->genCountLimit <= 0) return;
    generator->SetUniversalGenLimit(*generator);
    hit.rsp.Pattern(
        ZPatternHelper::UniversalGen(*generator, generator->genElementNum, generator->genElement, hit.map).messages);
    hit.rsp.Animate(hit.anim.PlayUniversalAnim(*generator));
}

void UniversalFlyToTarget(const ZMsgHit& hit) {
    if (!hit.msg.zEraseElement) return;
    hit.rsp.Animate(hit.anim.FlyToTargetPoint(*hit.msg.zEraseElement, hit.at, hit.msg.genElementName).anim);
}

void UniversalGenCreateElement(const ZMsgHit& hit) {
    if (!hit.msg.zEraseElement) return;
    hit.rsp.BlockCell(hit.at, 0).Modify(hit.piece, hit.msg.genElementName, 0, &ZPredefinedAnim::MagicTurnElement);
    hit.rsp.Modify(*hit.msg.zEraseElement, ZElementName::UNIVERSALGEN1);
    hit.rsp.HoldElement(hit.at, Timing().Universal_Element_Hold_Seg);
}

}  // namespace game::handlers
