#pragma once

#include "collections/ILDictionary.h"
#include "map/framework/fsm/Param.h"
#include "map/framework/fsm/State.h"

namespace game::ZIV::Framework::FSM {

// What the states of one machine share, by name.
class Blackboard : public Object {
public:
    void AddData(std::string name, Value data) { _data.Set(std::move(name), std::move(data)); }

    // Throws std::out_of_range for a name that was never added, and as Value::As does.
    Value GetData(std::string_view name) const;
    template <class T>
    T GetData(std::string_view name) const {
        return GetData(name).As<T>();
    }

private:
    ILDictionary<std::string, Value> _data;

    BOOST_DESCRIBE_CLASS(Blackboard, (), (AddData, (Value(std::string_view) const)GetData), (), ())
};

// States, and transitions between them that named parameters guard. Its owner builds it, starts it, sets parameters
// and updates it once a frame. Hold it by Ref. Main thread only.
class StateMachine : public Object {
public:
    static constexpr int InvalidStateId = -9999;

    // A second state with the same id, or parameter with the same name, is ignored. A parameter's value must be valid.
    void AddState(State& state, bool isDefault = false);
    void RemoveState(const State* state);  // it may stay the current or the default one
    State* GetState(int id) const { return _states[id].Get(); }
    void AddParam(Param* param);
    Param* GetParam(std::string_view name) const { return _params[name].Get(); }
    template <std::derived_from<Param> Kind>
    Kind* GetParam(std::string_view name) const {
        return dynamic_cast<Kind*>(GetParam(name));
    }

    // A second call for the same two adds to the first: then all conditions must pass. Nothing for an unknown source.
    void SetTransition(int source, int target, const std::vector<Ref<Condition>>& conditions);
    std::pair<Ref<Transition>, Ref<Pipeline>> GetTransitionAndPipeline(int source, int target);

    void Start();  // enters the default state

    // At most one transition fires; then the state that is current executes.
    void Update();

    // To the state that is entered already: nothing. To an unknown id: it leaves the old one and idles.
    void ChangeState(int id);
    State* curState() const { return _curState.Get(); }  // within OnExit already the new one

    // With `autoAsValue` a number or text is converted to the parameter's kind of number. A failure changes nothing.
    void SetParamValue(std::string_view name, const Value& value, bool autoAsValue = true);

    const Ref<FSM::Blackboard> Blackboard = MakeRef<FSM::Blackboard>();

private:
    ILDictionary<int, Ref<State>> _states;
    ILDictionary<std::string, Ref<Param>> _params;
    Ref<State> _defaultState;
    Ref<State> _curState;
    Ref<State> _entered;           // whose exit is due
    int _leftId = InvalidStateId;  // from an exit to the next entry

    BOOST_DESCRIBE_CLASS(StateMachine, (),
                         (InvalidStateId, AddState, RemoveState, GetState, AddParam,
                          (Param * (std::string_view) const) GetParam, SetTransition, GetTransitionAndPipeline, Start,
                          Update, ChangeState, curState, SetParamValue, Blackboard),
                         (), ())
};

}  // namespace game::ZIV::Framework::FSM
