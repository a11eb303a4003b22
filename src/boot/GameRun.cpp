#include "boot/GameRun.h"

#include "boot/BootTypes.h"
#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/PlatformManager.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/device/Application.h"
#include "engine/scene/World.h"
#include "foundation/device/GameMain.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/StorageManager.h"
#include "foundation/text/CommonUtil.h"
#include "foundation/threading/AsyncTaskManager.h"
#include "foundation/threading/Scheduler.h"
#include "foundation/threading/ThreadPool.h"
#include "net/game/NetFacade.h"
#include "platform/PlatformFacade.h"
#include "scripting/GameTypes.h"

namespace game {
namespace {

constexpr std::string_view startUpScene = "Scenes/Launch";

// What a launch takes for granted at its begin.
void ForgetLaunch() {
    using C = ClientConfig;
    for (std::string* version : {&C::Asset_Version, &C::Meta_Version, &C::Locale_Version, &C::Hotfix_Version}) {
        version->assign(1, '0');
    }
    C::supportLanguages.reset();
    C::biIsReloading = false;
    C::metaParseFinished = false;
    C::TakeMetaErrors();
    Language::SetTexts({});
    // Scripts may have changed them, and the next launch reads its tables by them.
    CommonUtil::colonseparator = ':';
    CommonUtil::commaSeparator = ',';
    CommonUtil::lineSeparator = '|';
    SdkLogin::SDKSign.clear();
    SdkLogin::SDKToken.clear();
}

// Once the engine has gone.
constexpr void (*endSteps[])() = {
    // The threads that may still run scripts.
    [] {
        if (NetFacade::HasInstance()) NetFacade::instance().CloseConnection();
    },
    ThreadPool::Close,

    // What holds callbacks of this run; then the scripts, among the singletons.
    engine::MainThread::DropPosted,
    AsyncTaskManager::Clear,
    [] { TaskScheduler::instance().Clear(); },
    [] { GameMain::OnUpdateEvent.Clear(); },
    Singletons::EndAll,

    OutputLogger::Close,
    [] { StorageManager::Instance().Reset(); },
    PlatformManager::Reset,
    ForgetLaunch,
};

}  // namespace

GameRun::GameRun(const std::filesystem::path& content, const std::filesystem::path& data) {
    _engine.emplace(std::filesystem::absolute(content));
    engine::Application::dataFolder = std::filesystem::absolute(data);
    OutputLogger::Restart();
    AddGameTypes();
    AddBootTypes();
}

GameRun::~GameRun() {
    _engine.reset();
    for (const auto step : endSteps) engine::Guarded(step);
}

void GameRun::Launch() {
    ClientConfig::Init();
    engine::World::Load(startUpScene);
}

}  // namespace game
