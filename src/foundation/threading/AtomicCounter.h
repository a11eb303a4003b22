#pragma once

#include <atomic>
#include <cstdint>

namespace game::ZIV::Framework::Threading {

// A count that any thread may change.
class AtomicCounter {
public:
    // Both return the new value.
    int64_t Increment() { return Add(1); }
    int64_t Add(int64_t value) { return _count += value; }

    // Returns the value before.
    int64_t Reset() { return _count.exchange(0); }

    int64_t Value() const { return _count; }
    void SetValue(int64_t value) { _count = value; }

private:
    std::atomic<int64_t> _count = 0;
};

}  // namespace game::ZIV::Framework::Threading
