#include "foundation/scripting/HotFixUtilHelper.h"

#include "engine/core/types/TypeInfo.h"
#include "foundation/scripting/HotFixFacade.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;
using Helper = HotFixUtilHelper;

class HotFixUtilHelperTest : public support::EngineTest {
protected:
    HotFixUtilHelperTest() {
        Load(R"(
            namespace Hero {
                int64 Building() { return 7; }
                int Sum(int a, int b) { return a + b; }
                int Sum(int a, int b, int c) { return a + b + c; }
                void Fail() { Check(false); }
                int level = 3;
                int get_doubled() property { return level * 2; }
                void set_doubled(int value) property { level = value / 2; }
            })");
    }
    ~HotFixUtilHelperTest() override { Singletons::EndAll(); }

    static void Load(std::string text) { support::CompileScript(HotFixFacade::Instance().appdomain, std::move(text)); }
};

TEST_F(HotFixUtilHelperTest, TheFirstCallChoosesTheOverloadUntilInit) {
    EXPECT_EQ(Helper::InvokeMethod("Hero", "Building"), Value(int64_t(7)));
    EXPECT_EQ(Helper::InvokeMethod("Hero", "Sum", {1, 2}), Value(3));
    EXPECT_THROW(Helper::InvokeMethod("Hero", "Sum", {1, 2, 4}), engine::ValueError);

    Helper::Init();
    EXPECT_EQ(Helper::InvokeMethod("Hero", "Sum", {1, 2, 4}), Value(7));
}

TEST_F(HotFixUtilHelperTest, AMissingMethodIsSilentAndAMissingClassFailsEachTime) {
    const support::LogCapture log;
    EXPECT_TRUE(Helper::InvokeMethod("Hero", "Sum").IsNone());
    EXPECT_TRUE(Helper::InvokeMethod("Hero", "Sum", {1, 2}).IsNone()) << "the miss is kept";
    EXPECT_THROW(Helper::InvokeMethod("Villain", "Sum"), std::out_of_range);
    EXPECT_THROW(Helper::InvokeMethod("Villain", "Sum"), std::out_of_range);
    EXPECT_THROW(Helper::InvokeMethod("Hero", "Fail"), engine::ScriptError);
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(HotFixUtilHelperTest, ReadsAndWritesStaticFieldsAndProperties) {
    Helper::SetField("Hero", "level", 5);
    EXPECT_EQ(Helper::GetProperty<int>("Hero", "doubled"), 10);
    Helper::SetProperty("Hero", "doubled", 8);
    EXPECT_EQ(Helper::GetField<int>("Hero", "level"), 4);

    EXPECT_THROW(Helper::GetField<int64_t>("Hero", "level"), engine::ValueError);
    EXPECT_THROW(Helper::GetField("Hero", "mana"), engine::ScriptError);
    EXPECT_THROW(Helper::SetField("Villain", "level", 1), std::out_of_range);
}

TEST_F(HotFixUtilHelperTest, NothingOfAnEndedDomainIsCalled) {
    Helper::InvokeMethod("Hero", "Building");
    Helper::GetField("Hero", "level");
    Singletons::EndAll();

    Load("namespace Hero { int64 Building() { return 8; } int level = 9; }");
    EXPECT_EQ(Helper::InvokeMethod("Hero", "Building"), Value(int64_t(8)));
    EXPECT_EQ(Helper::GetField<int>("Hero", "level"), 9);
}

}  // namespace
}  // namespace game
