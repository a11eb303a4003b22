#include "engine/behaviour/Tree.h"

#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <set>

namespace engine::behaviour {
namespace {

// Notes "a" when it starts and "-a" when it is stopped.
class Errand : public Task {
public:
    Errand(std::string name, std::string& notes) : Task(std::move(name)), _notes(notes) {}

    using Task::Finish;

private:
    void OnBegin() override { _notes += name; }
    void OnAbort() override { _notes += "-" + name; }

    std::string& _notes;
};

class TreeTest : public support::OwnContentTest {
protected:
    Ref<Errand> Do(const std::string& name) { return errands[name] = MakeRef<Errand>(name, _notes); }
    Ref<Node> Note(const std::string& text) {
        return MakeRef<Action>([this, text] { _notes += text; });
    }
    void Run(Ref<Node> tree) {
        root = MakeRef<Root>(board, std::move(tree));
        root->Start();
    }
    std::string Noted() { return std::exchange(_notes, {}); }
    std::string Tick(float seconds = 0.01f) {
        Step(seconds);
        return Noted();
    }

    Ref<Blackboard> shared = MakeRef<Blackboard>();
    Ref<Blackboard> board = MakeRef<Blackboard>(shared);
    Ref<Root> root;
    std::map<std::string, Ref<Errand>> errands;

private:
    std::string _notes;
};

TEST_F(TreeTest, AGuardStopsWhatItsRuleSays) {
    struct Case {
        StopRule rule;
        std::string whenSet, aTickLater, whenUnset;
    };
    const Case cases[] = {
        {StopRule::None, "", "", ""}, {StopRule::LowerPriority, "-b", "a", ""}, {StopRule::Restart, "-ba", "", "-ab"}};
    for (const Case& expected : cases) {
        SCOPED_TRACE(static_cast<int>(expected.rule));
        for (const bool byKey : {true, false}) {
            Run(MakeRef<Selector>(
                byKey ? MakeRef<Guard>("alarm", expected.rule, Do("a"))
                      : MakeRef<Guard>([this] { return board->IsSet("alarm"); }, expected.rule, Do("a")),
                Do("b")));
            EXPECT_EQ(Tick(), "b");
            board->Set("alarm");
            EXPECT_EQ(Noted(), "");
            EXPECT_EQ(Tick(), expected.whenSet);
            EXPECT_EQ(Tick(), expected.aTickLater);
            board->Unset("alarm");
            EXPECT_EQ(Tick(), expected.whenUnset);
            root->Stop();
            Noted();
        }
    }
}

TEST_F(TreeTest, TheMostUrgentBranchRunsAndALowerOneWaits) {
    const auto when = [this](int state, const char* name) {
        return MakeRef<Guard>("state", state, StopRule::Restart, Do(name));
    };
    const auto interrupt = MakeRef<Action>([this] { board->Unset("interrupt"); });
    Run(MakeRef<Selector>(MakeRef<Guard>("interrupt", StopRule::Restart, interrupt), when(1, "a"), when(2, "b"),
                          MakeRef<Guard>("tap", StopRule::LowerPriority, Do("t")), Do("i")));
    Noted();
    for (const auto& [state, expected] : {std::pair(2.0, "-ib"), {1, "-ba"}, {2, "-ab"}}) {
        board->Set("state", state);
        EXPECT_EQ(Tick(), expected);
    }
    board->Set("tap");
    EXPECT_EQ(Tick(), "");
    board->Set("interrupt", true);
    EXPECT_EQ(Tick(), "-b");
    EXPECT_EQ(Tick(), "b");
    errands["b"]->Finish(false);
    EXPECT_EQ(Noted(), "t");
}

TEST_F(TreeTest, ASequenceGoesBackToItsGuardOnlyAfterSuccess) {
    Run(MakeRef<Selector>(MakeRef<Sequence>(MakeRef<Succeeder>(MakeRef<Guard>("order", StopRule::Restart, Do("a"))),
                                            MakeRef<Succeeder>(Do("b")), Do("c")),
                          Do("z")));
    board->Set("order", 1);
    EXPECT_EQ(Tick(), "b-ba");
    errands["a"]->Finish(true);
    errands["b"]->Finish(false);
    board->Set("order", 2);
    EXPECT_EQ(Tick(), "bc-cz");
    board->Set("order", 3);
    EXPECT_EQ(Tick(), "");
}

TEST_F(TreeTest, WaitsServicesAndRepeatsGoByTheClock) {
    int served = 0;
    Run(MakeRef<Service>(
        0.5f, [&served] { ++served; },
        MakeRef<WaitFor>([this] { return board->IsSet("born"); },
                         MakeRef<Repeater>(MakeRef<Sequence>(Note("("), MakeRef<Wait>(1), Note(")"))))));
    EXPECT_EQ(Tick(0.25f), "");
    board->Set("born");
    std::string notes;
    for (int tick = 0; tick < 7; ++tick) notes += Tick(0.25f) + ".";
    EXPECT_EQ(notes, "(....).(..");
    EXPECT_EQ(served, 5);

    root->Stop();
    EXPECT_EQ(Tick(5), "");
    EXPECT_EQ(served, 5);
}

TEST_F(TreeTest, ARandomSelectorTriesAllInChangingOrder) {
    const auto fail = [this](const char* name) {
        return MakeRef<Sequence>(Note(name), MakeRef<behaviour::Test>([] { return false; }));
    };
    Run(MakeRef<RandomSelector>(fail("a"), fail("b"), fail("c")));
    std::set<std::string> orders{Noted()};
    for (int tick = 0; tick < 200; ++tick) orders.insert(Tick());
    EXPECT_EQ(orders, (std::set<std::string>{"abc", "acb", "bac", "bca", "cab", "cba"}));
}

TEST_F(TreeTest, AnActionMayThrowOrEndItsTree) {
    const support::LogCapture log;
    Run(MakeRef<Selector>(MakeRef<Action>([] { throw std::runtime_error("lame"); }), Note("next")));
    EXPECT_EQ(Noted(), "next");
    EXPECT_EQ(log.Lines().size(), 1u);

    for (const bool stops : {true, false}) {
        const auto end = [this, stops] {
            if (stops) root->Stop();
            root = nullptr;
        };
        Run(MakeRef<Sequence>(MakeRef<Wait>(0), MakeRef<Action>([this] { root->Stop(); }), Note("never")));
        EXPECT_EQ(Tick() + Tick(), "");
        Run(MakeRef<Sequence>(MakeRef<Wait>(0), MakeRef<Action>(end)));
        StepFrames(3);
        EXPECT_FALSE(root);
    }
}

TEST_F(TreeTest, ChangesArriveInTheNextTickAndAParentsOnlyWhileTheTreeRuns) {
    std::string heard;
    const auto hear = [&](Change change, Value value) {
        heard += std::string(EnumName(change)) + (value.IsNone() ? "" : value.ToText()) + " ";
        if (value == Value(2)) board->Set("own", 3);
    };
    const Subscription own = board->Observe("own", hear);
    const Subscription all = board->Observe("all", hear);
    EXPECT_EQ(board->Get<int>("own"), 0);
    for (const int value : {1, 1, 2}) board->Set("own", value);
    board->Unset("own");
    shared->Set("all", 7);
    EXPECT_EQ(heard, "");
    Step();
    EXPECT_EQ(std::exchange(heard, {}), "Added1 Changed2 Removed ");
    EXPECT_EQ(board->Get<int>("all"), 7);

    Run(MakeRef<WaitUntilStopped>());
    board->Set("all", 8);
    EXPECT_EQ(shared->Get<int>("all"), 8);
    Step();
    root->Stop();
    shared->Set("all", 9);
    Step();
    EXPECT_EQ(heard, "Added3 Changed8 ");
}

}  // namespace
}  // namespace engine::behaviour
