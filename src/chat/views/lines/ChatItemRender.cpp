#include "chat/views/lines/ChatItemRender.h"

#include "chat/views/common/AgeText.h"
#include "chat/views/common/ChatView.h"
#include "chat/views/window/ChatNewView.h"
#include "config/Language.h"
#include "config/tables/settings/Settings.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scene/Live.h"
#include "ui/util/Parts.h"

#include <fmt/format.h>

namespace game {

namespace {

template <class Render>
void TakeOverClicks(const Component* part, Render* render, void (Render::*handler)(SceneObject*)) {
    if (!part) return;
    Event<SceneObject*>& clicks = engine::WidgetListener::Get(part->sceneObject)->onClick;
    clicks.Clear();
    clicks.Add(render, handler);
}

}  // namespace

void ChatLineRender::set_data(Value data) {
    vo = data.If<ChatVO>();
    if (!vo) return ShowPart(sceneObject(), false);
    IsSelf = vo->IsSelf();
    ShowLine();
}

// A line without a picture mustn't wear the face of the row's last one.
void ChatLineRender::ShowHead(GeneralPhoto* head) const {
    if (head) head->Init(vo->from_icon.empty() ? GeneralPhoto::defaultHead : vo->from_icon);
}

void ChatLineRender::OnClickUserHead(SceneObject*) {
    if (const Ref<IItemRendererHost> list = host()) list->OnItemEventRaised(this, clickUserHeadEvent, {});
}

// ---- The bubble

ChatContentItemRender::Bubble ChatContentItemRender::ReadBubble(const std::string& side, int firstPlace) const {
    return {.content = Part<SceneObject>(side + "Content", firstPlace),
            .head = Part<GeneralPhoto>(side + "UserHead", firstPlace + 2),
            .title = Part<engine::Label>(side + "Title", firstPlace + 4),
            .time = Part<engine::Label>(side + "Time", firstPlace + 6),
            .text = Part<engine::Label>(side + "BubbleContent", firstPlace + 10),
            .background = Part<engine::SpriteWidget>(side + "BubbleBg", firstPlace + 8),
            .sign = Part<ChatSignGroup>(side + "SignGroup", firstPlace + 14)};
}

void ChatContentItemRender::Replace(SceneObject& viewObj) {
    ChatLineRender::Replace(viewObj);
    _own = ReadBubble("self", 0);
    _others = ReadBubble("other", 1);
    if (!_others.head) return;
    _headClicks = engine::WidgetListener::Get(_others.head->sceneObject)->onClick.Add([this](SceneObject* head) {
        OnClickUserHead(head);
    });
}

void ChatContentItemRender::Dispose() {
    _headClicks.End();
    DisposeToolObjects();
    ChatLineRender::Dispose();
}

void ChatContentItemRender::ShowLine() {
    SwitchMode();
    ShowPart(sceneObject(), true);
    Refresh();
}

void ChatContentItemRender::Refresh() {
    ShowPart(_own.content.Get(), IsSelf);
    ShowPart(_others.content.Get(), !IsSelf);
    SetContent();
}

void ChatContentItemRender::SetContent() {
    if (!vo || !_shown) return;
    ShowHead(_shown->head);
    AgeText::Show(_shown->time, [line = vo] { return line->mesageTime(); });
    SetPartText(_shown->title, vo->title());
    FillBubble(*vo, vo->Src_msg(), _shown->text, _shown->background, _shown->sign);
    if (_shown->content) ApplyAnchorsBelow(*_shown->content);
}

// ---- The plea

ChatHelpEnergyItemRender::Plea ChatHelpEnergyItemRender::ReadPlea(const std::string& side, int firstPlace) const {
    return {.content = Part<SceneObject>(side + "Content", firstPlace),
            .head = Part<GeneralPhoto>(side + "Head", firstPlace + 1),
            .name = Part<engine::Label>(side + "Lab_Name", firstPlace + 2),
            .bar = Part<engine::ProgressBar>(side + "Bar_Help", firstPlace + 3),
            .count = Part<engine::Label>(side + "Lab_BarHelp", firstPlace + 4)};
}

void ChatHelpEnergyItemRender::Replace(SceneObject& viewObj) {
    ChatLineRender::Replace(viewObj);
    _own = ReadPlea("Self", 0);
    _others = ReadPlea("Other", 5);
    Btn_Help = Part<engine::Button>("Btn_Help", 10);
    TakeOverClicks<ChatLineRender>(_others.head, this, &ChatLineRender::OnClickUserHead);
    TakeOverClicks(Btn_Help, this, &ChatHelpEnergyItemRender::OnClickBtn_Help);
}

void ChatHelpEnergyItemRender::ShowLine() {
    if (!vo->helpEnergyVO) return;
    ShowPart(sceneObject(), vo->helpEnergyVO->isShow);
    if (vo->helpEnergyVO->isShow) Refresh();
}

void ChatHelpEnergyItemRender::Refresh() {
    if (!vo || !vo->helpEnergyVO) return;
    ShowPart(_own.content.Get(), IsSelf);
    ShowPart(_others.content.Get(), !IsSelf);

    const Plea& shown = IsSelf ? _own : _others;
    const MiniHelpEnergyVO& help = *vo->helpEnergyVO;
    const int needed = Settings::Current().match3Energyhopemax;
    ShowHead(shown.head);
    SetPartText(shown.name, Language::GetContent("3matchtip_energy_askhelp", vo->from_name));
    if (shown.bar) shown.bar->SetValue(needed > 0 ? float(help.progress) / float(needed) : 0);
    SetPartText(shown.count, fmt::format("{}/{}", help.progress, needed));
    if (IsSelf || !Btn_Help) return;

    Btn_Help->SetInteractive(!help.isHelp);
    Btn_Help->set_IsGray(help.isHelp);
    Btn_Help->set_Text(Language::GetContent(help.isHelp ? "3matchbutton_energy_helped" : "workQueueBtnClanHelp"));
}

void ChatHelpEnergyItemRender::OnClickBtn_Help(SceneObject*) {
    if (!vo || !vo->helpEnergyVO) return;
    CgHelpToAllies.Raise(vo->from_id, std::string(vo->helpEnergyVO->UuId), Btn_Help->transform->Position());
}

// ---- The row

template <class Render>
Ref<Render> ChatItemRender::Bind(std::string_view part, int place) const {
    Ref<Render> render = MakeRef<Render>();
    if (SceneObject* object = Part<SceneObject>(part, place)) render->Replace(*object);
    return render;
}

void ChatItemRender::Replace(SceneObject& viewObj) {
    ChatLineRender::Replace(viewObj);
    contentItem = Bind<ChatContentItemRender>("ChatContentItemRender", 0);
    helpItem = Bind<ChatHelpEnergyItemRender>("ChatHelpEnergyItemRender", 1);
    _refreshes = NeedRefresh.Add([this](ChatVO* line) { OnNeedRefresh(line); });
}

void ChatItemRender::Dispose() {
    ChatLineRender::Dispose();
    if (contentItem) contentItem->Dispose();
    if (helpItem) helpItem->Dispose();
    _refreshes.End();
}

void ChatItemRender::ShowLine() {
    const bool pleads = vo->helpEnergyVO != nullptr;
    const bool visible = !pleads || vo->helpEnergyVO->isShow;
    ShowPart(sceneObject(), visible);
    if (!visible || !contentItem || !helpItem) return;

    ChatLineRender *shown = contentItem.Get(), *hidden = helpItem.Get();
    if (pleads) std::swap(shown, hidden);
    hidden->set_data({});
    shown->set_host(host());
    shown->set_data(vo);
}

void ChatItemRender::OnNeedRefresh(ChatVO* line) {
    if (!vo || !line || !line->helpEnergyVO || line->id != vo->id || line->from_id != vo->from_id) return;
    const Ref<ChatItemRender> self(this);
    OutputLogger::Log("联盟体力帮助聊天数据变化刷新!", OutputLogger::LoggingTarget::Runtime,
                      OutputLogger::LogLevel::Error);
    const bool wasVisible = Live(sceneObject()).ActiveSelf();
    set_data(line);
    if (Live(sceneObject()).ActiveSelf() != wasVisible) ChatNewView::ChatTableReposition.Raise();
}

}  // namespace game
