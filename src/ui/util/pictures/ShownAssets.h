#pragma once

#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/Engine.h"

namespace game {

// A reference on something that was loaded. All who hold this share it, and the last of them gives it back.
class AssetUse final : public Object {
public:
    using GiveBack = void (*)(engine::EngineObject*);

    AssetUse(engine::EngineObject* loaded, GiveBack giveBack) : asset(loaded), _giveBack(giveBack) {}
    ~AssetUse() override {
        if (asset) _giveBack(asset);
    }

    const Weak<engine::EngineObject> asset;

private:
    const GiveBack _giveBack;
};

// Loads a packaged picture into a widget: an ETC1TextureInfo, or else a plain texture.
Ref<AssetUse> LoadPicture(engine::TextureWidget& widget, std::string_view folder, std::string_view name, bool isETC1);

// Keeps what UIUtil or a MultipleAtlasSpriteWrapper has loaded for the widget of its object, since nobody else does. It
// goes with that object and its copies.
class ShownAssets : public Component {
public:
    static ShownAssets* Of(const Component& widget);  // null without any

    // For whoever clears a widget, afterwards.
    static void GiveBackUnseen(const engine::TextureWidget& widget);

    Ref<AssetUse> texture, splitAlpha, atlas;

private:
    BOOST_DESCRIBE_CLASS(ShownAssets, (Component), (texture, splitAlpha, atlas), (), ())
};

}  // namespace game
