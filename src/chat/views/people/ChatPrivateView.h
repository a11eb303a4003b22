#pragma once

#include "chat/records/ChatTypeVO.h"
#include "chat/views/common/ChatView.h"
#include "chat/views/common/GeneralPhoto.h"
#include "chat/views/lines/TalkReuseTableListComponent.h"
#include "ui/views/BaseScriptItemRendererView.h"

namespace game {

// A private conversation as a row of the table. Any other entry hides it.
class ChatPrivateItemRender : public BaseScriptItemRendererView {
public:
    void Replace(SceneObject& viewObj) override;
    void Dispose() override;
    Value data() const override { return vo; }
    void set_data(Value data) override;
    void Refresh() override;
    void OnClick();  // raises the row event "OnClick"

    Weak<GeneralPhoto> userHead;
    Weak<engine::Label> userTitle, userChatContent, userTime, tempContent;
    Weak<engine::SpriteWidget> tempSprite;  // marks a partner who is no friend
    Ref<ChatTypeVO> vo;

private:
    Subscription _clicks;

    BOOST_DESCRIBE_CLASS(ChatPrivateItemRender, (BaseScriptItemRendererView),
                         (OnClick, userHead, userTitle, userChatContent, userTime, tempContent, tempSprite, vo), (), ())
};

// The same as a row of a KListView.
class ChatPrivateItem : public ViewListItem {
public:
    static inline std::string TypeName = "ChatPrivateItem";

    std::string Type() const override { return TypeName; }

    void SetData(ChatTypeVO& conversation);
    void OnClick() const { clickHandler.Raise(Ref(chat).Get()); }
    void OnClickPhoto() const { clickPhotoHandler.Raise(Ref(chat).Get()); }

    Event<ChatTypeVO*> clickHandler, clickPhotoHandler;
    Weak<GeneralPhoto> ico;
    Weak<engine::Label> lblTitle, lblContent, lblTime, lblTemp;
    Weak<engine::SpriteWidget> sprTemp;
    Ref<ChatTypeVO> chat;

    BOOST_DESCRIBE_CLASS(ChatPrivateItem, (ViewListItem),
                         (TypeName, SetData, OnClick, OnClickPhoto, clickHandler, clickPhotoHandler, ico, lblTitle,
                          lblContent, lblTime, lblTemp, sprTemp, chat),
                         (), ())
};

// The list of private conversations.
class ChatPrivateView : public Component {
public:
    void SetData(const std::vector<Ref<ChatTypeVO>>& conversations);  // another order is shown from the top
    int GetTotal() const { return chatList ? static_cast<int>(chatList->items.size()) : 0; }

    void OnItemEvent(IItemRenderer* renderer, const std::string& eventName, Value);
    void OnClickHandler(ChatTypeVO* conversation) const { ClickUserInfoHandler.Raise(conversation); }
    void OnClickPhotoHandler(ChatTypeVO* conversation) const { ClickUserPhotoHandler.Raise(conversation); }
    void OndataValidateComplete();

    Event<ChatTypeVO*> ClickUserInfoHandler, ClickUserPhotoHandler;
    Weak<TalkReuseTableListComponent> tableList;
    Ref<engine::List> chatList;

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    BOOST_DESCRIBE_CLASS(ChatPrivateView, (Component),
                         (SetData, GetTotal, OnItemEvent, OnClickHandler, OnClickPhotoHandler, OndataValidateComplete,
                          ClickUserInfoHandler, ClickUserPhotoHandler, tableList, chatList),
                         (), ())
};

}  // namespace game
