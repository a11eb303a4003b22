#include "engine/core/Event.h"

#include "engine/core/Log.h"

#include <algorithm>

namespace engine {
namespace detail {
namespace {

// Guards _entries of every list and home of every handler. One for all keeps an Event two words wide and lets a
// Subscription find out safely whether its event is still there. No handler is called or destroyed under it, which is
// why replaced entries are kept in a variable that outlives the lock.
std::mutex listsMutex;

}  // namespace

HandlerList::HandlerList(const HandlerList& other) {
    const Entries entries = other.Current();
    if (!entries) return;

    std::vector<std::shared_ptr<Entry>> copies;
    for (const auto& entry : *entries) copies.push_back(std::make_shared<Entry>(entry->handler));
    _entries = std::make_shared<Entries::element_type>(std::move(copies));
}

HandlerList::HandlerList(HandlerList&& other) noexcept {
    const std::lock_guard lock(listsMutex);
    _entries = std::move(other._entries);
    Rehome(&other, this);
}

HandlerList& HandlerList::operator=(HandlerList other) noexcept {
    const std::lock_guard lock(listsMutex);
    Rehome(this, nullptr);
    _entries.swap(other._entries);
    Rehome(&other, this);
    return *this;
}

HandlerList::~HandlerList() {
    const std::lock_guard lock(listsMutex);
    Rehome(this, nullptr);
}

void HandlerList::Add(std::shared_ptr<Handler> handler) {
    Entries replaced;
    const std::lock_guard lock(listsMutex);
    handler->home = this;
    replaced = Rebuild(std::move(handler));
}

void HandlerList::Remove(const HandlerKey& key) {
    Entries replaced;
    const std::lock_guard lock(listsMutex);
    if (!_entries) return;

    const auto last = std::find_if(_entries->rbegin(), _entries->rend(),
                                   [&](const auto& entry) { return entry->handler->key == key; });
    if (last == _entries->rend()) return;
    (*last)->removed = true;
    replaced = Rebuild();
}

void HandlerList::End(Handler& handler) {
    Entries replaced;
    const std::lock_guard lock(listsMutex);
    handler.ended = true;
    if (handler.home) replaced = handler.home->Rebuild();
}

void HandlerList::Clear() {
    Entries replaced;
    const std::lock_guard lock(listsMutex);
    if (!_entries) return;

    for (const auto& entry : *_entries) entry->removed = true;
    replaced = Rebuild();
}

bool HandlerList::Empty() const {
    const Entries entries = Current();
    return !entries || std::ranges::none_of(*entries, [](const auto& entry) { return entry->handler->Alive(); });
}

HandlerList::Entries HandlerList::Current() const {
    const std::lock_guard lock(listsMutex);
    return _entries;
}

// Drops what is removed or dead, and returns the entries as they were.
HandlerList::Entries HandlerList::Rebuild(std::shared_ptr<Handler> added) {
    std::vector<std::shared_ptr<Entry>> kept;
    if (_entries) {
        kept.reserve(_entries->size() + 1);
        for (const auto& entry : *_entries) {
            if (!entry->removed && entry->handler->Alive()) {
                kept.push_back(entry);
            } else if (entry->handler->home == this) {
                entry->handler->home = nullptr;
            }
        }
    }
    if (added) kept.push_back(std::make_shared<Entry>(std::move(added)));
    return std::exchange(_entries, kept.empty() ? nullptr : std::make_shared<Entries::element_type>(std::move(kept)));
}

void HandlerList::Rehome(const HandlerList* from, HandlerList* to) const {
    if (!_entries) return;
    for (const auto& entry : *_entries) {
        if (entry->handler->home == from) entry->handler->home = to;
    }
}

}  // namespace detail

void FirstFailure::Note() {
    if (!_first) {
        _first = std::current_exception();
    } else {
        Guarded([] { throw; });
    }
}

Subscription& Subscription::operator=(Subscription&& other) noexcept {
    const Subscription old(std::exchange(_handler, std::move(other._handler)));
    return *this;
}

void Subscription::End() {
    if (const auto handler = std::exchange(_handler, {}).lock()) detail::HandlerList::End(*handler);
}

}  // namespace engine
