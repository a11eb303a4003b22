/*
 * Registers the types of the chat's views with the engine's Types, in six calls that go from
 * shared helpers to the windows. The function keeps no state of its own. A new view needs its
 * header included here and its name in one of the lists.
 */
#include "chat/ChatTypes.h"
#include "chat/views/common/ChatGameUtils.h"
#include "chat/views/common/Emoji.h"
#include "chat/views/common/NetWaitBtn.h"
#include "chat/views/common/Utils.h"
#include "chat/views/hud/ChatBar.h"
#include "chat/views/hud/ChatBroadcast.h"
#include "chat/views/lines/ChatItemRender.h"
#include "chat/views/people/ChatSearchPlayer.h"
#include "chat/views/window/ChatFrame.h"
#include "chat/views/window/ChatNewPanel.h"
#include "engine/core/types/TypeOf.h"

namespace game {

void AddChatViewTypes() {
    using engine::Types;
    // GameUtils lies in a namespace of its own, so it is named with its full path.
    Types::Add<EmojiSymbol, EmojiVO, EmojiProvider, AtlasEmojiProvider, EmojiManager, Utils, ChatRes, ChatAudio,
               GeneralPhoto, NetWaitBtn, NetWaitingBtn, Pylon::Chat::GameUtils>();
    // Direction and State are nested types, listed as entries of their own beside the classes that
    // hold them.
    Types::Add<TalkReuseTableListComponent, TalkReuseTableListComponent::Direction, ChatSignGroup, ChatLineRender,
               ChatContentItemRender, ChatHelpEnergyItemRender, ChatItemRender, ChatNewItem, ChatOtherNewItem,
               KListViewItemMoreLoading, KListViewItemMoreLoading::State, ChatBlankItem, ChatTooltip>();
    Types::Add<ChatEmojiIco, ChatEmojiItem, ChatEmoji, ChatInputBar, ChatNewBottom, ChatBottomView>();
    Types::Add<ChatBarItem, ChatBar, ChatUIController, ChatBroadcastHorseLight, ChatBroadcast, ChatBroadcastGroup,
               ChatBroadCastPanel>();
    Types::Add<ChatFriendTypeItem, ChatFriendItem, ChatFriends, ChatNewFriendView, ChatSearchItem, ChatSearchPlayer,
               ChatPrivateItemRender, ChatPrivateItem, ChatPrivateView>();
    // The private chat's page and panel are separate types, so they are listed next to the general
    // ones.
    Types::Add<ChatNewView, ChatAllianceView, ChatTab, ChatTitleState, ChatNewTitle, ChatRequestBadge, ChatTitle,
               ChatMenu, ChatPage, ChatRightNewPage, PrivateChatRightNewPage, ChatWindowPanel, ChatNewPanel,
               PrivateChatNewPanel, ChatFrame>();
}

}  // namespace game
