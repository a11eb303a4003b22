#include "foundation/device/GameMain.h"

#include "support/LogCapture.h"

#include <gmock/gmock.h>

namespace game {
namespace {

TEST(GameMain, AHandlerThatThrowsSkipsThoseBehindItButNothingNative) {
    const support::LogCapture log;
    std::string heard;
    const Subscription handlers[] = {
        GameMain::OnUpdateEvent.Add([&] { heard += "script "; }),
        GameMain::OnUpdateEvent.Add([] { throw std::runtime_error("script"); }),
        GameMain::OnUpdateEvent.Add([&] { heard += "behind "; }),
        GameMain::EachFrame([] { throw std::runtime_error("native"); }),
        GameMain::EachFrame([&] { heard += "native "; }),
    };
    EXPECT_THROW(GameMain::Update(), std::runtime_error);
    EXPECT_EQ(heard, "native script ");
    EXPECT_THAT(log.Lines(), testing::ElementsAre("native"));
}

}  // namespace
}  // namespace game
