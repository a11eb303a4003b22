#include "map/framework/fsm/StateMachine.h"

#include "support/Scripts.h"

#include <gmock/gmock.h>

namespace game::ZIV::Framework::FSM {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum ConditionType;

struct Telling : State {
    Telling(int number, std::vector<std::string>& told) : number(number), told(told) {}

    int id() const override { return number; }
    void OnEnter(StateMachine&, int previous) override { told.push_back(fmt::format("{}>{}", previous, number)); }
    void Execute(StateMachine&) override { told.push_back(fmt::format("run {}", number)); }
    void OnExit(StateMachine& machine) override {
        told.push_back(fmt::format("leave {}", number));
        if (detour) machine.ChangeState(detour);
    }

    int number, detour = 0;
    std::vector<std::string>& told;
};

struct StateMachineTest : testing::Test {
    StateMachineTest() {
        for (const int id : {1, 2, 3}) machine->AddState(*MakeRef<Telling>(id, told), id == 1);
        machine->AddParam(ParamValue::Make("count", ParamType::Int).Get());
        machine->AddParam(ParamValue::Make("ratio", ParamType::Float).Get());
        machine->AddParam(ParamBoolean::Make("ready").Get());
        machine->AddParam(ParamFunc::Make("one", [](Ref<engine::List> list) { return list->items.size() == 1; }).Get());
        machine->Start();
    }

    std::vector<std::string> told;
    const Ref<StateMachine> machine = MakeRef<StateMachine>();
};

TEST_F(StateMachineTest, TheFirstTransitionWhoseConditionsAllPassFiresAndTheNewStateRuns) {
    machine->SetTransition(1, 2, {Condition::Make("ready", true, Equals)});
    machine->SetTransition(1, 3, {Condition::Make("count", 1, Greater)});
    machine->SetTransition(1, 2, {Condition::Make("count", 1, Greater)});
    machine->SetTransition(2, 7, {});
    machine->SetParamValue("ready", true);
    machine->ChangeState(1);
    machine->Update();
    machine->SetParamValue("count", 2);
    for (int i = 0; i < 3; ++i) machine->Update();
    EXPECT_FALSE(machine->curState());
    machine->ChangeState(3);
    EXPECT_THAT(told, ElementsAre("-9999>1", "run 1", "leave 1", "1>2", "run 2", "leave 2", "-9999>3"));
}

TEST_F(StateMachineTest, AnExitMayGoElsewhere) {
    dynamic_cast<Telling&>(*machine->curState()).detour = 3;
    machine->ChangeState(2);
    EXPECT_THAT(told, ElementsAre("-9999>1", "leave 1", "1>3"));
    EXPECT_EQ(machine->curState()->id(), 3);
}

TEST_F(StateMachineTest, Conditions) {
    machine->SetParamValue("count", 3);
    const Value two = MakeRef<engine::List>(std::vector<Value>{1, 2});
    const std::tuple<const char*, Value, ConditionType, bool> cases[] = {
        {"count", 2.5, Greater, true},    {"count", 3, ConditionType(1 | 4), false},
        {"count", "3", LessEquals, true}, {"count", 3, None, false},
        {"ready", 0, Equals, true},       {"ready", 2, NotEquals, true},
        {"ready", true, Less, false},     {"absent", 0, Equals, false},
        {"one", 5, None, true},           {"one", {}, Func, false},
        {"one", two, Func, false},
    };
    for (const auto& [name, args, type, passes] : cases) {
        EXPECT_EQ(Condition::Make(name, args, type)->Check(*machine), passes) << name << ' ' << args.ToText();
    }
}

TEST_F(StateMachineTest, AValueIsConvertedOrRefusedWithoutAChange) {
    const std::tuple<const char*, Value, Value> taken[] = {
        {"count", 2.7f, 3}, {"ratio", 2, 2.0f}, {"count", "12", 12}, {"count", 2.5, 2}};
    for (const auto& [name, given, stored] : taken) {
        machine->SetParamValue(name, given);
        EXPECT_EQ(machine->GetParam(name)->Value, stored);
    }
    const std::pair<std::function<void()>, const char*> refused[] = {
        {[&] { machine->SetParamValue("count", 2.5, false); }, "param:name:count,value is invalidated:2.5"},
        {[&] { machine->SetParamValue("count", 1e12); }, "\nExption:"},
        {[&] { machine->SetParamValue("ready", 1); },
         "Exption:fsm.SetParamValue new param type unhandled,type:name:ready"},
        {[&] { machine->SetParamValue("absent", 1); }, "name : absent is not contains"},
        {[&] { machine->AddParam(ParamValue::Make("empty").Get()); }, "invalidated : name:empty,type:Int,value:"},
        {[&] { ParamValue::Make("flag", ParamType::Boolean); }, "ParamValue new type:Boolean"},
        {[&] { machine->Blackboard->GetData("absent"); }, "absent"},
    };
    for (const auto& [call, message] : refused) EXPECT_THAT(support::FailureOf(call), HasSubstr(message));
    EXPECT_EQ(machine->GetParam("count")->GetValue<int>(), 2);
}

}  // namespace
}  // namespace game::ZIV::Framework::FSM
