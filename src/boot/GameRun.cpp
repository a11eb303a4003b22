#include "boot/GameRun.h"

#include "boot/BootTypes.h"
#include "collections/ResetAtEnd.h"
#include "collections/Singleton.h"
#include "config/ClientConfig.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/device/Application.h"
#include "engine/scene/World.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/StorageManager.h"
#include "foundation/threading/AsyncTaskManager.h"
#include "foundation/threading/Scheduler.h"
#include "foundation/threading/ThreadPool.h"
#include "net/game/NetFacade.h"
#include "scripting/GameTypes.h"

namespace game {
namespace {

// Once the engine has gone. A subsystem needs no line here: its state ends with its Singleton, or by ResetAtEnd.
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
    Singletons::EndAll,

    // Last, since all others may log.
    OutputLogger::Close,
    [] { StorageManager::Instance().Reset(); },
};

}  // namespace

GameRun::GameRun(const std::filesystem::path& content, const std::filesystem::path& data) {
    _engine.emplace(std::filesystem::absolute(content));
    engine::Application::dataFolder = std::filesystem::absolute(data);
    OutputLogger::Restart();
    AddGameTypes();
    AddBootTypes();
    ResetAtEnd::AddDescribed();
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
