#include "ScriptingTest.h"
#include "engine/core/io/Files.h"

namespace game {
namespace {

using DocumentTest = ScriptingTest;

// As binding.md has it.
class Granary : public Object {
public:
    static Ref<Granary> Make(int room) {
        const auto made = MakeRef<Granary>();
        made->_room = room;
        return made;
    }

    void Store(int amount = 1) {
        grain = std::min(grain + amount, _room);
        if (grain == _room) onFull.Raise();
    }

    int grain = 0;
    Event<> onFull;

private:
    int _room = 0;

    // Bases, then public, protected and private members.
    BOOST_DESCRIBE_CLASS(Granary, (), (Make, Store, grain, onFull), (), ())
};

TEST_F(DocumentTest, ItsExamplesCompileAndRun) {
    std::string document, examples;
    for (const char* name : {"scripts.md", "binding.md", "ui.md", "chat.md", "payment.md", "puzzle.md"}) {
        const auto path = std::filesystem::path(__FILE__).parent_path() / "../../docs" / name;
        document += engine::AsText(engine::ReadFile(path).value());
    }
    constexpr std::string_view opening = "```angelscript\n";
    for (size_t at = 0; (at = document.find(opening, at)) != document.npos;) {
        at += opening.size();
        examples += document.substr(at, document.find("```", at) - at);
    }
    engine::Types::Add<Granary>();
    Compile(examples);
    for (const char* example : {"Countdown.Start", "TakeStock", "FinishLevel", "FillGranary"}) {
        EXPECT_EQ(FailureOf(example), "") << example;
    }
    for (int second = 0; second < 4; ++second) Step(1);
    EXPECT_THAT(log.Lines(), testing::ElementsAre(testing::StartsWith("3"), testing::StartsWith("wood 5"),
                                                  testing::StartsWith("won"), testing::StartsWith("full"),
                                                  testing::StartsWith("2"), testing::StartsWith("1")));
}

}  // namespace
}  // namespace game
