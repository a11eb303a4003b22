#pragma once

#include "map/framework/pools/InstantiatedObjectManager.h"

namespace game {

// An instance of a template that is wanted, or held: keep one as a member. When it ends, by End, by the next Request or
// with its owner, the request is cancelled or the instance given back. So the callback may use the owner's `this`, and
// nobody needs to know whether it was recycled meanwhile. Main thread only.
//
//     _model.Request(path, [this](SceneObject* model) { if (model) model->transform->SetParent(transform, …); });
class InstanceLease {
public:
    InstanceLease() = default;
    InstanceLease(InstanceLease&&) noexcept = default;
    InstanceLease& operator=(InstanceLease&& other) noexcept;
    ~InstanceLease() { End(); }

    // `arrived` runs once, perhaps inside the call, and with null when there is no such template. It may request again
    // (a fallback), end the lease or end its owner.
    void Request(std::string_view name, InstantiatedObjectManager::Callback arrived = {},
                 InstantiatedCachedType type = InstantiatedCachedType::Always, bool async = true);

    void End() noexcept;

    bool Pending() const;

    // Null until it has arrived, and once it is destroyed.
    SceneObject* Get() const;

private:
    struct Claim;

    std::shared_ptr<Claim> _claim;  // apart, so that a lease may move or go while its callback runs
};

}  // namespace game
