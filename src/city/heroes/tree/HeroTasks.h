#pragma once

// The leaves of a hero's tree that take time. Each has the hero from the key "entity", and fails when it is stopped.

#include "city/heroes/HeroBoard.h"
#include "engine/behaviour/Node.h"
#include "map/framework/Names.h"

namespace game {

class PathAsyncRequest;

class HeroTask : public engine::behaviour::Task, protected BlackboardName {
public:
    using Task::Task;

protected:
    HeroEntity& Hero() const;      // throws without one
    HeroEntity* FindHero() const;  // for clearing up, which must not fail
};

// Walks from cell to cell, and succeeds on the last.
class PathTask : public HeroTask {
protected:
    PathTask(std::string taskName, bool showPath) : HeroTask(std::move(taskName)), _showPath(showPath) {}

    virtual void OnStart() {}

    void SetOut(float pace, NpcAnimateType animation);
    void Follow(CellPath path);  // in the place of the last one; an empty one fails
    void OnFinished() override;

    float speed = 0;

private:
    void Update();

    const bool _showPath;
    CellPath _path;  // what is left of it, the next cell last
    std::optional<std::string> _dottedFor;
};

// Has the way to "targetCell" searched, and again when that changes. Without a target it succeeds at once. It takes the
// key away at its end.
class MoveAction : public PathTask {
public:
    MoveAction(bool showPath, NpcAnimateType animation);
    ~MoveAction() override;

protected:
    const NpcAnimateType _animation;

private:
    void OnBegin() override;
    void OnFinished() override;
    void RequestPath();
    void Withdraw();

    Cell _target;
    Ref<PathAsyncRequest> _request;
    int _withdrawals = 0;  // an answer counts only if there was none since its request
    Subscription _targets;
};

class NavRunAction : public MoveAction {
public:
    using MoveAction::MoveAction;

private:
    void OnStart() override;
};

class NavWalkAction : public MoveAction {
public:
    using MoveAction::MoveAction;

private:
    void OnStart() override;
};

// Takes the cells under "path" away, and walks them.
class MoveToAction : public PathTask {
public:
    explicit MoveToAction(bool showPath) : PathTask("MoveToAction", showPath) {}

private:
    void OnBegin() override;
};

class WalkAction : public MoveToAction {
public:
    using MoveToAction::MoveToAction;

private:
    void OnStart() override;
};

class RunAction : public MoveToAction {
public:
    using MoveToAction::MoveToAction;

private:
    void OnStart() override;
};

// Runs straight to "targetCell", and unless `pivot` on to the next tile in y, or with `revert` in x. It fails without a
// target, and takes the key away at its end.
class DoAction : public PathTask {
public:
    DoAction(bool pivot, bool revert) : PathTask("DoAction", false), _pivot(pivot), _revert(revert) {}

private:
    void OnBegin() override;
    void OnFinished() override;

    const bool _pivot, _revert;
};

// Runs straight to "enforceMoveToPos", and takes the key away at its end, unless that names another point by then.
class DirectMoveToAction : public HeroTask {
public:
    DirectMoveToAction() : HeroTask("DirectMoveAction") {}

private:
    void OnBegin() override;
    void OnFinished() override;

    Vector3 _des;
};

// Works on "targetLand" as its row of the event table says, then tells the scripts. It fails without such a row.
class ClearLandAction : public HeroTask {
public:
    ClearLandAction() : HeroTask("ClearLandAction") {}

private:
    void OnBegin() override;
    void OnFinished() override { Board().Unset(B_IS_WORKING); }
    void Update();
    void Report();

    float _time = 0, _workTime = 0;
    float _sinceStroke = 0;
    Weak<MapLandVO> _chopped;
};

// Hides him until it is stopped, which is its success.
class DisapearAction : public HeroTask {
public:
    DisapearAction() : HeroTask("Disapear") {}

private:
    void OnBegin() override { VISIBLE.Set(Board(), false); }
    void OnAbort() override;
};

// Hammers until it is stopped.
class BuildAction : public HeroTask {
public:
    BuildAction() : HeroTask("BuildAction") {}

private:
    void OnBegin() override;
};

}  // namespace game
