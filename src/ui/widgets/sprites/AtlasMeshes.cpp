/*
 * Shows single atlas sprites on mesh renderers in two ways. SingleUISpriteRenderer builds a mesh
 * at its start with the sprite's texture corners in it, and later rewrites only the vertex colours
 * as _alpha changes. UIAtlasWithMeshRenderer leaves the mesh alone and picks the part through the
 * renderer's tiling property, at its start and when the name changes.
 */
#include "ui/widgets/sprites/AtlasMeshes.h"

#include "engine/scene/World.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/scene/Live.h"

namespace game {

// Reads atlas and spriteName once, so later changes to them do not show. If a part is missing,
// _mesh stays null and the other methods do nothing.
void SingleUISpriteRenderer::OnStarted() {
    _alpha = 1;
    auto* holder = sceneObject->Get<engine::MeshHolder>();
    auto* renderer = sceneObject->Get<engine::MeshRenderer>();
    const engine::AtlasEntry* entry = atlas ? atlas->Find(spriteName) : nullptr;
    const auto part = entry ? engine::AtlasPart(*atlas, *entry) : std::nullopt;
    if (!holder || !renderer || !part || part->size.y == 0) return;

    const engine::Rect uv = part->uv;
    // The arguments are half sizes: a sprite of 128 by 64 gives 1 and 0.5, a plane 2 wide and 1
    // high.
    holder->mesh = _mesh = CommonUtil::CreateXYPlaneMesh(0.5f * part->size.x / part->size.y, 0.5f);
    _mesh->uvs = {uv.Min(), {uv.x, uv.YMax()}, uv.Max(), {uv.XMax(), uv.y}};
    if (!atlas->material) {
        _ownMaterial = MakeRef<engine::Material>();
        _ownMaterial->SetMainTexture(atlas->MainTexture());
    }
    renderer->SetSharedMaterial(_ownMaterial ? _ownMaterial.Get() : atlas->material.Get());
}

void SingleUISpriteRenderer::OnAfterFrame() {
    _alpha = std::max(_alpha, 0.0f);
    const int step = engine::Truncate(_alpha * 100);
    // The step is stored even when it is 0 and nothing is written, so going from 0.5 to 0 and back
    // writes the colours again.
    if (!_mesh || std::exchange(_lastStepAlpha, step) == step || step == 0) return;
    _mesh->colours.assign(4, Colour::White().WithAlpha(_alpha));
}

void SingleUISpriteRenderer::OnDestroyed() {
    if (!_mesh) return;
    engine::World::Destroy(_mesh);
    if (auto* holder = sceneObject->Get<engine::MeshHolder>()) holder->mesh = nullptr;
    if (auto* renderer = sceneObject->Get<engine::MeshRenderer>()) renderer->sharedMaterials.clear();
}

void UIAtlasWithMeshRenderer::OnStarted() {
    const engine::Texture& texture = Live(material->MainTexture());
    _textureSize = Vector2Int{texture.Width(), texture.Height()}.ToFloat();
    meshRenderer->SetSharedMaterial(material);
    ShowSprite();
}

void UIAtlasWithMeshRenderer::set_spName(std::string_view value) {
    if (_spName == value) return;
    _spName = value;
    // Before the start there is no texture size to divide by; the name is only kept, and OnStarted
    // shows it.
    if (_textureSize) ShowSprite();
}

void UIAtlasWithMeshRenderer::ShowSprite() const {
    const auto entry = std::ranges::find(sprites, _spName, &engine::AtlasEntry::name);
    meshRenderer->SetEnabled(entry != sprites.end());
    if (entry == sprites.end()) return;

    static const int tiling = engine::Shader::PropertyId("_MainTex_ST");
    const auto share = [this](int x, int y) { return Vector2{float(x) / _textureSize->x, float(y) / _textureSize->y}; };
    const Vector2 scale = share(entry->width, entry->height), corner = share(entry->x, entry->y);
    engine::Properties properties;
    meshRenderer->GetProperties(properties);
    // Entries count y from the top, the texture from the bottom. In a texture of 256 by 256, a 64
    // by 64 entry at (64, 32) gets scale 0.25, 0.25 and offset 0.25, 1 - 0.125 - 0.25 = 0.625.
    properties.Set(tiling, Vector4{scale.x, scale.y, corner.x, 1 - corner.y - scale.y});
    meshRenderer->SetProperties(properties);
}

}  // namespace game
