#include "chat/ChatTypes.h"
#include "chat/protocol/Messages.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddChatProtocolTypes() {
    using namespace Protocol;
    engine::Types::Add<ChatInfo, ChatPlayerInfo, ChatAllianceInfo, AllianceNotifyParams, UserInfo, ChatLoginReq,
                       ChatLoginResq, SendMessage2WorldReq, SendMessage2WorldResp, SendMessage2AllianceReq,
                       SendMessage2AllianceResp, SendMessage2PlayerReq, SendMessage2PlayerResp, SendMessage2ScreenReq,
                       SendMessage2ScreenResp, TrumpetReq, TrumpetResp, SendMessage2PlayerAllianceReq,
                       SendMessage2PlayerAllianceResp, InvatePlayerAllianceResp, AddFriendsReq, AddFriendsResp,
                       AcceptReq, DeleteFriendReq, Int64Resp, BlockFriendReq, SearchFriends, SearchFriendsResp,
                       ChangeNameReq, ChangeAllianceReq, ChangeHeadReq, ChatReportReq, GetUserInfoReq, GetUserInfoResq,
                       GetUserListReq, GetUserListResq>();
}

}  // namespace game
