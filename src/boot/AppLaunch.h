#pragma once

#include "boot/LaunchRun.h"
#include "config/MetaManager.h"
#include "engine/scene/Component.h"
#include "foundation/Engine.h"
#include "platform/PlatformFacade.h"

namespace game {

class MatchManager;

// The game's first component, on the start-up scene's object. It builds the root services, runs the launch chain up to
// the script entry, drives the services once a frame, and shuts them down at the quit. docs/launch.md has the whole
// road. Main thread only.
class AppLaunch : public Component, public SdkLogin {
public:
    // Null before it is created.
    static AppLaunch* Instance() { return _instance; }

    // Runs the chain again from the local versions on, as the scripts do after a reconnect. One that is under way ends.
    void Reload();

    // Here, since a parse outlives the step that starts it and must end before the next begins.
    MetaParseWorker& TableParser() { return _tableParser; }

    // Set by the scene. With one of the switches on, a ScreenAdapter is added.
    bool AdapterlandScapeLeft = false, AdapterlandScapeRight = false, AdapterPortrait = false;
    Weak<SceneObject> CityRoot;  // what city and map entities are placed under
    Weak<game::MatchManager> MatchManager;

    // Once a frame, after every component's OnFrame.
    Event<> OnLateUpdate;

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnAfterFrame() override { OnLateUpdate.Raise(); }
    void OnQuit() override;
    void OnDestroyed() override;

    void AddRootObjects();
    void StartLogs();
    void ListenToDownloads();

    void SDKInitOver(bool success);
    void SDKLoginCallBack(bool success, const std::string& reply);

    static inline Weak<AppLaunch> _instance;
    static const std::span<const LaunchRun::Step> _chain;

    std::vector<Subscription> _subscriptions;
    Ref<LaunchRun> _run = MakeRef<LaunchRun>(_chain);
    bool _hasLoggedIn = false;  // with or without success
    MetaParseWorker _tableParser;

    BOOST_DESCRIBE_CLASS(AppLaunch, (Component, SdkLogin),
                         (Instance, Reload, AdapterlandScapeLeft, AdapterlandScapeRight, AdapterPortrait, CityRoot,
                          MatchManager, OnLateUpdate),
                         (), ())
};

}  // namespace game
