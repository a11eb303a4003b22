#include "config/records/loading/Staged.h"

#include <mutex>
#include <vector>

namespace game {
namespace {

std::mutex loadMutex;  // held through a load; guards all drafts
std::mutex keptMutex;  // guards the list in KeepForever

}  // namespace

TableLoadScope::TableLoadScope() {
    loadMutex.lock();
    _isOnThisThread = true;
}

TableLoadScope::~TableLoadScope() {
    _isOnThisThread = false;
    loadMutex.unlock();
}

void KeepForever(std::shared_ptr<const void> thing) {
    // Not even at exit: other threads and the destructors of statics may still read rows then.
    static auto* const kept = new std::vector<std::shared_ptr<const void>>;
    const std::lock_guard lock(keptMutex);
    kept->push_back(std::move(thing));
}

}  // namespace game
