#pragma once

// The requests, replies and pushes of the chat server; docs/chat.md has the commands under which they travel. The
// order of a description gives the field numbers.

#include "chat/protocol/Records.h"

namespace game::Emberfall::Protocol::Structure {

// ---- Login and history

// Also asks for friends, invitations and older lines, and clears a conversation; each fills what it needs.
struct ChatLoginReq : Message<ChatLoginReq> {
    Field<int64_t> Uid;  // the partner's, where a private conversation is meant
    Field<int32_t> ServerId;
    Field<int64_t> AllianceId;
    Field<int32_t> World;     // the time before which world lines are wanted
    Field<int64_t> Alliance;  // the same for the alliance
    Field<std::string> Name;
    Field<std::string> Ico;
    Field<std::string> ServerName;
    Field<std::string> AllianceTag;
    Field<std::string> Pftoken;  // secret
    Field<int64_t> FromUid;      // the own id, where Uid is the partner's
    Field<std::string> Version;
    Field<std::string> PtUserId;
};
BOOST_DESCRIBE_STRUCT(ChatLoginReq, (MessageBase),
                      (Uid, ServerId, AllianceId, World, Alliance, Name, Ico, ServerName, AllianceTag, Pftoken, FromUid,
                       Version, PtUserId))

// Its lines come oldest first.
struct ChatLoginResq : Message<ChatLoginResq> {
    std::vector<Ref<ChatInfo>> WorldChatInfos;
    std::vector<Ref<ChatInfo>> AllianceChatInfos;
    std::vector<Ref<ChatPlayerInfo>> Players;
    std::vector<Ref<ChatInfo>> PlayersChatInfos;  // at a login, one for each conversation
};
BOOST_DESCRIBE_STRUCT(ChatLoginResq, (MessageBase), (WorldChatInfos, AllianceChatInfos, Players, PlayersChatInfos))

// ---- Lines

struct SendMessage2WorldReq : Message<SendMessage2WorldReq> {
    Field<int32_t> ServerId;
    Ref<Structure::ChatInfo> ChatInfo;
};
BOOST_DESCRIBE_STRUCT(SendMessage2WorldReq, (MessageBase), (ServerId, ChatInfo))

struct SendMessage2WorldResp : Message<SendMessage2WorldResp> {
    std::vector<Ref<ChatInfo>> ChatInfos;
    Field<std::string> LanguageKey;  // makes the lines a notice with this text
    std::vector<Ref<Structure::AllianceNotifyParams>> AllianceNotifyParams;
};
BOOST_DESCRIBE_STRUCT(SendMessage2WorldResp, (MessageBase), (ChatInfos, LanguageKey, AllianceNotifyParams))

struct SendMessage2AllianceReq : Message<SendMessage2AllianceReq> {
    Field<int64_t> AllianceID;
    Ref<Structure::ChatInfo> ChatInfo;
};
BOOST_DESCRIBE_STRUCT(SendMessage2AllianceReq, (MessageBase), (AllianceID, ChatInfo))

struct SendMessage2AllianceResp : Message<SendMessage2AllianceResp> {
    std::vector<Ref<ChatInfo>> ChatInfos;
};
BOOST_DESCRIBE_STRUCT(SendMessage2AllianceResp, (MessageBase), (ChatInfos))

struct SendMessage2PlayerReq : Message<SendMessage2PlayerReq> {
    Field<int64_t> Uid;
    Ref<Structure::ChatInfo> ChatInfo;
};
BOOST_DESCRIBE_STRUCT(SendMessage2PlayerReq, (MessageBase), (Uid, ChatInfo))

struct SendMessage2PlayerResp : Message<SendMessage2PlayerResp> {
    Ref<Structure::ChatInfo> ChatInfo;
};
BOOST_DESCRIBE_STRUCT(SendMessage2PlayerResp, (MessageBase), (ChatInfo))

// ---- Broadcasts

struct SendMessage2ScreenReq : Message<SendMessage2ScreenReq> {
    Field<int32_t> ServerId;
    Ref<Structure::ChatInfo> ChatInfo;
    Field<std::string> LanguageKey;
    std::vector<Ref<Structure::AllianceNotifyParams>> AllianceNotifyParams;
};
BOOST_DESCRIBE_STRUCT(SendMessage2ScreenReq, (MessageBase), (ServerId, ChatInfo, LanguageKey, AllianceNotifyParams))

struct SendMessage2ScreenResp : Message<SendMessage2ScreenResp> {
    std::vector<Ref<ChatInfo>> ChatInfos;
    Field<std::string> LanguageKey;  // makes the first line a notice with this text
    std::vector<Ref<Structure::AllianceNotifyParams>> AllianceNotifyParams;
};
BOOST_DESCRIBE_STRUCT(SendMessage2ScreenResp, (MessageBase), (ChatInfos, LanguageKey, AllianceNotifyParams))

// The use of a broadcast item.
struct TrumpetReq : Message<TrumpetReq> {
    Field<int64_t> ItemId;
    Field<bool> IsImmediately;  // buy it first
    Ref<SendMessage2ScreenReq> Message;
};
BOOST_DESCRIBE_STRUCT(TrumpetReq, (MessageBase), (ItemId, IsImmediately, Message))

struct TrumpetResp : Message<TrumpetResp> {};
BOOST_DESCRIBE_STRUCT(TrumpetResp, (MessageBase), ())

// ---- Invitations to an alliance

struct SendMessage2PlayerAllianceReq : Message<SendMessage2PlayerAllianceReq> {
    Field<int64_t> Uid;
    Ref<Structure::ChatInfo> ChatInfo;
    Ref<ChatAllianceInfo> AllianceInfo;
};
BOOST_DESCRIBE_STRUCT(SendMessage2PlayerAllianceReq, (MessageBase), (Uid, ChatInfo, AllianceInfo))

struct SendMessage2PlayerAllianceResp : Message<SendMessage2PlayerAllianceResp> {
    Ref<Structure::ChatInfo> ChatInfo;
    Ref<ChatAllianceInfo> AllianceInfo;
};
BOOST_DESCRIBE_STRUCT(SendMessage2PlayerAllianceResp, (MessageBase), (ChatInfo, AllianceInfo))

struct InvatePlayerAllianceResp : Message<InvatePlayerAllianceResp> {
    std::vector<Ref<Structure::SendMessage2PlayerAllianceResp>> SendMessage2PlayerAllianceResp;
};
BOOST_DESCRIBE_STRUCT(InvatePlayerAllianceResp, (MessageBase), (SendMessage2PlayerAllianceResp))

// ---- Friends

struct AddFriendsReq : Message<AddFriendsReq> {
    Field<int64_t> Uid;
};
BOOST_DESCRIBE_STRUCT(AddFriendsReq, (MessageBase), (Uid))

// The other player of a request or of its answer.
struct AddFriendsResp : Message<AddFriendsResp> {
    Field<int64_t> Uid;
    Field<std::string> Name;
    Field<std::string> Ico;
};
BOOST_DESCRIBE_STRUCT(AddFriendsResp, (MessageBase), (Uid, Name, Ico))

struct AcceptReq : Message<AcceptReq> {
    Field<int64_t> Uid;
    Field<bool> Accept;
};
BOOST_DESCRIBE_STRUCT(AcceptReq, (MessageBase), (Uid, Accept))

struct DeleteFriendReq : Message<DeleteFriendReq> {
    Field<int64_t> Uid;
};
BOOST_DESCRIBE_STRUCT(DeleteFriendReq, (MessageBase), (Uid))

struct Int64Resp : Message<Int64Resp> {
    Field<int64_t> Param;
};
BOOST_DESCRIBE_STRUCT(Int64Resp, (MessageBase), (Param))

struct BlockFriendReq : Message<BlockFriendReq> {
    Field<int64_t> Uid;
    Field<bool> AddOrRemove;
};
BOOST_DESCRIBE_STRUCT(BlockFriendReq, (MessageBase), (Uid, AddOrRemove))

struct SearchFriends : Message<SearchFriends> {
    Field<std::string> Name;
};
BOOST_DESCRIBE_STRUCT(SearchFriends, (MessageBase), (Name))

struct SearchFriendsResp : Message<SearchFriendsResp> {
    std::vector<Ref<ChatPlayerInfo>> Infos;
};
BOOST_DESCRIBE_STRUCT(SearchFriendsResp, (MessageBase), (Infos))

// ---- Changes of the own player

struct ChangeNameReq : Message<ChangeNameReq> {
    Field<std::string> Name;
};
BOOST_DESCRIBE_STRUCT(ChangeNameReq, (MessageBase), (Name))

struct ChangeAllianceReq : Message<ChangeAllianceReq> {
    Field<int64_t> Allianceid;
};
BOOST_DESCRIBE_STRUCT(ChangeAllianceReq, (MessageBase), (Allianceid))

struct ChangeHeadReq : Message<ChangeHeadReq> {
    Field<std::string> Name;  // the photo
};
BOOST_DESCRIBE_STRUCT(ChangeHeadReq, (MessageBase), (Name))

// ---- Not sent by the chat's logic

struct ChatReportReq : Message<ChatReportReq> {
    Field<int64_t> Uid;
    Field<std::string> ChatContent;
};
BOOST_DESCRIBE_STRUCT(ChatReportReq, (MessageBase), (Uid, ChatContent))

struct GetUserInfoReq : Message<GetUserInfoReq> {
    Field<int64_t> Uid;
};
BOOST_DESCRIBE_STRUCT(GetUserInfoReq, (MessageBase), (Uid))

struct GetUserInfoResq : Message<GetUserInfoResq> {
    Ref<Structure::UserInfo> UserInfo;
};
BOOST_DESCRIBE_STRUCT(GetUserInfoResq, (MessageBase), (UserInfo))

struct GetUserListReq : Message<GetUserListReq> {
    Field<int32_t> Type;
};
BOOST_DESCRIBE_STRUCT(GetUserListReq, (MessageBase), (Type))

struct GetUserListResq : Message<GetUserListResq> {
    std::vector<int64_t> Ids;
};
BOOST_DESCRIBE_STRUCT(GetUserListResq, (MessageBase), (Ids))

}  // namespace game::Emberfall::Protocol::Structure
