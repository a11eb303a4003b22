#include "puzzle/flow/story/MatchItemBoard.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/time/Clock.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/helpers/CollectionExtensions.h"

#include <fmt/format.h>

namespace game {
namespace {

MatchItems Joined(MatchItems first, const MatchItems& second, MatchItemHotProxy* between) {
    return first.size() + second.size() < 2 ? MatchItems() : ArrayUtils::ListPlus(std::move(first), second, between);
}

void KeepIfLine(MatchItems& runs, MatchItemHotProxy* bonus) {
    runs = Joined(std::move(runs), {}, bonus);
}

}  // namespace

// The board

void SysModelHotProxy::InitCellList() {
    cellList.assign(XLEN * YLEN, nullptr);
}

MatchItemHotProxy* SysModelHotProxy::GetItem(int x, int y) const {
    return Has(x, y) ? cellList.at(x + y * XLEN).Get() : nullptr;
}

void SysModelHotProxy::SaveItem(MatchItemHotProxy& item) {
    SaveItem(item.OrderX, item.OrderY, 0, 0, item);
}

void SysModelHotProxy::SaveItem(int x, int y, int, int, MatchItemHotProxy& item) {
    if (!Has(x, y)) throw std::out_of_range(fmt::format("The board of items has no cell {}, {}", x, y));
    cellList.at(x + y * XLEN) = &item;
    item.OrderX = x;
    item.OrderY = y;
}

// Lines

void MatchItemHotProxy::Run(Vector2Int cell, Vector2Int step, int type, MatchItems& list, bool endsAtOwn) const {
    if (std::abs(int64_t(cell.x)) > sysModel->XLEN || std::abs(int64_t(cell.y)) > sysModel->YLEN) return;
    for (Vector2Int at = cell + step;; at = at + step) {
        MatchItemHotProxy* item = sysModel->GetItem(at.x, at.y);
        const bool isOwn = step.x != 0 ? at.x == OrderX : at.y == OrderY;
        if (!item || item->_Type != type || (isOwn && endsAtOwn)) return;
        list.emplace_back(item);
    }
}

// Other than to the right, a position between two cells never meets the item's own.
MatchItems MatchItemHotProxy::RunFrom(Vector2 position, Vector2Int step, int type) const {
    const float along = step.x != 0 ? position.x : position.y;
    MatchItems run;
    Run({engine::Truncate(position.x), engine::Truncate(position.y)}, step, type, run,
        step.x > 0 || along == std::trunc(along));
    return run;
}

void MatchItemHotProxy::GetRow(int posX, int posY, int type, MatchItemHotProxy* bonus, MatchItems& list) const {
    list.clear();
    GetLeft(posX, posY, type, list);
    GetRight(posX, posY, type, list);
    KeepIfLine(list, bonus);
}

void MatchItemHotProxy::GetColl(int posX, int posY, int type, MatchItemHotProxy* bonus, MatchItems& list) const {
    list.clear();
    GetTop(posX, posY, type, list);
    GetBot(posX, posY, type, list);
    KeepIfLine(list, bonus);
}

MatchItems MatchItemHotProxy::GetRow(Vector2 position, int type, MatchItemHotProxy* bonus) const {
    return Joined(GetLeft(position, type), GetRight(position, type), bonus);
}

MatchItems MatchItemHotProxy::GetColl(Vector2 position, int type, MatchItemHotProxy* bonus) const {
    return Joined(GetTop(position, type), GetBot(position, type), bonus);
}

MatchItemHotProxy* SupportHotProxy::MoveChecker(int x, int y) {
    const SysModelHotProxy& board = SysModelHotProxy::Instance();
    const MatchItemHotProxy* item = board.GetItem(x, y);
    if (!item) return nullptr;
    for (const Vector2Int offset : aroundList) {
        MatchItemHotProxy* neighbour = board.GetItem(x + offset.x, y + offset.y);
        if (neighbour && CanMove(*item, *neighbour)) return neighbour;
    }
    return nullptr;
}

bool SupportHotProxy::CanMove(const MatchItemHotProxy& obj, MatchItemHotProxy& item) {
    MatchItems column, row;
    obj.GetColl(item.OrderX, item.OrderY, obj._Type, nullptr, column);
    obj.GetRow(item.OrderX, item.OrderY, obj._Type, nullptr, row);
    MatchItems line = Joined(std::move(column), row, &item);
    if (line.empty()) return false;
    NeiObjOld = std::move(line);
    return true;
}

// Motion

void MatchItemHotProxy::StartMoveAnim(float x, float fromY, float toY, float seconds) {
    startX = x;
    startY = fromY;
    endY = toY;
    during = seconds;
    startTimer = -1;
    showMoveAnim = true;
}

void MatchItemHotProxy::SetGameActive(SceneObject* obj, bool isActive) {
    if (obj) obj->SetActive(isActive);
}

void MatchItemHotProxy::OnFrame() {
    if (Level > 1 && GemObj) {
        GemObj->transform->SetPosition(engine::ToVector3(transform->Position().XY(), 10));
        SetGameActive(GemObj, sceneObject->ActiveSelf() && _type >= 0);
    }
    if (showMoveAnim) Fall();
}

void MatchItemHotProxy::Fall() {
    if (startTimer == -1) startTimer = engine::Clock::Now();
    const auto fallen = static_cast<float>(engine::Clock::Now() - startTimer);
    showMoveAnim = during > 0 && fallen <= during;
    const float share = showMoveAnim ? std::max(0.0f, fallen / during) : 1;
    Tran->SetLocalPosition({startX, showMoveAnim ? startY + (endY - startY) * (2 * share - share * share) : endY, 0});
}

void CommonAttackItemHotProxy::OnFixedStep() {
    constexpr float topSpeed = 1250, fadePerStep = 0.035f;
    if (Locked || endPos == 0) return;
    const Vector3 at = transform->LocalPosition();
    if (at.y > endPos) return CallIfSet(OnArrived);

    speed = speed < topSpeed ? speed + Addspeed : topSpeed;
    for (Picture* troop : _troopImages) {
        if (troop && !hasTarget && at.y >= matchTopPosY && troop->alpha >= fadePerStep) troop->alpha -= fadePerStep;
    }
    transform->SetLocalPosition({at.x, at.y + speed * engine::Clock::fixedStep, 0});
}

}  // namespace game
