/*
 * Gives C++ constants for the texts that name notifications, and describes the struct so that they
 * can be reached by reflection. The facade takes a name as a std::string and finds cached
 * notifications by its content, so the text counts and not the constant. Some texts differ in
 * wording from their constants, so a search through scripts has to use the literal.
 */
#pragma once

#include "engine/core/Describe.h"

namespace game {

// The names of the notifications that native code and scripts share.
struct CommonNotification {
    static constexpr const char* ENTER_SCENE = "EnterScene";
    static constexpr const char* LEAVE_SCENE = "LeaveScene";
    static constexpr const char* SERVER_RECONNECT_COMPLETE = "ServerReconnectComplete";
    static constexpr const char* SHOW_PANEL = "ShowPanel";
    // A different name from SHOW_MAP_MENU: in the facade's cache the two wait side by side.
    static constexpr const char* ON_SHOW_MAP_MENU = "OnShowMapMenu";
    static constexpr const char* ON_HIDE_MAP_MENU = "OnHideMapMenu";
    static constexpr const char* SHOW_RESOURCE_PANEL = "ShowResourcePanel";
    static constexpr const char* SHOW_MAINUI = "ShowMainUI";
    static constexpr const char* HIDE_MAINUI = "HideMainUI";
    static constexpr const char* SHOW_MAP_MENU = "ShowMapMenu";
    // The text speaks of a map menu with a follow target, not of a city building, and is distinct
    // from ShowMapMenu.
    static constexpr const char* SHOW_CITY_BUILDING_MENU = "ShowMapMenuWithFollowTarget";
    static constexpr const char* HIDE_MAP_MENU = "HideMapMenu";
    static constexpr const char* SHOW_ARMY_MENU = "ShowArmyMenu";
    static constexpr const char* SHOW_PAY_PANEL = "ShowPayPanel";
    static constexpr const char* SKIP_GUIDE = "SkipGuide";
    static constexpr const char* DISTURB_CURRENT_GUIDE = "DisturbCurrentGuide";
    static constexpr const char* FINISH_CURRENT_GUIDE = "FinishCurrentGuide";
    static constexpr const char* TRIGGER_RUNTIME_GUIDE = "TriggerRuntimeGuide";
    static constexpr const char* TRIGGER_STATIC_GUIDE = "TriggerStaticGuide";
    static constexpr const char* RESET_GUIDE = "ResetGuide";
    static constexpr const char* SHOW_FORCE_GUIDE_MASK = "ShowForceGuideMask";
    // The text has "Ande" in it and matches only when spelled exactly so.
    static constexpr const char* HIDE_SKIP_AND_FORCE_GUIDE_MASK = "HideSkipAndeForceGuideMask";
    static constexpr const char* ALL_GUIDE_FINISH = "AllGuideFinish";
    static constexpr const char* REFRESH_SCREEN = "RefreshScreen";
    // Neither this text nor the next contains the word weather.
    static constexpr const char* REFRESH_WEATHER_DAYANDNIGHT_STATE = "RefreshDayAndNightState";
    static constexpr const char* CLOSE_WEATHER_DAYANDNIGHT_STATE = "CloseDayAndNight";
    static constexpr const char* ON_GET_PHOTO_CHOICE = "OnGetPhotoChoice";
    // Unlike the others, text and constant are the same here.
    static constexpr const char* PUZZLE_FULL_MP = "PUZZLE_FULL_MP";
};
// The macro describes just what it is given: a constant added above has to be named here too.
BOOST_DESCRIBE_STRUCT(CommonNotification, (),
                      (ENTER_SCENE, LEAVE_SCENE, SERVER_RECONNECT_COMPLETE, SHOW_PANEL, ON_SHOW_MAP_MENU,
                       ON_HIDE_MAP_MENU, SHOW_RESOURCE_PANEL, SHOW_MAINUI, HIDE_MAINUI, SHOW_MAP_MENU,
                       SHOW_CITY_BUILDING_MENU, HIDE_MAP_MENU, SHOW_ARMY_MENU, SHOW_PAY_PANEL, SKIP_GUIDE,
                       DISTURB_CURRENT_GUIDE, FINISH_CURRENT_GUIDE, TRIGGER_RUNTIME_GUIDE, TRIGGER_STATIC_GUIDE,
                       RESET_GUIDE, SHOW_FORCE_GUIDE_MASK, HIDE_SKIP_AND_FORCE_GUIDE_MASK, ALL_GUIDE_FINISH,
                       REFRESH_SCREEN, REFRESH_WEATHER_DAYANDNIGHT_STATE, CLOSE_WEATHER_DAYANDNIGHT_STATE,
                       ON_GET_PHOTO_CHOICE, PUZZLE_FULL_MP))

}  // namespace game
