#include "engine/device/Prefs.h"

#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

using namespace testing;
using PrefsTest = support::EngineTest;
using PrefsThreads = support::EngineTest;

TEST_F(PrefsTest, OutlastTheRunAndKeepTheirKind) {
    const std::string odd("a=b +%41\n\xFF\0z", 12);
    Prefs::Set("count", INT32_MIN);
    Prefs::Set("volume", 0.1f);
    Prefs::Set(odd, odd);
    Prefs::Set("", "");
    Prefs::Set("gone", 1);
    Prefs::Delete("gone");
    RestartEngine();

    EXPECT_EQ(Prefs::GetInt("count"), INT32_MIN);
    EXPECT_EQ(Prefs::GetFloat("volume"), 0.1f);
    EXPECT_EQ(Prefs::GetText(odd), odd);
    EXPECT_EQ(Prefs::GetText("", "absent"), "");
    EXPECT_FALSE(Prefs::Has("gone"));
    EXPECT_EQ(Prefs::GetFloat("count", 7), 7);
    EXPECT_EQ(Prefs::GetText("count", "none"), "none");
}

TEST_F(PrefsTest, WhatIsDeletedIsGoneFromTheFileToo) {
    for (const char* key : {"one", "two", "three"}) Prefs::Set(key, 1);
    Prefs::Save();
    Prefs::Delete("one");
    RestartEngine();
    EXPECT_TRUE(!Prefs::Has("one") && Prefs::Has("two"));
    Prefs::DeleteAll();
    Prefs::Set("three", 3);
    RestartEngine();
    EXPECT_TRUE(!Prefs::Has("two") && Prefs::Has("three"));
}

TEST_F(PrefsTest, ReachTheDiskAtSaveAtPauseAndSoonByThemselves) {
    const auto isSaved = [this](const char* key) {
        return dataFolder.Read(Prefs::fileName).find(key) != std::string::npos;
    };
    Prefs::Set("first", 1);
    Step();
    EXPECT_FALSE(isSaved("first"));
    Prefs::Save();
    EXPECT_TRUE(isSaved("first"));

    const Subscription lastWords = Application::onPause.Add([](bool) { Prefs::Set("second", 2); });
    Application::Pause(true);
    EXPECT_TRUE(isSaved("second"));

    Prefs::Set("third", 3);
    StepSeconds(2);
    EXPECT_TRUE(StepUntil([&] { return isSaved("third"); }));
}

TEST_F(PrefsTest, WhatCouldNotBeSavedIsSavedAtTheEnd) {
    const auto file = dataFolder / Prefs::fileName;
    Prefs::Set("count", 1);
    std::filesystem::create_directory(file);
    EXPECT_THROW(Prefs::Save(), std::runtime_error);
    std::filesystem::remove(file);
    RestartEngine();
    EXPECT_EQ(Prefs::GetInt("count"), 1);
}

TEST_F(PrefsTest, DamageCostsOnlyItsLinesAndLeavesACopy) {
    const std::string damaged = "i before=1\n\x01garbage\ni after=2\ni cut=12";
    dataFolder.Write(Prefs::fileName, damaged);
    const support::LogCapture log;

    EXPECT_EQ(Prefs::GetInt("before") + Prefs::GetInt("after"), 3);
    EXPECT_FALSE(Prefs::Has("cut"));
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("preferences.txt: line 2")));
    EXPECT_EQ(dataFolder.Read("preferences.txt.damaged"), damaged);
}

TEST_F(PrefsTest, AFileThatCannotBeReadIsNotWrittenOver) {
    const auto file = dataFolder / Prefs::fileName;
    std::filesystem::create_symlink(file, file);  // unlike missing rights, this stops root too
    Prefs::Set("count", 1);
    EXPECT_THROW(Prefs::Save(), std::runtime_error);
    EXPECT_EQ(Prefs::GetInt("count"), 1);
    EXPECT_TRUE(std::filesystem::is_symlink(file));
}

TEST_F(PrefsTest, SecretsAreEncryptedAndBoundToKeyAndName) {
    Prefs::SetSecret("token", "hunter2");
    RestartEngine();
    EXPECT_EQ(Prefs::GetSecret("token"), "hunter2");
    EXPECT_EQ(Prefs::GetText("token"), "");

    const std::string file = dataFolder.Read(Prefs::fileName);
    EXPECT_THAT(file, Not(HasSubstr("hunter2")));
    dataFolder.Write(Prefs::fileName, file + "s other" + file.substr(file.find('=')) + "s short=x\n");
    RestartEngine();
    EXPECT_EQ(Prefs::GetSecret("other"), "");
    EXPECT_EQ(Prefs::GetSecret("short"), "");

    Deployment::Set(Prefs::secretKeySetting, "another key");
    EXPECT_EQ(Prefs::GetSecret("token"), "");
    Deployment::Set(Prefs::secretKeySetting, "");
    EXPECT_THROW(Prefs::SetSecret("token", "new"), DeploymentError);
}

TEST_F(PrefsTest, SecretsAreBoundToAKeyThatOnlyTheUserCanRead) {
    namespace fs = std::filesystem;
    const fs::path keyFile = dataFolder / Prefs::keyFileName;
    Prefs::SetSecret("token", "hunter2");
    EXPECT_EQ(fs::status(keyFile).permissions(), fs::perms::owner_read | fs::perms::owner_write);

    RestartEngine();
    fs::remove(keyFile);
    EXPECT_EQ(Prefs::GetSecret("token"), "");
}

TEST_F(PrefsThreads, ServeSeveralThreads) {
    const auto count = [](std::string key) {
        for (int i = 0; i < 100; ++i) Prefs::Set(key, Prefs::GetInt(key) + 1);
        Deployment::Set(key, key);
        Prefs::SetSecret(key + " secret", key);
        Prefs::Save();
    };
    { const std::jthread a(count, "a"), b(count, "b"); }
    RestartEngine();
    EXPECT_EQ(Prefs::GetInt("a") + Prefs::GetInt("b"), 200);
}

}  // namespace
}  // namespace engine
