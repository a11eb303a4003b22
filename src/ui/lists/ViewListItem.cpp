#include "ui/lists/ViewListItem.h"

#include "ui/lists/KListView.h"

namespace game {

void ListContent::set_Data(Value value) {
    _updateSize = true;
    _data = std::move(value);
}

Vector2 ListContent::Size() {
    if (!_updateSize) return _size;
    if (!isFixedHeight) itemTemplate->set_Data(_data);
    _size = {itemTemplate->Width(), itemTemplate->Height()};
    _updateSize = false;
    return _size;
}

KListView* ViewListItem::ListView() const {
    return _listView;
}

void ViewListItem::set_ListView(KListView* value) {
    _listView = value;
}

Vector3 ViewListItem::Measure() const {
    return WidgetBounds(*transform, transform, /*inactiveToo=*/true).Size();
}

}  // namespace game
