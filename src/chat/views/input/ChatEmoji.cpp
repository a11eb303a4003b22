#include "chat/views/input/ChatEmoji.h"

#include "engine/scene/World.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "ui/util/Parts.h"
#include "ui/util/UiUtils.h"

#include <fmt/format.h>

namespace game {

void ChatEmojiItem::Create(int pageIndex, int pageCount) {
    constexpr int columns = 8;
    constexpr Vector2 step{94, -88};
    Clear();
    if (pageIndex < 0 || pageIndex >= pageCount || pageIndex > ChatEmoji::totalNum) return;
    const int first = pageIndex * ChatEmoji::eachPageNum;
    for (int i = 0; i < ChatEmoji::eachPageNum && first + i < ChatEmoji::totalNum; ++i) {
        const Weak icon = engine::World::Copy(*emojiTemplate->sceneObject, transform)->Get<ChatEmojiIco>();
        icon->transform->SetLocalPosition({step.x * float(i % columns), step.y * float(i / columns), 0});
        icon->emoji->SetSprite(fmt::format("#{:03}", first + i));
        icon->clickHandler.Add(this, &ChatEmojiItem::ClickEmojiHandler);
        icon->sceneObject->SetActive(true);
        emojiList.push_back(icon);
    }
}

void ChatEmojiItem::Clear() {
    for (const Weak<ChatEmojiIco>& icon : std::exchange(emojiList, {})) {
        if (icon) engine::World::DestroyNow(icon->sceneObject);
    }
}

void ChatEmoji::OnCreated() {
    FeedList(*listView, this, &ChatEmoji::GetTotal, &ChatEmoji::ItemForRowAtIndexPath);
    listView->onListViewDragFinished.Add(this, &ChatEmoji::HandleOnFinished);
    ShowPart(pagePointTemp.Get(), false);
    pagePointCenterX = pagePointTemp->transform->LocalPosition().x;
    pagePointY = pagePointTemp->transform->LocalPosition().y;
    transform->SetLocalPosition(
        {float(540 - panelBg->width), float(414 - UiUtils::screenHeight() / 2), transform->LocalPosition().z});
}

void ChatEmoji::Init() {
    pageCount = (totalNum + eachPageNum - 1) / eachPageNum;
    InitPagePoints();
    listView->ReloadData();
    listView->Focus(std::max(currentIndex, 0), 0, /*instant=*/true, /*reloadData=*/true);
    listView->dragPanel->SetEnabled(pageCount > 1);
    HandleOnFinished();
}

void ChatEmoji::InitPagePoints() {
    constexpr float distance = 68;
    const int dots = std::min(pageCount, totalNum);
    for (int i = static_cast<int>(pagePointsParent->Children().size()); i < dots; ++i) {
        engine::World::Copy(*pagePointTemp->sceneObject, pagePointsParent)->name = std::to_string(i);
    }
    for (int i = 0; i < std::ssize(pagePointsParent->Children()); ++i) {
        Transform& dot = *pagePointsParent->Children()[i];
        dot.SetLocalPosition({pagePointCenterX + (float(i) - float(dots - 1) / 2) * distance, pagePointY, 0});
        if (auto* widget = dot.sceneObject->Get<engine::Widget>()) widget->colour.a = 0.5f;
        dot.sceneObject->SetActive(i < dots);
    }
}

void ChatEmoji::HandleOnFinished() {
    constexpr Colour current{0xE7 / 255.0f, 0x49 / 255.0f, 0x49 / 255.0f};
    currentIndex = listView->FocusedItemIndex();
    for (const Transform* dot : pagePointsParent->Children()) {
        auto* widget = dot->sceneObject->Get<engine::Widget>();
        if (widget) widget->colour = dot->SiblingIndex() == currentIndex ? current : Colour::White();
    }
}

Ref<IListItem> ChatEmoji::ItemForRowAtIndexPath(KListView& list, int page) {
    ChatEmojiItem& row = TakeRow(
        list, *itemTemplate, [this](ChatEmojiItem& made) { made.clickEmoji.Add(this, &ChatEmoji::ClickEmojiHandler); });
    row.Create(page, pageCount);
    return &row;
}

}  // namespace game
