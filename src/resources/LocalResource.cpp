/*
 * Loads a resource by its name through the engine's assets, accepting only the class that its
 * resource type calls for, and unloads it again unless it is a template.
 */
#include "resources/LocalResource.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/SceneObject.h"

namespace game {

namespace {

engine::AssetFilter FilterOf(ResourceType type) {
    using namespace engine;
    switch (type) {
        case ResourceType::Template: return IsA<SceneObject>;
        case ResourceType::Material: return IsA<Material>;
        case ResourceType::Shader: return IsA<Shader>;
        case ResourceType::Texture: return IsA<Texture>;
        case ResourceType::TextAsset: return IsA<TextAsset>;
        case ResourceType::AudioClip: return IsA<AudioClip>;
        case ResourceType::SpriteAtlas: return IsA<Atlas>;
        // Types without a case above accept an asset of whatever class.
        default: return IsA<Asset>;
    }
}

}  // namespace

engine::EngineObject* LocalResource::Fetch() const {
    return engine::Assets::Load(Name, FilterOf(ResType));
}

void LocalResource::OnUnload() {
    // For a template this does nothing, so it stays loaded.
    if (ResType != ResourceType::Template) engine::Assets::Unload(Asset);
}

}  // namespace game
