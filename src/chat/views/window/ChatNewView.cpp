#include "chat/views/window/ChatNewView.h"

#include "chat/logic/ChatManager.h"
#include "chat/views/lines/ChatItemRender.h"
#include "engine/tween/Tween.h"
#include "engine/widgets/Panel.h"
#include "foundation/events/CallIfSet.h"
#include "ui/util/Parts.h"

namespace game {

void ChatNewView::OnCreated() {
    chatTableList->set_itemFactory(MainGenericItemRendererFactory::Of<ChatItemRender>());
    chatTableList->onItemEvent.Add(this, &ChatNewView::OnItemEvent);
    chatTableList->onOverrideDataValidateComplete.Add(this, &ChatNewView::ScrollToNewest);
    chatTableList->onViewContentChanged.Add(this, &ChatNewView::OnViewContentChanged);
    ChatTableReposition.Add(this, &ChatNewView::OnChatTableReposition);
}

void ChatNewView::OnDestroyed() {
    ChatTableReposition.Remove(this, &ChatNewView::OnChatTableReposition);
    if (chatTableList) std::exchange(chatTableList, nullptr)->Dispose();
}

Ref<engine::List> ChatNewView::NewestLines(int64_t typeId) const {
    constexpr size_t count = 100;  // some views full
    return ChatCache::instance().GetNewestLines(typeId, count, typeId == typeid_ ? lastId : INT64_MAX);
}

void ChatNewView::SetData(Ref<engine::List> lines, int64_t typeId, bool) {
    _awaitsOlder = false;  // a new login has ended that, or it was for another conversation
    const bool readsOnAbove =
        typeId == typeid_ && ListPanel().clipOffset.y - _offsetAtNewest > ListPanel().ViewSize().y;
    if (!readsOnAbove || !lines || lines->items.empty()) return UpdateChatList(lines, typeId);

    const auto unseen =
        std::ranges::count_if(lines->items, [this](const Value& line) { return LineOf(line).id > lastId; });
    // What has happened in another conversation, or a new login, is no reason to move him.
    const ChatVO& newest = LineOf(lines->items.front());
    if (unseen == 0 && IsShownAsNewest(newest)) return ShowPart(btnTip.Get(), false);
    if (unseen == 0 || newest.IsSelf()) return UpdateChatList(lines, typeId);
    ShowPart(btnTip.Get(), true);
    SetPartText(lblTip, std::to_string(unseen));
}

// A new login has new records of the lines that it repeats.
bool ChatNewView::IsShownAsNewest(const ChatVO& line) const {
    const Value entry = chatTableList->GetData(0);
    const auto* shown = entry.If<ChatVO>();
    return shown && shown->id == line.id && shown->from_id == line.from_id;
}

void ChatNewView::UpdateChatList(Ref<engine::List> lines, int64_t typeId) {
    const bool switches = std::exchange(typeid_, typeId) != typeId;
    chatList = lines ? lines : MakeRef<engine::List>();
    if (!chatList->items.empty()) lastId = LineOf(chatList->items.front()).id;
    ShowPart(btnTip.Get(), false);
    bottomView->SetSoundIco(false);
    bottomView->txtInput->SetDefaultText({});
    ApplyAnchorsAbove(*chatTableList->sceneObject);

    if (!IsPrivate()) {
        UpdateChatListTable(true);
        return bottomView->OnInputValueChange();
    }
    if (switches) {  // the last conversation's lines mustn't pass for this one's meanwhile
        chatTableList->set_data(nullptr);
        chatTableList->ForceValidateDataDisplay();
    }
    RequestOlderLines(/*thenToFront=*/true);
}

void ChatNewView::UpdateChatListTable(bool needToFront) {
    chatTableList->set_data(chatList);
    chatTableList->ForceValidateDataDisplay();
    if (needToFront) ScrollToNewest();
}

void ChatNewView::ScrollToNewest() {
    chatTableList->ScrollToFrontModified();
    _offsetAtNewest = ListPanel().clipOffset.y;
}

void ChatNewView::OnClickTip() {
    UpdateChatList(NewestLines(typeid_), typeid_);
}

void ChatNewView::OnItemEvent(IItemRenderer* renderer, const std::string& eventName, Value) {
    if (eventName != clickUserHeadEvent || !renderer) return;
    const Value entry = renderer->data();
    OnClickUserInfoHandler(entry.If<ChatVO>());
}

// ---- Older lines

ChatAllianceShowType ChatNewView::ShowType() const {
    return typeid_ == ChatKey::alliance && isOnlyShowHelp ? ChatAllianceShowType::OnlyHelp : ChatAllianceShowType::All;
}

// The oldest line has a row from the moment that the one below it shows.
void ChatNewView::OnViewContentChanged() {
    const IItemRenderer* oldest = chatTableList->GetTailRenderer();
    if (oldest && !_awaitsOlder && chatTableList->GetData(oldest->index() + 1).IsNone()) OnClickLoadMoreHandler();
}

void ChatNewView::OnClickLoadMoreHandler() {
    if (!chatList) return;
    const Ref<engine::List> known = ChatManager::instance().GetChatListByType(typeid_, ShowType());
    if (known->items.size() > chatList->items.size()) {
        chatList = known;
        return UpdateChatListTable(false);
    }
    const int total = ChatCache::instance().GetCountByType(typeid_, ShowType());
    if (std::ssize(chatList->items) < total) RequestOlderLines(/*thenToFront=*/false);
}

void ChatNewView::RequestOlderLines(bool thenToFront) {
    _awaitsOlder = true;
    const auto take = [self = Weak(this), thenToFront](auto conversation) {
        if (self) self->TakeOlderLines(static_cast<int64_t>(conversation), thenToFront);
    };
    IsPrivate() ? ChatManager::instance().ReqPrivateChatListByType(typeid_, take)
                : ChatManager::instance().ReqChatListByType(static_cast<ChatType>(typeid_), take);
}

void ChatNewView::TakeOlderLines(int64_t typeId, bool toFront) {
    if (typeId != typeid_) return;
    _awaitsOlder = false;
    chatList = ChatCache::instance().GetChatListByType(typeid_, ShowType());
    if (toFront && !chatList->items.empty()) lastId = LineOf(chatList->items.front()).id;
    UpdateChatListTable(toFront);
    if (toFront) bottomView->OnInputValueChange();
}

// ---- The keyboard

void ChatNewView::SetBottomViewHeight(float height, float listHeight, bool isShow, float duration,
                                      std::function<void()> complete) {
    const float lift = std::max(0.0f, height - ORG_BOTTOM_HEIGHT),
                listLift = std::max(0.0f, listHeight - ORG_LIST_HEIGHT);
    const auto step = [self = Weak(this), lift, listLift](float share) { self->Lift(lift * share, listLift * share); };
    engine::Tween::KillTarget(this);
    engine::Tween::FromTo(isShow ? 0.0f : 1.0f, isShow ? 1.0f : 0.0f, duration, step)
        ->Target(this)
        ->OnComplete(std::move(complete));
}

void ChatNewView::Lift(float bar, float list) {
    engine::Panel& panel = ListPanel();
    const float room = ORG_CLIP_HEIGHT - bar;
    bottomView->transform->SetLocalPosition({0, ORG_BOTTOM_HEIGHT + bar, 0});
    panel.SetRect(panel.clipRegion.x, room / 2, panel.clipRegion.z, room);
    panel.transform->SetLocalPosition({0, ORG_LIST_HEIGHT + list - panel.clipOffset.y, 0});
    if (const auto floor = panel.anchors.Of(engine::Side::Bottom)) {  // it is as high as its layout says
        const int step = engine::Round(list) - engine::Round(_listLift);
        panel.SetAnchor(engine::Side::Bottom, floor->share, floor->offset + step);
        panel.UpdateAnchors();
    }
    _barLift = bar;
    _listLift = list;
    UpdateChatListTable(true);
}

// While it was hidden it didn't hear that the keyboard went.
void ChatNewView::OnEnabled() {
    if (_barLift == 0 && _listLift == 0) return;
    engine::Tween::KillTarget(this);
    Lift(0, 0);
}

}  // namespace game
