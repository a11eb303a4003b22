#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// A reference on something that was loaded. All who hold this share it, and the last of them gives it back: to the
// resource facade, if nothing else is said.
class AssetUse final : public Object {
public:
    using GiveBack = void (*)(engine::EngineObject*);

    explicit AssetUse(engine::EngineObject* loaded, GiveBack giveBack = ToResources)
        : asset(loaded), _giveBack(giveBack) {}
    ~AssetUse() override {
        if (asset) _giveBack(asset);
    }

    const Weak<engine::EngineObject> asset;

private:
    static void ToResources(engine::EngineObject* asset);

    const GiveBack _giveBack;
};

// Keeps what was loaded for the widget of its object by those who keep nothing themselves, such as UIUtil. It goes with
// the object and its copies.
class ShownAssets : public Component {
public:
    Ref<AssetUse> texture, splitAlpha, atlas;

private:
    void OnDestroyed() override { texture = splitAlpha = atlas = nullptr; }

    // For copies alone, not for scripts.
    BOOST_DESCRIBE_CLASS(ShownAssets, (Component), (), (), (texture, splitAlpha, atlas))
};

}  // namespace game
