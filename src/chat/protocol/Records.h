#pragma once

// What stands inside the chat's messages. The order of a description gives the field numbers.

#include "net/chat/ItemSpecMsg.h"

namespace game::Emberfall::Protocol::Structure {

// One line of any conversation.
struct ChatInfo : Message<ChatInfo> {
    Field<int32_t> Type;     // a ChatType; on a private line the low 32 bits of the receiver's id
    Field<int64_t> FromUid;  // -1000 for the system
    Field<std::string> FromName;
    Field<std::string> FromIco;
    Field<int32_t> FromServerId;
    Field<int64_t> FromAllianceId;
    Field<std::string> FromAllianceTag;
    Field<int64_t> ToUid;  // 0 in a channel
    Field<std::string> ToName;
    Field<std::string> ToIco;
    Field<int32_t> ToServerId;
    Field<int64_t> ToAllianceId;
    Field<std::string> ToAllianceIdTag;
    Field<int64_t> Time;  // in server seconds; also the line's id and its place in the history
    Field<std::string> Message;
    Field<std::string> Source;  // facts of the sender; see ChatSource
};
BOOST_DESCRIBE_STRUCT(ChatInfo, (MessageBase),
                      (Type, FromUid, FromName, FromIco, FromServerId, FromAllianceId, FromAllianceTag, ToUid, ToName,
                       ToIco, ToServerId, ToAllianceId, ToAllianceIdTag, Time, Message, Source))

// One player of the friend lists or of a search.
struct ChatPlayerInfo : Message<ChatPlayerInfo> {
    Field<int64_t> Id;
    Field<int32_t> Type;           // a ChatPlayerType
    std::vector<std::string> Ico;  // the first is shown
    Field<std::string> Name;
    Field<int32_t> ServerId;
    Field<std::string> ServerName;
    Field<std::string> AllianceTag;
    Field<bool> IsOnline;
};
BOOST_DESCRIBE_STRUCT(ChatPlayerInfo, (MessageBase), (Id, Type, Ico, Name, ServerId, ServerName, AllianceTag, IsOnline))

// The alliance of an invitation.
struct ChatAllianceInfo : Message<ChatAllianceInfo> {
    Field<int64_t> Allianceid;
    Field<std::string> Flag;
    Field<std::string> Tag;
    Field<std::string> Name;
    Field<int64_t> LeaderUid;
    Field<std::string> LeaderName;
    Field<int32_t> Members;
    Field<int32_t> MembersCount;
    Field<int64_t> Power;
};
BOOST_DESCRIBE_STRUCT(ChatAllianceInfo, (MessageBase),
                      (Allianceid, Flag, Tag, Name, LeaderUid, LeaderName, Members, MembersCount, Power))

// One argument of a server's notice.
struct AllianceNotifyParams : Message<AllianceNotifyParams> {
    Field<int32_t> Type;  // 0: the first of the texts; any other reads as empty
    std::vector<std::string> Params;
};
BOOST_DESCRIBE_STRUCT(AllianceNotifyParams, (MessageBase), (Type, Params))

struct UserInfo : Message<UserInfo> {
    Field<std::string> Name;
};
BOOST_DESCRIBE_STRUCT(UserInfo, (MessageBase), (Name))

}  // namespace game::Emberfall::Protocol::Structure

namespace game {

namespace Protocol = Emberfall::Protocol::Structure;

}  // namespace game
