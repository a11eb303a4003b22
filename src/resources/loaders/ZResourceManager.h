#pragma once

#include "engine/assets/Assets.h"
#include "engine/core/types/TypeArgument.h"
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

    engine::EngineObject* CreateSync(const engine::TypeArgument& type, std::string_view pathName,
                                     bool needInstantiate) {
        const auto fits = [&type](const engine::EngineObject& asset) { return type.IsInstance(asset); };
        engine::EngineObject* asset = engine::Assets::Load(pathName, fits);
        return asset && needInstantiate ? engine::Duplicate(*asset) : asset;
    }

    // The same; the callback has run when it returns.
    template <class T>
    void CreateAsync(std::string_view pathName, bool needInstantiate, const std::function<void(T*)>& callback) {
        T* result = CreateSync<T>(pathName, needInstantiate);
        if (callback) callback(result);
    }
    void CreateAsync(const engine::TypeArgument& type, std::string_view pathName, bool needInstantiate,
                     const std::function<void(engine::EngineObject*)>& callback) {
        engine::EngineObject* result = CreateSync(type, pathName, needInstantiate);
        if (callback) callback(result);
    }

private:
    BOOST_DESCRIBE_CLASS(ZResourceManager, (ZSingleton::Singleton<ZResourceManager>),
                         ((engine::EngineObject * (const engine::TypeArgument&, std::string_view, bool)) CreateSync,
                          (void(const engine::TypeArgument&, std::string_view, bool,
                                const std::function<void(engine::EngineObject*)>&))CreateAsync),
                         (), ())
};

}  // namespace game
