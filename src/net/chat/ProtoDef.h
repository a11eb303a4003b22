#pragma once

#include "engine/core/Describe.h"

namespace game {

// The command ids of the chat server, and the ids of the game's events that the chat listens for. The server and the
// scripts fix the numbers.
struct ProtoDef {
    static constexpr int HEARTBEAT = 98;
    static constexpr int LOGIN_SUCCESSFUL = 99;

    // Events of the game.
    static constexpr int GENERAL_CHANGE_NAME = 250;
    static constexpr int GENERAL_CHANGE_PHOTO = 251;
    static constexpr int USE_BROAD_CAST = 280;
    static constexpr int WORDLMAP_CLOSEMAP = 302;
    static constexpr int SEND_CHAT_FRIEND_COUNT = 1714;
    static constexpr int PUSH_LOGIN_PUSH = 10000;
    static constexpr int PUSH_GET_CHAT_FRIEND_COUNT = 10508;  // has the number of a chat push, but not its prefix

    // Requests and their replies.
    static constexpr int CHAT_LOGIN = 1700;
    static constexpr int SEND_WORLD_MESSAGE = 1701;
    static constexpr int SEND_ALLIANCE_MESSAGE = 1702;
    static constexpr int CHAT_ADD_FRIEND = 1703;
    static constexpr int CHAT_ACCEPT_FRIEND = 1704;
    static constexpr int CHAT_DELETE_FRIEND = 1705;
    static constexpr int CHAT_BLOCK_FRIEND = 1706;
    static constexpr int CHAT_SEARCH_FRIEND = 1707;
    static constexpr int CHAT_CHANGE_PLAYER = 1708;
    static constexpr int CHAT_CHANGE_ALLIANCE = 1709;
    static constexpr int CHAT_CHANGE_AVATAR = 1710;
    static constexpr int SEND_PERSONAL = 1711;
    static constexpr int CHAT_ALLIANCE_INVITE = 1712;
    static constexpr int CHAT_GET_FRIENDS_LIST = 1716;
    static constexpr int CHAT_GET_WORLD_LIST = 1717;
    static constexpr int CHAT_GET_ALLIANCE_LIST = 1718;
    static constexpr int CHAT_GET_PLAYER_POWER = 1719;
    static constexpr int CHAT_REPORT = 1724;
    static constexpr int CHAT_CLEAR_LIST = 1727;
    static constexpr int CHAT_GET_PRIVATE_LIST = 1721;
    static constexpr int CHAT_GET_ALLIANCE_INVITE_LIST = 1722;
    static constexpr int CHAT_CLEAR_ALLIANCE_INVITE = 1723;

    // Pushes.
    static constexpr int PUSH_WORLD_MESSAGE = 10501;
    static constexpr int PUSH_ALLIANCE_MESSAGE = 10502;
    static constexpr int PUSH_ADD_FRIEND = 10503;
    static constexpr int PUSH_ACCEPT_FRIEND = 10504;
    static constexpr int PUSH_DELETE_FRIEND = 10505;
    static constexpr int PUSH_PERSONAL_MESSAGE = 10506;
    static constexpr int PUSH_ALLIANCE_INVITE = 10507;
    static constexpr int PUSH_BROADCAST_MESSAGE = 10508;
};
BOOST_DESCRIBE_STRUCT(ProtoDef, (),
                      (HEARTBEAT, LOGIN_SUCCESSFUL, GENERAL_CHANGE_NAME, GENERAL_CHANGE_PHOTO, USE_BROAD_CAST,
                       WORDLMAP_CLOSEMAP, PUSH_LOGIN_PUSH, CHAT_LOGIN, SEND_WORLD_MESSAGE, SEND_ALLIANCE_MESSAGE,
                       CHAT_ADD_FRIEND, CHAT_ACCEPT_FRIEND, CHAT_DELETE_FRIEND, CHAT_BLOCK_FRIEND, CHAT_SEARCH_FRIEND,
                       CHAT_CHANGE_PLAYER, CHAT_CHANGE_ALLIANCE, CHAT_CHANGE_AVATAR, SEND_PERSONAL,
                       CHAT_ALLIANCE_INVITE, CHAT_GET_FRIENDS_LIST, CHAT_GET_WORLD_LIST, CHAT_GET_ALLIANCE_LIST,
                       CHAT_GET_PLAYER_POWER, CHAT_REPORT, CHAT_CLEAR_LIST, CHAT_GET_PRIVATE_LIST,
                       CHAT_GET_ALLIANCE_INVITE_LIST, CHAT_CLEAR_ALLIANCE_INVITE, PUSH_WORLD_MESSAGE,
                       PUSH_ALLIANCE_MESSAGE, PUSH_ADD_FRIEND, PUSH_ACCEPT_FRIEND, PUSH_DELETE_FRIEND,
                       PUSH_PERSONAL_MESSAGE, PUSH_ALLIANCE_INVITE, PUSH_BROADCAST_MESSAGE, SEND_CHAT_FRIEND_COUNT,
                       PUSH_GET_CHAT_FRIEND_COUNT))

}  // namespace game
