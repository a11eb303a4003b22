#pragma once

#include <atomic>
#include <memory>

namespace game {

// While one lives, its thread is the one that loads tables, and sees their drafts. Loads of several threads wait for
// each other.
class TableLoadScope {
public:
    TableLoadScope();
    ~TableLoadScope();
    TableLoadScope(const TableLoadScope&) = delete;
    TableLoadScope& operator=(const TableLoadScope&) = delete;

    static bool IsOnThisThread() { return _isOnThisThread; }

private:
    static inline constinit thread_local bool _isOnThisThread = false;
};

// For what a load makes: rows are never freed, since anybody may still point at them. Any thread.
void KeepForever(std::shared_ptr<const void> thing);

// Something that each load of the tables makes anew. The loading thread fills a draft, while all others go on reading
// what the last load published, without a lock. No version is ever freed, so references into it stay good.
template <class T>
class Staged {
public:
    // Null before the first load.
    T* Current() const { return TableLoadScope::IsOnThisThread() && _draft ? _draft : Published(); }
    T* Published() const { return _published.load(std::memory_order_acquire); }

    // These two belong to the loading thread.
    T& Begin(std::shared_ptr<T> draft) {
        _draft = draft.get();
        KeepForever(std::move(draft));
        return *_draft;
    }
    void Publish() { _published.store(_draft, std::memory_order_release); }

private:
    T* _draft = nullptr;
    std::atomic<T*> _published = nullptr;
};

}  // namespace game
