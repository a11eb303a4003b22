#include "chat/views/lines/ChatSignGroup.h"

#include "chat/views/common/ChatView.h"
#include "chat/views/common/Utils.h"
#include "ui/util/Parts.h"

namespace game {

void ChatSignGroup::Show(ChatSignVO& sign) {
    struct Look {
        ChatSignType type;
        std::string_view sprite, tip;
    };
    static constexpr Look looks[] = {{ChatSignType::REPORT, ICO_REPORT, "chat.report.look"},
                                     {ChatSignType::RALLY, ICO_RALLY, "chat.alliancerally.join"},
                                     {ChatSignType::ALLIANCE, ICO_ALLIANCE, "chat.allianceinvite.accept"},
                                     {ChatSignType::ASSISTANT, ICO_REPORT, "chat.power.look"}};
    vo = &sign;
    sceneObject->SetActive(true);
    ShowPart(icoLaba.Get(), true);
    const Look* look = std::ranges::find(looks, sign.type, &Look::type);
    ShowPart(ico.Get(), look != std::end(looks));
    if (look == std::end(looks)) return SetPartText(lblTip, {});

    SetLocalised(lblTip, look->tip);
    SetPartSprite(ico, look->sprite);
    if (auto* button = ico ? ico->sceneObject->Get<engine::Button>() : nullptr) button->SetNormalSprite(look->sprite);
}

void ChatSignGroup::Hide() {
    ShowPart(icoLaba.Get(), false);
    sceneObject->SetActive(false);
}

void FillBubble(const ChatVO& line, std::string_view text, engine::Label* label, engine::Widget* background,
                ChatSignGroup* sign, int extraHeight) {
    if (sign) line.HasSign() ? sign->Show(*line.signVo) : sign->Hide();
    if (!label) return;
    ShowChatText(*label, text);
    const int frame = BubbleSizes::BG_HEIGHT + BubbleSizes::BG_OFFSET + BubbleSizes::SignHeight(line);
    if (background) background->SetHeight(label->height + frame + extraHeight);
}

}  // namespace game
