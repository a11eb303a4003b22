#pragma once

#include "chat/records/ChatVO.h"
#include "chat/views/input/ChatInputBar.h"
#include "chat/views/lines/TalkReuseTableListComponent.h"

namespace game {

// One conversation, the newest line at the bottom, with its input bar. It asks for older lines when the oldest comes
// into view. A reader who is more than a view away from the newest isn't moved: a tip counts the new lines instead.
class ChatNewView : public Component {
public:
    // Where the bar and the list rest while there is no keyboard.
    static constexpr float ORG_BOTTOM_HEIGHT = -613, ORG_LIST_HEIGHT = -606, ORG_CLIP_HEIGHT = 600;

    static inline Event<> ChatTableReposition;  // a row has appeared or gone

    // What to show of a conversation: the newest lines. The others join them when the reader gets there.
    Ref<engine::List> NewestLines(int64_t typeId) const;

    // Lines come newest first. A private conversation shows once the server has sent its past.
    void SetData(Ref<engine::List> lines, int64_t typeId, bool isForce = false);
    void UpdateChatList(Ref<engine::List> lines, int64_t typeId);  // whatever the reader does
    void UpdateChatListTable(bool needToFront);
    void UpdateChatHeight() { UpdateChatListTable(true); }
    void OnClickTip();
    void OnClickLoadMoreHandler();
    void OnClickUserInfoHandler(ChatVO* line) const { onClickUserInfo.Raise(line); }

    // Lifts the bar and the list to those heights, or lets them down from there.
    void SetBottomViewHeight(float height, float listHeight, bool isShow, float duration,
                             std::function<void()> complete = {});

    // Known to scripts and rows, and without effect.
    void ClickTransHandler(ChatVO*) {}
    void EnableInput() {}
    void DisableInput() {}
    void ShowSoundInput() {}
    void HideSoundInput() {}
    void OnOpenEmojiHandler() {}
    void OnHideEmojiHandler() {}

    Weak<TalkReuseTableListComponent> chatTableList;
    Event<ChatVO*> onClickUserInfo;
    Weak<ChatNewBottom> bottomView;
    Weak<engine::Button> btnTip;
    Weak<engine::Label> lblTip;
    Ref<engine::List> chatList = MakeRef<engine::List>();
    int64_t typeid_ = -1;
    int64_t lastId = 0;           // of the newest line that was shown
    bool isOnlyShowHelp = false;  // in the alliance's channel, only pleas are loaded

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDestroyed() override;

private:
    engine::Panel& ListPanel() const { return *chatTableList->scrollView->GetPanel(); }
    bool IsPrivate() const { return typeid_ != ChatKey::world && typeid_ != ChatKey::alliance; }
    ChatAllianceShowType ShowType() const;
    bool IsShownAsNewest(const ChatVO& line) const;

    void RequestOlderLines(bool thenToFront);
    void TakeOlderLines(int64_t typeId, bool toFront);
    void Lift(float bar, float list);
    void ScrollToNewest();
    void OnViewContentChanged();
    void OnItemEvent(IItemRenderer* renderer, const std::string& eventName, Value);
    void OnChatTableReposition() { chatTableList->Reposition(true); }

    float _offsetAtNewest = 0;  // the list's clip offset there, which falls with each new line
    bool _awaitsOlder = false;
    float _barLift = 0, _listLift = 0;

    BOOST_DESCRIBE_CLASS(ChatNewView, (Component),
                         (ORG_BOTTOM_HEIGHT, ORG_LIST_HEIGHT, ORG_CLIP_HEIGHT, ChatTableReposition, SetData,
                          UpdateChatList, UpdateChatListTable, UpdateChatHeight, OnClickTip, OnClickLoadMoreHandler,
                          OnClickUserInfoHandler, SetBottomViewHeight, ClickTransHandler, EnableInput, DisableInput,
                          ShowSoundInput, HideSoundInput, OnOpenEmojiHandler, OnHideEmojiHandler, chatTableList,
                          onClickUserInfo, bottomView, btnTip, lblTip, chatList, typeid_, lastId, isOnlyShowHelp),
                         (), ())
};

}  // namespace game
