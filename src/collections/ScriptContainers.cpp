#include "collections/ScriptContainers.h"

#include "engine/core/MergeSort.h"
#include "engine/script/Ordering.h"

namespace game {

int ObjectList::IndexOf(const Value& item) const {
    const auto found = std::ranges::find_if(items, [&](const Value& own) { return engine::AreEqual(own, item); });
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

void ObjectList::Insert(int index, const Value& item) {
    if (index < 0 || index > Count()) throw std::out_of_range("index");
    items.insert(items.begin() + index, item);
}

void ObjectList::RemoveAt(int index) {
    const Value removed = std::move(items.at(index));
    items.erase(items.begin() + index);
}

bool ObjectList::Remove(const Value& item) {
    const int index = IndexOf(item);
    if (index >= 0) RemoveAt(index);
    return index >= 0;
}

// On a copy: a script's comparison may fail half-way, or change the list.
void ObjectList::Sort(const std::function<int(const Value&, const Value&)>& compare) {
    std::vector<Value> sorted = items;
    engine::MergeSort(sorted, [&](const Value& a, const Value& b) {
        return (compare ? compare(a, b) : engine::CompareValues(a, b)) < 0;
    });
    items.swap(sorted);
}

engine::Ref<ObjectQueue> ObjectQueue::Make(int limit, const std::vector<Value>& collection) {
    auto queue = engine::MakeRef<ObjectQueue>();
    queue->_items = collection.empty() ? LimitedQueue<Value>(limit) : LimitedQueue<Value>(limit, collection);
    return queue;
}

}  // namespace game
