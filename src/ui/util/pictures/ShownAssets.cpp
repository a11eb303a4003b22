#include "ui/util/pictures/ShownAssets.h"

#include "engine/scene/SceneObject.h"
#include "resources/ResourceFacade.h"
#include "ui/util/UIUtil.h"

#include <fmt/format.h>

namespace game {

Ref<AssetUse> LoadPicture(engine::TextureWidget& widget, std::string_view folder, std::string_view name, bool isETC1) {
    ResourceFacade& facade = ResourceFacade::instance();
    engine::EngineObject* loaded = nullptr;
    if (isETC1) {
        loaded = facade.LoadObject(fmt::format("Serialized/{}/{}", folder, name), ResourceType::Other);
        widget.splitAlpha = dynamic_cast<ETC1TextureInfo*>(loaded);
    } else {
        engine::Texture2D* texture = facade.LoadTexture2D(fmt::format("UITexture/{}/{}", folder, name));
        widget.texture = texture;
        loaded = texture;
    }
    return MakeRef<AssetUse>(loaded, [](engine::EngineObject* asset) {
        if (ResourceFacade::HasInstance()) ResourceFacade::Destroy(asset);
    });
}

ShownAssets* ShownAssets::Of(const Component& widget) {
    const SceneObject* object = widget.sceneObject;
    return object ? object->Get<ShownAssets>() : nullptr;
}

void ShownAssets::GiveBackUnseen(const engine::TextureWidget& widget) {
    ShownAssets* own = Of(widget);
    if (own && !widget.texture) own->texture = nullptr;
    if (own && !widget.splitAlpha) own->splitAlpha = nullptr;
}

}  // namespace game
