#pragma once

#include "chat/records/ChatVO.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"

namespace game {

// The strip under a special line, which says what can be done with it.
class ChatSignGroup : public Component {
public:
    static constexpr std::string_view ICO_REPORT = "ico_chat_report";
    static constexpr std::string_view ICO_RALLY = "ico_chat_rally";
    static constexpr std::string_view ICO_ALLIANCE = "ico_chat_alliance";

    void Show(ChatSignVO& sign);
    void Hide();

    Weak<engine::SpriteWidget> icoLaba, ico;
    Weak<engine::Label> lblTip;
    Ref<ChatSignVO> vo;

    BOOST_DESCRIBE_CLASS(ChatSignGroup, (Component),
                         (ICO_REPORT, ICO_RALLY, ICO_ALLIANCE, Show, Hide, icoLaba, ico, lblTip, vo), (), ())
};

// What a bubble, and its row in a KListView, are higher than the text.
struct BubbleSizes {
    static constexpr int SIGN_OFFSET = 40, TITLE_HEIGHT = 56, OFFSET = 90, BG_HEIGHT = 116, BG_OFFSET = 6;

    static int SignHeight(const ChatVO& line) { return line.HasSignHeight() ? SIGN_OFFSET : 0; }
};
BOOST_DESCRIBE_STRUCT(BubbleSizes, (), (SIGN_OFFSET, TITLE_HEIGHT, OFFSET, BG_HEIGHT, BG_OFFSET))

// Writes a line's text, fits the background round it, and shows or hides its sign. Any part may be missing.
void FillBubble(const ChatVO& line, std::string_view text, engine::Label* label, engine::Widget* background,
                ChatSignGroup* sign, int extraHeight = 0);

}  // namespace game
