#pragma once

// The small board of the match-item game, whose rules are scripts. A cell is (column, row), and row 0 is the top.

#include "collections/Singleton.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"

namespace game {

class MatchItemHotProxy;
using MatchItems = std::vector<Weak<MatchItemHotProxy>>;

class SysModelHotProxy : public Object, public Singleton<SysModelHotProxy> {
public:
    void InitCellList();                             // all empty
    MatchItemHotProxy* GetItem(int x, int y) const;  // null for an empty cell, and beside the board

    // At the item's own cell, or at one that becomes its own. Beside the board is a std::out_of_range.
    void SaveItem(MatchItemHotProxy& item);
    void SaveItem(int x, int y, int type, int level, MatchItemHotProxy& item);
    void AddItem(const Value& /*matchData*/) {}

    static constexpr int XLEN = 7, YLEN = 5;
    MatchItems cellList = MatchItems(XLEN * YLEN);  // row by row

private:
    static bool Has(int x, int y) { return x >= 0 && x < XLEN && y >= 0 && y < YLEN; }

    BOOST_DESCRIBE_CLASS(SysModelHotProxy, (Singleton<SysModelHotProxy>),
                         (InitCellList, GetItem, (void(MatchItemHotProxy&))SaveItem,
                          (void(int, int, int, int, MatchItemHotProxy&))SaveItem, AddItem, XLEN, YLEN, cellList),
                         (), ())
};

// An item of that board. It finds lines for a move of its own, keeps its gem with it, and falls.
class MatchItemHotProxy : public Component {
public:
    // The items of the type that follow the cell without a gap, the nearest first; this item is about to move, so its
    // own column or row ends them. The forms with a list append to it.
    void GetLeft(int posX, int posY, int type, MatchItems& list) const { Run({posX, posY}, {-1, 0}, type, list); }
    void GetRight(int posX, int posY, int type, MatchItems& list) const { Run({posX, posY}, {1, 0}, type, list); }
    void GetTop(int posX, int posY, int type, MatchItems& list) const { Run({posX, posY}, {0, -1}, type, list); }
    void GetBot(int posX, int posY, int type, MatchItems& list) const { Run({posX, posY}, {0, 1}, type, list); }
    MatchItems GetLeft(Vector2 position, int type) const { return RunFrom(position, {-1, 0}, type); }
    MatchItems GetRight(Vector2 position, int type) const { return RunFrom(position, {1, 0}, type); }
    MatchItems GetTop(Vector2 position, int type) const { return RunFrom(position, {0, -1}, type); }
    MatchItems GetBot(Vector2 position, int type) const { return RunFrom(position, {0, 1}, type); }

    // Both runs of an axis, or nothing when they have fewer than two items. The bonus, which may be null, stands behind
    // them in a given list, and between them in a new one.
    void GetRow(int posX, int posY, int type, MatchItemHotProxy* bonus, MatchItems& list) const;
    void GetColl(int posX, int posY, int type, MatchItemHotProxy* bonus, MatchItems& list) const;
    MatchItems GetRow(Vector2 position, int type, MatchItemHotProxy* bonus) const;
    MatchItems GetColl(Vector2 position, int type, MatchItemHotProxy* bonus) const;

    void StartMoveAnim(float x, float fromY, float toY, float seconds);
    static void SetGameActive(SceneObject* obj, bool isActive);

    Weak<SysModelHotProxy> sysModel = &SysModelHotProxy::Instance();
    int _Type = 0;
    int OrderX = 0, OrderY = 0;
    int Level = 0;  // from 2 on it has a gem,
    int _type = 0;  // which shows while this isn't negative
    Weak<SceneObject> GemObj;

    Weak<Transform> Tran;  // what falls
    bool showMoveAnim = false;
    double startTimer = 0;
    float during = 0, startX = 0, startY = 0, endY = 0;

    // The scripts' own.
    Value bindData;
    bool Checked = false, IsRealChange = true;

private:
    using Direction = void(int, int, int, MatchItems&) const;
    using NewDirection = MatchItems(Vector2, int) const;
    using Line = void(int, int, int, MatchItemHotProxy*, MatchItems&) const;
    using NewLine = MatchItems(Vector2, int, MatchItemHotProxy*) const;

    void OnFrame() override;
    void Fall();
    void Run(Vector2Int cell, Vector2Int step, int type, MatchItems& list, bool endsAtOwn = true) const;
    MatchItems RunFrom(Vector2 position, Vector2Int step, int type) const;

    BOOST_DESCRIBE_CLASS(MatchItemHotProxy, (Component),
                         ((Direction)GetLeft, (Direction)GetRight, (Direction)GetTop, (Direction)GetBot,
                          (NewDirection)GetLeft, (NewDirection)GetRight, (NewDirection)GetTop, (NewDirection)GetBot,
                          (Line)GetRow, (Line)GetColl, (NewLine)GetRow, (NewLine)GetColl, StartMoveAnim, SetGameActive,
                          sysModel, _Type, OrderX, OrderY, Level, _type, GemObj, Tran, showMoveAnim, during, startTimer,
                          startX, startY, endY, bindData, Checked, IsRealChange),
                         (), ())
};

// Looks for a move of one item that makes a line of three.
class SupportHotProxy : public Object {
public:
    static inline const std::vector<Vector2Int> aroundList = {{0, 1}, {0, -1}, {1, 0}, {-1, 0}};

    MatchItemHotProxy* MoveChecker(int x, int y);                         // the neighbour to swap with, or null
    bool CanMove(const MatchItemHotProxy& obj, MatchItemHotProxy& item);  // into that one's cell
    MatchItemHotProxy* IsNoMoreMove() const { return nullptr; }

    MatchItems NeiObjOld;  // of the last move that was found: its column, the neighbour, its row

    BOOST_DESCRIBE_CLASS(SupportHotProxy, (), (aroundList, MoveChecker, CanMove, IsNoMoreMove, NeiObjOld), (), ())
};

// Troops that rise from the board ever faster, and fade above it unless they have a target.
class CommonAttackItemHotProxy : public Component {
public:
    using Picture = engine::SpriteWidget;

    void SetData(Picture* troopImage1, Picture* troopImage2, Picture* troopImage3, Picture* troopImage4) {
        _troopImages = {troopImage1, troopImage2, troopImage3, troopImage4};
    }

    static inline float MaxSpeed = 0;  // the scripts' own
    std::function<void()> OnArrived;   // at each fixed step above endPos
    bool Locked = false;
    float endPos = 0;  // a local y; with 0 it rests
    bool hasTarget = false;
    float speed = 0, Addspeed = 0;
    float matchTopPosY = 0;

private:
    void OnFixedStep() override;

    std::array<Weak<Picture>, 4> _troopImages;

    BOOST_DESCRIBE_CLASS(CommonAttackItemHotProxy, (Component),
                         (SetData, MaxSpeed, OnArrived, Locked, endPos, hasTarget, speed, Addspeed, matchTopPosY), (),
                         ())
};

}  // namespace game
