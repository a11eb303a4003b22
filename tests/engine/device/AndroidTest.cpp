#include "engine/device/AndroidTable.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

TEST(Android, TheTableAnswersWhatWasPutInAndRecordsEveryCall) {
    Android::Use(nullptr);
    AndroidTable& table = Android::Table();
    table.Answer(AndroidTable::activity, "freeSpace", int64_t(5));
    table.SetField("Build", "MODEL", "X1");

    EXPECT_EQ(Android::Activity()->Call("freeSpace", true, "sd"), Value(int64_t(5)));
    EXPECT_EQ(Android::Class("Build")->Get("MODEL"), Value("X1"));
    EXPECT_THAT([] { Android::New("Intent", 3)->Call("freeSpace"); },
                ThrowsMessage<AndroidError>(HasSubstr("Intent.freeSpace")));
    EXPECT_THROW(Android::Class("Build")->Get("BRAND"), AndroidError);

    ASSERT_EQ(table.Calls().size(), 3);
    EXPECT_THAT(table.Calls()[0].arguments, ElementsAre(Value(true), Value("sd")));
    EXPECT_THAT(table.CallsOf(AndroidTable::constructor).at(0).arguments, ElementsAre(Value(3)));
}

TEST(Android, TheOtherSideCanCallAProxyThatWasHandedOver) {
    Android::Table().Handle("Billing", "connect", [](std::span<const Value> arguments) {
        return arguments[0].As<AndroidObject*>()->Call("onReady", 7);
    });
    const auto listener = Android::Proxy("Listener", [](std::string_view method, std::span<const Value> arguments) {
        return std::string(method) + arguments[0].ToText();
    });
    EXPECT_EQ(Android::Class("Billing")->Call("connect", listener), Value("onReady7"));
}

}  // namespace
}  // namespace engine
