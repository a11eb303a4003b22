/*
 * Puts one sprite or template on the city's tiles and keeps its look across loads. Load takes one
 * of two routes: a name that the sprite setter knows loads the common template and dresses it,
 * while another name is itself loaded as a path. When the asset arrives, AssetSetter finds the
 * renderer under "[Model]" and hands over to RefreshSprite. Sprite name, size, colour and alpha
 * live in fields, so what is set before the arrival is applied then.
 */
#include "city/editing/CityGridObjectAsyncTemplate.h"

#include "city/grid/CityConst.h"
#include "engine/core/Log.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/tween/TransformTween.h"
#include "foundation/scene/ShaderValue.h"

namespace game {

Ref<CityGridObjectAsyncTemplate> CityGridObjectAsyncTemplate::Make(Transform* parent, std::string fallbackPath,
                                                                   bool resetPosition, bool resetRotation,
                                                                   bool resetScale, SceneObject* indicator) {
    return MakeRef<CityGridObjectAsyncTemplate>(parent, std::move(fallbackPath), resetPosition, resetRotation,
                                                resetScale, indicator);
}

void CityGridObjectAsyncTemplate::Load(std::string name) {
    if (!_spriteSetter || !_spriteSetter->GetSprite(name)) {
        _spritePath.clear();  // or the template would be dressed in the last sprite
        return set_path(std::move(name));
    }
    // The name is stored before the path is set, so AssetSetter finds it whenever the template
    // arrives. The RefreshSprite below serves a template that is already there; without a renderer
    // it returns quietly.
    _spritePath = name;
    set_path(std::string(TEMPLATE_PATH));
    RefreshSprite(std::move(name));
}

void CityGridObjectAsyncTemplate::AssetSetter(engine::EngineObject* asset) {
    LocalAsyncTemplate::AssetSetter(asset);
    SceneObject* instance = templateObject();
    renderTrans = instance ? instance->transform->Find("[Model]") : nullptr;
    renderer = renderTrans ? renderTrans->sceneObject->Get<engine::Renderer>() : nullptr;
    if (!instance || _spritePath.empty()) return;
    instance->name = _spritePath;
    RefreshSprite({});
}

void CityGridObjectAsyncTemplate::RefreshSprite(std::string newSprite) {
    auto* shown = dynamic_cast<engine::SpriteRenderer*>(renderer.Get());
    if (!shown) return;
    if (newSprite.empty()) newSprite = _spritePath;
    const SingleSpriteInfo* look = _spriteSetter ? _spriteSetter->GetSprite(newSprite) : nullptr;
    if (!look) return engine::Log::Error(" no sprite in building sprite pack " + newSprite);

    shown->SetSprite(look->sprite);
    shown->SetSharedMaterial(look->mat);
    shown->sortingOrder = look->sortingOrder;
    shown->flipX = true;
    // A waiting size is used up by this one dressing and takes the place of the pack's own scale.
    const bool fitsTiles = std::exchange(_scaleWaits, false) && look->sprite;
    renderTrans->SetLocalRotation(look->rotation);
    renderTrans->SetLocalScale(fitsTiles ? FootprintScale(*look->sprite, _size) : look->scale);
    renderTrans->SetLocalPosition(look->pos);
    SetRendererRGB(_colour);
}

// The size is stored for any sprite, but only this one is scaled by it. With no sprite shown yet,
// the scale waits for RefreshSprite.
void CityGridObjectAsyncTemplate::set_size(int tiles) {
    _size = tiles;
    if (_spritePath != "bld_lv0_diji_color") return;
    const auto* shown = dynamic_cast<const engine::SpriteRenderer*>(renderer.Get());
    _scaleWaits = !shown || !shown->GetSprite();
    if (!_scaleWaits) renderTrans->SetLocalScale(FootprintScale(*shown->GetSprite(), tiles));
}

// The narrower side of the pivot counts twice. A sprite 200 pixels wide with its pivot at 80 is
// taken as 160 wide, which at 100 pixels per unit is 1.6 units; the diagonal of the tiles is
// divided by that.
Vector3 CityGridObjectAsyncTemplate::FootprintScale(const engine::Sprite& sprite, int tiles,
                                                    std::optional<float> pivotPixels) {
    const float pivot = pivotPixels.value_or(sprite.PivotPixels().x), half = std::min(pivot, sprite.rect.width - pivot);
    const float cityDiagonal = CityConst::CityRealWidth * CityConst::halfSqrtTwo * 2;
    const float scale = sprite.pixelsPerUnit * cityDiagonal / (half * 2) * tiles / CityConst::CityLogicWidth;
    return {scale, scale, 1};
}

void CityGridObjectAsyncTemplate::set_color(Colour colour) {
    _colour = colour;
    SetRendererRGB(colour);
}

// The alpha inside the given colour is ignored; _alpha replaces it, so tint and pulse don't
// disturb each other.
void CityGridObjectAsyncTemplate::SetRendererRGB(Colour colour) const {
    SetShaderValue(renderer, "_Color", colour.WithAlpha(_alpha));
}

void CityGridObjectAsyncTemplate::RendererAlphaSetter(float alpha) {
    _alpha = alpha;
    SetRendererRGB(_colour);
}

void CityGridObjectAsyncTemplate::PlaySelectedEffect(float alpha) {
    if (_pulse) return;
    // The tween holds the object weakly, so a pulse doesn't keep it alive.
    _pulse = engine::Tween::FromTo(_alpha, alpha, 0.5f, [self = Weak(this)](float value) {
        if (self) self->RendererAlphaSetter(value);
    });
    _pulse->Loops(-1, true);
}

void CityGridObjectAsyncTemplate::StopSelectEffect() {
    // Rewinding needs the tween, so it comes before Kill.
    if (_pulse) _pulse->Rewind();
    Kill(_pulse);
}

void CityGridObjectAsyncTemplate::PlayShake(float duration, Vector3 strength) const {
    if (templateObject()) engine::TransformTween::ShakePosition(*templateObject()->transform, duration, strength, 30);
}

}  // namespace game
