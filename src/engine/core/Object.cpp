#include "engine/core/Object.h"

#include <stdexcept>
#include <vector>

namespace engine {

void detail::ThrowIsGone() {
    throw std::logic_error("the object is destroyed, or was never set");
}

void detail::EndInTurn(void* object, void (*end)(void*)) {
    using End = std::pair<void*, void (*)(void*)>;
    constexpr int deepest = 50;
    static constinit thread_local int depth = 0;
    static constinit thread_local std::vector<End>* waiting = nullptr;
    if (depth == deepest) {
        waiting->emplace_back(object, end);
        return;
    }

    std::vector<End> left;
    if (depth++ == 0) waiting = &left;
    end(object);
    while (!left.empty()) {
        const auto [next, endNext] = left.back();
        left.pop_back();
        endNext(next);
    }
    --depth;
}

void detail::WeakLink::Release() {
    if (holders.fetch_sub(1, std::memory_order_acq_rel) == 1) delete this;
}

const Object* detail::WeakLink::Lock() {
    const std::lock_guard lock(mutex);
    const Object* alive = object.load(std::memory_order_acquire);
    return alive && alive->TryAddRef() ? alive : nullptr;
}

Object::~Object() {
    if (detail::WeakLink* link = _link.load(std::memory_order_acquire)) {
        ExpireWeaks();
        link->Release();
    }
}

void Object::AddRef() const {
    _holders.fetch_add(1, std::memory_order_relaxed);
}

void Object::Release() const {
    if (_holders.fetch_sub(1, std::memory_order_acq_rel) != 1) return;

    // Nobody may find the object while its destructors run, and a Ref<T>(this) in one of them must not free it again.
    if (_link.load(std::memory_order_acquire)) ExpireWeaks();
    _holders.store(1, std::memory_order_relaxed);
    detail::EndInTurn(const_cast<Object*>(this), [](void* object) { delete static_cast<Object*>(object); });
}

bool Object::TryAddRef() const {
    int32_t holders = _holders.load(std::memory_order_relaxed);
    while (holders > 0) {
        if (_holders.compare_exchange_weak(holders, holders + 1, std::memory_order_relaxed)) return true;
    }
    return false;
}

bool Object::Expired() const {
    const detail::WeakLink* link = _link.load(std::memory_order_acquire);
    return link && !link->object.load(std::memory_order_acquire);
}

void Object::ExpireWeaks() const {
    detail::WeakLink* link = Link();
    const std::lock_guard lock(link->mutex);
    link->object.store(nullptr, std::memory_order_release);
}

detail::WeakLink* Object::Link() const {
    detail::WeakLink* link = _link.load(std::memory_order_acquire);
    if (link) return link;

    auto* made = new detail::WeakLink{this};
    if (_link.compare_exchange_strong(link, made, std::memory_order_acq_rel)) return made;
    delete made;
    return link;
}

}  // namespace engine
