#include "collections/Singleton.h"

#include "collections/ResetAtEnd.h"
#include "engine/core/Log.h"

#include <vector>

namespace game {

namespace {

using End = void (*)();

// Guarded by Singletons::Mutex. Never freed: a singleton may be asked for while the statics are torn down.
std::vector<End>& Ends() {
    static auto* const ends = new std::vector<End>();
    return *ends;
}

}  // namespace

void Singletons::EndAll() {
    EndNewestFirst();
    ResetAtEnd::RunAll();
    EndNewestFirst();  // what a static let go of may have asked for one
}

void Singletons::EndNewestFirst() {
    // Not locked while one ends: its destructor may join a thread that asks for another singleton.
    std::unique_lock lock(Mutex());
    while (!Ends().empty()) {
        const End end = Ends().back();
        Ends().pop_back();
        lock.unlock();
        engine::Guarded(end);
        lock.lock();
    }
}

void Singletons::AtEnd(End end) {
    const std::lock_guard lock(Mutex());
    std::erase(Ends(), end);
    Ends().push_back(end);
}

std::recursive_mutex& Singletons::Mutex() {
    static std::recursive_mutex mutex;
    return mutex;
}

}  // namespace game
