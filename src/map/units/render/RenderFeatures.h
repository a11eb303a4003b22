#pragma once

#include "engine/assets/Material.h"
#include "engine/render/Camera.h"
#include "foundation/Engine.h"

// Passes that a camera may have beside its own drawing. Each feature makes its pass once, from its settings as they
// are then, and queues that one for every camera that lists it.

namespace game {

// Draws the renderers of some layers once more, with a list of shader passes.
class RedrawPass : public engine::RenderPass {
public:
    void Execute(engine::Commands& commands) override { commands.DrawRenderers(_filter, _shaderPasses, _sorting); }

protected:
    RedrawPass(engine::RenderPassEvent when, engine::RenderFilter filter,
               std::span<const std::string_view> shaderPasses, engine::QueueKind sorting);

private:
    engine::RenderFilter _filter;
    std::span<const std::string_view> _shaderPasses;
    engine::QueueKind _sorting;

    BOOST_DESCRIBE_CLASS(RedrawPass, (), (), (), ())
};

struct EveryThingPassSetting {
    engine::RenderFilter filterSettings;
    engine::RenderPassEvent Event = engine::RenderPassEvent::AfterOpaques;
};
BOOST_DESCRIBE_STRUCT(EveryThingPassSetting, (), (filterSettings, Event))

// With the outline's shader pass first.
class CustomOutlineFeature : public engine::RenderFeature {
public:
    struct OutlinePassSetting {
        Weak<engine::Shader> overrideShader;  // stored only
        engine::RenderFilter filterSettings;
        engine::RenderPassEvent Event = engine::RenderPassEvent::AfterOpaques;

        BOOST_DESCRIBE_CLASS(OutlinePassSetting, (), (overrideShader, filterSettings, Event), (), ())
    };

    class CustomOutlineRenderPass : public RedrawPass {
    public:
        explicit CustomOutlineRenderPass(const OutlinePassSetting& setting);

        void Setup(engine::RenderTexture* target) { destination = target; }

        Weak<engine::RenderTexture> destination;  // the camera's; null is the screen

        BOOST_DESCRIBE_CLASS(CustomOutlineRenderPass, (RedrawPass), (Setup, destination), (), ())
    };

    CustomOutlineRenderPass* m_ScriptablePass() const { return _pass.Get(); }

    OutlinePassSetting m_Setting;

private:
    void Create() override { _pass = MakeRef<CustomOutlineRenderPass>(m_Setting); }
    void AddPasses(engine::Camera& camera, std::vector<Ref<engine::RenderPass>>& queue) override;

    Ref<CustomOutlineRenderPass> _pass;

    BOOST_DESCRIBE_CLASS(CustomOutlineFeature, (engine::RenderFeature), (m_ScriptablePass, m_Setting), (), ())
};

// With the game's own forward passes first.
class CustomEveryThingRenderPass : public RedrawPass {
public:
    explicit CustomEveryThingRenderPass(const EveryThingPassSetting& setting);

    void Setup(engine::RenderTexture* /*target*/, engine::RenderTexture* /*depthTarget*/) {}

    Weak<engine::RenderTexture> destination, depth_destination;  // stored only

    BOOST_DESCRIBE_CLASS(CustomEveryThingRenderPass, (RedrawPass), (Setup, destination, depth_destination), (), ())
};

class CustomEveryThingFeature : public engine::RenderFeature {
public:
    CustomEveryThingRenderPass* m_ScriptablePass() const { return _pass.Get(); }

    EveryThingPassSetting m_Setting;

private:
    void Create() override { _pass = MakeRef<CustomEveryThingRenderPass>(m_Setting); }
    void AddPasses(engine::Camera&, std::vector<Ref<engine::RenderPass>>& queue) override { queue.push_back(_pass); }

    Ref<CustomEveryThingRenderPass> _pass;

    BOOST_DESCRIBE_CLASS(CustomEveryThingFeature, (engine::RenderFeature), (m_ScriptablePass, m_Setting), (), ())
};

struct GrabPassSetting {
    int featureRt = 0;                    // the texture's property id, once the pass is made
    engine::RenderFilter filterSettings;  // only its layers count
    engine::RenderPassEvent Event = engine::RenderPassEvent::AfterTransparents;
};
BOOST_DESCRIBE_STRUCT(GrabPassSetting, (), (featureRt, filterSettings, Event))

// Draws the transparent renderers into a texture that all shaders see, until the camera has finished.
class GrabPass : public RedrawPass {
public:
    static constexpr std::string_view m_GrabPassName = "_GrabTextureCap", k_RenderTag = "grab pass";

    explicit GrabPass(GrabPassSetting& setting);

    void Setup(int texture) { _texture = texture; }

    void Configure(engine::Commands& commands) override;
    void Execute(engine::Commands& commands) override;
    void CleanUp(engine::Commands& commands) override { commands.ReleaseTexture(_texture); }

private:
    int _texture;

    BOOST_DESCRIBE_CLASS(GrabPass, (RedrawPass), (m_GrabPassName, k_RenderTag, Setup), (), ())
};

class GrabPassFeature : public engine::RenderFeature {
public:
    GrabPass* m_ScriptablePass() const { return _pass.Get(); }

    GrabPassSetting m_Setting;

private:
    void Create() override { _pass = MakeRef<GrabPass>(m_Setting); }
    void AddPasses(engine::Camera&, std::vector<Ref<engine::RenderPass>>& queue) override;

    Ref<GrabPass> _pass;

    BOOST_DESCRIBE_CLASS(GrabPassFeature, (engine::RenderFeature), (m_ScriptablePass, m_Setting), (), ())
};

// On a camera: copies its finished picture through the material.
class CustomRadialBlur : public Component {
public:
    float sampleDist = 0.25f, sampleStrength = 1;
    Weak<engine::Material> radialBlurMaterial;

protected:
    void OnImage(engine::RenderTexture& from, engine::RenderTexture& to) override;

    BOOST_DESCRIBE_CLASS(CustomRadialBlur, (Component), (sampleDist, sampleStrength, radialBlurMaterial), (), ())
};

}  // namespace game
