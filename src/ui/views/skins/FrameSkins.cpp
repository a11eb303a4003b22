/*
 * Links the widgets of a screen's frame to callback members, and sets tab, title and slider parts
 * to the state they are given. The constructors here call Forward, which ends in Listen; Listen
 * files each subscription in _listening together with a function that clears the callback. Dispose
 * takes that list and runs those functions, which cuts the link between widget and owner.
 */
#include "ui/views/skins/FrameSkins.h"

#include "engine/widgets/WidgetListener.h"
#include "foundation/events/CallIfSet.h"

namespace game {

// The callback gets the event's arguments if it takes them.
template <class... Args, class Callback>
void ListeningSkin::Listen(Event<Args...>& event, Callback& callback) {
    // The callback is captured by reference and looked up when the event comes, so an owner can
    // set or replace it after the skin is made.
    const auto call = [&callback](Args... arguments) {
        if constexpr (std::invocable<Callback, Args...>) {
            CallIfSet(callback, arguments...);
        } else {
            CallIfSet(callback);
        }
    };
    _listening.emplace_back(event.Add(call), [&callback] { callback = nullptr; });
}

void ListeningSkin::Forward(SceneObject* clicked, std::function<void()>& callback) {
    if (clicked) Listen(engine::WidgetListener::Get(clicked)->onClick, callback);
}

void ListeningSkin::Forward(SceneObject* clicked, std::function<void(SceneObject*)>& callback) {
    if (clicked) Listen(engine::WidgetListener::Get(clicked)->onClick, callback);
}

void ListeningSkin::Forward(Event<>& event, std::function<void()>& callback) {
    Listen(event, callback);
}

void ListeningSkin::Dispose() {
    // Clearing a callback can release what it captured, and with it the last other reference to
    // this skin; self keeps the skin alive until the base is done.
    const Ref<ListeningSkin> self(this);
    // The list is emptied before the first drop runs, so a Dispose called from within one finds
    // nothing left to drop.
    for (const auto& [subscription, drop] : std::exchange(_listening, {})) drop();
    BaseScriptView::Dispose();
}

void ComTabSkin::set_Text(std::string_view text) {
    selectLabel->SetText(text);
    normalLabel->SetText(text);
}

void ComTabSkin::set_Select(bool selected) {
    normalSprite->sceneObject->SetActive(!selected);
    normalLabel->sceneObject->SetActive(!selected);
    selectSprite->sceneObject->SetActive(selected);
    selectLabel->sceneObject->SetActive(selected);
}

void ComTabIconSkin::set_Select(bool selected) {
    ComTabSkin::set_Select(selected);
    icon->colour = selected ? Colour{0.24f, 0.16f, 0.06f} : Colour{0.76f, 0.67f, 0.5f};
}

void ComTabDay5Skin::set_Text(std::string_view text) {
    ComTabSkin::set_Text(text);
    normalLockLabel->SetText(text);
    selectLockLabel->SetText(text);
}

void ComTabDay5Skin::set_Select(bool selected) {
    ComTabSkin::set_Select(selected);
    normalLock->SetActive(!selected);
    selectLock->SetActive(selected);
}

void ComTabDay5Skin::set_Lock(bool locked) {
    unlockGo->SetActive(!locked);
    lockGo->SetActive(locked);
}

ComTitle1Skin::ComTitle1Skin(SceneObject& viewObj) : ListeningSkin(viewObj) {
    Forward(back, onBack);
    Forward(info, onInfo);
}

ComTitle2Skin::ComTitle2Skin(SceneObject& viewObj) : ListeningSkin(viewObj) {
    Forward(back, onBack);
    Forward(info, onInfo);
}

void ComTitleMSkin::SetTitle(std::string_view text) {
    constexpr int widestThatFits = 329, margin = 73;
    title->SetText(text);
    // The text goes in first because the label's width is read back here. A width of 330 gives a
    // background of 330 + 73 = 403, while 329 gives the original width, also after a longer title.
    bg->SetWidth(title->width > widestThatFits ? title->width + margin : _originalBgWidth);
}

ComSliderSkin::ComSliderSkin(SceneObject& viewObj) : ListeningSkin(viewObj) {
    Forward(addBtn, onAdd);
    Forward(reduceBtn, onReduce);
    // Tested here because onChange is reached through the slider before Forward is entered.
    if (slider) Forward(slider->onChange, onChange);
}

}  // namespace game
