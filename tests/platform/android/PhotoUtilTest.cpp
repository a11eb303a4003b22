#include "platform/android/PhotoUtil.h"

#include "collections/Singleton.h"
#include "engine/device/AndroidTable.h"
#include "engine/device/Application.h"
#include "engine/scene/World.h"
#include "platform/PlatformTypes.h"
#include "platform/android/AndroidPermissionHandler.h"
#include "platform/android/AndroidStandIn.h"
#include "platform/android/AndroidUtil.h"
#include "support/EngineTest.h"
#include "support/Pictures.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace testing;
using engine::World;

class PhotoUtilTest : public support::EngineTest {
protected:
    PhotoUtilTest() {
        AddPlatformTypes();
        InstallAndroidStandIn();
    }
    // Singletons outlive a test, so they are ended here, lest the next test find this one's
    // requests and listeners.
    ~PhotoUtilTest() override { Singletons::EndAll(); }

    static void Report(const std::string& message) { World::Call("[Temp]PhotoResultHandler", "message", message); }

    engine::AndroidTable& table = engine::Android::Table();
    std::vector<std::string> photos;
    PhotoUtil::Callback keep = [this](const auto& photo) {
        photos.emplace_back(photo ? engine::AsText(*photo) : "none");
    };
};

TEST_F(PhotoUtilTest, OnlyTheWritePermissionRaisesBothEvents) {
    // The handler cannot be had before the object named PlatformFacade is in the world.
    EXPECT_THROW(AndroidPermissionHandler::instance(), std::invalid_argument);
    World::Create("PlatformFacade");
    // Strict mocks fail on a call that was not announced. So code 1 must not reach the write
    // event, and "no number" must raise neither.
    StrictMock<MockFunction<void(bool, int)>> any, write;
    const auto first = AndroidPermissionHandler::instance().onRequestPermissionsCallback.Add(any.AsStdFunction());
    const auto second =
        AndroidPermissionHandler::instance().onRequestPermissionsCallbackWritePermission.Add(write.AsStdFunction());
    const InSequence inOrder;
    EXPECT_CALL(any, Call(true, 1));
    EXPECT_CALL(any, Call(false, 111));
    EXPECT_CALL(write, Call(false, 111));
    World::Call("PlatformFacade", "OnRequestPermissionsSuccess", "1");
    World::Call("PlatformFacade", "OnRequestPermissionsSuccess", "no number");
    World::Call("PlatformFacade", "OnRequestPermissionsFailed", "111");
}

TEST_F(PhotoUtilTest, TheCallbackGetsTheFileOrNothing) {
    table.Answer(PhotoUtil::className, "TakePhoto");
    const std::string file = dataFolder.Write("temp.png", "picture");
    // A readable file, a missing one, an error report, and a text far too long for a path: the
    // last three must all end as "none" and not as an exception.
    for (const std::string& message : {file, file + ".absent", "Error:" + file, std::string(5000, 'x')}) {
        PhotoUtil::TakePhotoAndCrop(64, 32, keep);
        Report(message);
        // The repeated message must not run the callback again, which is why four requests leave
        // exactly four entries.
        Report(message);
        Step();
        EXPECT_FALSE(World::FindFirst<PhotoResultHandler>());
    }
    EXPECT_THAT(photos, ElementsAre("picture", "none", "none", "none"));
    EXPECT_THAT(table.CallsOf("Initialize"), SizeIs(1));
    EXPECT_THAT(
        table.CallsOf("TakePhoto").at(0).arguments,
        ElementsAre(64, 32, engine::Application::dataFolder, "temp.png", "[Temp]PhotoResultHandler", "message"));
}

TEST_F(PhotoUtilTest, ARequestWaitsForItsPermission) {
    table.Answer(AndroidUtil::utilClass, "hasPermission", false);
    for (const int code : {3, 2}) {
        PhotoUtil::PickPhotoAndCrop(code, code, keep);
        // The size equals the code, so the recorded call shows which request was started. The 3 by
        // 3 request meets the answer for code 3 first, and the 2 after it no longer starts it. The
        // 2 by 2 request starts at its own answer, and the second 2 finds nothing waiting.
        PhotoUtil::OnGetPermission(code);
        PhotoUtil::OnGetPermission(2);
    }
    EXPECT_THAT(table.CallsOf("tryRequestPermission").at(0).arguments,
                IsSupersetOf(std::vector<Value>{PhotoUtil::READ_EXTERNAL_STORAGE_PERMISSION, 2, "uploadAvatar008"}));
    EXPECT_THAT(table.CallsOf("PickPhoto"), ElementsAre(Field(&engine::AndroidTable::Record::arguments, Contains(2))));
    Step();
    EXPECT_THAT(photos, ElementsAre("none"));
}

TEST_F(PhotoUtilTest, ACallbackMayStartTheNextRequest) {
    // No answer was set up for either Java call, so both requests end with nothing. The first must
    // be finished before its callback runs, or the request made inside would be lost.
    PhotoUtil::TakePhotoAndCrop(8, 8, [this](const auto&) { PhotoUtil::PickPhotoAndCrop(8, 8, keep); });
    StepFrames(3);
    EXPECT_THAT(photos, ElementsAre("none"));
}

TEST_F(PhotoUtilTest, DecodesAndScalesAPicture) {
    // The size passed here does not limit the result: the picture keeps its own 4 by 4 pixels.
    engine::Texture2D* picture = PhotoUtil::ParseBytesToTexture2D(1, 1, engine::ToBytes(support::Png(4, 4)));
    ASSERT_EQ(picture->Width(), 4);
    for (const int x : {1, 2}) {
        // These four pixels lie together if the picture wraps round from row 3 to row 0. Halved,
        // pixel (1, 0) must be pure red with no white blended in, and (0, 1) must have none of the
        // red.
        for (const int y : {0, 3}) picture->SetPixel(x, y, {1, 0, 0, 1});
    }
    const engine::Texture2D* small = PhotoUtil::CalculateScaleTexture(picture, 2, 2);
    EXPECT_EQ(small->Pixel(1, 0), Colour(1, 0, 0, 1));
    EXPECT_EQ(small->Pixel(0, 1), Colour::White());
    EXPECT_EQ(PhotoUtil::CalculateScaleTexture(nullptr, 2, 2), nullptr);
}

}  // namespace
}  // namespace game
