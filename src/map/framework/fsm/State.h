#pragma once

#include "foundation/Engine.h"

namespace game::ZIV::Framework::FSM {

class StateMachine;

// Bits. Of several the lowest decides.
enum class ConditionType {
    None = 0,
    Less = 1,
    LessEquals = 2,
    Equals = 4,
    Greater = 8,
    GreaterEquals = 16,
    NotEquals = 32,
    Func = 64,
};
BOOST_DESCRIBE_ENUM(ConditionType, None, Less, LessEquals, Equals, Greater, GreaterEquals, NotEquals, Func)

// Compares a parameter with `args`, or gives them to its predicate. False when there is no such parameter.
class Condition : public Object {
public:
    Condition(std::string paramName, Value args, ConditionType type);
    static Ref<Condition> Make(std::string paramName, Value args, ConditionType type);

    bool Check(StateMachine& machine) const;

private:
    std::string _paramName;
    Value _args;
    ConditionType _conditionType;

    BOOST_DESCRIBE_CLASS(Condition, (), (Make, Check), (), ())
};

// Passes when all its conditions do; so an empty one passes.
class Pipeline : public Object {
public:
    Pipeline(int source, int target) : SrcStateId(source), TargetStateId(target) {}
    static Ref<Pipeline> Make(int source, int target) { return MakeRef<Pipeline>(source, target); }

    // Here and in the other lists of a machine, the same object is added once.
    void AddCondition(Condition& condition);
    void AddConditions(const std::vector<Ref<Condition>>& conditions);

    bool Check(StateMachine& machine) const;

    const int SrcStateId, TargetStateId;

private:
    std::vector<Ref<Condition>> _conditions;

    BOOST_DESCRIBE_CLASS(Pipeline, (), (Make, AddCondition, AddConditions, Check, SrcStateId, TargetStateId), (), ())
};

// Fires when any of its pipelines passes.
class Transition : public Object {
public:
    Transition(int source, int target) : srcStateId(source), TargetStateId(target) {}
    static Ref<Transition> Make(int source, int target) { return MakeRef<Transition>(source, target); }

    void AddPipeline(Pipeline& pipeline);
    std::vector<Ref<Pipeline>> GetPipeline(int source, int target) const;

    // Changes to the target of the first pipeline that passes, and returns whether one did.
    bool Update(StateMachine& machine) const;

    const int srcStateId, TargetStateId;

private:
    std::vector<Ref<Pipeline>> _pipelines;

    BOOST_DESCRIBE_CLASS(Transition, (), (Make, AddPipeline, GetPipeline, Update, srcStateId, TargetStateId), (), ())
};

// What a machine does while it is there, and the ways out.
class State : public Object {
public:
    virtual int id() const = 0;
    virtual void OnEnter(StateMachine& machine, int prevStateId) = 0;
    virtual void Execute(StateMachine& machine) = 0;
    virtual void OnExit(StateMachine& machine) = 0;

    void AddTransition(Transition& transition);
    std::vector<Ref<Transition>> GetTranstion(int source, int target) const;

    // Tries the transitions in the order of adding, until one fires.
    void Update(StateMachine& machine) const;

private:
    std::vector<Ref<Transition>> _transitions;

    BOOST_DESCRIBE_CLASS(State, (), (id, OnEnter, Execute, OnExit, AddTransition, GetTranstion, Update), (), ())
};

}  // namespace game::ZIV::Framework::FSM
