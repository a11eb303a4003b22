#pragma once

#include "engine/notify/Dispatcher.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"
#include "ui/lists/KListView.h"
#include "ui/lists/ViewListItem.h"

namespace game {

// What a view hears on the dispatcher. It adds in OnEnabled, and clears in OnDisabled.
class MessageListeners {
public:
    template <class View, class Class>
    void Add(std::string_view message, View* view, void (Class::*handler)(const engine::Message&)) {
        Add(message, [view, handler](const engine::Message& sent) { (view->*handler)(sent); });
    }
    void Add(std::string_view message, std::function<void(const engine::Message&)> handler) {
        _subscriptions.push_back(engine::Dispatcher::Add(message, std::move(handler)));
    }
    void Clear() { _subscriptions.clear(); }

private:
    std::vector<Subscription> _subscriptions;
};

void SetLocalised(engine::Label* label, std::string_view key);
void ShowFloatingTip(std::string_view key);
void SetLocalX(Transform& transform, float x);

// Now instead of at the next drawing: for what is about to be measured.
void ApplyAnchorsAbove(const SceneObject& object);
void ApplyAnchorsBelow(const SceneObject& object);

// A waiting indicator without a mask, unless that id has one.
void ShowWaiting(int id, SceneObject* trigger, std::optional<int> depth = {});

// A visible row like the template: a spare one, else a copy, which `wire` gets first.
template <class Row>
Row& TakeRow(KListView& list, Row& itemTemplate, std::type_identity_t<std::function<void(Row&)>> wire = {}) {
    if (auto* spare = dynamic_cast<Row*>(list.DequeueReusableItem(itemTemplate.Type()))) return *spare;
    Row& row = dynamic_cast<Row&>(*list.CreateNewItem(itemTemplate));
    row.set_Visible(true);
    if (wire) wire(row);
    return row;
}

// Makes a view the source of a list's rows.
template <class View>
void FeedList(KListView& list, View* view, int (View::*count)(KListView*) const,
              Ref<IListItem> (View::*row)(KListView&, int)) {
    list.numOfRows = [self = Weak(view), count](KListView* asking) { return self ? (self.Get()->*count)(asking) : 0; };
    list.itemForRowAtIndexPath = [self = Weak(view), row](KListView* asking, int index) {
        return ((*self).*row)(*Weak(asking), index);
    };
}

}  // namespace game
