#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/render/Camera.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "ui/util/UIUtil.h"

// What art puts on an object to tint, scroll, fade or swap its materials. A change of a shared material shows on all
// who use it.

namespace game {

// Tints the shared materials of the renderers on and below its object.
class NormalRendererColorAdjustor : public Component {
public:
    static constexpr std::string_view DEFAULT_COLOR_NAME = "_Color";

    void Excute();  // gathers the renderers, unless it has some
    void SetColorParamName(std::string_view paramName) { colorNameId = engine::Shader::PropertyId(paramName); }

    Colour GetColor() const { return _color; }
    void SetColor(Colour colour);                                 // nothing without renderers
    Ref<engine::Tween> DOColor(Colour endValue, float duration);  // the component is its target

    int colorNameId = -1;
    std::vector<Weak<engine::Renderer>> renderer;

protected:
    void OnCreated() override;

private:
    Colour _color = Colour::White();

    BOOST_DESCRIBE_CLASS(NormalRendererColorAdjustor, (Component),
                         (DEFAULT_COLOR_NAME, Excute, SetColorParamName, GetColor, SetColor, DOColor, colorNameId,
                          renderer),
                         (), (_color))
};

// Tints renderers without touching their materials; whatever other properties they had are dropped.
class BatchRendererScriptableAdjustColor : public Component {
public:
    void ChangeColor(Colour color) const;

    std::vector<Weak<engine::Renderer>> renderers;

    BOOST_DESCRIBE_CLASS(BatchRendererScriptableAdjustColor, (Component), (ChangeColor, renderers), (), ())
};

class ModelMaterialReplaceComponent : public Component {
public:
    struct ModelRendererGroup {
        Weak<engine::Renderer> renderer;
        std::vector<Weak<engine::Material>> replaceMaterials;  // those that are not in use

        BOOST_DESCRIBE_CLASS(ModelRendererGroup, (), (renderer, replaceMaterials), (), ())
    };

    void ExchangeMaterial(bool useReplacement);

    std::vector<ModelRendererGroup> renderers;

private:
    bool _inReplacement = false;

    BOOST_DESCRIBE_CLASS(ModelMaterialReplaceComponent, (Component), (ExchangeMaterial, renderers), (),
                         (_inReplacement))
};

// Takes a float of its renderer's shared material from one value to another, anew each time it is enabled.
class MaterialFloatParamDriver : public Component {
public:
    std::string paramName;
    float startVal = 0, endVal = 0;
    float duration = 1;

protected:
    void OnStarted() override;
    void OnEnabled() override { _currentTime = 0; }

private:
    void OnAfterFrame() override;

    float _currentTime = 0;
    Weak<engine::Material> _material;

    BOOST_DESCRIBE_CLASS(MaterialFloatParamDriver, (Component), (paramName, startVal, endVal, duration), (), ())
};

// Chooses a material by the distance to the main camera.
class MaterialLOD : public Component {
public:
    Weak<engine::Renderer> meshRenderer;
    std::vector<float> lodDistances;                   // rising
    std::vector<Weak<engine::Material>> lodMaterials;  // one more, or it does nothing

protected:
    void OnBeforeDraw(engine::Camera&) override;

private:
    static inline Weak<engine::Camera> _camera;

    BOOST_DESCRIBE_CLASS(MaterialLOD, (Component), (meshRenderer, lodDistances, lodMaterials), (), ())
};

// These two scroll textures of their renderer's shared material. Speeds are in textures a second.
class Wave : public Component {
public:
    Vector2 albedoSpeed, albedoOffset;

private:
    void OnFrame() override;

    BOOST_DESCRIBE_CLASS(Wave, (Component), (albedoSpeed, albedoOffset), (), ())
};

class Water : public Component {
public:
    static void ScrollUV(Vector2 speed, Vector2& uv);  // by this frame's share, and keeps it between -1 and 1

    Vector2 albedoSpeed, wavesSpeed, foamSpeed;
    Vector2 albedoOffset, wavesOffset, foamOffset;

private:
    void OnFrame() override;

    BOOST_DESCRIBE_CLASS(Water, (Component),
                         (ScrollUV, albedoSpeed, wavesSpeed, foamSpeed, albedoOffset, wavesOffset, foamOffset), (), ())
};

class SpriteTwinkleComponent : public Component {
public:
    Weak<engine::SpriteRenderer> render;
    Colour endColor{1, 1, 1, 0.05f};

protected:
    void OnStarted() override;

    BOOST_DESCRIBE_CLASS(SpriteTwinkleComponent, (Component), (render, endColor), (), ())
};

// Puts the two textures of a split-alpha picture into the block that all of its kind share. Nothing here applies that.
class ETC1InfoSetter : public Component {
public:
    static inline engine::Properties mpb;

    Vector4 tilingOffset{1, 1, 0, 0};
    Weak<ETC1TextureInfo> etc;
    std::string mainTexName, mainTexTilingOffsetName, alphaTexName;

protected:
    void OnStarted() override;

private:
    static inline const ResetAtEnd _reset{mpb};

    BOOST_DESCRIBE_CLASS(ETC1InfoSetter, (Component),
                         (tilingOffset, etc, mainTexName, mainTexTilingOffsetName, alphaTexName), (), ())
};

}  // namespace game
