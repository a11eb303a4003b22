/*
 * Gives game code short ways into the engine: making and scaling textures, rebinding shaders,
 * mapping screen points into canvas units and changing a few device settings. Objects that must
 * exist pass through Live before their first use, while ReplaceShaders returns quietly for a
 * missing one, because it calls itself on fields that may be empty. WorldToCanvasPosition projects
 * to the screen and then takes the same path as the Canvas overload of ScreenPosToCanvasPosition.
 * The last methods write straight to state that the whole engine shares.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/BundleManifest.h"
#include "engine/assets/Sprite.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Pointer.h"
#include "engine/canvas/RectTransform.h"
#include "engine/device/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/Physics.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/script/Domain.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/helpers/CommonUtils.h"
#include "foundation/scene/Live.h"
#include "foundation/scene/MaterialPack.h"

namespace game {

using engine::Assets;
using engine::Camera;
using engine::Canvas;
using engine::Pointer;
using engine::RectTransform;
using engine::RenderTexture;
using engine::Texture2D;

engine::Sprite* CommonUtils::CreateSprite(Texture2D* tex, float pivotX, float pivotY) {
    // Braces evaluate from left to right, so Live has checked tex before the plain tex->Height()
    // uses it.
    const engine::Rect whole{0, 0, static_cast<float>(Live(tex).Width()), static_cast<float>(tex->Height())};
    return Assets::Make<engine::Sprite>(tex, whole, Vector2{pivotX, pivotY});
}

RenderTexture* CommonUtils::CreateRenderTexture(int width, int height, int depth, bool useMipMap) {
    auto* texture = Assets::Make<RenderTexture>(width, height, depth);
    texture->mipMaps = useMipMap;
    return texture;
}

RenderTexture* CommonUtils::CreateDyanmicAtlasRenderTexture(int width, int height, int depth,
                                                            engine::TextureFormat format) {
    auto* texture = Assets::Make<RenderTexture>(width, height, depth, format);
    texture->generatesMipMaps = false;
    texture->mipMaps = false;
    texture->filter = engine::FilterMode::Bilinear;
    // Clamping keeps bilinear sampling at one border from blending in texels of the opposite one.
    texture->wrap = engine::WrapMode::Clamp;
    texture->created = true;
    return texture;
}

Texture2D* CommonUtils::ScaleTexture(Texture2D* source, int targetWidth, int targetHeight) {
    // Live runs before the new texture is made, so a bad source leaves nothing behind in the asset
    // store. The loops below rely on this check.
    auto* scaled = Assets::Make<Texture2D>(targetWidth, targetHeight, Live(source).format);
    for (int y = 0; y < targetHeight; ++y) {
        const float v = static_cast<float>(y) / static_cast<float>(targetHeight);
        for (int x = 0; x < targetWidth; ++x) {
            // The coordinates start at 0 and stay below 1: a target width of 4 samples at 0, 0.25,
            // 0.5 and 0.75.
            scaled->SetPixel(x, y, source->Sample(static_cast<float>(x) / static_cast<float>(targetWidth), v));
        }
    }
    scaled->Apply();
    return scaled;
}

engine::BundleManifest* CommonUtils::LoadManifest(engine::Bundle* ab) {
    return Live(ab).Get<engine::BundleManifest>(engine::BundleManifest::entryName);
}

void CommonUtils::ReplaceShaders(engine::EngineObject* asset) {
    // Ends the recursion for empty material slots, so the calls below needn't test what they pass.
    if (IsMissing(asset)) return;
    if (auto* material = dynamic_cast<engine::Material*>(asset); material && material->shader) {
        // The material itself is changed, not a copy, so whatever shares it gets the new shader
        // too. When no shader has the name, the old one stays.
        if (engine::Shader* own = engine::Shader::Find(material->shader->name)) material->shader = own;
    }
    if (const auto* picture = dynamic_cast<engine::SplitAlphaTexture*>(asset)) ReplaceShaders(picture->etcMat);

    const auto* object = dynamic_cast<SceneObject*>(asset);
    if (!object) return;
    for (const auto* renderer : object->AllBelow<engine::Renderer>(true)) {
        std::ranges::for_each(renderer->sharedMaterials, ReplaceShaders);
    }
    for (const auto* particles : object->AllBelow<engine::ParticleRenderer>(true))
        ReplaceShaders(particles->trailMaterial);
    for (const auto* graphic : object->AllBelow<engine::Graphic>(true)) ReplaceShaders(graphic->material);
    if (const auto* pack = object->Get<MaterialPack>()) std::ranges::for_each(pack->Materials(), ReplaceShaders);
}

engine::Hit CommonUtils::MousePhysicsHit(Camera* camera) {
    engine::Hit miss;
    miss.distance = -1;
    return engine::Physics::Cast(Live(camera).ScreenRay(engine::Input::mouse)).value_or(miss);
}

Vector2 CommonUtils::ScreenPosToCanvasPosition(RectTransform* trans, Camera* uiCamera) {
    return Pointer::ScreenToLocal(Live(trans), engine::Input::mouse, uiCamera).value_or(Vector2());
}

Vector2 CommonUtils::ScreenPosToCanvasPosition(Canvas* parentCanvas, Vector2 screenPoint, Camera* /*cam*/) {
    // A canvas whose transform is no RectTransform gives null here, and Live(rect) then throws as
    // it does for a missing canvas.
    const auto* rect = dynamic_cast<RectTransform*>(Live(parentCanvas).transform.Get());
    return Pointer::ScreenToLocal(Live(rect), screenPoint, parentCanvas->camera).value_or(Vector2());
}

Vector2 CommonUtils::WorldToCanvasPosition(Canvas* parentCanvas, Camera* worldcamera, Vector3 worldPosition) {
    // Only x and y go on. The null camera does no harm, as the overload ignores it and takes the
    // canvas's own.
    return ScreenPosToCanvasPosition(parentCanvas, Live(worldcamera).ToScreen(worldPosition).XY(), nullptr);
}

void CommonUtils::SetQualitySettingsLevel(int level) {
    if (level >= 0 && level < std::ssize(engine::device.qualityLevels)) engine::device.qualityLevel = level;
}

void CommonUtils::SetPixelDragThreshold(float value) {
    // Written as a negation so that NaN is turned down along with zero and negative values; value
    // <= 0 would let it pass.
    if (!(value > 0)) throw std::invalid_argument("the drag threshold needs a positive part of an inch");
    // Rounding up keeps the threshold at one pixel or more for a positive dpi: 96 dpi with a value
    // of 40 gives 2.4, hence 3 pixels.
    Pointer::dragThreshold = engine::Truncate(std::ceil(engine::screen.dpi / value));
}

void CommonUtils::CollectGarbage() {
    engine::Domain::CollectCyclesSoon();
}

void CommonUtils::QuitGame() {
    engine::Application::Kill();
}

}  // namespace game
