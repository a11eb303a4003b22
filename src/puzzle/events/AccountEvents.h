#pragma once

#include "foundation/events/ZGameEvent.h"

// The application's flow, login, and the user's data on the device and the server.
namespace game::GameEvents {

struct GameStart : ZGameEventBase<GameStart> {};
struct HomeToMatch : ZGameEventBase<HomeToMatch> {};
struct GameAskForQuit : ZGameEventBase<GameAskForQuit> {};
struct GameQuit : ZGameEventBase<GameQuit> {};
struct LoadingFinish : ZGameEventBase<LoadingFinish> {};
struct CurrentlyEnterHome : ZGameEventBase<CurrentlyEnterHome> {};
struct UserDataLoaded : ZGameEventBase<UserDataLoaded> {};
struct LoadLocalUserData : ZGameEventBase<LoadLocalUserData> {};
struct SaveLocalUserData : ZGameEventBase<SaveLocalUserData> {};
struct UserProfileChosen : ZGameEventBase<UserProfileChosen> {};
struct LoginFinished : ZGameEventBase<LoginFinished> {};
struct ShowUserConflict : ZGameEventBase<ShowUserConflict> {};
struct ProcessConflict : ZGameEventBase<ProcessConflict> {};
struct GroupTableReloaded : ZGameEventBase<GroupTableReloaded> {};
struct GDPRAgreed : ZGameEventBase<GDPRAgreed> {};
struct SocialLogout : ZGameEventBase<SocialLogout> {};
struct SocialBindFbReward : ZGameEventBase<SocialBindFbReward> {};
struct FacebookVerifiedFailed : ZGameEventBase<FacebookVerifiedFailed> {};

struct GameToHome : ZGameEventBase<GameToHome> {
    bool showFade = false;
    bool showWaiting = false;
    std::function<void()> onCovered;
    std::function<void()> onFinished;
    static constexpr Sets<&GameToHome::showFade, &GameToHome::showWaiting, &GameToHome::onCovered,
                          &GameToHome::onFinished>
        Create{};
};

struct GameVersionUpdate : ZGameEventBase<GameVersionUpdate> {
    bool force = false;
    static constexpr Sets<&GameVersionUpdate::force> Create{};
};

struct StartLogin : ZGameEventBase<StartLogin> {
    std::string facebookId;
    std::string clientId;
    static constexpr Sets<&StartLogin::clientId, &StartLogin::facebookId> CreateWithCustomIds{};
};

struct LoginEnsureToken : ZGameEventBase<LoginEnsureToken> {
    std::function<void(bool)> callback;
    static constexpr Sets<&LoginEnsureToken::callback> Create{};
};

struct ServerUserDataGot : ZGameEventBase<ServerUserDataGot> {
    bool isSuccess = false;
    Value jsonFile;
    static constexpr Sets<&ServerUserDataGot::isSuccess, &ServerUserDataGot::jsonFile> Create{};
};

struct UserDataStableFromServer : ZGameEventBase<UserDataStableFromServer> {
    bool success = false;
    static constexpr Sets<&UserDataStableFromServer::success> Create{};
};

struct ServerConfigUpdated : ZGameEventBase<ServerConfigUpdated> {
    Value config;
    static constexpr Sets<&ServerConfigUpdated::config> Create{};
};

struct UserProfileExceptionGot : ZGameEventBase<UserProfileExceptionGot> {
    bool isLocal = false;
    std::string profileSnap;
    static constexpr Sets<&UserProfileExceptionGot::isLocal, &UserProfileExceptionGot::profileSnap> Create{};
};

struct IsProcessingConflict : ZGameEventBase<IsProcessingConflict> {
    std::function<void(bool)> callback;
    static constexpr Sets<&IsProcessingConflict::callback> Create{};
};

struct CheckUserOffline : ZGameEventBase<CheckUserOffline> {
    std::function<void(bool)> callback;
    static constexpr Sets<&CheckUserOffline::callback> Create{};
};

struct NetworkSensitive : ZGameEventBase<NetworkSensitive> {
    bool isStable = false;
    static constexpr Sets<&NetworkSensitive::isStable> Create{};
};

struct UserHasLoginPermission : ZGameEventBase<UserHasLoginPermission> {
    std::string permission;
    std::function<void(bool)> callback;
    static constexpr Sets<&UserHasLoginPermission::permission, &UserHasLoginPermission::callback> Create{};
};

struct SocialRetriveLogin : ZGameEventBase<SocialRetriveLogin> {
    std::function<void(bool)> callback;
    static constexpr Sets<&SocialRetriveLogin::callback> Create{};
};

struct SocialLoggedIn : ZGameEventBase<SocialLoggedIn> {
    std::string platform;
    std::string platformToken;
    std::string slot;
    std::string fbId;
    static constexpr Sets<&SocialLoggedIn::platform, &SocialLoggedIn::platformToken, &SocialLoggedIn::slot,
                          &SocialLoggedIn::fbId>
        Create{};
};

struct SocialManualLogin : ZGameEventBase<SocialManualLogin> {
    enum class FromWhere { setting, main, guide, daily_task };

    FromWhere fromWhere{};
    static constexpr Sets<&SocialManualLogin::fromWhere> Create{};
};

struct SocialConfirmLogIn : ZGameEventBase<SocialConfirmLogIn> {
    bool confirmUse = false;
    std::string slot;
    static constexpr Sets<&SocialConfirmLogIn::confirmUse, &SocialConfirmLogIn::slot> Create{};
};

struct SocialSendMessage : ZGameEventBase<SocialSendMessage> {
    std::function<void(const std::vector<std::string>&)> callback;
    std::vector<std::string> uids;
    std::string title;
    std::string msg;
    static constexpr Sets<&SocialSendMessage::title, &SocialSendMessage::msg, &SocialSendMessage::uids,
                          &SocialSendMessage::callback>
        Create{};
};

}  // namespace game::GameEvents
