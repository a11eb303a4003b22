/*
 * Draws chosen renderers a second time in a camera's frame, or reworks its finished picture. A
 * feature builds one pass from its settings and puts that same object into each camera's queue;
 * the base then draws by filter, shader pass list and sorting. The grab pass sends this drawing
 * into a texture and publishes it under a property id, which its feature's settings share. The
 * blur stands apart: it is a component that copies one image into another through a material.
 */
#include "map/units/render/RenderFeatures.h"

#include "engine/render/Draw.h"

namespace game {

using engine::QueueKind;

namespace {

// The names as the shaders have them.
constexpr std::string_view outlinePasses[] = {"Alwaysc", "SRPDefaultUnlit", "UniversalForward", "UniversalForwardOnly",
                                              "LightweightForward"};
constexpr std::string_view everyThingPasses[] = {"UniversalForwardcc", "SRPDefaultUnlit",      "UniversalForwardc",
                                                 "UniversalForwardcc", "UniversalForwardOnly", "LightweightForward"};
constexpr std::string_view grabPasses[] = {"Always", "SRPDefaultUnlit", "UniversalForward", "UniversalForwardOnly",
                                           "LightweightForward"};

}  // namespace

// Keeps only a view of the names, so the array behind shaderPasses must outlive the pass; the
// constexpr arrays above do.
RedrawPass::RedrawPass(engine::RenderPassEvent when, engine::RenderFilter filter,
                       std::span<const std::string_view> shaderPasses, QueueKind sorting)
    : _filter(filter), _shaderPasses(shaderPasses), _sorting(sorting) {
    event = when;
}

CustomOutlineFeature::CustomOutlineRenderPass::CustomOutlineRenderPass(const OutlinePassSetting& setting)
    : RedrawPass(setting.Event, setting.filterSettings, outlinePasses, QueueKind::Opaque) {}

// The one pass is shared, so destination holds the target of the camera that was queued last.
void CustomOutlineFeature::AddPasses(engine::Camera& camera, std::vector<Ref<engine::RenderPass>>& queue) {
    _pass->Setup(camera.target);
    queue.push_back(_pass);
}

CustomEveryThingRenderPass::CustomEveryThingRenderPass(const EveryThingPassSetting& setting)
    : RedrawPass(setting.Event, setting.filterSettings, everyThingPasses, QueueKind::Opaque) {}

// Takes a mutable setting because it writes the property id back into featureRt, where AddPasses
// reads it. Of the authored filter only the layers are used: the queue is fixed to Transparent.
GrabPass::GrabPass(GrabPassSetting& setting)
    : RedrawPass(setting.Event, {QueueKind::Transparent, setting.filterSettings.layers}, grabPasses,
                 QueueKind::Transparent),
      _texture(setting.featureRt = engine::Shader::PropertyId(m_GrabPassName)) {}

// The texture has to be taken before it can be the target. CleanUp releases it by the same id, so
// _texture must not change in between.
void GrabPass::Configure(engine::Commands& commands) {
    commands.TakeTexture(_texture);
    commands.SetTarget(_texture);
}

// Publishes the texture after the drawing, under the id it was taken with.
void GrabPass::Execute(engine::Commands& commands) {
    RedrawPass::Execute(commands);
    commands.SetGlobalTexture(_texture);
    commands.Clear();
}

void GrabPassFeature::AddPasses(engine::Camera&, std::vector<Ref<engine::RenderPass>>& queue) {
    _pass->Setup(m_Setting.featureRt);
    queue.push_back(_pass);
}

void CustomRadialBlur::OnImage(engine::RenderTexture& from, engine::RenderTexture& to) {
    // Looked up at the first call and then shared by all instances.
    static const int distance = engine::Shader::PropertyId("_fSampleDist");
    static const int strength = engine::Shader::PropertyId("_fSampleStrength");
    // Set anew for each image, so a changed sampleDist or sampleStrength shows in the next one.
    radialBlurMaterial->values.Set(distance, sampleDist);
    radialBlurMaterial->values.Set(strength, sampleStrength);
    engine::Draw::Copy(from, &to, radialBlurMaterial);
}

}  // namespace game
