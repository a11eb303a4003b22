/*
 * Looks for a finished asset at a path first, and only then decodes a text asset's bytes into a
 * new texture. What is made here bears runTimeName, and a sprite or texture is destroyed only if
 * it bears that name, so packaged ones stay for their other users.
 */
#include "resources/loaders/ZResourceManagerEx.h"

#include "engine/assets/Assets.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/World.h"
#include "engine/widgets/pictures/SpriteWidget.h"

namespace game {

using engine::Assets;
using engine::Sprite;
using engine::TextAsset;
using engine::Texture2D;

namespace {

constexpr int hiddenAndNeverSaved = 61;

Texture2D* Decode(const TextAsset& picture) {
    const auto texture = MakeRef<Texture2D>(2, 2, engine::TextureFormat::RGBA32);
    if (!engine::DecodeImage(*texture, picture.bytes)) return nullptr;
    texture->wrap = engine::WrapMode::Clamp;
    texture->flags = hiddenAndNeverSaved;
    texture->name = ZResourceManagerEx::runTimeName;
    // Adopted last: until here the local reference is the only one taken, so a picture that can't
    // be decoded never reaches the store.
    Assets::Adopt(texture);
    return texture.Get();
}

Sprite* SpriteOf(Texture2D* texture, Vector4 border) {
    // Passes a failed load on as null, so the callers needn't check their texture.
    if (!texture) return nullptr;
    const engine::Rect whole{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    auto* sprite = Assets::Make<Sprite>(texture, whole);
    sprite->name = ZResourceManagerEx::runTimeName;
    sprite->border = border;
    return sprite;
}

}  // namespace

Sprite* ZResourceManagerEx::LoadImageOrRaw(std::string_view filePath, Vector4 border) {
    // A packaged sprite keeps its own border; the argument counts only for a sprite made below.
    if (auto* sprite = Assets::Load<Sprite>(filePath)) return sprite;
    return SpriteOf(LoadTexFromRaw(filePath), border);
}

Sprite* ZResourceManagerEx::LoadImageOrRaw(const TextAsset& textAsset, Vector4 border) {
    return SpriteOf(Decode(textAsset), border);
}

Texture2D* ZResourceManagerEx::LoadTexFromRaw(std::string_view filePath) {
    if (auto* texture = Assets::Load<Texture2D>(filePath)) return texture;
    const auto* raw = Assets::Load<TextAsset>(filePath);
    return raw ? Decode(*raw) : nullptr;
}

void ZResourceManagerEx::ReleaseTex(Texture2D* texture) {
    if (texture && texture->name == runTimeName) engine::World::Destroy(texture);
}

// The sprite is taken off the renderer before it is destroyed, and its texture is released first,
// since it is reached through the sprite. The two names are checked apart: a sprite made here over
// a packaged texture goes, and the texture stays.
void ZResourceManagerEx::DestroyRawSpriteTexture(engine::SpriteRenderer* renderer) {
    if (!renderer) return;
    Sprite* sprite = renderer->GetSprite();
    renderer->SetSprite(nullptr);
    if (!sprite) return;
    ReleaseTex(sprite->texture);
    if (sprite->name == runTimeName) engine::World::Destroy(sprite);
}

void ZResourceManagerEx::DestroyRawImageTexture(engine::SpriteWidget* widget) {
    if (!widget || widget->SpriteName() != runTimeName) return;
    widget->SetSprite("");
    engine::World::Destroy(widget);
}

void ZResourceManagerEx::SetReadOnlyPath(std::string path) {
    if (path.empty()) throw std::invalid_argument("Readonly path is invalid.");
    _readOnlyPath = std::move(path);
}

}  // namespace game
