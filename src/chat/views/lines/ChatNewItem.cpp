#include "chat/views/lines/ChatNewItem.h"

#include "chat/views/common/AgeText.h"
#include "chat/views/common/ChatView.h"
#include "chat/views/common/Utils.h"
#include "config/Language.h"
#include "ui/util/Parts.h"

namespace game {

void ChatNewItem::SetData(ChatVO& line) {
    chatVO = &line;
    if (userIco) userIco->Init(line.from_icon);
    AgeText::Show(lblTime, [line = chatVO] { return line->mesageTime(); });
    if (signGroup) signGroup->Hide();
    SetContent(line);
    PlaceTitle(line);
}

void ChatNewItem::PlaceTitle(const ChatVO& line) {
    const bool own = line.IsSelf();
    if (!line.IsVIP()) {
        SetPartText(lblVIP, {});
        return SetLocalX(*lblTitle->transform, own ? -312 : 150);
    }
    lblVIP->SetText(Language::GetContent("common_vip") + std::to_string(line.vipLevel()));
    SetLocalX(*lblVIP->transform, own ? 102 : 136);
    SetLocalX(*lblTitle->transform, own ? 166 : 200);
}

void ChatNewItem::SetContent(ChatVO& line) {
    SetPartText(lblTitle, line.title());
    FillBubble(line, line.Src_msg(), lblSrcContent, src_bg, signGroup);
}

float ChatNewItem::Measure(engine::Label& label, std::string_view text, ITranslator& line) {
    label.SetText(text);
    const auto* chat = dynamic_cast<const ChatVO*>(&line);
    return float(label.height + (chat ? SignHeight(*chat) : 0) + TITLE_HEIGHT + OFFSET);
}

float ChatNewItem::GetItemHeight(ITranslator& line) {
    if (line.ItemHeight() == 0) line.set_ItemHeight(GetHeight(line));
    return line.ItemHeight();
}

void ChatNewItem::OnClickChatBg() {
    if (!OpenUrl() && chatVO && !chatVO->HasSign()) ShowToolTip();
}

void ChatNewItem::OnClickUserInfo() {
    if (const Ref<ChatVO> line = chatVO; line && !line->IsSelf() && !line->IsSystem())
        OnClickUserInfoHandler.Raise(line.Get());
}

void ChatNewItem::ShowToolTipAt(const engine::Widget& bubble) {
    if (Tooltip && !Tooltip->sceneObject->ActiveSelf()) Tooltip->Show(chatVO.Get(), *tipPos, bubble.sceneObject);
}

bool ChatNewItem::OpenUrl() {
    return Utils::OpenUrl(*lblSrcContent);
}

// ---- With a translation

void ChatOtherNewItem::SetContent(ChatVO& line) {
    Itranslator = &line;
    const bool fromSystem = line.from_id == ChatVO::systemSender, translated = line.IsShowTranslation();
    ShowPart(commonHeroIco.Get(), !fromSystem);
    ShowPart(heroNpcIco.Get(), fromSystem);
    ShowPart(src_bg.Get(), !translated);
    ShowPart(trans_bg.Get(), translated);
    ChatNewItem::SetContent(line);
    if (!translated) return;
    FillBubble(line, line.Trans_msg(), lblTransContent, trans_bg, transSignGroup, TRANS_OFFSET);
    SetPartText(lblTransTip, Language::GetContent("chat.trans.tip", line.source));
}

float ChatOtherNewItem::GetItemHeight(ITranslator& line) {
    if (!line.IsShowTranslation()) return ChatNewItem::GetItemHeight(line);
    if (line.ItemTransHeight() == 0) line.set_ItemTransHeight(GetHeight(line));
    return line.ItemTransHeight();
}

float ChatOtherNewItem::GetHeight(ITranslator& line) {
    return line.IsShowTranslation() ? GetContentHeight(line) : ChatNewItem::GetHeight(line);
}

float ChatOtherNewItem::GetContentHeight(ITranslator& line) {
    return Measure(*lblTransContent, line.Trans_msg(), line) + TRANS_OFFSET;
}

// The hidden bubble's links don't count.
bool ChatOtherNewItem::OpenUrl() {
    return ShowsTranslation() ? Utils::OpenUrl(*lblTransContent) : ChatNewItem::OpenUrl();
}

void ChatOtherNewItem::OnClickTrans() {
    const Ref<ChatVO> line = chatVO;
    if (!line || line->IsTranslating()) return;
    if (!line->HasTranslation()) {
        line->set_IsTranslating(true);
        return sceneObject->SendUp("ClickTransHandler", line);
    }
    line->set_IsShowTranslation(!line->IsShowTranslation());
    SetContent(*line);
    sceneObject->SendUp("UpdateChatHeight");
}

// ---- Loading

void KListViewItemMoreLoading::set_state(State value) {
    currentState = value;
    if (value != State::Normal) return;
    showTween = false;
    _spinning.Cancel();
}

void KListViewItemMoreLoading::OnFrame() {
    if (currentState == State::Normal) {
        if (ReachLoadMore()) currentState = State::Loading;
    } else if (!std::exchange(showTween, true)) {
        if (loading)
            engine::Timer::Schedule(
                _spinning, 0, [this] { UpdateLoading(); }, 0, spinInterval);
        clickItemHandler.Raise();
    }
}

}  // namespace game
