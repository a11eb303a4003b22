#include "../PlatformTest.h"
#include "engine/assets/Assets.h"
#include "engine/core/io/Files.h"
#include "engine/core/types/TypeInfo.h"
#include "platform/android/AndroidKeyboard.h"
#include "platform/android/AndroidUtil.h"
#include "platform/android/NativeCenter.h"
#include "platform/sdk/SDKBase.h"
#include "platform/video/JovVideoPlayer.h"
#include "support/LogCapture.h"

#include <set>

namespace game {
namespace {

using namespace testing;
using engine::ValueKind;
using AndroidStandInTest = PlatformTest;

Value SampleFor(const engine::Shape& parameter, int position) {
    switch (parameter.plain) {
        case ValueKind::Bool: return true;
        case ValueKind::Int32: return position;
        case ValueKind::Float: return static_cast<float>(position);
        case ValueKind::Double: return static_cast<double>(position);
        case ValueKind::Text: return std::to_string(position);
        default: return {};
    }
}

// The bridges and the stand-in spell each class and method apart, and agree on the kind of each answer.
TEST_F(AndroidStandInTest, AnswersEveryOperationOfEveryBridge) {
    const std::pair<const char*, Ref<Object>> bridges[] = {
        {"AndroidUtil", nullptr},
        {"NativeCaller", nullptr},
        {"ClipboardManager", nullptr},
        {"GoogleIAB", nullptr},
        {"GoogleAdTrack", nullptr},
        {"SDKManager", SDKManager::Instance()},
        {"SDKBase", MakeRef<SDKForAndroid>()},
        {"NativeCenter", engine::World::Create()->Add<NativeCenter>()},
        {"AndroidKeyboard", &AndroidKeyboard::instance()},
        {"Plugins.JovVideoPlayer.JovVideoPlayer", &Plugins::JovVideoPlayer::JovVideoPlayer::Instance()}};
    const std::set<std::string_view> needMore = {"SendData",   "PatchFile", "OnInit", "CallAndroidUtilStatic",
                                                 "CallStatic", "GetStatic"};

    const support::LogCapture log;
    for (const auto& [name, object] : bridges) {
        const engine::TypeInfo* type = engine::Types::Find(name);
        ASSERT_TRUE(type) << name;
        for (const engine::MethodInfo& method : type->Methods()) {
            if (method.owner != type || needMore.contains(method.name)) continue;
            std::vector<Value> arguments;
            for (const auto* parameter : method.parameters)
                arguments.push_back(SampleFor(*parameter, arguments.size()));
            EXPECT_NO_THROW(type->Call(object ? type->AddressOf(*object) : nullptr, method, arguments)) << method.name;
        }
    }
    EXPECT_THAT(log.Lines(), Each(StartsWith("!!!"))) << "only the SDK's marker lines";
}

TEST_F(AndroidStandInTest, ReadsThePackagedFilesAndNoOthers) {
    const std::filesystem::path packaged = engine::Assets::PackagedFolder();
    const auto names = AndroidUtil::ListPackageFiles("").value();
    ASSERT_THAT(names, Contains("Cg.mp4"));
    EXPECT_EQ(AndroidUtil::ReadStreamingAsset("Cg.mp4", true), engine::ReadFile(packaged / "Cg.mp4").value());
    EXPECT_EQ(AndroidUtil::ReadStreamingAsset((packaged / "Cg.mp4").string(), true), std::nullopt);
}

}  // namespace
}  // namespace game
