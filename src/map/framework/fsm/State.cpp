// The lists only grow, and a predicate may add to them: they are walked by index.

#include "map/framework/fsm/State.h"

#include "map/framework/fsm/StateMachine.h"

#include <fmt/format.h>

namespace game::ZIV::Framework::FSM {
namespace {

// Sameness goes by address, not content: two conditions with equal fields both stay in the list.
template <class T>
void AddOnce(std::vector<Ref<T>>& list, T& item) {
    if (std::ranges::find(list, &item, &Ref<T>::Get) == list.end()) list.push_back(&item);
}

// Filters its own copy, so the owner's list stays whole and the order of adding is kept. The
// source id comes as a member pointer because Pipeline and Transition spell that field
// differently.
template <class T>
std::vector<Ref<T>> Between(std::vector<Ref<T>> list, const int T::*sourceId, int source, int target) {
    std::erase_if(list, [&](const Ref<T>& way) { return *way.*sourceId != source || way->TargetStateId != target; });
    return list;
}

bool Compare(double value, double target, ConditionType type) {
    using enum ConditionType;
    // The rows run from the lowest bit to the highest, and the first bit found in `type` decides.
    // With LessEquals and Equals both set, 1 against 2 passes by LessEquals and Equals is not
    // looked at. None, or Func alone, matches no row and gives false.
    const std::pair<ConditionType, bool> outcomes[] = {
        {Less, value < target},    {LessEquals, value <= target},    {Equals, value == target},
        {Greater, value > target}, {GreaterEquals, value >= target}, {NotEquals, value != target},
    };
    for (const auto& [bit, outcome] : outcomes) {
        if (static_cast<int>(type) & static_cast<int>(bit)) return outcome;
    }
    return false;
}

// The predicate is taken by value: `callback` points into this copy, so it stays valid if the call
// replaces the parameter's value.
bool Ask(Value predicate, const Value& args) {
    const auto* callback = predicate.If<engine::Callback>();
    if (!callback) return false;
    Ref<engine::List> list = args.If<engine::List>();
    // A list is handed over as it is, none becomes an empty list, and a single 5 becomes a list
    // holding 5.
    if (!list) list = MakeRef<engine::List>(args.IsNone() ? std::vector<Value>() : std::vector<Value>{args});
    const Value arguments[] = {list};
    return (*callback)(arguments).As<bool>();
}

}  // namespace

Condition::Condition(std::string paramName, Value args, ConditionType type)
    : _paramName(std::move(paramName)), _args(std::move(args)), _conditionType(type) {}

Ref<Condition> Condition::Make(std::string paramName, Value args, ConditionType type) {
    return MakeRef<Condition>(std::move(paramName), std::move(args), type);
}

bool Condition::Check(StateMachine& machine) const {
    const Param* param = _paramName.empty() ? nullptr : machine.GetParam(_paramName);
    if (!param) return false;
    switch (param->Type) {
        case ParamType::Int:
        case ParamType::Float:
        case ParamType::Double:
            // Both sides are compared as doubles, so an Int 3 equals a Float 3. A Float 0.1
            // doesn't equal a Double 0.1, since widening keeps the float's rounding.
            return dynamic_cast<const ParamValue*>(param) &&
                   Compare(ConvertTo(ParamType::Double, param->Value).As<double>(),
                           ConvertTo(ParamType::Double, _args).As<double>(), _conditionType);
        case ParamType::Boolean: {
            if (!dynamic_cast<const ParamBoolean*>(param)) return false;
            const bool same = ConvertTo(ParamType::Boolean, param->Value) == ConvertTo(ParamType::Boolean, _args);
            // The type is compared whole here, not bit by bit: a combination of bits gives false.
            // True against an argument of 1 is the same and passes with Equals.
            return _conditionType == (same ? ConditionType::Equals : ConditionType::NotEquals);
        }
        case ParamType::Func: return dynamic_cast<const ParamFunc*>(param) && Ask(param->Value, _args);
    }
    throw std::logic_error(fmt::format("PipelincCondition.Check() paramName:{},paramType:{} unhandler", _paramName,
                                       static_cast<int>(param->Type)));
}

void Pipeline::AddCondition(Condition& condition) {
    AddOnce(_conditions, condition);
}

void Pipeline::AddConditions(const std::vector<Ref<Condition>>& conditions) {
    for (const Ref<Condition>& condition : conditions) {
        // Conditions that stand before the null one have been added by then and stay.
        if (!condition) throw std::invalid_argument("a condition is null");
        AddCondition(*condition);
    }
}

bool Pipeline::Check(StateMachine& machine) const {
    for (size_t i = 0; i < _conditions.size(); ++i) {
        // The first failure ends the check, so predicates further on are not called.
        if (!_conditions[i]->Check(machine)) return false;
    }
    return true;
}

void Transition::AddPipeline(Pipeline& pipeline) {
    AddOnce(_pipelines, pipeline);
}

std::vector<Ref<Pipeline>> Transition::GetPipeline(int source, int target) const {
    return Between(_pipelines, &Pipeline::SrcStateId, source, target);
}

bool Transition::Update(StateMachine& machine) const {
    for (size_t i = 0; i < _pipelines.size(); ++i) {
        if (!_pipelines[i]->Check(machine)) continue;
        // The target is the pipeline's own, not the transition's. A pipeline without conditions
        // fires at once, while a transition without pipelines doesn't fire.
        machine.ChangeState(_pipelines[i]->TargetStateId);
        return true;
    }
    return false;
}

void State::AddTransition(Transition& transition) {
    AddOnce(_transitions, transition);
}

std::vector<Ref<Transition>> State::GetTranstion(int source, int target) const {
    return Between(_transitions, &Transition::srcStateId, source, target);
}

void State::Update(StateMachine& machine) const {
    // A firing transition runs OnExit, which may remove this state from the machine. The reference
    // keeps the state and its list alive until the loop is left.
    const Ref<const State> self(this);
    for (size_t i = 0; i < _transitions.size(); ++i) {
        if (_transitions[i]->Update(machine)) return;
    }
}

}  // namespace game::ZIV::Framework::FSM
