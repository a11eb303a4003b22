// Pleas for energy are the game server's, and the sample's has none: here is one, for the alliance's channel.
namespace EnergyPleas {

ChatVO@ plea;

void Install() {
    @ChatCache::GetAllianceHelpList = All;
    ChatHelpEnergyItemRender::CgHelpToAllies.Add(function(asker, id, position) {
        plea.helpEnergyVO.progress += 1;
        plea.helpEnergyVO.isHelp = true;
        ChatItemRender::RaiseNeedRefresh(plea);
    });
}

ChatVO@ LastOfPlayer() {
    const List@ lines = ChatCache::instance().GetChatListByType(ChatType::ALLIANCE, ChatAllianceShowType::Nomal);
    for (int i = 0; i < lines.Count(); ++i) {
        ChatVO@ line = cast<ChatVO>(lines[i]);
        if (!line.IsSystem()) return line;
    }
    return null;
}

// From whoever has spoken there last, before the first look.
List@ All() {
    List pleas;
    ChatVO@ last = plea is null ? LastOfPlayer() : null;
    if (last !is null) {
        @plea = ChatVO();
        plea.type = last.type;
        plea.id = last.id - 1;
        plea.send_time = last.send_time - 1;
        plea.from_id = last.from_id;
        plea.from_name = last.from_name;
        plea.from_icon = last.from_icon;
        plea.from_allianceid = last.from_allianceid;
        plea.set_Src_msg(Language::GetContent("chat.plea"));
        @plea.helpEnergyVO = MiniHelpEnergyVO();
        plea.helpEnergyVO.progress = 3;
        plea.helpEnergyVO.isShow = true;
    }
    if (plea !is null) pleas.Add(plea);
    return pleas;
}

}
