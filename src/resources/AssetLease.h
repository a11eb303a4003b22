#pragma once

#include "resources/ResourceFacade.h"

namespace game {

// Something that ResourceFacade has loaded, for as long as it is needed: the end of the lease gives the reference back.
template <class T>
class AssetLease {
public:
    AssetLease() = default;
    explicit AssetLease(T* loaded) : _asset(loaded) {}
    AssetLease(AssetLease&&) noexcept = default;
    AssetLease& operator=(AssetLease other) noexcept {
        std::swap(_asset, other._asset);
        return *this;
    }
    ~AssetLease() {
        if (_asset && ResourceFacade::HasInstance()) ResourceFacade::Destroy(_asset);
    }

    T* Get() const { return _asset; }  // null after a failure, and once it is gone
    operator T*() const { return Get(); }
    T* operator->() const { return _asset.operator->(); }

private:
    Weak<T> _asset;
};

}  // namespace game
