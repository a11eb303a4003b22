#pragma once

#include "city/grid/CitySpriteSetter.h"
#include "city/grid/LocalProjectAssetPath.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/tween/Tween.h"
#include "resources/loaders/LocalAsyncTemplate.h"

namespace game {

// Something on the city's tiles that is no entity, such as a road's marker: a sprite of the city's pack, or else a
// template. Colour, size and pulse may be set before it has arrived.
class CityGridObjectAsyncTemplate : public LocalAsyncTemplate {
public:
    static constexpr std::string_view TEMPLATE_PATH = LocalProjectAssetPath::Templates::BLD_SPRITE_TEMPLETE;

    using LocalAsyncTemplate::LocalAsyncTemplate;
    static Ref<CityGridObjectAsyncTemplate> Make(Transform* parent, std::string fallbackPath, bool resetPosition,
                                                 bool resetRotation, bool resetScale, SceneObject* indicator);

    void Load(std::string name);                // empty removes it
    void RefreshSprite(std::string newSprite);  // empty: the one that it has

    // Only the ground plate grows with it.
    int size() const { return _size; }
    void set_size(int tiles);

    Colour color() const { return _colour; }
    void set_color(Colour colour);
    void SetRendererRGB(Colour colour) const;
    float RendererAlphaGetter() const { return _alpha; }
    void RendererAlphaSetter(float alpha);

    // Pulses between its alpha and that one. Nothing while it does.
    void PlaySelectedEffect(float alpha);
    void StopSelectEffect();
    void PlayShake(float duration, Vector3 strength) const;

    // The scale at which a sprite, taken as wide on both sides of its pivot, spans the diagonal of so many tiles.
    static Vector3 FootprintScale(const engine::Sprite& sprite, int tiles, std::optional<float> pivotPixels = {});

    // Of the instance's child "[Model]".
    Weak<engine::Renderer> renderer;
    Weak<Transform> renderTrans;

protected:
    void AssetSetter(engine::EngineObject* asset) override;
    void BeforeDispose() override { StopSelectEffect(); }

private:
    const Ref<CitySpriteSetter> _spriteSetter = CitySpriteSetter::instance;
    std::string _spritePath;
    int _size = 0;
    bool _scaleWaits = false;
    Colour _colour = Colour::White();
    float _alpha = 1;
    Ref<engine::Tween> _pulse;

    BOOST_DESCRIBE_CLASS(CityGridObjectAsyncTemplate, (LocalAsyncTemplate),
                         (TEMPLATE_PATH, Make, Load, RefreshSprite, size, set_size, color, set_color, SetRendererRGB,
                          RendererAlphaGetter, RendererAlphaSetter, PlaySelectedEffect, StopSelectEffect, PlayShake,
                          renderer, renderTrans),
                         (), ())
};

}  // namespace game
