#pragma once

#include "chat/views/common/ChatView.h"

namespace game {

// One emoji of the picker.
class ChatEmojiIco : public Component {
public:
    void OnClick() { clickHandler.Raise(std::string(emoji->SpriteName())); }

    Weak<engine::SpriteWidget> emoji;
    Event<const std::string&> clickHandler;

    BOOST_DESCRIBE_CLASS(ChatEmojiIco, (Component), (OnClick, emoji, clickHandler), (), ())
};

// One page of the picker.
class ChatEmojiItem : public ViewListItem {
public:
    static inline std::string TypeName = "chatitem";

    std::string Type() const override { return TypeName; }

    void Create(int pageIndex, int pageCount);
    void Clear();
    void ClickEmojiHandler(const std::string& spriteName) { clickEmoji.Raise(spriteName); }

    Event<const std::string&> clickEmoji;
    std::vector<Weak<ChatEmojiIco>> emojiList;
    Weak<ChatEmojiIco> emojiTemplate;

    BOOST_DESCRIBE_CLASS(ChatEmojiItem, (ViewListItem),
                         (TypeName, Create, Clear, ClickEmojiHandler, clickEmoji, emojiList, emojiTemplate), (), ())
};

// The picker: pages of emoji, and a dot for each. It keeps its page between openings.
class ChatEmoji : public Component {
public:
    static constexpr int eachPageNum = 24, totalNum = 66;

    void Init();  // at each opening
    void InitPagePoints();
    void HandleOnFinished();
    void Hide() { sceneObject->SetActive(false); }

    int GetTotal(KListView*) const { return pageCount; }
    Ref<IListItem> ItemForRowAtIndexPath(KListView& list, int page);
    void ClickEmojiHandler(const std::string& spriteName) { clickEmoji.Raise(spriteName); }

    Event<const std::string&> clickEmoji;
    Weak<KListView> listView;
    Weak<ChatEmojiItem> itemTemplate;
    Weak<Transform> pagePointsParent;
    Weak<engine::Widget> pagePointTemp;  // must not lie among the dots
    Weak<engine::Widget> panelBg;
    int pageCount = 0;
    int currentIndex = -1;
    float pagePointCenterX = 0, pagePointY = 0;

protected:
    void OnCreated() override;

private:
    BOOST_DESCRIBE_CLASS(ChatEmoji, (Component),
                         (eachPageNum, totalNum, Init, InitPagePoints, HandleOnFinished, Hide, GetTotal,
                          ItemForRowAtIndexPath, ClickEmojiHandler, clickEmoji, listView, itemTemplate,
                          pagePointsParent, pagePointTemp, panelBg, pageCount, currentIndex, pagePointCenterX,
                          pagePointY),
                         (), ())
};

}  // namespace game
