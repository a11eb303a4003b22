#pragma once

#include "engine/assets/Assets.h"
#include "engine/scene/templates/Duplicate.h"
#include "foundation/components/ZSingleton.h"

namespace game {

// The puzzle's way to its assets, which lie in the packaged store. Nothing is counted or unloaded: assets stay with the
// store, and an instance is the caller's.
class ZResourceManager : public ZSingleton::Singleton<ZResourceManager> {
public:
    // Null for an empty path, and where there is no T.
    template <class T>
    T* CreateSync(std::string_view pathName, bool needInstantiate) {
        T* asset = engine::Assets::Load<T>(pathName);
        return asset && needInstantiate ? dynamic_cast<T*>(engine::Duplicate(*asset)) : asset;
    }

    // The same; the callback has run when it returns.
    template <class T>
    void CreateAsync(std::string_view pathName, bool needInstantiate, const std::function<void(T*)>& callback) {
        T* result = CreateSync<T>(pathName, needInstantiate);
        if (callback) callback(result);
    }

private:
    BOOST_DESCRIBE_CLASS(ZResourceManager, (ZSingleton::Singleton<ZResourceManager>), (), (), ())
};

}  // namespace game
