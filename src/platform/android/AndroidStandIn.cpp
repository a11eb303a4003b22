#include "platform/android/AndroidStandIn.h"

#include "engine/assets/Assets.h"
#include "engine/core/MainThread.h"
#include "engine/core/io/Files.h"
#include "engine/device/AndroidTable.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "platform/android/AndroidKeyboard.h"
#include "platform/android/AndroidUtil.h"
#include "platform/android/NativeCaller.h"
#include "platform/android/NativeCenter.h"
#include "platform/android/PhotoUtil.h"
#include "platform/sdk/SdkStandIn.h"
#include "platform/video/JovVideoPlayer.h"

#include <set>

namespace game {
namespace {

using engine::AndroidTable;
using engine::Application;
using engine::device;
using engine::screen;
using Arguments = std::span<const Value>;
using Kept = std::shared_ptr<Value>;

constexpr int64_t megabyte = 1 << 20;

void AnswerAll(AndroidTable& table, std::string_view className,
               std::initializer_list<std::pair<const char*, Value>> answers) {
    for (const auto& [method, answer] : answers) table.Answer(className, method, answer);
}

engine::Callback Reader(Kept kept) {
    return [kept](Arguments) { return *kept; };
}

// Keeps the last argument.
engine::Callback Writer(Kept kept) {
    return [kept](Arguments arguments) {
        *kept = arguments.empty() ? Value() : arguments.back();
        return Value();
    };
}

void AnswerUtil(AndroidTable& table) {
    constexpr std::string_view util = AndroidUtil::utilClass;
    AnswerAll(table, util,
              {{"GetPersistentDataPath", Application::dataFolder},
               {"GetAppVersion", Application::version},
               {"GetAndroidSDKVersion", 31},
               {"GetScreenWidth", screen.width},
               {"GetScreenHeight", screen.height},
               {"GetSimISOCountryCode", ""},
               {"uuidBI", device.identifier},
               {"systemBiInfo", device.system},
               {"hasPermission", true},
               {"tryRequestPermission", {}},
               {"RegisterPushNotify", {}},
               {"ForceQuitApp", {}}});
    AnswerAll(table, AndroidUtil::googleServiceClass, {{"PlayServiceCheck", {}}, {"PlayServiceCheck2", false}});

    const Kept uuid = std::make_shared<Value>(), session = std::make_shared<Value>();
    table.Handle(util, "readUUID", Reader(uuid));
    table.Handle(util, "saveUUID", Writer(uuid));
    table.Handle(util, "RestartApp", Writer(session));
    table.Handle(util, "GetLastSessionId", [session](Arguments arguments) {
        const bool reset = !arguments.empty() && arguments.front().As<bool>();
        return reset ? std::exchange(*session, {}) : *session;
    });
}

std::filesystem::path PackagedPath(Arguments arguments) {
    return engine::SafeJoin(engine::Assets::PackagedFolder(), arguments[0].As<std::string>());
}

void AnswerPackagedFiles(AndroidTable& table) {
    constexpr std::string_view assets = "android.content.res.AssetManager";
    table.Handle(AndroidUtil::utilClass, "ReadStreamingAsset", [](Arguments arguments) {
        std::optional<Bytes> content = engine::ReadFile(PackagedPath(arguments));
        return content ? Value(std::move(*content)) : Value();
    });
    table.SetField(AndroidUtil::utilClass, "assetManager", table.Class(assets));
    table.Handle(assets, "list", [](Arguments arguments) {
        std::error_code noFolder;
        std::set<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(PackagedPath(arguments), noFolder)) {
            names.insert(entry.path().filename());
        }
        return Value(MakeRef<engine::List>(std::vector<Value>(names.begin(), names.end())));
    });
}

// No other application is installed, and nobody reads the activity's own preferences.
void AnswerActivity(AndroidTable& table) {
    constexpr std::string_view packages = "android.content.pm.PackageManager";
    constexpr std::string_view preferences = "android.content.SharedPreferences";
    constexpr std::string_view editor = "android.content.SharedPreferences$Editor";
    AnswerAll(table, AndroidTable::activity,
              {{"getPackageName", AndroidUtil::bundleID},
               {"getPackageManager", table.Class(packages)},
               {"getPreferences", table.Class(preferences)}});
    table.Answer(packages, "getLaunchIntentForPackage");
    table.Answer(preferences, "edit", table.Class(editor));
    AnswerAll(table, editor, {{"putString", table.Class(editor)}, {"commit", true}});
}

void AnswerNativeCenter(AndroidTable& table, const Kept& clipboard) {
    constexpr std::string_view center = NativeCenter::className;
    const engine::Drive drive = device.drives.empty() ? engine::Drive() : device.drives.front();
    AnswerAll(table, center,
              {{"GetInstance", table.Class(center)},
               {"getScreenTopMargin", screen.height - static_cast<int>(screen.safeArea.YMax())},
               {"totalSpace", drive.totalBytes / megabyte},
               {"availableSpace", drive.freeBytes / megabyte},
               {"busySpace", (drive.totalBytes - drive.freeBytes) / megabyte},
               {"GetAvailableMemory", device.memory * megabyte - device.memoryUse.heapReserved},
               {"GetAppUsingMemory", device.memoryUse.heapReserved}});
    table.Handle(center, "PasteContentFormClipBoard", Reader(clipboard));
    table.Handle(center, "CopyContentToClipBoard", Writer(clipboard));
}

void AnswerNativeCaller(AndroidTable& table, const Kept& clipboard) {
    table.Answer(NativeCaller::libraryClass, "getInstance", table.Class(NativeCaller::libraryClass));
    table.Handle(NativeCaller::libraryClass, "CopyTextToClipboard", Writer(clipboard));
    table.Answer(NativeCaller::keyboardViewClass, "RegisterKeyBoard");

    // No keyboard is up: the whole screen is visible.
    table.SetField(AndroidTable::activity, NativeCaller::playerField, table.Class("Player"));
    table.Answer("Player", "getView", table.Class("android.view.View"));
    table.Answer("android.view.View", "getWindowVisibleDisplayFrame");
    table.Answer("android.graphics.Rect", "height", screen.height);
}

// While it is open it takes the keys of the desk, in the frames in which it is asked.
struct DeskKeyboard {
    void Listen() {
        using engine::Input, engine::Key;
        if (!open || std::exchange(heardInFrame, engine::Clock::Frame()) == engine::Clock::Frame()) return;
        if (Input::KeyDown(Key::Backspace) && !text.empty()) {
            text = std::string(engine::Utf16Cut(text, 0, engine::Utf16Length(text) - 1));
        }
        text += Input::typed;
        canceled = Input::KeyDown(Key::Escape);
        done = Input::KeyDown(Key::Return) || Input::KeyDown(Key::KeypadEnter);
        open = !done && !canceled;
    }

    bool open = false, done = false, canceled = false;
    std::string text;
    int heardInFrame = -1;
};

void AnswerKeyboard(AndroidTable& table) {
    constexpr std::string_view name = AndroidKeyboard::className;
    AnswerAll(table, name, {{"getKeyboardHeight", 0}, {"setInputAndSendBtnLayout", {}}});

    const auto keyboard = std::make_shared<DeskKeyboard>();
    const auto tell = [&](std::string_view method, auto DeskKeyboard::*fact) {
        table.Handle(name, method, [keyboard, fact](Arguments) {
            keyboard->Listen();
            return Value(*keyboard.*fact);
        });
    };
    tell("isOpen", &DeskKeyboard::open);
    tell("isVisible", &DeskKeyboard::open);
    tell("isDone", &DeskKeyboard::done);
    tell("isCanceled", &DeskKeyboard::canceled);
    tell("getText", &DeskKeyboard::text);
    for (const bool opens : {true, false}) {
        table.Handle(name, opens ? "open" : "close", [keyboard, opens](Arguments) {
            *keyboard = {.open = opens, .text = keyboard->text, .heardInFrame = keyboard->heardInFrame};
            return Value();
        });
    }
    table.Handle(name, "setText", [keyboard](Arguments arguments) {
        keyboard->text = arguments[0].As<std::string>();
        return Value();
    });
}

// There is no picture to be had, which the receiver hears in the next frame.
void AnswerPhoto(AndroidTable& table) {
    const auto fail = [](Arguments arguments) {
        engine::MainThread::Post([object = arguments[4].As<std::string>(), method = arguments[5].As<std::string>()] {
            engine::World::Call(object, method, "Error: this device has no pictures");
        });
        return Value();
    };
    table.Answer(PhotoUtil::className, "Initialize");
    for (const char* method : {"TakePhoto", "PickPhoto"}) table.Handle(PhotoUtil::className, method, fail);
}

// Every video has played to its end by the next frame.
void AnswerVideoPlayer(AndroidTable& table, const Kept& clipboard) {
    constexpr std::string_view player = Plugins::JovVideoPlayer::JovVideoPlayer::VIDEO_PLAYER_CLASS_NAME;
    const auto play = [](Arguments arguments) {
        engine::MainThread::Post(
            [proxy = arguments.back().As<android::Handle>()] { proxy->Call("callVoidFun", "onPlayVideoFinish", "0"); });
        return Value();
    };
    for (const char* method : {"playVideoFromRaw", "playVideoFromAssets", "playVideo"})
        table.Handle(player, method, play);
    AnswerAll(table, player, {{"onPause", {}}, {"onResume", {}}});
    table.Handle(player, "copyToClipboard", Writer(clipboard));
}

}  // namespace

void InstallAndroidStandIn() {
    AndroidTable& table = engine::Android::Table();
    const Kept clipboard = std::make_shared<Value>();
    AnswerUtil(table);
    AnswerPackagedFiles(table);
    AnswerActivity(table);
    InstallSdkStandIn();
    AnswerNativeCenter(table, clipboard);
    AnswerNativeCaller(table, clipboard);
    AnswerKeyboard(table);
    AnswerPhoto(table);
    AnswerVideoPlayer(table, clipboard);
}

}  // namespace game
