#include "map/framework/pools/InstanceLease.h"

#include "engine/core/Log.h"

namespace game {

struct InstanceLease::Claim {
    Weak<InstantiatedObjectManager> manager = &InstantiatedObjectManager::instance();
    uint32_t ticket = InstantiatedObjectManager::INVAILD_TICKET;
    bool ended = false;
    int32_t id = 0;  // of the instance, which may be destroyed while it is held
    Weak<SceneObject> instance;
};

InstanceLease& InstanceLease::operator=(InstanceLease&& other) noexcept {
    if (this == &other) return *this;
    End();
    _claim = std::move(other._claim);
    return *this;
}

void InstanceLease::Request(std::string_view name, InstantiatedObjectManager::Callback arrived,
                            InstantiatedCachedType type, bool async) {
    End();
    const auto claim = _claim = std::make_shared<Claim>();
    const auto receive = [claim, arrived = std::move(arrived)](SceneObject* instance) {
        claim->ticket = InstantiatedObjectManager::INVAILD_TICKET;
        if (claim->ended) {  // by what making the instance has set off
            if (instance) claim->manager->Recycle(instance);
            return;
        }
        claim->instance = instance;
        claim->id = instance ? instance->Id() : 0;
        if (arrived) arrived(instance);
    };
    claim->ticket = claim->manager->Get(name, receive, type, async);
}

void InstanceLease::End() noexcept {
    const std::shared_ptr<Claim> claim = std::exchange(_claim, nullptr);
    if (!claim) return;
    claim->ended = true;
    if (!claim->manager) return;
    engine::Guarded([&] {
        claim->manager->Unreqest(claim->ticket);
        claim->manager->TakeBack(claim->id, claim->instance);
    });
}

bool InstanceLease::Pending() const {
    return _claim && _claim->ticket != InstantiatedObjectManager::INVAILD_TICKET;
}

SceneObject* InstanceLease::Get() const {
    return _claim ? _claim->instance.Get() : nullptr;
}

}  // namespace game
