#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/core/Describe.h"

#include <string>
#include <string_view>

namespace game {

// Keys of stored preferences that hold for the whole device.
struct PlayerPrefsKey {
    static constexpr std::string_view ROLE_ID = "roleId";
    static constexpr std::string_view GOOGLEPLAY_ADID = "GooglePlayAdIdKey";
    static constexpr std::string_view DEVICE_UNIQUE_ID = "deviceUniqueId";
    static constexpr std::string_view GAMECENTER_ADID = "GamecenterAdIdKey";
    static constexpr std::string_view PURCHASE_SUB = "PURCHASE_SUB";
    static constexpr std::string_view ACCOUNT_LOGIN = "ACCOUNT_LOGIN";
    static constexpr std::string_view SOCKETADDRESS = "SOCKETADDRESS";
    static constexpr std::string_view CUSTOM_HEAD_PATH = "CUSTOM_HEAD_PATH";
    static constexpr std::string_view CUSTOM_HEAD_PATH_URL = "CUSTOM_HEAD_PATH_URL";
};
BOOST_DESCRIBE_STRUCT(PlayerPrefsKey, (),
                      (ROLE_ID, GOOGLEPLAY_ADID, DEVICE_UNIQUE_ID, GAMECENTER_ADID, PURCHASE_SUB, ACCOUNT_LOGIN,
                       SOCKETADDRESS, CUSTOM_HEAD_PATH, CUSTOM_HEAD_PATH_URL))

// Keys of stored preferences that hold for one account: its user id, "_" and the name of the function. Players' devices
// have values under these, so renaming a function loses them. Main thread only.
class PlayerPrefIdConst {
public:
    static constexpr std::string_view NEWBIE_TUTORIAL_ID_PRE = "NEWBIE_TUTORIAL_ID_PRE_";
    static constexpr std::string_view NEWBIE_TUTORIAL_FINISH = "NewbieTutorialFinish";
    static constexpr std::string_view NEWBIE_TUTORIAL_START_ID = "100";

    static void ResetUserId(std::string userId) { _userId = std::move(userId); }

    static std::string lastLoginDayOfYear() { return Key(__func__); }
    static std::string lastUploadHeadTime() { return Key(__func__); }
    static std::string showMyCity() { return Key(__func__); }
    static std::string showAllianceLeader() { return Key(__func__); }
    static std::string showAllianceMember() { return Key(__func__); }
    static std::string showFactionArea() { return Key(__func__); }
    static std::string showResSelect() { return Key(__func__); }
    static std::string showOurState() { return Key(__func__); }
    static std::string showEnemyState() { return Key(__func__); }
    static std::string showCanAttack() { return Key(__func__); }
    static std::string todayLoginTimes() { return Key(__func__); }
    static std::string newbiePhase() { return Key(__func__); }
    static std::string lastPetitionTime() { return Key(__func__); }
    static std::string firstOpenPlayerDetails() { return Key(__func__); }
    static std::string firstClickTechBuilding() { return Key(__func__); }
    static std::string firstFindNeedCureSoldier() { return Key(__func__); }
    static std::string firstClickMainUIAllianceBtn() { return Key(__func__); }
    static std::string firstReportAchievement() { return Key(__func__); }
    static std::string firstJoinAlliance() { return Key(__func__); }
    static std::string appsFlyCityLevel2() { return Key(__func__); }
    static std::string appsFlyCityLevel3() { return Key(__func__); }
    static std::string appsFlyCityLevel4() { return Key(__func__); }
    static std::string appsFlyCityLevel5() { return Key(__func__); }
    static std::string appsFlyCityLevel10() { return Key(__func__); }
    static std::string appsFlyCityLevel15() { return Key(__func__); }
    static std::string appsFlyCityLevel20() { return Key(__func__); }
    static std::string appsFlyLogin2() { return Key(__func__); }
    static std::string appsFlyLogin7() { return Key(__func__); }
    static std::string todayPopupGiftTimes() { return Key(__func__); }
    static std::string chatTimes() { return Key(__func__); }
    static std::string firstOpenAlliance() { return Key(__func__); }
    static std::string firstCloseAlliance() { return Key(__func__); }
    static std::string firstClickGoldWheel() { return Key(__func__); }
    static std::string firstOpenNationalWarTrailer() { return Key(__func__); }
    static std::string firstNationalWarTrailerPreference() { return Key(__func__); }
    static std::string firstNationalWarTrailerPreferenceChoose() { return Key(__func__); }
    static std::string firstAttackLevel8NpcMailId() { return Key(__func__); }
    static std::string hasFirstGetItem() { return Key(__func__); }
    static std::string hasFirstJoinAlliance() { return Key(__func__); }
    static std::string gamePushLog() { return Key(__func__); }
    static std::string lastSearchCurrencyLevel() { return Key(__func__); }
    static std::string firstOpenDiamondDrawCard() { return Key(__func__); }
    static std::string firstOpenTruckSetting() { return Key(__func__); }
    static std::string firstAttackNpc() { return Key(__func__); }
    static std::string firstOpenAllianceBuild() { return Key(__func__); }
    static std::string announcementLastUpdateTime() { return Key(__func__); }
    static std::string vipSpecialGiftClick() { return Key(__func__); }

private:
    static std::string Key(const char* name) { return _userId + '_' + name; }

    static inline std::string _userId;
    static inline const ResetAtEnd _reset{_userId};

    BOOST_DESCRIBE_CLASS(PlayerPrefIdConst, (),
                         (NEWBIE_TUTORIAL_ID_PRE, NEWBIE_TUTORIAL_FINISH, NEWBIE_TUTORIAL_START_ID, ResetUserId,
                          lastLoginDayOfYear, lastUploadHeadTime, showMyCity, showAllianceLeader, showAllianceMember,
                          showFactionArea, showResSelect, showOurState, showEnemyState, showCanAttack, todayLoginTimes,
                          newbiePhase, lastPetitionTime, firstOpenPlayerDetails, firstClickTechBuilding,
                          firstFindNeedCureSoldier, firstClickMainUIAllianceBtn, firstReportAchievement,
                          firstJoinAlliance, appsFlyCityLevel2, appsFlyCityLevel3, appsFlyCityLevel4, appsFlyCityLevel5,
                          appsFlyCityLevel10, appsFlyCityLevel15, appsFlyCityLevel20, appsFlyLogin2, appsFlyLogin7,
                          todayPopupGiftTimes, chatTimes, firstOpenAlliance, firstCloseAlliance, firstClickGoldWheel,
                          firstOpenNationalWarTrailer, firstNationalWarTrailerPreference,
                          firstNationalWarTrailerPreferenceChoose, firstAttackLevel8NpcMailId, hasFirstGetItem,
                          hasFirstJoinAlliance, gamePushLog, lastSearchCurrencyLevel, firstOpenDiamondDrawCard,
                          firstOpenTruckSetting, firstAttackNpc, firstOpenAllianceBuild, announcementLastUpdateTime,
                          vipSpecialGiftClick),
                         (), ())
};

}  // namespace game
