#include "ui/widgets/buttons/Tabs.h"

#include "engine/scene/World.h"
#include "foundation/text/NumberText.h"
#include "platform/audio/AudioFacade.h"
#include "ui/util/FitWidget.h"
#include "ui/util/UiUtils.h"

namespace game {
namespace {

SceneObject& CopyIntoGrid(const Component& original, const engine::Grid& grid) {
    SceneObject& copy = *engine::World::Copy(*original.sceneObject, grid.transform);
    copy.SetActive(true);
    return copy;
}

}  // namespace

void TabComponent::OnStarted() {
    toggle->onChange.Add(this, &TabComponent::OnToggleChanged);
    ShowColours();
}

void TabComponent::OnToggleChanged() {
    if (!mute && toggle->GetValue()) AudioFacade::PlayOnce(clickAudioId.empty() ? clickAudio : clickAudioId);
    ShowColours();
}

void TabComponent::ShowColours() const {
    label->colour = toggle->GetValue() ? selectedColor : unselectedColor;
    if (icon) icon->colour = label->colour;
}

void TabComponent::SetNewNum(int count) const {
    ShowPart(redLabel.Get(), count > 0);
    SetPartText(redLabel, FormatNumber(std::min(count, 99)));
}

void BaseTabNewItem::Init(BaseTabNewBehaviour* owner, int ownIndex, int defaultTab, int width, std::string_view label,
                          std::string_view) {
    baseTabNew = owner;
    index = ownIndex;
    Widget->SetWidth(width);
    SetPartText(LabA, label);
    SetPartText(LabD, label);
    SetSelect(defaultTab);
}

void BaseTabNewItem::SetSelect(bool selected) const {
    ShowPart(LabA.Get(), selected);
    ShowPart(Select.Get(), selected);
    ShowPart(LabD.Get(), !selected);
    ShowPart(Unselect.Get(), !selected);
}

void BaseTabNewItem::OnRecvBaseTabNewSelect(const engine::Message& message) {
    const auto* chosen = message.data.If<BaseTabNewAndInt>();
    if (chosen && chosen->BaseTabNew.Get() == baseTabNew.Get()) SetSelect(chosen->IntValue);
}

void BaseTabNewItem::OnClick() const {
    if (baseTabNew) baseTabNew->sceneObject->Send("TabClick", FormatNumber(index));
}

void BaseTabNewItem::OnCreated() {
    engine::MakeTouchable(*sceneObject);
    ShowPart(redPoint.Get(), false);
    if (redNumber) redNumber->SetNumber(0);
}

void BaseTabNewItem::OnEnabled() {
    engine::Dispatcher::Add(MSG_BASE_TAB_NEW_SELECT, this, &BaseTabNewItem::OnRecvBaseTabNewSelect);
}

void BaseTabNewItem::OnDisabled() {
    engine::Dispatcher::Remove(MSG_BASE_TAB_NEW_SELECT, this, &BaseTabNewItem::OnRecvBaseTabNewSelect);
}

void BaseTitle::InitTitle(std::string_view, std::string_view title, std::function<void()> btnClose,
                          std::function<void()> btnReturn) {
    InitPopup(title, std::move(btnClose), std::move(btnReturn));
    SetPartSprite(Icon, "icon_title_general");
}

void BaseTabNew::InitTab(std::string_view icon, std::string_view title, std::vector<BaseTabNewData> tab, int defaultTab,
                         std::function<void(int)> tabClick, std::function<void()> btnClose,
                         std::function<void()> btnReturn) {
    Title->InitTitle(icon, title, std::move(btnClose), std::move(btnReturn));
    tabClickAction = std::move(tabClick);
    height_widget->UpdateAnchors();
    const Weak<FitWidget> fitting = height_widget->sceneObject->FirstBelow<FitWidget>();
    MakeTabs(tab, defaultTab);
    if (!PlayAni) return SetTab(defaultTab);

    Transform& column = *height_widget->transform;
    column.SetLocalPosition(column.LocalPosition() - Vector3{200, 0, 0});
    const bool tabFirst = PlayAniCompleteSetTab;
    if (tabFirst) SetTab(defaultTab);
    if (fitting) fitting->RefreshUI();
    if (!tabFirst) SetTab(defaultTab);
}

void BaseTabNew::MakeTabs(std::span<const BaseTabNewData> entries, int defaultTab) {
    const int count = static_cast<int>(entries.size());
    const int cell = count > 0 ? height_widget->height / count : 0;
    GridTab->cellHeight = GridLine->cellHeight = static_cast<float>(cell);
    UiUtils::Clear(*GridTab->transform);
    UiUtils::Clear(*GridLine->transform);

    for (int i = 0; i < count; ++i) {
        SceneObject& item = CopyIntoGrid(*Tab, *GridTab);
        item.name = FormatNumber(i);
        item.Get<BaseTabNewItem>()->Init(this, i, defaultTab, cell, entries[i].Text, entries[i].Icon);
        if (i > 0) CopyIntoGrid(*Line, *GridLine);
    }
    GridTab->Reposition();
    GridLine->Reposition();
}

void BaseTabNew::SetTab(int index) {
    if (index != curTab) TabClick(FormatNumber(index));
}

void BaseTabNew::TabClick(std::string_view index) {
    const int chosen = Parse<int>(index);
    if (std::exchange(curTab, chosen) == chosen) return;
    const Ref<BaseTabNew> self(this);
    CallIfSet(tabClickAction, chosen);

    const auto data = MakeRef<BaseTabNewAndInt>();
    data->BaseTabNew = this;
    data->IntValue = curTab < 0 ? chosen : curTab;  // the action may have chosen yet another
    engine::Dispatcher::SendNow(std::string(MSG_BASE_TAB_NEW_SELECT), data);
}

Transform* BaseTabNew::GetTabByIndex(int index) const {
    return GridTab->transform->Find(FormatNumber(index));
}

}  // namespace game
