#pragma once

// The chat's enumerations, whose numbers are sent and stored, and the keys of its conversations.

#include "engine/core/Describe.h"

#include <cstdint>

namespace game {

enum class ChatType { WORLD = 1, ALLIANCE, PERSONAL, GROUP, ALLIANCE_INVITE, BROAD_CAST, FORBID_MSG = 9 };
BOOST_DESCRIBE_ENUM(ChatType, WORLD, ALLIANCE, PERSONAL, GROUP, ALLIANCE_INVITE, BROAD_CAST, FORBID_MSG)

// The friend lists. A NEW_FRIEND has asked the player; a REQUEST_FRIEND was asked by him; a BLACK_FRIEND is blocked.
BOOST_DEFINE_ENUM_CLASS(ChatPlayerType, CHAT, NEW_FRIEND, MY_FRIEND, ALLIANCE, BLACK_FRIEND, REQUEST_FRIEND)

BOOST_DEFINE_ENUM_CLASS(ChatSignType, REPORT, RALLY, ALLIANCE, ALLIANCE_BEHAVIOUR, WORLD_BROADCAST, BOOKMARK, ASSISTANT)

BOOST_DEFINE_ENUM_CLASS(PackChatJsonType, NONE, ALLIANCE_JOIN, ALLIANCE_PROMOTE, ALLIANCE_DEMOTE, ALLIANCE_TRANSFER,
                        ALLIANCE_REPLACE, EQUIPMENT, GEM, RANGEREQUIPMENT, STATUE, BARRLEPASS, HERO, ZHANBU, ZHUANPAN)

// What is wanted of the alliance's channel: lines and pleas for help, lines alone, pleas alone.
BOOST_DEFINE_ENUM_CLASS(ChatAllianceShowType, All, Nomal, OnlyHelp)

BOOST_DEFINE_ENUM_CLASS(AllianceBehaviourType, JOIN_ALLIANCE, PROMOTE, DEMOTE, TRANSFER, REPLACE)

BOOST_DEFINE_ENUM_CLASS(ChatTabSubMenu, CHAT_VIEW)

// A conversation's key, its "type id", is that of a channel or else the id of the partner.
namespace ChatKey {

inline constexpr int64_t world = 1;
inline constexpr int64_t alliance = 2;
inline constexpr int64_t invitations = 5;
inline constexpr int64_t broadcasts = 6;

constexpr bool IsChannel(int64_t key) {
    return key >= 0 && key <= 10;
}

}  // namespace ChatKey

}  // namespace game
