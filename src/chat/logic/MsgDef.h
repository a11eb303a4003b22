#pragma once

#include "engine/core/Describe.h"

namespace game {

// The names of the chat's messages on the engine::Dispatcher.
struct MsgDef {
    // Prefixes, followed by a ProtoDef: an event of the game, and a reply of the chat server.
    static constexpr std::string_view MSG_RECEIVE_PROTOCOL = "MSGP_";
    static constexpr std::string_view MSG_CHAT_RECEIVE_PROTOCOL = "MSG_CHAT_";

    static constexpr std::string_view MSG_CHAT_SOCKET_CONNECT_ERROR_LOG = "MSG_CHAT_SOCKET_CONNECT_ERROR_LOG";
    static constexpr std::string_view MSG_POSTLOAD_SCENE = "MSG_POSTLOAD_SCENE";
    static constexpr std::string_view MSG_OPENUI = "MSG_OPENUI";
    static constexpr std::string_view MSG_RECEIVE_PROTOMESSAGE = "MSG_RECEIVE_PROTOMESSAGE";
    static constexpr std::string_view MSG_LANGUAGE_CHANGE = "MSG_LANGUAGE_CHANGE";
    static constexpr std::string_view MSG_RALLY_START = "MSG_RALLY_START";
    static constexpr std::string_view MSG_LOG_UIMSG = "MSG_LOG_UIMSG";
    static constexpr std::string_view MSG_ON_CHAT_LOGIN_SUCCESS = "MSG_ON_CHAT_LOGIN_SUCCESS";
    static constexpr std::string_view MSG_BASE_TAB_NEW_SELECT = "MSG_BASE_TAB_NEW_SELECT";
    static constexpr std::string_view MSG_GAME_MANAGER_CLEAR = "MSG_GAME_MANAGER_CLEAR";
    static constexpr std::string_view CHAT_CONNECTING = "CHAT_CONNECTING";
    static constexpr std::string_view CHAT_CONNECT_SUCCESS = "CHAT_CONNECT_SUCCESS";
    static constexpr std::string_view CHAT_CONNECT_ERROR = "CHAT_CONNECT_ERROR";
    static constexpr std::string_view CHAT_NET_STATUSERROR = "CHAT_NET_STATUSERROR";
    static constexpr std::string_view CHAT_SEARCH_RESULT = "CHAT_SEARCH_RESULT";
    static constexpr std::string_view MSG_APPEND = "MSG_APPEND";
    static constexpr std::string_view MSG_CHAT_TYPE_APPEND = "MSG_CHAT_TYPE_APPEND";
    static constexpr std::string_view MSG_FRIEND_APPEND = "MSG_FRIEND_APPEND";
    static constexpr std::string_view CHAT_TYPE_CHANGE = "chat_type_change";
    static constexpr std::string_view CHAT_CLICK_TYPE = "chat_click_type";
    static constexpr std::string_view CHAT_READ_SUCCESS = "chat_read_success";
    static constexpr std::string_view MSG_ROLE_CREATE = "MSG_ROLE_CREATE";
    static constexpr std::string_view MSG_ROLE_CHANGE = "MSG_ROLE_CHANGE";
    static constexpr std::string_view MSG_USERGENERAL_UPDATE = "MSG_USERGENERAL_UPDATE";
    static constexpr std::string_view MSG_ALLIANCE_ALLIANCE_ID_UPDATE = "MSG_ALLIANCE_MYALLIANCE_UPDATE";
    static constexpr std::string_view MSG_BROADCAST_MESSAGE = "MSG_BROADCAST_MESSAGE";
};
BOOST_DESCRIBE_STRUCT(MsgDef, (),
                      (MSG_RECEIVE_PROTOCOL, MSG_CHAT_RECEIVE_PROTOCOL, MSG_CHAT_SOCKET_CONNECT_ERROR_LOG,
                       MSG_POSTLOAD_SCENE, MSG_OPENUI, MSG_RECEIVE_PROTOMESSAGE, MSG_LANGUAGE_CHANGE, MSG_RALLY_START,
                       MSG_LOG_UIMSG, MSG_ON_CHAT_LOGIN_SUCCESS, MSG_BASE_TAB_NEW_SELECT, MSG_GAME_MANAGER_CLEAR,
                       CHAT_CONNECTING, CHAT_CONNECT_SUCCESS, CHAT_CONNECT_ERROR, CHAT_NET_STATUSERROR,
                       CHAT_SEARCH_RESULT, MSG_APPEND, MSG_CHAT_TYPE_APPEND, MSG_FRIEND_APPEND, CHAT_TYPE_CHANGE,
                       CHAT_CLICK_TYPE, CHAT_READ_SUCCESS, MSG_ROLE_CREATE, MSG_ROLE_CHANGE, MSG_USERGENERAL_UPDATE,
                       MSG_ALLIANCE_ALLIANCE_ID_UPDATE, MSG_BROADCAST_MESSAGE))

}  // namespace game
