/*
 * Runs a state machine: it holds states and parameters, builds the transitions between states, and
 * moves from one state to the next. Update lets the current state's transitions test the
 * parameters, and one that fires calls ChangeState. Two fields track a move: `_curState` is where
 * the machine is going and `_entered` is the state whose exit is still due. They differ while
 * OnExit runs, which lets a callback redirect the move.
 */
#include "map/framework/fsm/StateMachine.h"

#include <fmt/format.h>

namespace game::ZIV::Framework::FSM {
namespace {

std::string Refusal(const Param& param, const Value& value) {
    return fmt::format("fsm.SetParamValue param:name:{},value is invalidated:{}", param.Name, value.ToText());
}

Value Converted(const Param& param, const Value& value) {
    try {
        // A flag parameter takes no conversion, so a 1 is refused there. The throw is inside the
        // try so that its message too gets the parameter's name.
        if (param.Type != ParamType::Boolean) return ConvertTo(param.Type, value);
        throw std::invalid_argument("fsm.SetParamValue new param type unhandled,type:" + param.ToString());
    } catch (const std::exception& failure) {
        throw std::invalid_argument(fmt::format("{}\nExption:{}", Refusal(param, value), failure.what()));
    }
}

}  // namespace

Value Blackboard::GetData(std::string_view name) const {
    if (const Value* data = _data.Find(name)) return *data;
    throw std::out_of_range(fmt::format("the blackboard has no \"{}\"", name));
}

void StateMachine::AddState(State& state, bool isDefault) {
    const int id = state.id();
    // A state with a known id is dropped whole, so its `isDefault` has no effect either.
    if (_states.ContainsKey(id)) return;
    _states.Add(id, &state);
    if (isDefault) _defaultState = &state;
}

void StateMachine::RemoveState(const State* state) {
    if (state) _states.Remove(state->id());
}

void StateMachine::AddParam(Param* param) {
    if (!param || _params.ContainsKey(param->Name)) return;
    if (!param->CheckValue()) throw std::invalid_argument("fsm add param invalidated : " + param->ToString());
    _params.Add(param->Name, param);
}

void StateMachine::SetTransition(int source, int target, const std::vector<Ref<Condition>>& conditions) {
    const Ref<Pipeline> pipeline = GetTransitionAndPipeline(source, target).second;
    if (pipeline) pipeline->AddConditions(conditions);
}

std::pair<Ref<Transition>, Ref<Pipeline>> StateMachine::GetTransitionAndPipeline(int source, int target) {
    State* state = GetState(source);
    if (!state) return {};
    // The pair is created only when missing, so a repeated call finds the same pipeline, and the
    // front() calls below have an element to return.
    if (state->GetTranstion(source, target).empty()) state->AddTransition(*Transition::Make(source, target));
    const Ref<Transition> transition = state->GetTranstion(source, target).front();
    if (transition->GetPipeline(source, target).empty()) transition->AddPipeline(*Pipeline::Make(source, target));
    return {transition, transition->GetPipeline(source, target).front()};
}

void StateMachine::Start() {
    if (!_defaultState) throw std::logic_error("the state machine has no default state");
    // Forgetting the entered state makes a restart enter the default state afresh, without an
    // OnExit for the old one and with InvalidStateId as the previous id.
    _entered = nullptr;
    _leftId = InvalidStateId;
    ChangeState(_defaultState->id());
}

void StateMachine::Update() {
    const Ref<StateMachine> self(this);
    if (_curState) _curState->Update(*this);
    // The state is read again after the transitions, so a newly entered one executes in the same
    // frame. The local reference holds it if Execute changes state.
    if (const Ref<State> state = _curState) state->Execute(*this);
}

void StateMachine::ChangeState(int id) {
    const Ref<StateMachine> self(this);
    _curState = GetState(id);
    if (_curState == _entered) return;
    // Clearing `_entered` before OnExit keeps a nested ChangeState from exiting the same state
    // twice. Say 1 goes to 2 and its OnExit asks for 3: the nested call enters 3 with 1 as the
    // previous id, and the outer call returns without entering 2.
    if (const Ref<State> left = std::exchange(_entered, nullptr)) {
        _leftId = left->id();
        left->OnExit(*this);
        if (_entered) return;  // OnExit has gone elsewhere
    }
    // Taking the id also resets it, so a later entry from idling gets InvalidStateId.
    const int previousId = std::exchange(_leftId, InvalidStateId);
    _entered = _curState;
    if (const Ref<State> state = _entered) state->OnEnter(*this, previousId);
}

void StateMachine::SetParamValue(std::string_view name, const Value& value, bool autoAsValue) {
    Param* param = GetParam(name);
    if (!param) throw std::invalid_argument(fmt::format("fsm.SetParamValue param : name : {} is not contains", name));
    const bool converts = autoAsValue && !value.IsNone() && value.Kind() != param->Value.Kind();
    Value fitting = converts ? Converted(*param, value) : value;
    // The check comes before the store, so a refused value leaves the old one in place. None is
    // refused even for a Func, which accepts anything else.
    if (value.IsNone() || !param->CheckValue(fitting)) throw std::invalid_argument(Refusal(*param, fitting));
    param->Value = std::move(fitting);
}

}  // namespace game::ZIV::Framework::FSM
